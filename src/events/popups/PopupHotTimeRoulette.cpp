#include "events/popups/PopupHotTimeRoulette.h"
#include "app/popups/SimplePopup.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "events/PermanentEventExtension.h"
#include "events/TimeEventManager.h"
#include "events/popups/HotTimeRoulette.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "server/client/api/Server.h"
#include "server/client/local/KeptCalls.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

POPUP(PopupHotTimeRoulette, .local_path = "Prefabs/UI/Popup/WorldMap/Roulette/PopupHotTimeRoulette",
      .sync = false);

namespace {
constexpr auto ROULETTE = ServerStatics::PermanentEvent::HOT_TIME_ROULETTE;
/// The user flag with the time of the last spin.
constexpr const char* LAST_SPIN = "HOTTIME_ROULETTE_UPDATE_DATE";
constexpr const char *EXPIRED = "HOT_TIME_ROULETTE_EXPIRED", *NO_PRIZE = "0:0:0";
/// The call of a spin, kept until the player sees his prize: whatever comes between, the same call brings the
/// same prize.
constexpr KeptCalls UNSEEN(EServerMethod::BATCH, "HOT_TIME_ROULETTE_SPIN");

/// Once the player has spun, the window is over for him: the world map takes the banner away.
void EndWindowIfSpun()
{
    if (!PopupHotTimeRoulette::CheckUsable())
        TimeEventManager::Instance()->Callback(NameOf(TimeEventManager::EType::permanent_event), ROULETTE,
                                               TimeEventManager::EState::END);
}
} // namespace

int PopupHotTimeRoulette::GetUsableEventId()
{
    const auto* event = PermanentEventExtension::FirstEnabledForUI(ROULETTE);
    if (!event)
        return -1;
    const auto spun = DateTime::Parse(ServerDatas::UserFlag::Get<std::string>(LAST_SPIN));
    const auto [from, to] = event->HoursInSight();
    const bool isSpun = spun && from <= *spun && *spun <= to;
    return isSpun && UNSEEN.IsEmpty() ? -1 : event->id;
}

void PopupHotTimeRoulette::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_roulette", _roulette)("_btnExit", _btnExit);
}

void PopupHotTimeRoulette::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnSpin", &PopupHotTimeRoulette::OnSpin)("Exit", &PopupHotTimeRoulette::Exit);
}

void PopupHotTimeRoulette::OnCreate()
{
    MrvPopup::OnCreate();
    _roulette->sceneObject().SetActive(false);
}

void PopupHotTimeRoulette::PrevOpen()
{
    MrvPopup::PrevOpen();
    if (const auto* event = PermanentEventExtension::FirstEnabled(ROULETTE))
        _roulette->Init({this, &PopupHotTimeRoulette::ShowReward}, event->subevent_id);
    else
        Leave(EXPIRED);
    PutCharacterAbove(*this);
}

void PopupHotTimeRoulette::PostOpen()
{
    _roulette->sceneObject().SetActive(true);
    _roulette->Enter();
}

void PopupHotTimeRoulette::PrevClose()
{
    Tween::AnchoredMove(_roulette->sceneObject().rectTransform(), {Tween::KEEP, -1000}, 0.5f);
}

void PopupHotTimeRoulette::OnAndroidBackbutton()
{
    if (_btnExit->IsActiveSelf())
        MrvPopup::OnAndroidBackbutton();
}

void PopupHotTimeRoulette::PutCharacterAbove(const MrvPopup& inPopup)
{
    const auto canvas = _roulette->Character().sceneObject().GetComponentAbove<Canvas>();
    canvas->SetSortingLayer(inPopup.sortingLayerName());
    canvas->SetSortingOrder(inPopup.sortingOrder() + 1);
}

// ---- A spin

void PopupHotTimeRoulette::OnSpin()
{
    _btnExit->SetActive(false);
    if (const auto* event = PermanentEventExtension::FirstEnabled(ROULETTE))
        ProcessSpin(event->subevent_id);
    else
        Leave(EXPIRED);
}

void PopupHotTimeRoulette::ProcessSpin(int inEventId)
{
    _roulette->Spin(inEventId);
    const DateTime now = ServerModel::Instance().localServerTime();
    if (const auto earlier = UNSEEN.All(); !earlier.empty())
        _spin = earlier[0];
    else
        _spin = Server::batch({Server::roulette(inEventId), Server::roulette_interval(true),
                               Server::userflag_update(LAST_SPIN, now.ToText())});
    _spin.Send({this, &PopupHotTimeRoulette::OnSpinAnswered});
    UNSEEN.Keep(_spin);
}

void PopupHotTimeRoulette::OnSpinAnswered(bool inIsSuccess)
{
    const ServerModel& model = ServerModel::Instance();
    const std::string& prize = model.roulette_reward->item_ids;
    const bool hasPrize = inIsSuccess && !prize.empty() && prize != NO_PRIZE;
    if (!hasPrize && !_spin.IsOpen())
        UNSEEN.Forget(_spin);
    if (!inIsSuccess)
        return Leave(model.latestErrorMessage());
    if (!hasPrize)
        return Leave(EXPIRED);
    _rewardItemIds = prize;
    _roulette->Stop(prize);
}

void PopupHotTimeRoulette::ShowReward()
{
    UNSEEN.Forget(_spin);
    EndWindowIfSpun();
    using enum PopupSubtitleMissionAllClear::EParam;
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {this, [this](MrvPopup& inReward) { PutCharacterAbove(inReward); }},
        {this, [this](const Hashtable&) { Exit(); }},
        {{S_REWARD_ITEM_IDS, _rewardItemIds},
         {V_ITEM_APPEAR_POS, Vec3()},
         {B_UPDATE_FROM_SERVER_DATA, true},
         {B_ANGEL_DISABLE, true}});
}

void PopupHotTimeRoulette::Leave(const std::string& inWhy)
{
    const auto leave = [this] {
        // The character's slap starts the sound: one that is still to come would start it again, and nobody
        // would stop it.
        _roulette->Character().ClearAnimation();
        SoundManager::Instance().StopClip("UI_Roulette_Roll", "sfx_ui");
        Exit();
    };
    SimplePopup::Alert(inWhy, {this, leave}, {.titleText = "!"});
}
