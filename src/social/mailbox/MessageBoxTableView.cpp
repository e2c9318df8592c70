#include "social/mailbox/MessageBoxTableView.h"
#include "app/popups/SimplePopup.h"
#include "events/EventController.h"
#include "events/popups/PopupWinEvent.h"
#include "events/rewards/PopupCommonReward.h"
#include "events/rewards/PopupDeliveryComplete.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "social/friends/KakaoFriendController.h"
#include "social/mailbox/MessageBoxCell.h"
#include "social/mailbox/PopupHeartFull.h"
#include "social/mailbox/PopupHeartRequest.h"
#include "ui/PopupManager.h"
#include <unordered_set>

COMPONENT(MessageBoxTableView);

using enum EMessageType;

namespace {
int RoomForHearts()
{
    const HeartSimulator& hearts = HeartSimulator::Instance();
    return InfinityHeartChecker::IsPlaying() ? 0 : std::max(hearts.maxHeartByTime() - hearts.HeartCount(), 0);
}

// Of a sender who isn't among the friends. When they couldn't be loaded, or not since he wrote, he may still
// be one of them: his message is kept for later.
bool IsFromStranger(const ServerDatas::Message& inMessage)
{
    return KakaoFriendController::Instance().HasRefreshedSince(
        DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(inMessage.tm)));
}
} // namespace

// ---- The rows

void MessageBoxTableView::Reset(PopupHeartBox& inParent)
{
    _parent = inParent;
    _msgHeartSendList = _msgHeartRequestList = _msgNormalList = {};
    for (const MessageInfo& message : GenerateMsgInfoList())
        (message.msgType == HEART_SEND      ? _msgHeartSendList
         : message.msgType == HEART_REQUEST ? _msgHeartRequestList
                                            : _msgNormalList)
            .push_back(message);
    SetTotalCellCount(SummaryCount() + int(_msgNormalList.size()));
    Refresh();
}

std::vector<MessageInfo> MessageBoxTableView::GenerateMsgInfoList()
{
    auto& messages = ServerModel::Instance().message_set;
    std::vector<MessageInfo> list;
    std::vector<std::string> dropped;
    std::unordered_set<std::string> askers;
    for (const auto& [key, message] : messages) {
        const ServerDatas::Friend* sender = FriendManager::GetFriendDataBy(message.sender);
        if (message.GetMessageType() != HEART_REQUEST ||
            (sender && !sender->IsBlockMsgUser() && askers.insert(message.sender).second))
            list.emplace_back(message);
        else if (sender || IsFromStranger(message))
            dropped.push_back(key);
    }

    std::vector<ServerCall> deletions;
    for (const std::string& key : dropped) {
        messages.Remove(key);
        deletions.push_back(Server::message_delete(key));
    }
    if (!deletions.empty())
        Server::batch(deletions).SendBehindSpinner();
    std::ranges::stable_sort(list, {}, &MessageInfo::tm);
    return list;
}

void MessageBoxTableView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    auto& cell = static_cast<MessageBoxCell&>(inCell);
    const int row = cell.cellIndex;
    if (row < SummaryCount())
        cell.Reset(row, nullptr, row == 0 ? _msgHeartSendList : _msgHeartRequestList, *this);
    else
        cell.Reset(row, &_msgNormalList[row - SummaryCount()], {}, *this);
}

bool MessageBoxTableView::ExceptMessageType(EMessageType inType)
{
    return inType == EVENT_WIN || inType == DETAIL_TEXT_MSG || inType == PUSH_AGREE;
}

// ---- One message

