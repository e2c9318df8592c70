/*
 * Decides whether a player is due to be asked for a rating, counts the question at the server and
 * then shows it. ShowPopupReview checks the settings, stage, count and time, stores the raised
 * count and opens the popup, whose close runs the caller's callback. The count and the time of its
 * last change share one user flag, so storing the count also restarts the waiting time.
 */
#include "app/popups/small/AppReview.h"
#include "app/scenes/AppManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"

using namespace ExtensionMethod;

POPUP(PopupAppReview, .local_path = "Prefabs/UI/Popup/Common/PopupAppReview");

namespace {
constexpr const char *STAGE_ID = "appreviewer_stage_until_prompt",
                     *TIME_SPACE = "appreviewer_time_before_reminding",
                     *BEGIN_COUNT = "appreviewer_begin_count", *END_COUNT = "appreviewer_end_count";
constexpr const char* COUNT_FLAG = "CURRENT_APPREVIEW_COUNT";

std::string Setting(const char* inKey)
{
    return Services.SystemValue(inKey).value_or("");
}

// Null as long as no count has been stored for this player.
const ServerDatas::UserFlag* CountFlag()
{
    return ServerModel::Instance().user_flag_set.Find(COUNT_FLAG);
}
} // namespace

void AppReview::ShowPopupReview(Callback<> callback)
{
    if (!CheckAvailable())
        return callback();
    // Asks whether or not the count could be stored, so a failed call doesn't hold up the caller.
    const auto ask = [=](bool) {
        const auto closed = Callback<const Hashtable&>::Free([=](const Hashtable&) { callback(); });
        // When no popup comes up, none will close either, so the caller is called back here and
        // doesn't wait for ever.
        if (!PopupManager::Instance().Show<PopupAppReview>({}, closed))
            callback();
    };
    // Counted before the question is seen, so a player who quits the game at the popup has still
    // been asked once.
    SendToServer(Callback<bool>::Free(ask), GetCurrentCount() + 1);
}

bool AppReview::CheckAvailable()
{
    const ServerModel& model = ServerModel::Instance();
    // Comes first because the numbers below are read from these settings, and Setting turns a
    // missing one into an empty text.
    for (const char* key : {STAGE_ID, TIME_SPACE, BEGIN_COUNT, END_COUNT})
        if (!Services.SystemValue(key))
            return false;
    if (model.currentStage() < IntValue(Setting(STAGE_ID)) ||
        GetCurrentCount() >= IntValue(Setting(END_COUNT)))
        return false;
    const auto* flag = CountFlag();
    // The setting is in hours, the flag's time in seconds and the server's clock in milliseconds.
    // With 48, at least 172800 seconds must have passed since the last change. A player without a
    // flag needn't wait.
    return !flag || DoubleValue(flag->updated) + double(FloatValue(Setting(TIME_SPACE))) * 3600 <=
                        model.serverTime().UnixMilliseconds() / 1000;
}

int AppReview::GetCurrentCount()
{
    const auto* flag = CountFlag();
    const int begin = IntValue(Setting(BEGIN_COUNT));
    // The begin setting is a lower bound. With begin 2 and end 5, a player without a flag counts
    // as 2 and is asked at 2, 3 and 4; at 5 CheckAvailable refuses.
    return flag ? std::max(begin, IntValue(flag->value)) : begin;
}

void AppReview::SendToServer(Callback<bool> callback, int count)
{
    Server::userflag_update(COUNT_FLAG, std::to_string(count)).SendBehindSpinner(std::move(callback));
}

void AppReview::SendToServerWithEnd(Callback<bool> callback)
{
    // Storing the end count makes CheckAvailable refuse from then on, as long as the end setting
    // isn't raised.
    SendToServer(std::move(callback), IntValue(Setting(END_COUNT)));
}

void AppReview::OpenMarket()
{
    AppManager::GoToMarket();
}

void PopupAppReview::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnYes", &PopupAppReview::OnYes)("OnLater", &PopupAppReview::OnLater);
}

void PopupAppReview::OnYes()
{
    AppReview::OpenMarket();
    // The popup closes once the call has been answered, well or not.
    AppReview::SendToServerWithEnd({this, [this](bool) { Close(); }});
}
