/*
 * Runs one row of the mission list, from what it shows to what a click sets off. Reset copies the
 * mission, reads the group counts and lets UpdateUI choose the button and the time display;
 * SetCheckBox relies on both results and so has to come after it. Clicks enter through
 * OnButtonEvent, and a paid start runs through StartIconAnimation, which calls List::Start only
 * when its animation is over. The check and payment animations hold the parent with
 * SetAnimationDelay while they run.
 */
#include "worldmap/missions/TableViewNormalMissionListCell.h"
#include "engine/Clock.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "story/missions/MissionEventManager.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/counters/TopCounters.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/missions/PopupNormalMissionList.h"
#include "worldmap/town/MissionTime.h"

COMPONENT(TableViewNormalMissionListCell);

using Cell = TableViewNormalMissionListCell;
using List = PopupNormalMissionList;
using ProjectExtensions::Locale;

namespace {
void Show(const Ref<Button>& inButton, bool inIsShown = true)
{
    inButton->sceneObject().SetActive(inIsShown);
}

void Play(const char* inClip)
{
    SoundManager::Instance().Play(inClip, "sfx_ui");
}
} // namespace

void Cell::Fields(FieldList& f)
{
    f("OBJ_requireTime", OBJ_requireTime)("OBJ_remainTime", OBJ_remainTime)("OBJ_starFadeOut",
                                                                            OBJ_starFadeOut);
    f("OBJ_cashFadeOut", OBJ_cashFadeOut)("OBJ_checkBoxSet", OBJ_checkBoxSet)("OBJ_tutorialArrow",
                                                                              OBJ_tutorialArrow);
    f("IMG_clear", IMG_clear)("_goodEffectTemplate", _goodEffectTemplate)("OBJ_starIcon", OBJ_starIcon);
    f("OBJ_cashIcon", OBJ_cashIcon)("IMG_missionIcon", IMG_missionIcon)("BTN_missionStart", BTN_missionStart);
    f("BTN_clearNowBuyTime", BTN_clearNowBuyTime)("BTN_complete", BTN_complete)("BTN_getReward",
                                                                                BTN_getReward);
    f("TXT_content", TXT_content)("TXT_requireTime", TXT_requireTime)("TXT_remainTime", TXT_remainTime);
    f("TXT_starCount", TXT_starCount)("TXT_cash", TXT_cash)("TXT_star_fade", TXT_star_fade);
    f("TXT_cash_fade", TXT_cash_fade)("spine_zibzab", spine_zibzab)("_checkBoxList", _checkBoxList);
}

// ---- What it shows

void Cell::Reset(const ServerStatics::Mission& inMission, Ref<List> inParent)
{
    _parent = inParent;
    _mission = inMission;
    spine_zibzab->SetAnimation("hide1", false);
    const MissionEventManager& missions = MissionEventManager::Instance();
    // Both counts are a snapshot: UpdateUI doesn't read them again, only another Reset renews
    // them.
    _totalGroupCount =
        missions.GetTotalMissionCountByGroupId(_mission.area, EMissionType::NORMAL, _mission.group_id);
    _completeGroupCount =
        missions.GetCompleteMissionCountByGroupId(_mission.area, EMissionType::NORMAL, _mission.group_id);
    TXT_starCount->SetText(std::to_string(_mission.star));
    TXT_star_fade->SetText(Text::Format("-{0}", _mission.star));
    TXT_content->SetText(Locale(_mission.name));
    // Without boxes or a time below it, the name stands in the middle.
    if (RectTransform& name = TXT_content->sceneObject().rectTransform();
        !IsGroupCheckType() && !_mission.timeMission())
        name.SetAnchoredPosition({name.AnchoredPosition().x, 4});
    SetMissionIcon();
    UpdateUI();
}

void Cell::SetMissionIcon()
{
    if (const auto icon = TownAssets::GetSprite("mission_icons", _mission.icon))
        IMG_missionIcon->SetSprite(icon);
}

void Cell::DisableAllButtons()
{
    for (const auto& button : {BTN_missionStart, BTN_clearNowBuyTime, BTN_complete, BTN_getReward})
        Show(button, false);
    // The time displays go too, so UpdateUI starts from an empty row and switches on just what its
    // case needs.
    OBJ_requireTime->SetActive(false);
    OBJ_remainTime->SetActive(false);
}

void Cell::UpdateUI()
{
    const auto running = MissionEventManager::Instance().GetPlayingTimeMissionData();
    // Points into the local `running`, so the date goes to UpdateTime by value; that routine lives
    // on after this method returns.
    const DateTime* end = running.Find(_mission.id);
    // An entry among the running ones means TIME_END even if its date has passed; UpdateTime then
    // skips its countdown and shows the complete button.
    _eventType = !_mission.timeMission() ? EEventType::NORMAL
                 : end                   ? EEventType::TIME_END
                                         : EEventType::TIME_BEGIN;
    DisableAllButtons();
    if (_eventType == EEventType::TIME_END) {
        OBJ_remainTime->SetActive(true);
        StartRoutine(UpdateTime(*end));
    } else if (_eventType == EEventType::TIME_BEGIN) {
        OBJ_requireTime->SetActive(true);
        TXT_requireTime->SetText(MissionTime::DurationText(_mission.duration * 1s));
        Show(BTN_missionStart);
    } else if (_mission.star > 0) {
        Show(BTN_missionStart);
    } else {
        Show(BTN_getReward);
        _parent->SetSpineRewardClickable(_mission.id);
    }
}

