#pragma once
#include "engine/interface/Button.h"
#include "social/mailbox/MessageInfo.h"
#include "ui/MRVBaseTableView.h"

class Label;
class MessageBoxTableView;

/// A row of the mailbox: one message, or all hearts (row 0) or all requests (row 1) in one.
class MessageBoxCell : public MRVVerticalTableViewCell, public ButtonListener {
public:
    /// Without a message it sums up the enclosed ones.
    void Reset(int inIndex, const MessageInfo* inMessage, std::span<const MessageInfo> inEnclosed,
               MessageBoxTableView& inParent);

    void OnButtonEvent(Ref<Button>) override;
    void Fields(FieldList& f) override;

private:
    void ShowSummary(bool inIsRequests);
    void ShowMessage();
    void Show(const char* inIcon, const char* inButtonIcon, std::string_view inButtonText);

    Ref<SceneObject> OBJ_msgCnt, OBJ_complete, BTN_confirm;
    Ref<Image> IMG_icon, IMG_bt_icon;
    Ref<Label> TXT_msgCnt, TXT_msgTitle, TXT_content, TXT_remainTime, TXT_confirm;

    std::optional<MessageInfo> _msgInfo;
    std::vector<MessageInfo> _enclosedMsgList;
    Ref<MessageBoxTableView> _parent;
};
