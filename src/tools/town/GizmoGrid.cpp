/*
 * Adds its two sets of lines to `DebugLines` anew at each update, since those last no longer than
 * a frame. Both sets go through `DrawLines`; the second has its own pivot and offsets and an angle
 * 90 degrees further.
 */
#include "tools/town/GizmoGrid.h"
#include "tools/town/DebugLines.h"

COMPONENT(GizmoGrid);

void GizmoGrid::Fields(FieldList& f)
{
    f("_gridType", _gridType)("_z", _z)("_lineColor", _lineColor)("_angle", _angle);
    f("_pivotX", _pivotX)("_verticalLine", _verticalLine)("_spaceWidth", _spaceWidth);
    f("_pivotY", _pivotY)("_horiziontalLine", _horiziontalLine)("_spaceHeight", _spaceHeight);
    f("_verticalLineCount", _verticalLineCount)("_horizontalLineCount", _horizontalLineCount);
}

void GizmoGrid::OnUpdate()
{
    DrawLines(_angle, _pivotX, _verticalLine, _spaceWidth, _verticalLineCount);
    DrawLines(_angle + 90, _pivotY, _horiziontalLine, _spaceHeight, _horizontalLineCount);
}

// The offsets count along the angle; the lines run across it, as two rays each.
void GizmoGrid::DrawLines(float inAngle, float inPivot, std::span<const float> inOffsets, float inSpace,
                          int inCount) const
{
    constexpr float RADIANS = 0.017453292f, RAY = 2147483648.f;
    // At angle 0 the axis is (1, 0): offsets count along x and the lines run along y.
    const Vec2 axis{std::cos(inAngle * RADIANS), std::sin(inAngle * RADIANS)};
    const auto draw = [&](float inOffset) {
        const Vec2 point = axis * (inPivot + inOffset);
        for (const float ray : {RAY, -RAY})
            DebugLines::Add({point, point + Vec2{-axis.y, axis.x} * ray, _lineColor});
    };
    if (_gridType == CUSTUME)
        std::ranges::for_each(inOffsets, draw);
    else if (_gridType == SPACE)
        for (int i = 0; i < (inCount + 1) / 2; ++i) {
            // A count of 5 and a space of 100 let i run from 0 to 2: 0, 100, -100, 200, -200. The
            // middle line is added once.
            draw(i * inSpace);
            if (i > 0)
                draw(-i * inSpace);
        }
}