Routine Cell::UpdateTime(DateTime inCompleteTime)
{
    // Measured anew against the server's time on each call, so long waits don't add up to an
    // error. With 2.5 s left the loop passes at about 2.5, 1.5 and 0.5 s, and the complete button
    // comes up to a second after the end.
    const auto left = [=] { return inCompleteTime - ServerModel::Instance().localServerTime(); };
    Show(BTN_clearNowBuyTime);
    while (left() > 0s) {
        TXT_remainTime->SetText(MissionTime::DurationText(left()));
        ShowPrice(MissionTime::PriceNow(_mission, left()));
        co_await Seconds{1};
    }
    TXT_remainTime->SetText(Locale("TIME_MISSION_COMPLETE"));
    Show(BTN_clearNowBuyTime, false);
    Show(BTN_complete);
}

void Cell::ShowPrice(int inPrice)
{
    // Keeps the amount along with the text: OnClickCoin compares this number and
    // StartIconAnimation takes it off the counter, so both agree with the label.
    TXT_cash->SetText(std::to_string(_coinCount = inPrice));
    TXT_cash_fade->SetText(Text::Format("-{0}", inPrice));
}

// ---- Ticks

// A mission whose time runs counts as complete, but has no tick yet.
void Cell::SetCheckBox(bool isAnimationCandidate)
{
    OBJ_checkBoxSet->SetActive(IsGroupCheckType());
    if (!IsGroupCheckType())
        return;
    // The flag counts as 1 or 0. In a group of 3 with 2 complete and no time running, a candidate
    // gives 1: box 0 is ticked, box 1 stays open for Co_StartGroupCheckAnimation, and
    // IsGroupCheckAnimationTarget is true because 2 differs from 1.
    _groupCheckBoxCount = _completeGroupCount - isAnimationCandidate;
    const int ticked = _groupCheckBoxCount - (_eventType == EEventType::TIME_END);
    for (int i = 0; i < int(_checkBoxList.size()); ++i) {
        const auto tick = _checkBoxList[i]->Find("CheckInner");
        _checkBoxList[i]->SetActive(i < _totalGroupCount);
        tick->SetActive(i < ticked);
        if (i < ticked)
            tick->GetComponent<Animator>()->Play("UI_check_1_Idle_1", 1);
    }
}

Routine Cell::Co_StartGroupCheckAnimation(Callback<> inCallback)
{
    _parent->SetAnimationDelay(true);
    // The count of ticked boxes is also the index of the first open one. As size_t a count of -1
    // becomes huge, so the test rejects that as well.
    if (size_t(_groupCheckBoxCount) < _checkBoxList.size())
        _checkBoxList[_groupCheckBoxCount]->Find("CheckInner")->SetActive(true);
    Play("UI_MultipleMission_Check");
    co_await Seconds{0.5f};
    inCallback();
    _parent->SetAnimationDelay(false);
}

Routine Cell::Co_StartCheckAnimation(Callback<> inCallback)
{
    _parent->SetAnimationDelay(true);
    _parent->ZibzabMissionClearAnimation(true);
    Play("UI_Zibzab_Check");
    // Over everything, and beyond the edges of the list.
    SceneObject& koala = spine_zibzab->sceneObject();
    koala.SetParent(_parent->sceneObject());
    // Both handlers are in place before the animation starts below, so none of its events is
    // missed.
    spine_zibzab->Marked.Add(this, [this](const std::string& inEvent) {
        if (inEvent == "CLEAR_OUT")
            IMG_clear->SetActive(true);
    });
    spine_zibzab->Completed.Add(this, [this, &koala](const std::string&) {
        // Switching the koala off is the signal that the wait below looks for.
        koala.SetActive(false);
        koala.SetParent(sceneObject());
    });
    spine_zibzab->SetAnimation("start1", false);
    co_await Until([&] { return !koala.IsActiveSelf(); });
    inCallback();
    _parent->ZibzabMissionClearAnimation(false);
    _parent->SetAnimationDelay(false);
}

// ---- Buttons

void Cell::OnButtonEvent(Ref<Button> inButton)
{
    // Clicks during a hold are dropped, not kept for later.
    if (_parent->IsHeld())
        return;
    if (inButton == BTN_clearNowBuyTime)
        OnClickCoin();
    else if (inButton == BTN_complete)
        OnClickComplete();
    else if (inButton == BTN_getReward && _parent->isGetableMissionReward())
        OnClickReward();
    else if (inButton == BTN_missionStart)
        OnClickStar();
}

