#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;

/// The hand that shows where to tap and how to swipe. It repeats a motion of "Figures/Finger".
class InGameTutoFinger : public MRVBehaviour {
public:
    static constexpr float FINGER_PIVOT_X = 14, FINGER_PIVOT_Y = 20;

    /// With its tip on a cell, or on the axe's button.
    void Show(int inIndex, std::string_view inLabel);
    /// At a place in the world.
    void Show(Vec3 inPosition, std::string_view inLabel);
    void Hide() { sceneObject().SetActive(false); }
    static Vec2 GetUIPosition(int inId);

    void Fields(FieldList& f) override;

private:
    Ref<Figure> _skeleton;
};
