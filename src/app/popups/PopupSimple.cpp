#include "app/popups/PopupSimple.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupSimple, .local_path = "Prefabs/Popup/PopupSimple", .queues = true);

namespace {
void FitOnOneLine(Label& ioLabel)
{
    const float room = ioLabel.sceneObject().rectTransform().Size().x, needed = ioLabel.PreferredWidth();
    if (needed > room)
        ioLabel.SetFontSize(std::floor(ioLabel.Style().size * room / needed));
}
} // namespace

void PopupSimple::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_close", BTN_close)("BTN_yes", BTN_yes)("BTN_no", BTN_no)("BTN_confirm", BTN_confirm);
    f("TXT_content", TXT_content)("TXT_title", TXT_title)("TXT_yes", TXT_yes)("TXT_no", TXT_no)("TXT_ok",
                                                                                                TXT_ok);
}

void PopupSimple::PrevOpen()
{
    MrvPopup::PrevOpen();
    const auto write = [&](Label& outLabel, const char* inParam, std::string_view inUsual) {
        const auto text = GetParam<std::string>(inParam);
        outLabel.SetText(ProjectExtensions::Locale(text.empty() ? inUsual : text));
    };
    write(*TXT_content, "text", "");
    write(*TXT_title, "titleText", "POPUP_TITLE_COMMON_NOTICE");
    write(*TXT_yes, "yesButtonText", "BT_YES");
    write(*TXT_no, "noButtonText", "BT_NO");
    TXT_ok->SetText(ProjectExtensions::Locale("BT_CONFIRM"));
    for (const auto& label : {TXT_yes, TXT_no})
        FitOnOneLine(*label);

    // The panel grows with what it has to say.
    constexpr float MARGIN = 180, LEAST = 320;
    RectTransform& panel = TXT_content->sceneObject().Parent()->rectTransform();
    panel.SetSize({panel.Size().x, std::max(TXT_content->PreferredHeight() + MARGIN, LEAST)});

    const auto type = GetParam<EButtonType>("buttonType");
    BTN_confirm->sceneObject().SetActive(type != EButtonType::Yes_No);
    BTN_close->sceneObject().SetActive(type == EButtonType::OK_Exit);
    BTN_yes->sceneObject().SetActive(type == EButtonType::Yes_No);
    BTN_no->sceneObject().SetActive(type == EButtonType::Yes_No);
}

void PopupSimple::Lift()
{
    SetViewCamera(nullptr);
    SetSortingLayerName("LoadingLayer");
}

void PopupSimple::Answer(bool inIsYes)
{
    if (!HasParam("result"))
        SetParam("result", inIsYes);
}

void PopupSimple::OnButtonEvent(Ref<Button> inButton)
{
    const bool isNo = inButton == BTN_close || inButton == BTN_no;
    Answer(!isNo);
    Exit();
    if (isNo || (inButton == BTN_confirm && SoundsOfFailure()))
        PlaySound("Button_Cancle_01", "sfx_ui");
}

void PopupSimple::OnAndroidBackbutton()
{
    Answer(GetParam<EButtonType>("buttonType") == EButtonType::OK || GetParam<bool>("isBackYes"));
    if (SoundsOfFailure())
        PlaySound("Button_Cancle_01", "sfx_ui");
    MrvPopup::OnAndroidBackbutton();
}
