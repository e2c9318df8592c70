#pragma once
#include "engine/draw/Renderer.h"

/// Draws the lines that were asked for in this frame, as thin at every zoom. Without one, nobody sees them.
class DebugLines : public Renderer {
public:
    struct Line {
        Vec2 from, to;
        Color color;
    };
    /// In the world; it may be far longer than any view.
    static void Add(const Line& inLine);
    static std::span<const Line> All();

    Rect Bounds() const override;

protected:
    void Draw(Painter& inPainter) override;
};
