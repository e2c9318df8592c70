#pragma once
#include "foundation/lifetimes/ObserverManager.h"
#include "social/friends/FriendManager.h"
#include "social/friends/FriendPopup.h"

class InviteHeartTableView;
class InviteLadder;
class Label;
class MessageBoxTableView;
class OwnProfile;
class SendHeartTableView;

/// The player's mail and his friends, on four tabs. "type" is the `TabMenu` that shows first, and
/// C_FROM_POPUP a `Callback<>` that leads back to where he came from. Who opens it may show the spinner: the
/// tab takes it away.
class PopupHeartBox : public FriendPopup, public IHashReceiver {
public:
    enum class TabMenu { Message, HeartSend, HeartRequest, Invite };
    using ESortingType = FriendManager::ESortingType;
    enum class EParam { C_FROM_POPUP };

    TabMenu GetCurrentTabMenu() const { return currentTab; }
    void ShowTab(TabMenu inTab);
    /// As a finger would: a guest is offered an account in place of his friends.
    void PressTab(TabMenu inTab);
    void HideAllTab();
    void SortingHeartFriend(ESortingType inSortType);
    void TryKakaoConnect();

    EFriendAction Action() const override;
    Routine Co_SendKakaoMsg() override;
    void ReceiveEvent(EObserverEventKey inEventKey, const Hashtable&) override;
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;
    void OnDestroy() override;
    void ShowSelection() override;

private:
    void ShowPage(TabMenu inTab);
    void OnMessages(bool);
    void LoadMissingFriends();
    void ShowInvitations();
    void SetScrolling(bool inIsOn);
    void LowerHeartCounter();

    /// In the order of `TabMenu`.
    Ref<SceneObject> _tabs[4];
    /// The button that sends and its grey plate, in the order of `EFriendAction`.
    Ref<Button> _confirms[3];
    Ref<SceneObject> _plates[3];
    Ref<SceneObject> OBJ_tab_message, OBJ_tab_heart, OBJ_tab_invite, OBJ_heart_noFriend, OBJ_friendly_on,
        OBJ_namely_on;
    Ref<Button> BTN_close, BTN_msgOnOff, BTN_kakaoLogin, BTN_friendly, BTN_namely, BTN_noFriend;
    Ref<Label> TXT_comment_heart, TXT_noFriend;
    Ref<MessageBoxTableView> _tableView_message;
    Ref<SendHeartTableView> _tableView_heart;
    Ref<InviteHeartTableView> _tableView_invite;
    Ref<OwnProfile> _profile;
    Ref<InviteLadder> _ladder;

    TabMenu currentTab = TabMenu::Message;
    ESortingType currentSortType = ESortingType::friendly;
    bool _liftsHeartCounter = false;
};
