/*
 * Turns the ids that the popup was opened with into a list of friends, and sends a heart to the
 * selected one. PrevOpen fills the table, ShowSelection switches the button with the selection,
 * and Co_SendKakaoMsg runs the sending and closes the popup once the server has been asked.
 */
#include "social/mailbox/PopupHeartRequest.h"
#include "base/Text.h"
#include "social/friends/FriendTableView.h"
#include "ui/PopupAttribute.h"

POPUP(PopupHeartRequest, .local_path = "Prefabs/UI/Popup/WorldMap/HeartBox/PopupHeartRequest");

void PopupHeartRequest::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_heartSend_disable", OBJ_heartSend_disable)("BTN_heartSend", BTN_heartSend)("askers",
                                                                                      _tableView_heart);
}

void PopupHeartRequest::PrevOpen()
{
    MrvPopup::PrevOpen();
    FriendManager::Friends askers;
    // Ids without friend data are dropped and repeated ones give a single row: "7,8,7" lists two
    // friends if both are known.
    for (const std::string& id : Text::Split(GetParam<std::string>("friend_user_ids"), ','))
        if (const auto* who = FriendManager::GetFriendDataBy(id); who && std::ranges::count(askers, who) == 0)
            askers.push_back(who);
    _tableView_heart->Reset(FriendManager::InHeartSendOrder(askers, FriendManager::ESortingType::namely),
                            *this);
}

void PopupHeartRequest::ShowSelection()
{
    // Both follow the same test, so that either the button or its disabled picture shows.
    BTN_heartSend->sceneObject().SetActive(!_selectedFriend.empty());
    OBJ_heartSend_disable->SetActive(_selectedFriend.empty());
}

// The second toast comes only if the popup is still there.
Routine PopupHeartRequest::Co_SendKakaoMsg()
{
    SendingRun run(Action());
    co_await run.Co_Send(_selectedFriend);
    run.TellDelivered();
    if (run.HasAskedServer())
        Close();
    co_await Seconds{SendingRun::BETWEEN_TOASTS};
    run.TellRefused();
}
