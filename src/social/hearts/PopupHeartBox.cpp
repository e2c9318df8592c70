#include "social/hearts/PopupHeartBox.h"
#include "engine/interface/Label.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/friends/FriendTableView.h"
#include "social/friends/KakaoFriendController.h"
#include "social/hearts/InviteLadder.h"
#include "social/hearts/OwnProfile.h"
#include "social/mailbox/MessageBoxTableView.h"
#include "social/platform/AccountConnection.h"
#include "social/platform/PopupSocialLogin.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupAttribute.h"

POPUP(PopupHeartBox, .local_path = "Prefabs/UI/Popup/WorldMap/HeartBox/PopupHeartBox", .sync = false);

using enum PopupHeartBox::TabMenu;
using ProjectExtensions::Locale;

namespace {
void ShowHeader(SceneObject& outTab, bool inIsSelected)
{
    outTab.Find("button")->SetActive(!inIsSelected);
    outTab.Find("selected")->SetActive(inIsSelected);
}
} // namespace

void PopupHeartBox::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_tab_message", _tabs[0])("BTN_tab_heartSend", _tabs[1])("BTN_tab_heartRequest", _tabs[2]);
    f("BTN_tab_invite", _tabs[3])("BTN_heartSend_enable", _confirms[0])("BTN_heartRequest_enable",
                                                                        _confirms[1]);
    f("BTN_invite", _confirms[2])("OBJ_heartSend_disable", _plates[0])("OBJ_heartRequest_disable",
                                                                       _plates[1]);
    f("OBJ_invite_disable", _plates[2])("OBJ_tab_message", OBJ_tab_message)("OBJ_tab_heart", OBJ_tab_heart);
    f("OBJ_tab_invite", OBJ_tab_invite)("OBJ_heart_noFriend", OBJ_heart_noFriend);
    f("OBJ_friendly_on", OBJ_friendly_on)("OBJ_namely_on", OBJ_namely_on)("BTN_close", BTN_close);
    f("BTN_msgOnOff", BTN_msgOnOff)("BTN_kakaoLogin", BTN_kakaoLogin)("BTN_friendly", BTN_friendly);
    f("BTN_namely", BTN_namely)("BTN_noFriend", BTN_noFriend)("TXT_comment_heart", TXT_comment_heart);
    f("TXT_noFriend", TXT_noFriend)("messages", _tableView_message)("hearts", _tableView_heart);
    f("invitations", _tableView_invite)("profile", _profile)("ladder", _ladder);
}

// ---- Opening and closing

void PopupHeartBox::PrevOpen()
{
    MrvPopup::PrevOpen();
    _profile->Show();
    _profile->SetMoving(false);
    ObserverManager::it().AddEventListener(this, EObserverEventKey::REFRESH_RECEIVE_HEART_BOX);
    SetScrolling(false);
    _liftsHeartCounter = true;
    Publish(MessageDepth{"Heart", sortingLayerName(), sortingOrder() + 1});
    currentTab = GetParam<TabMenu>("type");
    HideAllTab();
    if (currentTab == Message)
        ShowPage(Message);
}

void PopupHeartBox::PostOpen()
{
    SetScrolling(true);
    _profile->SetMoving(true);
    ShowTab(currentTab);
    if (currentTab != Message)
        LoadMissingFriends();
}

void PopupHeartBox::SetScrolling(bool inIsOn)
{
    const Ref<Component> lists[] = {_tableView_message, _tableView_heart, _tableView_invite};
    for (const auto& list : lists)
        list->GetComponent<ScrollView>()->SetEnabled(inIsOn);
}

void PopupHeartBox::OnAndroidBackbutton()
{
    if (!_ladder->inviteProgressBarMoving)
        MrvPopup::OnAndroidBackbutton();
}

// The counter goes down first: the popup that comes back may lift it again.
void PopupHeartBox::PostClose()
{
    LowerHeartCounter();
    GetParam<Callback<>>(EParam::C_FROM_POPUP)();
}

void PopupHeartBox::OnDestroy()
{
    ObserverManager::it().RemoveEventListener(this);
    LowerHeartCounter();
}

void PopupHeartBox::LowerHeartCounter()
{
    if (std::exchange(_liftsHeartCounter, false))
        Publish(MessagePop{"Heart"});
}

// ---- Buttons

void PopupHeartBox::OnButtonEvent(Ref<Button> inButton)
{
    if (_ladder->inviteProgressBarMoving)
        return;
    if (const auto tab = std::ranges::find(_tabs, inButton->sceneObject().Parent()); tab != std::end(_tabs))
        PressTab(TabMenu(tab - _tabs));
    else if (std::ranges::count(_confirms, inButton) > 0)
        Confirm();
    else if (inButton == BTN_noFriend)
        PressTab(Invite);
    else if (inButton == BTN_friendly || inButton == BTN_namely)
        SortingHeartFriend(inButton == BTN_namely ? ESortingType::namely : ESortingType::friendly);
    else if (inButton == BTN_msgOnOff)
        _profile->OnTouchMsgBlockButton();
    else if (inButton == BTN_kakaoLogin)
        TryKakaoConnect();
    else if (inButton == BTN_close)
        Close();
}

