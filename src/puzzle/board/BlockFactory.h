#pragma once
#include "engine/Geometry.h"
#include <deque>
#include <map>

class Block;
class SceneObject;

/// Makes blocks by their kind and uses them again: the first that came back is the first to go out. Blocks
/// that wait stay active, far off the screen.
class BlockFactory {
public:
    /// Where they wait.
    static const Vec3 HIDE_POS;
    /// The `Id` of the next block that is made; 0 after each run of a stage.
    static inline int TEST_BLOCK_ID = 0;

    /// Makes ahead what a stage needs.
    void Init();
    /// See `InGameObjectPoolManager`.
    Ref<Block> GetBlockAt(int inIndex, int inType);
    void PushBlock(Ref<Block> inBlock);
    /// All blocks that lie in a layer, wherever they are heading.
    void TakeBack(const SceneObject& inLayer);
    /// Destroys those that wait.
    void ReleasePool();

    /// So many of the kind wait.
    void Preload(int inType, size_t inCount);
    /// Past the pool, and not on the board yet.
    static Ref<Block> CreateNewBlock(int inIndex, int inType);
    /// One of the level's colours.
    static int GetBlockTypeByRandom();
    /// In order, lower rows and columns further right lie nearer.
    static Vec3 GetPosByIndex(int inIndex, bool isZOrderRequired = true);

private:
    Ref<Block> PopBlock(int inType);

    /// By the kind; colours share a pool, and so do the bears and the drones.
    std::map<int, std::deque<Ref<Block>>> _pools;
};
