#include "app/notifications/PushNotificationController.h"
#include "app/services/ESystem.h"
#include "events/SpecialOfferManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"

using Controller = PushNotificationController;
using ExtensionMethod::IntValue;
using ProjectExtensions::Locale;

namespace {
/// By `NOTI_ID`. With "_TITLE" and "_MSG" behind them, they are the keys of a notification's texts.
constexpr const char* NAMES[] = {"NONE",
                                 "LOCAL_NOTI_DEV_TEST",
                                 "LOCAL_NOTI_HEART_FULL",
                                 "LOCAL_NOTI_HEART_INFINITY",
                                 "LOCAL_NOTI_SP_OFFER_END",
                                 "LOCAL_NOTI_LOGIN_24",
                                 "LOCAL_NOTI_LOGIN_48",
                                 "LOCAL_NOTI_WORLDMAP_TIME_MISSION"};

void Book(Controller::NOTI_ID inId, int inSeconds, std::string_view inUserName = "")
{
    const std::string name = NAMES[inId];
    Controller::AddLocalPush(inId, inSeconds, Locale(name + "_TITLE"),
                             Text::Replace(Locale(name + "_MSG"), "{user_name}", inUserName));
}

void BookAfterQuietHours(Controller::NOTI_ID inId, int inSeconds, std::string_view inUserName = "")
{
    Book(inId, Controller::CheckTime(inSeconds, inId), inUserName);
}

void BookReminders()
{
    const auto start = Services.SystemValue(ESystem::COMBACK_PUSH_START_TIME_MIN);
    const auto interval = Services.SystemValue(ESystem::COMBACK_PUSH_INTERVAL_MIN);
    const auto me = Services.SignedInUser();
    const bool isGuest = Services.IsGuest().value_or(false);
    if (!start || !interval || ServerModel::Instance().registered || (!me && !isGuest))
        return;
    for (const int i : {0, 1})
        if (const int minutes = IntValue(*start) + i * IntValue(*interval); minutes > 0)
            BookAfterQuietHours(Controller::NOTI_ID(Controller::LOCAL_NOTI_LOGIN_24 + i), minutes * 60,
                                isGuest ? Locale("GUEST_NICKNAME") : me->nickname);
}

void BookHearts()
{
    const int untilFull = HeartSimulator::Instance().GetRemainTimeUntilMax();
    Log::Info(Text::Format("remainHeartTime {0}", untilFull));
    if (untilFull >= 1)
        BookAfterQuietHours(Controller::LOCAL_NOTI_HEART_FULL, untilFull + 10);
    if (const TimeSpan left = InfinityHeartChecker::GetLeftTime(); left > 0s)
        Book(Controller::LOCAL_NOTI_HEART_INFINITY, int(left / 1s));
}

void BookEndOfOffer()
{
    constexpr double WARNING = 600;
    const SpecialOfferManager& offer = SpecialOfferManager::It();
    if (offer.HasRunningOffer() && offer.GetRemainTime() > WARNING)
        Book(Controller::LOCAL_NOTI_SP_OFFER_END, int(offer.GetRemainTime() - WARNING));
}

void BookTimeMission()
{
    const ServerModel& model = ServerModel::Instance();
    std::optional<DateTime> first;
    for (const auto& [id, mission] : model.mission_stat_set)
        if (const DateTime done = mission.complete_tm; mission.playingTimeMission())
            first = std::min(first.value_or(done), done);
    if (first && *first > model.localServerTime())
        BookAfterQuietHours(Controller::LOCAL_NOTI_WORLDMAP_TIME_MISSION,
                            int((*first - model.localServerTime()) / 1s));
}
} // namespace

void PushNotificationController::OnEnterFocus(float)
{
    if (_activated)
        MorvaneNativeExtension::Instance().CancelLocalNotificationAll();
}

void PushNotificationController::OnLeaveFocus()
{
    if (!_activated || !IsAllowed())
        return;
    if (MrvBuildSettings::IsDev())
        AddLocalPush(LOCAL_NOTI_DEV_TEST, 10, "보고 싶어요!", "우리를 잊은 건 아니죠..? ( dev only )");
    BookReminders();
    BookHearts();
    BookEndOfOffer();
    BookTimeMission();
}

bool PushNotificationController::IsAllowed()
{
    const auto& data = ServerModel::Instance().user_data;
    return data && data->push_disabled != "1";
}

void PushNotificationController::AddLocalPush(int inId, int inSeconds, const std::string& inTitle,
                                              const std::string& inContent)
{
    if (MrvBuildSettings::IsDev() || CheckPolicy(inSeconds))
        MorvaneNativeExtension::Instance().AddLocalNotification(
            inId, inSeconds, inTitle, inContent, 0, ELocalNotificationType::UPDATE_CURRENT,
            "notif_background", "#000000", "#4d0707", 17, 13);
}

int PushNotificationController::CheckTime(int inTime, NOTI_ID inNotiID, DateTime inUtcNow)
{
    const auto start = Services.SystemValue(ESystem::NOT_ALLOW_PUSH_SEND_START);
    const auto end = Services.SystemValue(ESystem::NOT_ALLOW_PUSH_SEND_END);
    if (!start || !end || MrvBuildSettings::IsDev())
        return inTime;
    Log::Info(Text::Format("{0} => orgTime({1})", NAMES[inNotiID], inTime));
    const DateTime due = inUtcNow + inTime * 1s;
    if (due.Hour() < IntValue(*start) || due.Hour() >= IntValue(*end))
        return inTime;
    const int later = int((due.Midnight() + IntValue(*end) * 1h - inUtcNow) / 1s);
    Log::Info(Text::Format("{0} => orgTime({1}), lateTime({2})", NAMES[inNotiID], inTime, later));
    return later;
}

bool PushNotificationController::CheckPolicy(int inLeftSeconds, DateTime inLocalNow)
{
    const DateTime due = inLocalNow + inLeftSeconds * 1s, today = inLocalNow.Midnight();
    return Services.SocialPlatform() != "KAKAO" || due < today + 21h || due > today + 24h + 7h + 59s;
}
