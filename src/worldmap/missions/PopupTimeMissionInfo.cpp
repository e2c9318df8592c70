#include "worldmap/missions/PopupTimeMissionInfo.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "ui/PopupAttribute.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/town/MissionTime.h"

POPUP(PopupTimeMissionInfo, .local_path = "Prefabs/UI/Popup/WorldMap/TimeMissionInfo/PopupTimeMissionInfo",
      .first_state = true);

using ProjectExtensions::Locale;

constexpr const char* TICKING = "UI_Fast_MissionClear";

void PopupTimeMissionInfo::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_cashFadeOut", OBJ_cashFadeOut)("BTN_close", BTN_close)("BTN_buy", BTN_buy)("BTN_complete",
                                                                                      BTN_complete);
    f("TXT_content", TXT_content)("TXT_remainTime", TXT_remainTime)("TXT_price", TXT_price);
    f("TXT_cash_fade", TXT_cash_fade)("m_spine", m_spine);
}

void PopupTimeMissionInfo::PrevOpen()
{
    MrvPopup::PrevOpen();
    m_spine->SetTimeScale(0);
    SetUI(GetParam<std::string>(EParam::S_MISSION_ID));
}

void PopupTimeMissionInfo::SetUI(const std::string& inMissionId)
{
    const auto* mission = Statics::Instance().mission.Find(inMissionId);
    const auto* stat = ServerModel::Instance().mission_stat_set.Find(inMissionId);
    if (!mission || !stat)
        return Close();
    _mission = *mission;
    TXT_content->SetText(Locale(_mission.name));
    StartRoutine(Co_CountDown(stat->complete_tm));
}

Routine PopupTimeMissionInfo::Co_CountDown(DateTime inCompleteTime)
{
    for (TimeSpan left; (left = inCompleteTime - ServerModel::Instance().localServerTime()) > 0s;) {
        const std::string hours = left >= 1h ? Text::Format(Locale("TIME_HOURS"), int(left / 1h)) + " " : "";
        const std::string minutes = Text::Format(Locale("TIME_MINUTES"), std::max(int(left / 1min % 60), 1));
        TXT_remainTime->SetText(hours + minutes + " " + Locale("LEFT_TIME_POSTFIX"));
        TXT_price->SetText(Text::Format("{0:N0}", _currentBillCount = MissionTime::PriceNow(_mission, left)));
        co_await Seconds{1};
    }
    BTN_buy->sceneObject().SetActive(false);
    BTN_complete->sceneObject().SetActive(true);
}

void PopupTimeMissionInfo::PostOpen()
{
    m_spine->SetTimeScale(1);
    SoundManager::Instance().Play(TICKING, "sfx_ui");
}

void PopupTimeMissionInfo::OnButtonEvent(Ref<Button> inButton)
{
    if (isFadeoutAnim)
        return;
    if (inButton == BTN_close)
        Close();
    else if (inButton == BTN_buy)
        OnPayForBill();
    else if (inButton == BTN_complete)
        OnComplete();
}

void PopupTimeMissionInfo::OnAndroidBackbutton()
{
    if (!isFadeoutAnim)
        MrvPopup::OnAndroidBackbutton();
}

void PopupTimeMissionInfo::OnPayForBill()
{
    if (_currentBillCount <= ServerModel::Instance().user_attr->cash)
        return void(StartRoutine(Co_Pay()));
    SetParam(EParam::B_NOT_ENOUGH_BILL, true);
    Exit();
}

Routine PopupTimeMissionInfo::Co_Pay()
{
    SoundManager::Instance().Play("UI_Immediately_Complete", "sfx_ui");
    isFadeoutAnim = true;
    BTN_buy->sceneObject().SetActive(false);
    TXT_cash_fade->SetText("-" + TXT_price->GetText());
    OBJ_cashFadeOut->SetActive(true);
    co_await Seconds{1};
    OnComplete();
}

void PopupTimeMissionInfo::OnComplete()
{
    SetParam(EParam::S_COMPLETE_MISSION_ID, _mission.id);
    Exit();
}

void PopupTimeMissionInfo::PrevClose()
{
    SoundManager::Instance().StopClip(TICKING, "sfx_ui");
    MissionEventManager::Instance().ClearPrevCompleteMissionIds();
}