void Cell::OnClickStar()
{
    OBJ_tutorialArrow->SetActive(false);
    // Having exactly the price is enough: 3 stars pay for a mission of 3, while 2 only bring up
    // the message.
    if (ServerModel::Instance().user_attr->star < _mission.star)
        Publish(List::MessageNotEnoughStar{});
    else
        StartRoutine(StartIconAnimation(EGoodType::STAR));
}

void Cell::OnClickCoin()
{
    OBJ_tutorialArrow->SetActive(false);
    // Measured by the price that ShowPrice stored last, not by one worked out at the click.
    if (ServerModel::Instance().user_attr->cash < _coinCount)
        Publish(List::MessageNotEnoughCoin{});
    else
        StartRoutine(StartIconAnimation(EGoodType::CASH));
}

void Cell::OnClickComplete()
{
    OBJ_tutorialArrow->SetActive(false);
    List::Start(_mission.id);
}

void Cell::OnClickReward()
{
    OBJ_tutorialArrow->SetActive(false);
    _parent->Collect(_mission.id);
}

Routine Cell::StartIconAnimation(EGoodType inGoodType)
{
    const bool isStar = inGoodType == EGoodType::STAR;
    const auto goal = isStar ? OBJ_starIcon : OBJ_cashIcon;
    const auto button = isStar ? BTN_missionStart : BTN_clearNowBuyTime;
    const auto paid = isStar ? OBJ_starFadeOut : OBJ_cashFadeOut;
    const auto& owned = ServerModel::Instance().user_attr;
    _parent->SetAnimationDelay(true);
    Publish(List::MessageInteraction{false});
    // Only the counter's display drops here. With 7 stars and a price of 2 it goes to 5, while
    // this method leaves user_attr at 7.
    if (isStar)
        Publish(TopNormalJuiceUI::MessageUpdateCount{owned->star - _mission.star, true});
    else
        Publish(TopCoinUI::MessageUpdateCount{owned->cash - _coinCount, true});

    // Has to be filled while Publish runs, as it is read soon after without a wait. With no answer
    // the flight is left out and the icon appears straight on the button.
    std::optional<Vec3> counter;
    Publish(MessagePosition{isStar ? "Star" : "Cash", {this, [&](Vec3 inPlace) { counter = inPlace; }}});
    SceneObject& flight = _goodEffectTemplate->Copy(_parent->sceneObject());
    const auto icon = flight.Find("object")->GetComponent<Image>();
    flight.GetComponent<Canvas>()->SetSortingLayer(_parent->sortingLayerName());
    flight.GetComponent<Canvas>()->SetSortingOrder(_parent->sortingOrder() + 2);
    flight.SetActive(true);
    icon->SetSprite(goal->GetSprite());
    icon->SetNativeSize();
    if (counter) {
        flight.GetComponent<Animator>()->Play("Move_1");
        Play("UI_Use_Star");
        co_await Co_SendIcon(icon->transform(), counter->XY(), goal->transform().Position().XY(), 1, 0.75f,
                             1);
    }
    // The flight's last frame falls short of the goal, and without a flight the icon hasn't been
    // moved at all, so it is set down here in both cases.
    icon->transform().SetPosition(goal->transform().Position());
    flight.GetComponent<Animator>()->Play("Hit_1");
    button->GetComponent<Animator>()->Play("CustomShakeHorisontal");
    co_await Seconds{0.45f};
    Show(button, false);
    paid->SetActive(true);
    co_await Seconds{0.5f};
    paid->SetActive(false);
    flight.Destroy();
    _parent->SetAnimationDelay(false);
    List::Start(_mission.id);
}

// It swings out to the left, tilts on its way, and is fastest at its end.
Routine Cell::Co_SendIcon(Transform& ioIcon, Vec2 inStart, Vec2 inEnd, float inStartScale, float inEndScale,
                          float inTime)
{
    const Vec2 control{inStart.x - 300, inEnd.y - 300};
    for (float time = 0; time < inTime; time += Clock::Delta()) {
        // The cube makes a slow start: at half the time part is 0.125, which tilts the icon by
        // 7.5. The tilt peaks at 30 when part is 0.5 and returns towards 0. An inTime of 0 doesn't
        // enter the loop, so nothing is divided by it.
        const float part = std::pow(time / inTime, 3.f);
        ioIcon.SetPosition(FlyingPath::Bezier2(inStart, control, inEnd, part));
        ioIcon.SetLocalScale(Lerp(inStartScale, inEndScale, part));
        ioIcon.SetLocalAngle(60 * std::min(part, 1 - part));
        co_await NextFrame{};
    }
    // part doesn't reach 1 in the loop, so the end values of scale and angle are set here; the
    // position is left to the caller.
    ioIcon.SetLocalScale(inEndScale);
    ioIcon.SetLocalAngle(0);
}
