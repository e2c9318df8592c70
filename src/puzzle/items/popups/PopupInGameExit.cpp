#include "puzzle/items/popups/PopupInGameExit.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/items/popups/GoalRow.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameExit, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameExit", .question = true);

using ProjectExtensions::Locale;

void PopupInGameExit::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_quit", BTN_quit)("TXT_title", TXT_title)("TXT_loseHaert", TXT_loseHaert)("TXT_quit", TXT_quit);
    f("TXT_continue", TXT_continue)("RT_MissionBlocks", RT_MissionBlocks);
}

void PopupInGameExit::PrevOpen()
{
    TXT_title->SetText(Locale("POPUP_TEXT_INGAME_EXIT_TITLE"));
    TXT_loseHaert->SetText(Locale("POPUP_TEXT_INGAME_EXIT_LOSE_HEART"));
    TXT_quit->SetText(Locale("POPUP_TEXT_INGAME_EXIT_EXIT"));
    TXT_continue->SetText(Locale("POPUP_TEXT_CONTINUE"));
    GoalRow::ShowProgress(*RT_MissionBlocks);
}

void PopupInGameExit::OnButtonEvent(Ref<Button> inButton)
{
    _param = {{RESULT_PARAM_KEY, inButton == BTN_quit ? EParam::RESTART : EParam::CONTINUE}};
    Exit();
}

void PopupInGameExit::OnExitBtnClicked()
{
    _param = {{RESULT_PARAM_KEY, EParam::EXIT}};
    Exit();
}

void PopupInGameExit::OnAndroidBackbutton()
{
    _param = {{RESULT_PARAM_KEY, EParam::CONTINUE}};
    MrvPopup::OnAndroidBackbutton();
}
