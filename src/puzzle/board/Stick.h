#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/level/ObstacleData.h"

class SpriteRenderer;

/// The picture of a wall between two cells, or between a cell and the spawner outside it. The usual fence has
/// its posts in its picture; other kinds get one at each free end.
class Stick : public MRVBehaviour {
public:
    /// ioColumnPos: the corners that have a post already.
    void Init(const NormalStickData& inData, std::vector<int>& ioColumnPos);
    const NormalStickData& GetData() const { return _data; }
    void Fields(FieldList& f) override;

private:
    /// inEnd: -1 for the upper or left one, 1 for the other.
    void DrawColumn(SpriteRenderer& outPost, int inEnd, bool isUpright, std::vector<int>& ioColumnPos) const;

    NormalStickData _data;
    Ref<SpriteRenderer> _firstColumnRenderer, _secondColumnRenderer;
};

/// Puts up the walls of the current level, and knows where they stand.
class StickController {
public:
    void Init(SceneObject& inLayer);
    void Clear(bool isRestart);

    bool HasStickBetweenAdjacentIndice(int lhs, int rhs) const { return _standing.HasStickDataAt(lhs, rhs); }
    /// Also diagonally: when both ways around the corner are barred.
    bool HasStickDataBetween(int lhs, int rhs) const { return _standing.HasStickDataBetween(lhs, rhs); }

private:
    Ref<SceneObject> _layer;
    ObstacleData _standing;
};
