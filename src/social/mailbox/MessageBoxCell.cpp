#include "social/mailbox/MessageBoxCell.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "social/mailbox/MessageBoxTableView.h"

COMPONENT(MessageBoxCell);

using ProjectExtensions::Locale;

void MessageBoxCell::Fields(FieldList& f)
{
    f("OBJ_msgCnt", OBJ_msgCnt)("OBJ_complete", OBJ_complete)("BTN_confirm", BTN_confirm)("IMG_icon",
                                                                                          IMG_icon);
    f("IMG_bt_icon", IMG_bt_icon)("TXT_msgCnt", TXT_msgCnt)("TXT_msgTitle", TXT_msgTitle);
    f("TXT_content", TXT_content)("TXT_remainTime", TXT_remainTime)("TXT_confirm", TXT_confirm);
}

void MessageBoxCell::Reset(int inIndex, const MessageInfo* inMessage, std::span<const MessageInfo> inEnclosed,
                           MessageBoxTableView& inParent)
{
    _msgInfo = inMessage ? std::optional(*inMessage) : std::nullopt;
    _enclosedMsgList.assign(inEnclosed.begin(), inEnclosed.end());
    _parent = inParent;

    const bool isAccepted = inMessage && inMessage->accepted, isRequests = !inMessage && inIndex == 1;
    OBJ_complete->SetActive(isAccepted);
    BTN_confirm->SetActive(!isAccepted);
    BTN_confirm->GetComponent<Image>()->SetSprite(
        Sprite::Load(isRequests ? "Sprites/Interface/small_orange" : "Sprites/Interface/small_green"));
    OBJ_msgCnt->SetActive(!inEnclosed.empty());
    TXT_msgCnt->SetText(std::to_string(inEnclosed.size()));
    TXT_remainTime->SetText(inMessage ? inMessage->RemainTime() : "");
    inMessage ? ShowMessage() : ShowSummary(isRequests);
}

void MessageBoxCell::ShowSummary(bool inIsRequests)
{
    if (_enclosedMsgList.empty()) {
        TXT_msgTitle->SetText(Locale("INBOX_HEART_RECIEVE_TITLE_NOMSG"));
        TXT_content->SetText(Locale("INBOX_HEART_RECIEVE_MSG_NOMSG"));
        return Show("hearts", "invite", "BT_INVITE_N");
    }
    const std::string key = inIsRequests ? "INBOX_HEART_REQUEST_" : "INBOX_HEART_RECIEVE_";
    TXT_msgTitle->SetText(Locale(key + "TITLE"));
    TXT_content->SetText(Text::Replace(Locale(key + (_enclosedMsgList.size() == 1 ? "MSG_ONLY" : "MSG")),
                                       "[user_name]", _enclosedMsgList[0].sender_name));
    inIsRequests ? Show("requests", "send", "BT_SEND") : Show("hearts", "accept", "BT_ACCEPT");
}

void MessageBoxCell::ShowMessage()
{
    TXT_msgTitle->SetText(_msgInfo->Title());
    TXT_content->SetText(_msgInfo->Content());
    const bool hasReward = _msgInfo->HasHeartReward() || !_msgInfo->reward_item_ids.empty();
    Show(hasReward ? "reward" : "letter", "open", _msgInfo->btn);
}

void MessageBoxCell::Show(const char* inIcon, const char* inButtonIcon, std::string_view inButtonText)
{
    IMG_icon->SetSprite(Sprite::Load(std::string("Sprites/HeartBox/row_") + inIcon));
    IMG_bt_icon->SetSprite(Sprite::Load(std::string("Sprites/HeartBox/button_") + inButtonIcon));
    IMG_icon->SetNativeSize();
    IMG_bt_icon->SetNativeSize();
    TXT_confirm->SetText(Locale(inButtonText));
}

void MessageBoxCell::OnButtonEvent(Ref<Button>)
{
    if (_msgInfo)
        _parent->OnAccept_PopupMessage(*_msgInfo);
    else if (_enclosedMsgList.empty())
        _parent->ShowTab(PopupHeartBox::TabMenu::Invite);
    else
        _parent->OnAccept_MsgList(_enclosedMsgList);
}
