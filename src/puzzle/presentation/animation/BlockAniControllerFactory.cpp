/*
 * Chooses the controller for a kind of block from two tables, and falls back to the plain one with
 * the colours' template. Create asks first the table of single kinds with their template paths,
 * then the table of sets whose controllers find their pictures themselves; the first match wins.
 * RecreateRequired tells whether a change of kind needs a new controller; if not, ChangeSprite can
 * repaint the one there is.
 */
#include "puzzle/presentation/animation/BlockAniControllerFactory.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/KindSet.h"
#include "puzzle/objects/DroneObject.h"
#include "puzzle/objects/goals/PopcornBlock.h"
#include "puzzle/objects/goals/PopcornMachineBlock.h"
#include "puzzle/objects/goals/TriggerMRVBlock.h"
#include "puzzle/objects/water/SealBlock.h"
#include "puzzle/presentation/animation/CrossBlockAniController.h"
#include "puzzle/presentation/animation/SpecialBlockAniController.h"

namespace {
using namespace EBlockType;

// Gives the controller classes one common signature, so that a plain function pointer in the table
// can stand for a constructor. The caller owns the result, through the base class.
template <class T>
std::unique_ptr<BlockAniController> Make(SceneObject& inBlock, int inType, const char* inPath)
{
    return std::make_unique<T>(inBlock, inType, inPath);
}

constexpr struct {
    int type;
    std::unique_ptr<BlockAniController> (*make)(SceneObject&, int, const char*);
    const char* path;
} CONTROLLERS[] = {
    // The upright stripes have the second template.
    {SPECIAL_MATCH_4_V, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_blockstripe2/FX1_blockstripe2"},
    {SPECIAL_MATCH_4_H, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/FX1_blockstripe1"},
    {SPECIAL_MATCH_LT, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_blockbomb1/FX1_blockbomb1"},
    {SPECIAL_RAINBOW, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1"},
    {SPECIAL_CROSS, Make<CrossBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/FX1_blockcross1"},
    {SPECIAL_CLEANER, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_Scavenser_0"},
    {SPECIAL_CRABOO, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_itemcrap1/FX1_itemcrap1"},
    {SPECIAL_SKUNK, Make<SpecialBlockAniController>,
     "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/FX1_itemskunk1"},
};

// The same for classes whose constructors take no path.
template <class T> std::unique_ptr<BlockAniController> MakeObject(SceneObject& inBlock, int inType)
{
    return std::make_unique<T>(inBlock, inType);
}

/// These controllers know their pictures themselves.
constexpr struct {
    // A set rather than one type, so that a single row can cover several kinds.
    KindSet kinds;
    std::unique_ptr<BlockAniController> (*make)(SceneObject&, int);
} OBJECT_CONTROLLERS[] = {
    {{EBlockTypeUtil::DRONES}, MakeObject<DroneAniController>},
    {{EBlockTypeUtil::BEARS}, MakeObject<TriggerMRVAniController>},
    {{SEAL}, MakeObject<SealBlockAniController>},
    {{POPCORN}, MakeObject<PopcornAniController>},
    {{POPCORN_MACHINE}, MakeObject<PopcornMachineAniController>},
};
} // namespace

std::unique_ptr<BlockAniController> BlockAniControllerFactory::Create(SceneObject& inBlock, int inType)
{
    for (const auto& each : CONTROLLERS)
        if (each.type == inType)
            return each.make(inBlock, inType, each.path);
    for (const auto& each : OBJECT_CONTROLLERS)
        if (each.kinds(inType))
            return each.make(inBlock, inType);
    // NormalBlockAniController is the base class itself, so a kind found in neither table gets the
    // plain behaviour, and the constructor still paints the picture of its own type.
    return Make<NormalBlockAniController>(inBlock, inType,
                                          "Prefabs/Effects/InGame/Blocks/FX1_block1/FX1_block1");
}

void BlockAniControllerFactory::ChangeSprite(BlockAniController& ioController, int inType)
{
    ioController.SetType(inType);
}

bool BlockAniControllerFactory::RecreateRequired(int inOldType, int inNewType)
{
    // Two colours give false and keep their controller. A special kind on either side gives true,
    // and so does a change from a special kind to itself, since the two types are not compared
    // with each other.
    return !EBlockTypeUtil::IsNormalBlock(inOldType) || !EBlockTypeUtil::IsNormalBlock(inNewType);
}
