#pragma once
#include "ui/MrvPopup.h"

class Collider;
class Image;
class Label;

/// A popup without buttons, which hears of the fingers that leave the screen over its own collider.
class TouchDetectPopUp : public MrvPopup {
protected:
    void PostOpen() override;
    void OnUpdate() override;
    /// With the point of the screen.
    virtual void OnTouched(Vec2 /*inPos*/) {}

private:
    /// None until it has opened.
    Ref<Collider> _collider;
};

/// A picture and a few words about one thing in the game. A tap closes it.
class PopupGuide : public TouchDetectPopUp {
public:
    /// TYPE: the number of the page, an int.
    enum class EParam { TYPE };

    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void OnTouched(Vec2) override { Close(); }

private:
    std::vector<Ref<Image>> _images;
    Ref<Label> _contents;
};
