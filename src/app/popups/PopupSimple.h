#pragma once
#include "ui/MrvPopup.h"

class Label;

/// The dialog that `SimplePopup` opens. Its parameters: "text", "buttonType", and if they are to differ from
/// the usual "titleText", "yesButtonText", "noButtonText", "soundType" and "prize". It leaves the answer in
/// "result".
class PopupSimple : public MrvPopup {
public:
    enum class EButtonType { OK, OK_Exit, Yes_No };
    /// fail: the button plays the sound of a failure.
    enum class ESoundType { normal, fail };

    /// Above the busy spinner and the overlay of a scene change.
    void Lift();

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void Arrange();
    /// The first answer counts.
    void Answer(bool inIsYes);
    bool SoundsOfFailure() const { return GetParam<ESoundType>("soundType") == ESoundType::fail; }

    Ref<Button> BTN_close, BTN_yes, BTN_no, BTN_confirm;
    Ref<Label> TXT_content, TXT_title, TXT_yes, TXT_no, TXT_ok;
};
