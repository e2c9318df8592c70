#pragma once
#include "engine/draw/Sprite.h"
#include "engine/interface/CanvasPart.h"
#include "engine/interface/Pointers.h"

/// The base of what a finger works: it gives way while it is pressed and pales while it can't be used. An
/// image of the sprite "button" shows "button_down" meanwhile, when its sheet has one, and what lies on it
/// sinks as far.
class Widget : public CanvasPart, public PressListener {
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool inIsInteractable) { _isInteractable = inIsInteractable; }
    /// Interactable, switched on, and in no canvas group that says otherwise.
    bool CanBeUsed() const;

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override { f("interactable", _isInteractable)("gives_way", _givesWay); }
    void Change(Look& outLook) const override;

    void OnPointerDown(const Pointer&) override;
    void OnPointerUp(const Pointer&) override;

protected:
    Widget() : CanvasPart(LOOK) {}
    void OnHide() override { _isPressed = false; }
    /// For messages: the names from the top object down to this one.
    std::string Path() const;

private:
    /// How far it has given way, 0 to 1.
    float Depth() const;

    void GiveWay(Look& outLook, float inDepth) const;

    bool _isInteractable = true, _givesWay = true, _isPressed = false;
    /// When it was pressed or let go.
    double _changedAt = -1;
    /// The present sprite of its image, and that one's pressed form or none.
    Asset<Sprite> _sprite, _pressedSprite;
};
