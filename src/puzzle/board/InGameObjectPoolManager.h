#pragma once
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/TemplatePool.h"
#include "puzzle/items/cleaner/CleanerEnergyFactory.h"

class AnimationObject;
class BlockAnimatorV2;
class BlockTrigger;
class BoardTile;
class BushBunnyObject;
class CrossBlockObject;
class FloatingObject;
class GullyTile;
class HiddenVeskoObject;
class IceEffect;
class IceTile;
class PretzelObject;
class SealSeaTile;
class Stick;
class WarpObject;
class WaterWayTile;
class WoodEffect;

using BlockTrailFactory = TemplatePool<BlockAnimatorV2>;
using BushBunnyFactory = TemplatePool<BushBunnyObject>;
using CrossBlockFactory = TemplatePool<CrossBlockObject>;
using FloatingObjectFactory = TemplatePool<FloatingObject>;
using HiddenObjectFactory = TemplatePool<HiddenVeskoObject>;
using IceEffectFactory = TemplatePool<IceEffect>;
using TriggerFactory = TemplatePool<BlockTrigger>;
using WarpFactory = TemplatePool<WarpObject>;
using WeatherEffectFactory = TemplatePool<AnimationObject>;
using WoodEffectFactory = TemplatePool<WoodEffect>;

enum class EInGamePoolingObject { BLOCK = 0, FAIRY = 1, BUSH_BUNNY = 2, EFFECT = 3 };

/// Everything on the board comes from here and goes back here. A new kind of object is a pool more.
class InGameObjectPoolManager {
public:
    static InGameObjectPoolManager& It();

    /// Makes ahead what the current level needs.
    void Init();
    /// Only the place where things wait.
    void InitForEditor() { Pool(); }
    /// A tile for each cell with ground. They last from stage to stage.
    void InitBoardTiles();
    InGameObjectPool& Pool() const { return InGameObjectPool::It(); }
    /// Puts an object where its kind waits. Bunnies go there through their pool only.
    void SetContainer(SceneObject& inObject, EInGamePoolingObject inKind) const;

    /// A block of the kind, idle and in its place on the block layer; with 0 a colour of the level, drawn at
    /// random. The cell may be a spawner.
    Ref<Block> GetBlockAt(int inIndex, int inType) { return BlockFactory.GetBlockAt(inIndex, inType); }
    void PushBlock(Ref<Block> inBlock) { BlockFactory.PushBlock(inBlock); }
    void ReleaseBlockPool() { BlockFactory.ReleasePool(); }

    ::BlockFactory BlockFactory;
    CleanerEnergyFactory ComboEnergyFactory;
    TemplatePool<BoardTile> Tiles{"Prefabs/Ingame/BoardTile", &InGameObjectPool::BoardTiles};
    TemplatePool<Stick> Sticks{"Prefabs/Ingame/Stick", &InGameObjectPool::Obstacles};
    /// Where the bears want to go.
    TriggerFactory Signs{"Prefabs/Effects/InGame/Blocks/FX1_sign1/TriggerDstObject",
                         &InGameObjectPool::Triggers};
    /// Behind blocks that fly; they play "FX1_blocktrail1".
    BlockTrailFactory BlockTrails{"Prefabs/Effects/InGame/Blocks/FX1_blocktrail1/FX1_blocktrail1"};
    CrossBlockFactory ButterFlies{"Prefabs/Effects/InGame/Blocks/FX1_blockcross1/CrossBlockObject",
                                  &InGameObjectPool::FairyContainer};

    // ---- What only some stages have

    TemplatePool<IceTile> IceTiles{"Prefabs/Ingame/Boards/IceTile", &InGameObjectPool::BoardTiles};
    TemplatePool<SealSeaTile> SealSeaTiles{"Prefabs/Ingame/Boards/SealSeaTile",
                                           &InGameObjectPool::BoardTiles};
    TemplatePool<WaterWayTile> WaterWayTiles{"Prefabs/Ingame/Boards/WaterWayTile",
                                             &InGameObjectPool::BoardTiles};
    TemplatePool<GullyTile> GullyTiles{"Prefabs/Ingame/Boards/GullyTile", &InGameObjectPool::BoardTiles};
    FloatingObjectFactory FloatingObjects{"Prefabs/Effects/InGame/FloatingObject/FloatingObject",
                                          &InGameObjectPool::FloatingObjects};
    TemplatePool<PretzelObject> Pretzels{"Prefabs/Effects/InGame/MissionObjects/PretzelObject/PretzelObject",
                                         &InGameObjectPool::Obstacles};
    WarpFactory Warps{"Prefabs/Effects/InGame/MissionObjects/WarpObject/WarpObject",
                      &InGameObjectPool::Triggers};
    HiddenObjectFactory HiddenObjects{"Prefabs/Effects/InGame/MissionObjects/VeskoObject/VeskoObject",
                                      &InGameObjectPool::HiddenObjects};
    BushBunnyFactory Bunnies{"Prefabs/Effects/InGame/MissionObjects/BunnyObject/BushBunnyObject",
                             &InGameObjectPool::Bunnies};
    BlockTrailFactory DroneTrails{"Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_DroneGaugeTrail_1"};
    IceEffectFactory IceEffects{"Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall2_ice"};
    WoodEffectFactory WoodEffects{"Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall1"};
    /// Clouds, lightning and rain.
    WeatherEffectFactory WeatherEffects[3] = {
        WeatherEffectFactory("Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_cloud1"),
        WeatherEffectFactory("Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_light1"),
        WeatherEffectFactory("Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_rain1")};
};
