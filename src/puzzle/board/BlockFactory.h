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

    /// Makes ahead what a stage needs.
    void Init();
    /// See `InGameObjectPoolManager`.
    Ref<Block> GetBlockAt(int inIndex, int inType);
    void PushBlock(Ref<Block> inBlock);
    /// All blocks that lie in a layer, wherever they are heading.
    void TakeBack(const SceneObject& inLayer);
    /// Destroys those that wait.
    void ReleasePool();

    /// Lower rows and columns further right lie nearer.
    static Vec3 GetPosByIndex(int inIndex);

private:
    void Preload(int inType, size_t inCount);
    static Ref<Block> CreateNewBlock(int inIndex, int inType);
    Ref<Block> PopBlock(int inType);

    /// By the kind; colours share a pool, and so do the bears.
    std::map<int, std::deque<Ref<Block>>> _pools;
};
