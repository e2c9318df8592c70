#pragma once
#include "engine/SceneObject.h"

/// Keeps the speech bubbles off its rectangle of the HUD, wherever that slides to.
class BubbleGuard : public Component {
public:
    /// The side of the screen that it lies at.
    enum class EType { TOP, BOTTOM, LEFT, RIGHT };
    EType Type() const { return _type; }

    // All in the HUD's units.

    void UpdateEdgePosition();
    /// Edges that only touch don't collide.
    bool CheckCollision(float inTop, float inBottom, float inLeft, float inRight);
    /// How far a bubble has to move, away from its side, to be clear of it.
    Vec2 Push(const Rect& inBubble);
    float TopPos = 0, BottomPos = 0, LeftPos = 0, RightPos = 0;

    void Fields(FieldList& f) override;

protected:
    void OnShow() override;
    void OnHide() override;

private:
    EType _type = EType::TOP;
};
