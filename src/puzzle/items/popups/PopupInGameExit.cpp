#include "puzzle/items/popups/PopupInGameExit.h"
#include "engine/interface/Label.h"
#include "foundation/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameExit, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameExit");

void PopupInGameExit::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_quit", BTN_quit)("TXT_title", TXT_title)("TXT_loseHaert", TXT_loseHaert)("TXT_quit", TXT_quit);
    f("TXT_continue", TXT_continue);
}

void PopupInGameExit::PrevOpen()
{
    MrvPopup::PrevOpen();
    TXT_title->SetText(ProjectExtensions::Locale("POPUP_TEXT_INGAME_EXIT_TITLE"));
    TXT_loseHaert->SetText(ProjectExtensions::Locale("POPUP_TEXT_INGAME_EXIT_LOSE_HEART"));
    TXT_quit->SetText(ProjectExtensions::Locale("POPUP_TEXT_INGAME_EXIT_EXIT"));
    TXT_continue->SetText(ProjectExtensions::Locale("POPUP_TEXT_CONTINUE"));
}

void PopupInGameExit::OnButtonEvent(Ref<Button> inButton)
{
    _param = {{RESULT_PARAM_KEY, inButton == BTN_quit ? EParam::RESTART : EParam::CONTINUE}};
    Exit();
}
