#pragma once
#include "engine/SceneObject.h"

/// Lays its active children one after the other, from the top or from the left, and takes the length that
/// they need. Labels among them get the height of their text. It does so after all updates of a frame, or at
/// once when asked.
class Stack : public Component {
public:
    void Arrange();

    void Fields(FieldList& f) override { f("vertical", _isVertical)("gap", _gap)("border", _border); }

protected:
    void OnLateUpdate() override { Arrange(); }

private:
    bool _isVertical = true;
    float _gap = 0;
    /// Empty space before the first and after the last child.
    float _border = 0;
};
