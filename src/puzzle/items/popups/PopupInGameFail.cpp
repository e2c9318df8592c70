#include "puzzle/items/popups/PopupInGameFail.h"
#include "engine/interface/Label.h"
#include "foundation/GameConfig.h"
#include "foundation/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameFail, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameFail");

void PopupInGameFail::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_buy", BTN_buy)("TXT_title", TXT_title)("TXT_content", TXT_content)("TXT_continue", TXT_continue);
    f("TXT_confirm", TXT_confirm);
}

void PopupInGameFail::PrevOpen()
{
    MrvPopup::PrevOpen();
    // Whatever way the player leaves by.
    SetParam(PARAM_KEY_CLICK_BUTTON, std::string(GetParam<bool>(EParam::B_INDUCE_TO_CONTINUE)
                                                     ? PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE
                                                     : PARAM_KEY_CLICK_NO));
    const bool isKeepPlayable = GetParam<bool>(EParam::B_KEY_KEEP_PLAYABLE);
    TXT_title->SetText(ProjectExtensions::Locale("POPUP_FAIL_TITLE"));
    TXT_content->SetText(isKeepPlayable ? ProjectExtensions::Locale("POPUP_FAIL_NO_MORE_MOVE")
                                        : ProjectExtensions::Locale("POPUP_FAIL_NO_MORE_BLOCK_TO_MOVE"));
    TXT_continue->SetText(ProjectExtensions::Locale("BT_CONTINUE"));
    TXT_confirm->SetText(ProjectExtensions::Locale("BT_CONFIRM"));
    BTN_buy->sceneObject().SetActive(isKeepPlayable && GameConfig::INGAME_TESTER);
}

void PopupInGameFail::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_buy)
        SetParam(PARAM_KEY_CLICK_BUTTON, std::string(PARAM_KEY_CLICK_YES));
    Exit();
}