void MessageBoxTableView::OnAccept_PopupMessage(const MessageInfo& inMessage)
{
    PopupManager& popups = PopupManager::Instance();
    if (inMessage.HasHeartReward() && RoomForHearts() == 0) {
        popups.Show<PopupHeartFull>();
        return;
    }
    _acceptMsgInfo = inMessage;
    if (inMessage.msgType == DETAIL_TEXT_MSG)
        SimplePopup::Alert_YesNo(
            inMessage.body, {}, {this, &MessageBoxTableView::Accept},
            {.yesButtonText = "BT_OK", .noButtonText = "BT_DELETE_N", .isBackYes = true});
    else if (inMessage.msgType == MSG_EVENT_GIFT_PRIZES_INFO)
        SimplePopup::Alert("POPUP_KAKAO_EMOTICON_MSG");
    else if (inMessage.msgType == MSG_EVENT_GIFT_PRIZES)
        PopupManager::Instance().Show<PopupWinEvent>({}, {this, &MessageBoxTableView::SendAddress},
                                                     {{"gift_code", inMessage.gift_code}});
    else if (inMessage.msgType != PUSH_AGREE)
        Accept();
}

void MessageBoxTableView::Accept()
{
    Server::message_accept(std::vector{_acceptMsgInfo->id})
        .SendBehindSpinner({this, &MessageBoxTableView::OnAcceptServerCallback});
}

void MessageBoxTableView::SendAddress(const Hashtable& inPrize)
{
    if (!inPrize.Has("user_info"))
        return;
    Services.ShowLoading(true);
    EventController::Current().UpdateShippingInfo({this, &MessageBoxTableView::OnAcceptServerCallback},
                                                  _acceptMsgInfo->gift_code,
                                                  inPrize.Get<std::string>("user_info"), _acceptMsgInfo->id);
}

void MessageBoxTableView::OnAcceptServerCallback(bool inIsSuccess)
{
    Services.ShowLoading(false);
    if (inIsSuccess && _acceptMsgInfo) {
        if (!_acceptMsgInfo->reward_item_ids.empty())
            PopupManager::Instance().Show<PopupCommonReward>({}, {},
                                                             {{"item_ids", _acceptMsgInfo->reward_item_ids}});
        else if (!_acceptMsgInfo->gift_code.empty() && _acceptMsgInfo->msgType == MSG_EVENT_GIFT_PRIZES)
            PopupManager::Instance().Show<PopupDeliveryComplete>();
        ServerModel::Instance().message_set.Remove(_acceptMsgInfo->id);
        for (MessageInfo& message : _msgNormalList)
            message.accepted |= message.id == _acceptMsgInfo->id;
    }
    Refresh();
}

// ---- Several in one row

void MessageBoxTableView::OnAccept_MsgList(std::span<const MessageInfo> inMessages)
{
    if (inMessages.empty())
        return;
    if (inMessages[0].msgType == HEART_SEND) {
        AcceptHearts(inMessages.first(std::min<size_t>(inMessages.size(), RoomForHearts())));
    } else if (inMessages[0].msgType == HEART_REQUEST) {
        std::vector<std::string> senders;
        for (const MessageInfo& request : inMessages)
            senders.push_back(request.sender_id);
        PopupManager::Instance().Show<PopupHeartRequest>({}, {this, &MessageBoxTableView::Rebuild},
                                                         {{"friend_user_ids", Text::Join(senders, ",")}});
    }
}

void MessageBoxTableView::AcceptHearts(std::span<const MessageInfo> inHearts)
{
    if (inHearts.empty())
        PopupManager::Instance().Show<PopupHeartFull>();
    _acceptMsgList.clear();
    for (const MessageInfo& heart : inHearts)
        _acceptMsgList.push_back(heart.id);
    SendAcceptMsgList({this, [this, count = inHearts.size()](bool inIsSuccess) {
                           if (inIsSuccess)
                               PopupManager::Instance().Show<PopupCommonReward>(
                                   {}, {this, &MessageBoxTableView::Rebuild},
                                   {{"item_ids", Text::Format("5:0:{0}", count)}});
                       }});
}

void MessageBoxTableView::SendAcceptMsgList(Callback<bool> inCallback)
{
    if (_acceptMsgList.empty())
        return;
    Server::message_accept(_acceptMsgList)
        .SendBehindSpinner({this, [=, this](bool inIsSuccess) {
                                for (const std::string& id : std::exchange(_acceptMsgList, {}))
                                    if (inIsSuccess)
                                        ServerModel::Instance().message_set.Remove(id);
                                inCallback(inIsSuccess);
                            }});
}
