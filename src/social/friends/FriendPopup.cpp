#include "social/friends/FriendPopup.h"
#include "app/popups/SimplePopup.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/records/Friends.h"

using ProjectExtensions::Locale;

namespace {
bool IsUsable(const std::string& inPid)
{
    const bool isEmpty = ExtensionMethod::IsNullOrEmpty(inPid);
    if (isEmpty)
        Log::Error("[ERROR] pid is null");
    return !isEmpty;
}
} // namespace

bool FriendPopup::SelectHeartFriend(const std::string& inPid, bool inSelect)
{
    if (!IsUsable(inPid))
        return false;
    if (!inSelect) {
        std::erase(_selectedFriend, inPid);
    } else if (!IsSelectedHeartFriend(inPid)) {
        if (Action() == EFriendAction::INVITE && !MayInviteOneMore())
            return false;
        _selectedFriend.push_back(inPid);
    }
    ShowSelection();
    return true;
}

bool FriendPopup::MayInviteOneMore() const
{
    const int most = ExtensionMethod::IntValue(Services.SystemValue("invite_request_max").value_or(""));
    const bool may = SendingRun::InvitationsToday() + int(_selectedFriend.size()) < most;
    if (!may)
        SimplePopup::Alert(Text::Format(Locale("INVITE_FRIEND_EXCEED"), most));
    return may;
}

bool FriendPopup::IsSelectedHeartFriend(const std::string& inPid) const
{
    return IsUsable(inPid) && std::ranges::count(_selectedFriend, inPid) > 0;
}

void FriendPopup::ClearSelectedHeartFriend()
{
    _selectedFriend.clear();
    ShowSelection();
}

void FriendPopup::Confirm()
{
    constexpr const char* QUESTIONS[] = {"POPUP_HEARTBOX_KAKAO_MSG_HEART_SEND",
                                         "POPUP_HEARTBOX_KAKAO_MSG_HEART_REQUEST",
                                         "POPUP_HEARTBOX_KAKAO_MSG_INVITE"};
    PlaySound("UI_Send_Heart", "sfx_ui");
    if (_selectedFriend.empty())
        return Log::Info("no selected friend");
    const size_t others = _selectedFriend.size() - 1;
    ServerDatas::Friend first;
    first.platform_id = _selectedFriend[0];
    std::string question = Locale(QUESTIONS[int(Action())] + std::string(others == 0 ? "_ONLY" : ""));
    question = Text::Replace(question, "[user_count]", std::to_string(others));
    question = Text::Replace(question, "[user_name]", first.GetNickname());
    SimplePopup::Alert_WithExit(question, {this, [this] {
                                               _sending.Stop();
                                               _sending = StartRoutine(Co_SendKakaoMsg());
                                           }});
}
