#include "puzzle/items/popups/PopupInGameRestart.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "foundation/ProjectExtensions.h"
#include "puzzle/board/StageData.h"
#include "puzzle/presentation/hud/MissionItem.h"
#include "puzzle/session/MissionManager.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameRestart, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameRestart");

void PopupInGameRestart::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_btnStart", _btnStart)("_txtTitle", _txtTitle)("_txtStart", _txtStart);
    f("_missionBlockContainer", _missionBlockContainer);
}

void PopupInGameRestart::PrevOpen()
{
    MrvPopup::PrevOpen();
    _txtTitle->SetText(ProjectExtensions::Locale("STAGE_NUMBER", MissionManager::It().StageIdConverted()));
    _txtStart->SetText(ProjectExtensions::Locale("POPUP_TEXT_RESTART"));
    const auto& goals = StageDataManager::It().StageData.MissionData->GetItems();
    constexpr float SPACING = 70;
    float place = goals.size() == 3 ? -80 : goals.size() == 2 ? -40 : 0;
    for (const auto& [key, count] : goals) {
        const auto item = Template::Instantiate("Prefabs/UI/Popup/InGame/Contents/MissionItemDetail",
                                                _missionBlockContainer);
        item->GetComponent<MissionItemDetail>()->Show(key, count);
        item->transform().SetLocalPosition({place, 0});
        place += SPACING;
    }
}

void PopupInGameRestart::OnButtonEvent(Ref<Button> inButton)
{
    _param = {{PARAM_KEY_CLICK_BUTTON, inButton == _btnStart}};
    Exit();
}
