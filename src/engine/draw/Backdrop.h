#pragma once
#include "engine/draw/Recording.h"

/// What lies lowest in a camera's view and stays as it is: ground, tiles, shadows. The graphics card keeps a
/// picture of it, and in each frame draws only what the view has uncovered.
///
/// The picture is as large as the view, and goes on at its other side: what comes into view on the right
/// takes the place of what has left on the left.
class Backdrop {
public:
    /// Holds what the camera shows now against what it showed before.
    void Follow(const Recording& inRecording, size_t inCamera);
    /// Gives the picture up. To be called when a texture or mesh loses its copy on the graphics card: the
    /// next copy may get the same name, and would be taken for it. The camera stays where it is.
    void Forget()
    {
        _shapes.clear();
        _kept = 0;
    }

    /// The camera's place, from the world to its picture of -1 to 1. It keeps to whole pixels, as the picture
    /// has to, but not while it zooms: that would tremble.
    const Plane& Place() const { return _place; }
    /// All triangles of the camera before this index are in the picture; 0 when there is none.
    uint32_t End() const { return _kept ? _shapes[_kept - 1].end : 0; }

    /// In pixels.
    struct Area {
        int x, y, width, height;
    };
    /// Calls with the areas of the view that the picture doesn't show yet, and where in it they belong.
    template <class F> void ForEachMissing(F inCall) const
    {
        for (const Area& area : _missing)
            ForEachPiece(area, inCall);
    }
    /// The same for all of the view.
    template <class F> void ForEachPart(F inCall) const { ForEachPiece({0, 0, _width, _height}, inCall); }

private:
    /// A quad, a triangle, or a mesh.
    struct Shape {
        /// A hash of all that decides how it looks, with the background that may show through.
        size_t print;
        /// The box around it, in pixels from the world's origin.
        Vec2 least, most;
        size_t step;
        /// In the recording's indices.
        uint32_t end;
        bool isMesh = false;
    };
    void List(const Recording& inRecording, size_t inCamera);
    void ListTriangles(const Recording& inRecording, size_t inStep, size_t inPrint);
    /// From the world's origin.
    Vec2 ToPixels(Vec2 inPoint) const
    {
        return _place.Direction(inPoint) * Vec2{float(_width) / 2, float(_height) / 2};
    }
    void Compare(int inOldX, int inOldY);
    /// What a move by so many pixels has uncovered.
    void Miss(int inX, int inY);
    template <class F> void ForEachPiece(const Area& inArea, F inCall) const;

    int _width = 0, _height = 0;
    Plane _place;
    /// Where the world's origin lies, in pixels from the middle of the view.
    int _x = 0, _y = 0;
    std::vector<Shape> _shapes, _before;
    /// How many of the shapes, from the first on, are in the picture; and for how many frames more than these
    /// have stayed the same.
    size_t _kept = 0;
    int _frames = 0;
    std::vector<Area> _missing;
};

template <class F> void Backdrop::ForEachPiece(const Area& inArea, F inCall) const
{
    const auto wrap = [](int inAt, int inSize) { return (inAt % inSize + inSize) % inSize; };
    for (int y = 0, height; y < inArea.height; y += height) {
        const int toY = wrap(inArea.y + y - _y, _height);
        height = std::min(inArea.height - y, _height - toY);
        for (int x = 0, width; x < inArea.width; x += width) {
            const int toX = wrap(inArea.x + x - _x, _width);
            width = std::min(inArea.width - x, _width - toX);
            inCall(Area{inArea.x + x, inArea.y + y, width, height}, toX, toY);
        }
    }
}
