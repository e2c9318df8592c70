#pragma once
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/TemplatePool.h"

class AnimationObject;
class BlockAnimatorV2;
class BoardTile;
class CrossBlockObject;
class Stick;

/// Everything on the board comes from here and goes back here. A new kind of object is a pool more.
class InGameObjectPoolManager {
public:
    static InGameObjectPoolManager& It();

    /// Makes ahead what the current level needs.
    void Init();

    /// A block of the kind, idle and in its place on the block layer; with 0 a colour of the level, drawn at
    /// random. The cell may be a spawner.
    Ref<Block> GetBlockAt(int inIndex, int inType) { return BlockFactory.GetBlockAt(inIndex, inType); }
    void PushBlock(Ref<Block> inBlock) { BlockFactory.PushBlock(inBlock); }

    ::BlockFactory BlockFactory;
    TemplatePool<BoardTile> Tiles{"Prefabs/Ingame/BoardTile"};
    TemplatePool<Stick> Sticks{"Prefabs/Ingame/Stick"};
    /// Where the bears want to go.
    TemplatePool<AnimationObject> Signs{"Prefabs/Effects/InGame/Blocks/FX1_sign1/TriggerDstObject"};
    /// Behind blocks that fly; they play "FX1_blocktrail1".
    TemplatePool<BlockAnimatorV2> BlockTrails{
        "Prefabs/Effects/InGame/Blocks/FX1_blocktrail1/FX1_blocktrail1"};
    TemplatePool<CrossBlockObject> ButterFlies{
        "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/CrossBlockObject"};
};
