#pragma once
#include "engine/Geometry.h"

/// A point on the way of a robot cleaner, and the cells that go when it gets there.
struct CleanerRemovalInfoData {
    Vec2 Pos;
    std::vector<int> RemovingIndice;
};

/// The whole way, as it is planned at the launch.
class CleanerRemovalInfo {
public:
    /// Cells for the point that was added last go to that point.
    void Add(Vec2 inPos, int inIndex);
    void Add(Vec2 inPos, const std::vector<int>& inRemovingIndice);
    /// Takes the first point off; none at the end.
    std::optional<CleanerRemovalInfoData> GetNext();
    Vec3 GetLastPos() const { return _datas.empty() ? Vec2() : _datas.back().Pos; }
    void Clear() { _datas.clear(); }

private:
    std::vector<int>& IndiceAt(Vec2 inPos);

    std::vector<CleanerRemovalInfoData> _datas;
};
