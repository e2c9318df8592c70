#pragma once
#include "foundation/settings/GameConfig.h"
#include "worldmap/map/BaseMapObjectData.h"

/// The town cut into rectangles, each with the things that touch it: a move of the camera concerns only a few
/// of them. What lies beyond the last whole slice is in none.
template <class Thing> class Slices {
public:
    explicit Slices(Vec2 inSize) : _size(inSize) {}

    /// Anew; which slices were under the camera is remembered.
    void Cut(const std::vector<std::pair<Thing, Rect>>& inThings)
    {
        const int lastX = GameConfig::WORLD_TILE_ROW_COUNT - 1, lastY = GameConfig::WORLD_TILE_COL_COUNT - 1;
        const auto place = [](int inX, int inY) {
            return ExtensionMethod::ConvertToWorldPosition({inX, inY}, 0);
        };
        const float left = place(0, lastY).x;
        const int columns = int((place(lastX, 0).x - left) / _size.x),
                  rows = int(place(lastX, lastY).y / _size.y);
        _slices.resize(columns * rows);
        for (int i = 0; i < columns * rows; ++i) {
            Slice& slice = _slices[i];
            slice.rect = {left + i / rows * _size.x, i % rows * _size.y, _size.x, _size.y};
            slice.things.clear();
            for (const auto& [thing, rect] : inThings)
                if (Overlap(rect, slice.rect))
                    slice.things.push_back(thing);
        }
    }

    /// Names first the things of the slices that the camera has left since the last pass, then those of the
    /// slices under it. A thing on a border is named for each of its slices.
    template <class Left, class Under> void Pass(const Rect& inCamera, Left inLeft, Under inUnder)
    {
        for (Slice& slice : _slices)
            if (const bool isUnder = Overlap(slice.rect, inCamera);
                std::exchange(slice.isUnder, isUnder) && !isUnder)
                std::ranges::for_each(slice.things, inLeft);
        for (Slice& slice : _slices)
            if (slice.isUnder)
                std::ranges::for_each(slice.things, inUnder);
    }

private:
    struct Slice {
        Rect rect;
        std::vector<Thing> things;
        bool isUnder = false;
    };
    const Vec2 _size;
    std::vector<Slice> _slices;
};
