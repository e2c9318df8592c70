#pragma once
#include "app/popups/small/PopupGuide.h"

/// The name of a parameter for popups that have only one.
enum class PopupParam { VALUE };

/// Says that an area is done; its value is the area's number, as a text. Nothing in the game opens it.
class PopupClearDistrict : public TouchDetectPopUp {
public:
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void OnTouched(Vec2) override { Close(); }

private:
    Ref<Label> _contents;
};
