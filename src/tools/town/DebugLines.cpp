/*
 * Keeps the lines of the moment in one static list that every caller shares, and paints each as a
 * quad two pixels wide. The frame loop's INPUT phase empties the list, so a line that should stay
 * has to be added again each frame.
 */
#include "tools/town/DebugLines.h"
#include "engine/FrameLoop.h"

COMPONENT(DebugLines);

namespace {
std::vector<DebugLines::Line>& Lines()
{
    // The first call also hooks up the clearing.
    static std::vector<DebugLines::Line> lines = [] {
        FrameLoop::Phase(FrameLoop::INPUT).Add(Callback<>::Free([] { Lines().clear(); }));
        return std::vector<DebugLines::Line>();
    }();
    return lines;
}
} // namespace

void DebugLines::Add(const Line& inLine)
{
    Lines().push_back(inLine);
}

std::span<const DebugLines::Line> DebugLines::All()
{
    return Lines();
}

Rect DebugLines::Bounds() const
{
    constexpr float EVERYWHERE = 1e9f;
    return {-EVERYWHERE, -EVERYWHERE, 2 * EVERYWHERE, 2 * EVERYWHERE};
}

void DebugLines::Draw(Painter& inPainter)
{
    constexpr float PIXELS = 2;
    const Rect& view = inPainter.View();
    // At 50 pixels per unit this gives 2 / 50 = 0.04 units.
    const float width = PIXELS / inPainter.PixelsPerUnit();
    for (const auto& [from, to, color] : All()) {
        const float length = (to - from).Length();
        // Without length there is no direction to divide out below.
        if (length == 0)
            continue;
        // Floats can't tell the two edges apart far out: it ends where it is sure to have left the view.
        const float reach = (view.Center() - from).Length() + view.width + view.height;
        const Vec2 along = (to - from) / length;
        const Matrix space{.x = along, .y = Vec2{-along.y, along.x}, .at = from};
        inPainter.Quad(space, {0, -width / 2, std::min(length, reach), width}, color);
    }
}
