#pragma once
#include "engine/SceneObject.h"

class Painter;
class Sprite;

/// How an object on a canvas is drawn. It goes down from parent to child, and each may change it.
struct Look {
    Color tint;
    /// Moves what is drawn without moving the objects: a button gives way under the finger.
    std::optional<Matrix> shift;
    /// What the object's image shows in place of its own sprite: less high, with its foot at the same place.
    const Sprite* pressedSprite = nullptr;

    Matrix Space(const Transform& inTransform) const
    {
        return shift ? *shift * inTransform.World() : inTransform.World();
    }
};

/// The base of all that a canvas looks at when it draws and when it is touched.
class CanvasPart : public Component {
public:
    /// Changes the look of this object and of all below it.
    virtual void Change(Look&) const {}
    virtual void Draw(Painter&, const Look&) {}
    /// Whether a finger at this point, in the object's own units, finds anything on the object and below it.
    virtual bool IsOpenAt(Vec2) const { return true; }

    const enum EKind { GRAPHIC, LOOK, MASK, HOLES } kind;

protected:
    explicit CanvasPart(EKind inKind) : kind(inKind) {}
};

/// Something seen on a canvas. It fills its object's rectangle, and fingers find it there.
class Graphic : public CanvasPart {
public:
    Color GetColor() const { return _color; }
    void SetColor(Color inColor) { _color = inColor; }
    float Alpha() const { return _color.a; }
    void SetAlpha(float inAlpha) { _color.a = inAlpha; }

    /// Whether a finger stops here or goes through to what lies below. Being invisible doesn't matter.
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool inTakesHits) { _takesHits = inTakesHits; }

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override { f("color", _color)("hits", _takesHits); }

protected:
    explicit Graphic(bool inTakesHits = true) : CanvasPart(GRAPHIC), _takesHits(inTakesHits) {}

private:
    Color _color;
    bool _takesHits;
};

/// Fades and blocks its object and all below it.
class CanvasGroup : public CanvasPart {
public:
    CanvasGroup() : CanvasPart(LOOK) {}

    float Alpha() const { return _alpha; }
    void SetAlpha(float inAlpha) { _alpha = inAlpha; }
    /// While false, no button, toggle, field or scroll view in it reacts. Fingers still stop at it.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool inIsInteractable) { _isInteractable = inIsInteractable; }
    /// Whether all groups that an object lies in are interactable.
    static bool AllowsUse(const SceneObject& inObject);
    /// While false, fingers go through to what lies below.
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool inTakesHits) { _takesHits = inTakesHits; }

    void Fields(FieldList& f) override
    {
        f("alpha", _alpha)("interactable", _isInteractable)("hits", _takesHits);
    }
    void Change(Look& outLook) const override { outLook.tint.a *= _alpha; }
    bool IsOpenAt(Vec2) const override { return _takesHits; }

private:
    float _alpha = 1;
    bool _isInteractable = true, _takesHits = true;
};

/// What lies below this object is touched only inside its rectangle, and seen only there or inside the shape
/// of its own image.
class Mask : public CanvasPart {
public:
    Mask() : CanvasPart(MASK) {}
    bool IsShape() const { return _isShape; }
    void Fields(FieldList& f) override { f("shape", _isShape); }
    bool IsOpenAt(Vec2 inPoint) const override { return transform().AsRect()->Bounds().Contains(inPoint); }

private:
    bool _isShape = false;
};

/// The images below this object are not seen themselves: they are holes in all that its parent draws after
/// it.
class Holes : public CanvasPart {
public:
    Holes() : CanvasPart(HOLES) {}
    bool IsOpenAt(Vec2) const override { return false; }
};
