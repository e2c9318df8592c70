#include "social/friends/SendingRun.h"
#include "app/popups/small/IndicatorUI.h"
#include "base/Random.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/friends/KakaoFriendController.h"
#include "social/platform/KakaoUsers.h"

using enum EFriendAction;
using enum IndicatorText;
using ServerDatas::Friend;
using Ids = std::vector<std::string>;

namespace {
/// "2026-03-07 00:00:00,4"
constexpr const char* INVITATIONS_FLAG = "TODAY_INVITE_COUNT";

DateTime Today()
{
    const auto zone = std::chrono::round<std::chrono::minutes>(DateTime::Now() - DateTime::UtcNow());
    return (ServerModel::Instance().serverTime() + zone).Midnight();
}

struct Toast {
    IndicatorText one, several;
};

void Show(const Toast& inToast, const Ids& inFriends)
{
    Friend first;
    first.platform_id = inFriends[0];
    IndicatorUI::Instance().Show(inFriends.size() == 1 ? inToast.one : inToast.several,
                                 {{IndicatorParam::user_name, first.GetNickname()},
                                  {IndicatorParam::user_count, std::to_string(inFriends.size() - 1)},
                                  {IndicatorParam::item_count, std::to_string(inFriends.size())}});
}
} // namespace

// What can't be read is of another day.
int SendingRun::InvitationsToday()
{
    const ServerDatas::UserFlag* flag = ServerModel::Instance().user_flag_set.Find(INVITATIONS_FLAG);
    const Ids parts = Text::Split(flag ? flag->value : "", ',');
    return parts.size() == 2 && DateTime::Parse(parts[0]) == Today() ? ExtensionMethod::IntValue(parts[1])
                                                                     : 0;
}

Routine SendingRun::Co_Send(Ids inFriends)
{
    ShowSpinner(true);
    SendMessages(inFriends);
    co_await Until([this] { return _unanswered == 0; });
    if (!_delivered.empty()) {
        const Ids requests = AnsweredRequests();
        const auto onAnswer = [&](bool inIsSuccess) {
            _hasAskedServer = true;
            if (!inIsSuccess)
                return _delivered.clear();
            for (const std::string& id : requests)
                ServerModel::Instance().message_set.Remove(id);
        };
        Batch(requests).Send({this, onAnswer});
        co_await Until([this] { return _hasAskedServer; });
    }
    ShowSpinner(false);
}

void SendingRun::ShowSpinner(bool inIsShown)
{
    if (std::exchange(_showsSpinner, inIsShown) != inIsShown)
        Services.ShowLoading(inIsShown);
}

// ---- The platform

void SendingRun::SendMessages(const Ids& inFriends)
{
    const char* message = _action == INVITE          ? EKakaoMsgType::INVITE
                          : _action == REQUEST_HEART ? EKakaoMsgType::HEART_REQUEST_1
                          : Random::Int(0, 2) == 0   ? EKakaoMsgType::HEART_SEND_1
                                                     : EKakaoMsgType::HEART_SEND_2;
    const auto send = _action == INVITE ? &SNS::IData::SendInviteMessage : &SNS::IData::SendGameMessage;
    _unanswered = int(inFriends.size());
    for (const std::string& id : inFriends) {
        const auto onAnswer = [this, id](bool inIsSuccess, int inCode, auto&) {
            Classify(id, inIsSuccess, inCode);
        };
        (*SNS::Instance.*send)({this, onAnswer}, KakaoFriendController::Instance().GetFriendKakaoProfile(id),
                               message, {});
    }
}

void SendingRun::Classify(const std::string& inFriend, bool inIsSuccess, int inCode)
{
    --_unanswered;
    if (_action != INVITE &&
        ExtensionMethod::IsNullOrEmpty(KakaoFriendController::Instance().GetGameUserId(inFriend)))
        return;
    if (inIsSuccess)
        _delivered.push_back(inFriend);
    else if (inCode == KGResult::MessageSettingDisabled)
        _refused.push_back(inFriend);
    else if (_action == INVITE &&
             (inCode == KGResult::ExceedDailyUsage || inCode == KGResult::ExceedMonthlyUsage))
        _overLimit.push_back(inFriend);
}

// ---- The server

ServerCall SendingRun::Batch(const Ids& inAnsweredRequests) const
{
    std::vector<ServerCall> calls;
    if (!inAnsweredRequests.empty())
        calls.push_back(Server::message_accept(inAnsweredRequests));
    const auto type = _action == SEND_HEART ? EMessageType::HEART_SEND : EMessageType::HEART_REQUEST;
    calls.push_back(_action == INVITE ? Server::friend_invite(_delivered, 0, false)
                                      : Server::message_send(Receivers(), int(type)));
    if (const Json changed = ChangedFriends(); changed.Count() > 0)
        calls.push_back(Server::friend_attr_update(changed, "changed"));
    if (_action == INVITE)
        calls.push_back(Server::userflag_update(
            INVITATIONS_FLAG,
            Text::Format("{0},{1}", Today().ToText(), InvitationsToday() + int(_delivered.size()))));
    return Server::batch(calls);
}

Ids SendingRun::Receivers() const
{
    Ids receivers;
    for (const std::string& id : _delivered)
        receivers.push_back(KakaoFriendController::Instance().GetGameUserId(id));
    return receivers;
}

// A heart answers all that its receiver has asked for.
Ids SendingRun::AnsweredRequests() const
{
    const Ids receivers = _action == SEND_HEART ? Receivers() : Ids();
    Ids requests;
    for (const auto& [key, message] : ServerModel::Instance().message_set)
        if (message.GetMessageType() == EMessageType::HEART_REQUEST && !message.id.empty() &&
            std::ranges::count(receivers, message.sender) > 0)
            requests.push_back(message.id);
    return requests;
}

// Changes only copies: the server's answer brings them into the user model.
Json SendingRun::ChangedFriends() const
{
    constexpr void (Friend::*STAMPS[])() = {&Friend::SetSendHeartTime, &Friend::SetHeartRequestTime,
                                            &Friend::SetInviteTime};
    Json changed = Json::Object();
    for (const Ids* list : {&_delivered, &_refused, &_overLimit})
        for (const std::string& id : *list)
            if (const Friend* known = ServerModel::Instance().friend_set.Find(id)) {
                Friend who = *known;
                list == &_refused ? who.SetMsgDisable(true) : (who.*STAMPS[int(_action)])();
                changed.Set(id, who.EncodeAsJson());
            }
    return changed;
}

// ---- The player

bool SendingRun::TellDelivered() const
{
    constexpr Toast TOASTS[] = {{INDICATOR_SEND_HEART_ONLY, INDICATOR_SEND_HEART},
                                {INDICATOR_REQUEST_HEART_ONLY, INDICATOR_REQUEST_HEART},
                                {INDICATOR_INVITE_FRIEND_ONLY, INDICATOR_INVITE_FRIEND}};
    if (!_delivered.empty())
        Show(TOASTS[int(_action)], _delivered);
    return !_delivered.empty();
}

void SendingRun::TellRefused() const
{
    if (!_refused.empty())
        Show({INDICATOR_MSG_SEND_FAIL_ONLY_DENY, INDICATOR_MSG_SEND_FAIL_DENY}, _refused);
    else if (!_overLimit.empty())
        Show({INDICATOR_MSG_SEND_FAIL_ONLY_EXCEED, INDICATOR_MSG_SEND_FAIL_EXCEED}, _overLimit);
}
