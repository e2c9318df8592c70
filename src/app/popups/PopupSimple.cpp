#include "app/popups/PopupSimple.h"
#include "engine/Template.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupSimple, .local_path = "Prefabs/Popup/PopupSimple", .question = true);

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
    Arrange();

    const auto type = GetParam<EButtonType>("buttonType");
    BTN_confirm->sceneObject().SetActive(type != EButtonType::Yes_No);
    BTN_close->sceneObject().SetActive(type == EButtonType::OK_Exit);
    BTN_yes->sceneObject().SetActive(type == EButtonType::Yes_No);
    BTN_no->sceneObject().SetActive(type == EButtonType::Yes_No);
}

// The panel grows with what it has to say and to show, and its ribbon with the title.
void PopupSimple::Arrange()
{
    constexpr float MARGIN = 180, LEAST = 320, ROOM_OF_PRIZE = 215;
    SceneObject& panel = *TXT_content->sceneObject().Parent();
    Vec2 size{panel.rectTransform().Size().x, std::max(TXT_content->PreferredHeight() + MARGIN, LEAST)};
    if (const auto prize = GetParam<Asset<Sprite>>("prize")) {
        const auto show = Template::Instantiate("Prefabs/Popup/Prize", panel);
        show->SetSiblingIndex(0);
        show->FindAnywhere("picture")->GetComponent<Image>()->SetSprite(prize);
        RectTransform& text = TXT_content->sceneObject().rectTransform();
        text.SetAnchoredPosition(text.AnchoredPosition() - Vec2{0, ROOM_OF_PRIZE / 2});
        size.y = TXT_content->PreferredHeight() + MARGIN + ROOM_OF_PRIZE;
    }
    panel.rectTransform().SetSize(size);

    RectTransform& ribbon = TXT_title->sceneObject().Parent()->rectTransform();
    const float lack = TXT_title->PreferredWidth() - TXT_title->sceneObject().rectTransform().Size().x;
    if (lack > 0)
        ribbon.SetSize({std::min(ribbon.Size().x + std::ceil(lack) + 1, size.x), ribbon.Size().y});
    for (const auto& label : {TXT_title, TXT_yes, TXT_no})
        FitOnOneLine(*label);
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
