#pragma once
#include "social/hearts/PopupHeartBox.h"
#include "social/mailbox/MessageInfo.h"
#include "ui/MRVBaseTableView.h"

/// The mailbox: a row for all hearts, one for all requests if there are any, and one for each other message.
/// What a message brings is given by the server when it is claimed.
class MessageBoxTableView : public MRVVerticalTableView {
public:
    /// Builds and shows the rows of the user model's messages.
    void Reset(PopupHeartBox& inParent);
    /// Oldest first. Requests that can't be answered, or are there twice, are deleted on the way.
    static std::vector<MessageInfo> GenerateMsgInfoList();
    static bool ExceptMessageType(EMessageType inType);
    void ShowTab(PopupHeartBox::TabMenu inTab) { _parent->PressTab(inTab); }
    /// Shows nothing: the mark of new mail is the world map's.
    void SetNewMailCnt(int) {}

    void OnAccept_PopupMessage(const MessageInfo& inMessage);
    void OnAcceptServerCallback(bool inIsSuccess);
    /// As many of the hearts as there is room for; or the popup that answers the requests.
    void OnAccept_MsgList(std::span<const MessageInfo> inMessages);
    /// Claims the hearts that have been gathered, and calls back whatever the answer.
    void SendAcceptMsgList(Callback<bool> inCallback);

protected:
    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override;

private:
    int SummaryCount() const { return _msgHeartRequestList.empty() ? 1 : 2; }
    void Accept();
    void SendAddress(const Hashtable& inPrize);
    void AcceptHearts(std::span<const MessageInfo> inHearts);
    void Rebuild(const Hashtable&) { Reset(*_parent); }

    std::vector<MessageInfo> _msgHeartSendList, _msgHeartRequestList, _msgNormalList;
    /// What is being claimed: hearts together, or one message.
    std::vector<std::string> _acceptMsgList;
    std::optional<MessageInfo> _acceptMsgInfo;
    Ref<PopupHeartBox> _parent;
};
