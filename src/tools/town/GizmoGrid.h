#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

/// Two sets of endless lines that cross at a right angle, to line things up by.
class GizmoGrid : public Component {
public:
    /// At the listed offsets, or evenly spaced to both sides.
    enum EGridType { CUSTUME, SPACE };

    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    void DrawLines(float inAngle, float inPivot, std::span<const float> inOffsets, float inSpace,
                   int inCount) const;

    EGridType _gridType = CUSTUME;
    /// Lines lie over all else, at whatever depth.
    float _z = 0;
    Color _lineColor;
    float _pivotX = 0, _pivotY = 0, _angle = 0;
    std::vector<float> _verticalLine, _horiziontalLine;
    float _spaceWidth = 100, _spaceHeight = 100;
    int _verticalLineCount = 100, _horizontalLineCount = 100;
};
