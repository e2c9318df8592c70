#pragma once
#include "social/friends/FriendPopup.h"

class SendHeartTableView;

/// The friends who have asked for a heart, "friend_user_ids" with commas between them, and the button that
/// sends them one.
class PopupHeartRequest : public FriendPopup {
public:
    EFriendAction Action() const override { return EFriendAction::SEND_HEART; }
    Routine Co_SendKakaoMsg() override;
    void OnButtonEvent(Ref<Button> inButton) override { inButton == BTN_heartSend ? Confirm() : Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void ShowSelection() override;

private:
    Ref<SceneObject> OBJ_heartSend_disable;
    Ref<Button> BTN_heartSend;
    Ref<SendHeartTableView> _tableView_heart;
};
