#include "puzzle/board/BlockFactory.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPool.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/rules/BlockBoardManager.h"

namespace {
using namespace EBlockTypeUtil;

/// Kinds with a template of their own.
constexpr struct {
    KindSet::Range kinds;
    const char* path;
} TEMPLATES[] = {
    {SPECIAL_CRABOO, "Prefabs/Effects/InGame/Blocks/FX1_itemcrap1/CrabooBlock"},
    {SPECIAL_SKUNK, "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/SkunkBlock"},
    {WOODS, "Prefabs/Effects/InGame/MissionObjects/WoodObject/WoodBlockObject"},
    {BUSHES, "Prefabs/Effects/InGame/MissionObjects/BushObject/BushBlockObject"},
    {DRONES, "Prefabs/Ingame/Blocks/DroneObject"},
    {BEARS, "Prefabs/Ingame/Blocks/TriggerMRVBlock"},
    {SEAL, "Prefabs/Effects/InGame/MissionObjects/SealObject/SealBlockObject"},
    {POPCORN, "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornObject"},
    {POPCORN_MACHINE, "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornMachine"},
};
constexpr const char* PLAIN_TEMPLATE = "Prefabs/Ingame/Blocks/DefaultBlock";

const char* TemplateOf(int inType)
{
    for (const auto& each : TEMPLATES)
        if (inType >= each.kinds.first && inType <= each.kinds.last)
            return each.path;
    return PLAIN_TEMPLATE;
}

int PoolOf(int inType)
{
    return IsNormalBlock(inType)    ? int(NORMAL_BLOCK_START)
           : IsTriggerBlock(inType) ? int(TRIGGER_BRUMBLE)
           : IsDroneBlock(inType)   ? int(DRONE_START)
                                    : inType;
}
} // namespace

const Vec3 BlockFactory::HIDE_POS = {GameConfig::RESOLUTION_WIDTH * 10, 0};

void BlockFactory::Init()
{
    constexpr int SPARE_COLORS = 5;
    Preload(NORMAL_BLOCK_START,
            StageDataManager::It().StageData.GetBlockPlaceableIndiceCount() + SPARE_COLORS);
    for (int type : {SPECIAL_CROSS, SPECIAL_MATCH_4_H, SPECIAL_MATCH_4_V, SPECIAL_MATCH_LT, SPECIAL_RAINBOW})
        Preload(type, 4);
}

void BlockFactory::Preload(int inType, size_t inCount)
{
    while (_pools[PoolOf(inType)].size() < inCount)
        PushBlock(CreateNewBlock(-1, inType));
}

Ref<Block> BlockFactory::CreateNewBlock(int inIndex, int inType)
{
    const auto block = Template::Instantiate(TemplateOf(inType), InGameObjectPool::It().BlockContainer)
                           ->GetComponent<Block>();
    block->Id = TEST_BLOCK_ID++;
    block->Init(inIndex, inType);
    return block;
}

int BlockFactory::GetBlockTypeByRandom()
{
    return BlockBoardManager::GetBlockTypeByRandom(StageDataManager::It().StageData.GetPossibleBlockTypes());
}

Ref<Block> BlockFactory::GetBlockAt(int inIndex, int inType)
{
    const int type = inType != RANDOM ? inType : GetBlockTypeByRandom();
    if (IsDroneBlock(type) && !FacilityManager::It().DroneController()) {
        Log::Error("FacilityManager.it.DroneController == null");
        return nullptr;
    }
    Ref<Block> block = PopBlock(type);
    if (block) {
        block->Index = inIndex;
        block->Type = type;
        block->Draw();
        block->ReInit(inIndex, type);
    } else {
        block = CreateNewBlock(inIndex, type);
    }
    block->sceneObject().SetActive(true);
    block->AnimateBlock(EBlockAnimationType::IDLE);
    block->sceneObject().SetParent(LayerManager::It().BlockLayer->sceneObject(), EKeep::LOCAL);
    block->transform().SetLocalPosition(GetPosByIndex(inIndex));
    return block;
}

Ref<Block> BlockFactory::PopBlock(int inType)
{
    auto& pool = _pools[PoolOf(inType)];
    while (!pool.empty()) {
        const Ref<Block> block = pool.front();
        pool.pop_front();
        if (block)
            return block;
    }
    return nullptr;
}

Vec3 BlockFactory::GetPosByIndex(int inIndex, bool isZOrderRequired)
{
    const Vec2 position = Coordinate::ToBlockPositionIncludingPlant(inIndex);
    if (inIndex >= IndexUtil::PLANT_INDEX_DELTA || !isZOrderRequired)
        return position;
    const auto [row, column] = Coordinate::To2DIndex(inIndex);
    return {position, -0.01f * (row + 1) - 0.001f * (column + 1)};
}

void BlockFactory::PushBlock(Ref<Block> inBlock)
{
    if (!inBlock)
        return Log::Warning("Error - ReturnPool Block is NULL!!");
    inBlock->Clear();
    inBlock->sceneObject().SetParent(InGameObjectPool::It().BlockContainer, EKeep::LOCAL);
    inBlock->transform().SetLocalPosition(HIDE_POS);
    _pools[PoolOf(inBlock->Type)].push_back(inBlock);
}

void BlockFactory::TakeBack(const SceneObject& inLayer)
{
    for (const Ref<Block>& block : inLayer.GetComponentsBelow<Block>())
        PushBlock(block);
}

void BlockFactory::ReleasePool()
{
    for (const auto& [type, pool] : std::exchange(_pools, {}))
        for (const Ref<Block>& block : pool)
            if (block)
                block->sceneObject().Destroy();
}