void PopupHeartBox::TryKakaoConnect()
{
    AccountConnection::TryKakaoConnect();
}

// ---- Tabs

void PopupHeartBox::PressTab(TabMenu inTab)
{
    if (inTab == Message || !PopupSocialLogin::StopsGuest())
        ShowTab(inTab);
}

void PopupHeartBox::ShowTab(TabMenu inTab)
{
    HideAllTab();
    currentTab = inTab;
    _ladder->inviteProgressBarMoving = false;
    if (inTab == Message) {
        ShowPage(inTab);
        ServerModel::Instance().message_set.clear();
        Server::message_list(true, 0).SendBehindSpinner({this, &PopupHeartBox::OnMessages});
    } else if (inTab == Invite) {
        Server::batch({Server::userData(), Server::reward_invite_campaign_status()})
            .SendBehindSpinner({this, [this](bool) { ShowInvitations(); }});
    } else if (inTab == HeartSend || inTab == HeartRequest) {
        Services.ShowLoading(false);
        ShowPage(inTab);
        TXT_comment_heart->SetText(Locale(inTab == HeartSend ? "POPUP_HEARTBOX_COMMENT_HEART_SEND"
                                                             : "POPUP_HEARTBOX_COMMENT_HEART_REQUEST"));
        SortingHeartFriend(ESortingType::friendly);
    }
}

void PopupHeartBox::HideAllTab()
{
    for (const auto& page : {OBJ_tab_message, OBJ_tab_heart, OBJ_tab_invite})
        page->SetActive(false);
    for (const auto& tab : _tabs)
        ShowHeader(*tab, false);
}

void PopupHeartBox::ShowPage(TabMenu inTab)
{
    (inTab == Message ? OBJ_tab_message : inTab == Invite ? OBJ_tab_invite : OBJ_tab_heart)->SetActive(true);
    ShowHeader(*_tabs[int(inTab)], true);
}

void PopupHeartBox::OnMessages(bool)
{
    ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 0}});
    _tableView_message->Reset(*this);
    LoadMissingFriends();
}

// Without the friends the popup shows neither their requests nor whom to send something.
void PopupHeartBox::LoadMissingFriends()
{
    const auto refreshed = [this] {
        _tableView_message->Reset(*this);
        // By now the player may look at a list that lacks them. One in which he has ticked friends stays as
        // it is.
        if (!_selectedFriend.empty())
            return;
        if (OBJ_tab_heart->IsActive())
            SortingHeartFriend(currentSortType);
        if (OBJ_tab_invite->IsActive())
            _tableView_invite->Reset(*this);
    };
    if (KakaoFriendController& friends = KakaoFriendController::Instance(); friends.NeedsRefresh())
        friends.UpdateKakaoFriends({this, refreshed});
}

void PopupHeartBox::ReceiveEvent(EObserverEventKey inEventKey, const Hashtable&)
{
    if (inEventKey == EObserverEventKey::REFRESH_RECEIVE_HEART_BOX)
        _tableView_message->Reset(*this);
}

void PopupHeartBox::ShowInvitations()
{
    ShowPage(Invite);
    _ladder->SetInviteInfo(false);
    _tableView_invite->Reset(*this);
}

void PopupHeartBox::SortingHeartFriend(ESortingType inSortType)
{
    currentSortType = inSortType;
    OBJ_friendly_on->SetActive(inSortType == ESortingType::friendly);
    OBJ_namely_on->SetActive(inSortType == ESortingType::namely);
    const bool hasFriends = _tableView_heart->Reset(inSortType, *this);
    OBJ_heart_noFriend->SetActive(!hasFriends);
    if (hasFriends)
        return;
    _plates[int(Action())]->SetActive(false);
    TXT_noFriend->SetText(Locale(currentTab == HeartSend ? "POPUP_HEARTBOX_HEART_SEND_NO_FRIEND"
                                                         : "POPUP_HEARTBOX_HEART_REQUEST_NO_FRIEND"));
}

// ---- Sending

EFriendAction PopupHeartBox::Action() const
{
    return currentTab == Invite         ? EFriendAction::INVITE
           : currentTab == HeartRequest ? EFriendAction::REQUEST_HEART
                                        : EFriendAction::SEND_HEART;
}

void PopupHeartBox::ShowSelection()
{
    for (int action = 0; action < int(std::size(_confirms)); ++action) {
        _confirms[action]->sceneObject().SetActive(action == int(Action()) && !_selectedFriend.empty());
        _plates[action]->SetActive(action == int(Action()) && _selectedFriend.empty());
    }
}

Routine PopupHeartBox::Co_SendKakaoMsg()
{
    if (currentTab == Message)
        co_return;
    SendingRun run(Action());
    co_await run.Co_Send(_selectedFriend);
    if (run.HasAskedServer())
        currentTab == Invite ? ShowInvitations() : SortingHeartFriend(currentSortType);
    if (run.TellDelivered())
        co_await Seconds{SendingRun::BETWEEN_TOASTS};
    run.TellRefused();
}
