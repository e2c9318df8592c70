#include "LongRun.h"
#include "PlayedFriends.h"
#include "base/HeardLog.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Label.h"
#include "events/rewards/PopupCommonReward.h"
#include "social/PopupHeartShop.h"
#include "social/friends/FriendManager.h"
#include "social/friends/HeartInteractionHelper.h"
#include "social/friends/KakaoFriendController.h"
#include "social/mailbox/PopupHeartFull.h"
#include "social/mailbox/PopupHeartRequest.h"
#include "social/messenger/MessengerLine.h"
#include "social/platform/PopupSocialLogin.h"
#include "standin/server/Mailbox.h"

using enum EMessageType;

namespace {
class HeartBox : public PlayedFriends {
protected:
    HeartBox() { Start(); }
    bool MaySendTo(const char* inId) const { return model.friend_set.Find(inId)->IsAvailableHeartSend(); }
    int Owned(const char* inItem) const
    {
        const auto* item = model.item_set.Find(inItem);
        return item ? item->count : 0;
    }
    static bool Shows(Ref<SceneObject> inCell, const char* inPart)
    {
        return inCell->FindAnywhere(inPart)->IsActive();
    }
    /// The device has forgotten them, and the messenger doesn't tell of them.
    void StartWithoutFriends()
    {
        std::filesystem::remove(ServerModel::GetFriendSetPath(model.user_id()));
        host.ExpectMessenger(ETrouble::NONE);
        host.ExpectMessenger(ETrouble::DECLINED);
        AppManager::GoToTitle(false);
        PassTitle();
    }
};

class Guest : public PlayedFriends {
protected:
    Guest()
    {
        OpenTitle();
        PassTitle(true);
    }
    /// Back in the town as a second guest, whose home has an account with a player.
    void ConnectAndBeGuestAgain()
    {
        OpenBox();
        Touch("BTN_kakaoLogin");
        Answer("POPUP_KAKAO_CONNECT_SUCCESS");
        PassTitle();
        SNS::Instance->Logout();
        RunUntil([] { return !SNS::Instance->isLogin(); });
        AppManager::GoToTitle(false);
        PassTitle(true);
        OpenBox();
    }
};
constexpr const char *PIP = "101", *MO = "102", *IVY = "103";
} // namespace

TEST_F(HeartBox, MailIsClaimedAnsweredAndDeleted)
{
    OpenBox();
    Save("friends-mail");
    TouchRow(0);
    ASSERT_TRUE(Popup<PopupHeartFull>());
    Save("friends-hearts-full");
    Touch("BTN_confirm");

    // There is room for one of the two.
    SetHearts(4);
    TouchRow(0);
    EXPECT_EQ(Popup<PopupCommonReward>()->GetParam<std::string>("item_ids"), "5:0:1");
    Touch("BTN_confirm");
    EXPECT_EQ(model.user_attr->heart, 5);
    EXPECT_EQ(Count(HEART_SEND), 1);

    TouchRow(1);
    TickFirst(1);
    Save("friends-requests");
    SendBy("BTN_heartSend");
    EXPECT_FALSE(Popup<PopupHeartRequest>());
    EXPECT_TRUE(HasToast("INDICATOR_SEND_HEART_ONLY", "Bot Ivy"));

    // Without requests the gift has moved up. It is complete only when it has been given.
    const int cash = model.user_attr->cash;
    retries = false;
    host.Expect(ETrouble::DECLINED);
    TouchRow(1);
    EXPECT_FALSE(Shows(CellAt<MessageBoxCell>(1), "OBJ_complete"));
    TouchRow(1);
    Touch("BTN_confirm");
    EXPECT_TRUE(Shows(CellAt<MessageBoxCell>(1), "OBJ_complete"));
    EXPECT_EQ(model.user_attr->cash, cash + 100);

    TouchRow(2);
    Save("friends-letter");
    PopupManager::Instance().OnAndroidBackButton();
    Settle();
    EXPECT_EQ(Count(DETAIL_TEXT_MSG), 1);
    TouchRow(2);
    Touch("BTN_no");
    Save("friends-mail-claimed");
    ShowMail();
    EXPECT_EQ(model.message_set.size(), 1u);
}

// He gives up, and the server has given it.
TEST_F(HeartBox, AGiftWhoseAnswerGotLostIsCounted)
{
    host.Server().Administer(model.user_id(), [](const PlayerCall& inCall) {
        const Json mail = inCall.player.ReadAll("message_set");
        for (const auto& [id, message] : mail.Members())
            inCall.player.Remove("message_set", id);
        ServerDatas::Message gift;
        gift.m_type = int(GIFT_SEND);
        gift.item_ids = "3:3001:5,5:0:1";
        Mailbox(inCall).Deliver(gift);
    });
    const int before = Owned("3001");
    OpenBox();
    SetHearts(3);
    retries = false;
    host.Expect(ETrouble::BROKEN_OFF);
    TouchRow(1);
    RunUntil([&] { return Owned("3001") == before + 5 && model.user_attr->heart == 4; });
    TouchRow(1);
    EXPECT_TRUE(Popup<PopupCommonReward>());
}

TEST_F(HeartBox, HeartsAndRequestsAreSentAndAnswered)
{
    OpenBox();
    Touch("BTN_tab_heartSend");
    TickFirst(3);
    Save("friends-send");
    host.ExpectMessenger(ETrouble::DECLINED, 7101);
    SendBy("BTN_heartSend_enable");
    EXPECT_TRUE(HasToast("INDICATOR_SEND_HEART", "Bot \\w+", "1"));
    Save("friends-sent");
    RunUntil([] { return HasToast("INDICATOR_MSG_SEND_FAIL_ONLY_DENY"); });

    Touch("BTN_tab_heartRequest");
    Touch("BTN_namely");
    EXPECT_EQ(CellAt<FriendCell>(0)->FindAnywhere("TXT_userName")->GetComponent<Label>()->GetText(),
              "Bot Bea");
    TickFirst(1);
    Save("friends-ask");
    SendBy("BTN_heartRequest_enable");
    ShowMail();
    const size_t before = model.message_set.size();
    host.Server().SkipTime(61);
    ShowMail();
    EXPECT_EQ(model.message_set.size(), before + 3);
}

TEST_F(HeartBox, ABatchThatFailsChangesNothingAndSaysNothingWasSent)
{
    OpenBox();
    Touch("BTN_tab_heartSend");
    TickFirst(3);
    retries = false;
    host.Expect(ETrouble::DECLINED);
    SendBy("BTN_heartSend_enable");
    EXPECT_FALSE(HasToast("INDICATOR_SEND_HEART"));
    EXPECT_TRUE(MaySendTo(PIP) && MaySendTo(MO));
    EXPECT_EQ(Count(HEART_REQUEST), 1);

    bool isStamped = false;
    HeartInteractionHelper::Wakeup(model.friend_set.Find(MO)->user_id,
                                   Callback<>::Free([&] { isStamped = true; }), {});
    Settle();
    EXPECT_TRUE(isStamped && MaySendTo(PIP) && !MaySendTo(MO));
}

TEST_F(HeartBox, InvitationsFillTheLadderAlsoAfterAFailedClaim)
{
    OpenBox();
    Touch("BTN_tab_invite");
    Save("friends-invite-empty");
    const int cash = model.user_attr->cash;
    TickFirst(4);
    SendBy("BTN_invite");
    Touch("BTN_close");
    RunUntil(Popup<PopupCommonReward>);
    ASSERT_TRUE(Popup<PopupHeartBox>());
    Settle();
    retries = false;
    host.Expect(ETrouble::DECLINED);
    Touch("BTN_confirm");
    FrameLoop::Steps(200);
    EXPECT_FALSE(Popup<PopupCommonReward>());

    Touch("BTN_tab_message");
    Touch("BTN_tab_invite");
    RunUntil(Popup<PopupCommonReward>);
    Settle();
    Touch("BTN_confirm");
    EXPECT_EQ(model.user_attr->cash, cash + 200);
    EXPECT_EQ(SendingRun::InvitationsToday(), 4);
    FrameLoop::Steps(240);
    Save("friends-invite");

    TickFirst(8);
    SendBy("BTN_invite");
    RunUntil(Popup<PopupCommonReward>);
    Settle();
    const int items = Owned("3011");
    host.Expect(ETrouble::BROKEN_OFF);
    Touch("BTN_confirm");
    RunUntil([&] { return Owned("3011") == items + 2; });
    Touch("BTN_tab_message");
    Touch("BTN_tab_invite");
    RunUntil(Popup<PopupCommonReward>);
    Settle();
    Touch("BTN_confirm");
    EXPECT_EQ(model.invite_reward_id_list.size(), 3u);
    Save("friends-invite-done");
}

TEST_F(HeartBox, TheDayHasALimitOfInvitations)
{
    const auto zone = std::chrono::round<std::chrono::minutes>(DateTime::Now() - DateTime::UtcNow());
    const DateTime today = (model.serverTime() + zone).Midnight();
    OpenBox();
    Touch("BTN_tab_invite");
    for (const auto& [flag, allowed] :
         {std::pair{today.ToText() + ",29", 1}, {(today - 24h).ToText() + ",29", 2}, {"3/7/26,29", 2}}) {
        model.user_flag_set["TODAY_INVITE_COUNT"].value = flag;
        const auto box = Popup<PopupHeartBox>();
        box->ClearSelectedHeartFriend();
        EXPECT_EQ(box->SelectHeartFriend("111", true) + box->SelectHeartFriend("112", true), allowed) << flag;
    }
}

TEST_F(HeartBox, TheSwitchReachesMessengerAndServer)
{
    OpenBox();
    Touch("BTN_msgOnOff");
    Answer("MESSENGER_SETTING_TURN_OFF");
    Answer("POPUP_KAKAO_MSG_DENY_CONTENT");
    EXPECT_FALSE(SNS::Instance->me()->allowedMessage());
    host.Server().Administer(model.user_id(), [](const PlayerCall& inCall) {
        EXPECT_EQ(inCall.player.Read("user_data")["msg_blocked"].Text(), "1");
    });
}

TEST_F(HeartBox, RequestsOutliveAStartWithoutFriends)
{
    // The session starts, and the list of friends fails.
    host.ExpectMessenger(ETrouble::NONE);
    host.ExpectMessenger(ETrouble::DECLINED);
    std::filesystem::remove(ServerModel::GetFriendSetPath(model.user_id()));
    AppManager::GoToTitle(false);
    PassTitle();
    model.friend_set.clear();
    OpenBox();
    Touch("BTN_tab_heartSend");
    Save("friends-nobody");
    ShowMail();
    EXPECT_EQ(Count(HEART_REQUEST), 1);

    AppManager::GoToTitle(false);
    PassTitle();
    EXPECT_EQ(SNS::Instance->hasAppFriends.size(), 8u);
}

// Also when the first look into it brings them no more than the start did.
TEST_F(HeartBox, FriendsWhoWereMissedAtTheStartComeWithTheMail)
{
    StartWithoutFriends();
    const auto& friends = SNS::Instance->hasAppFriends;
    EXPECT_EQ(friends.size(), 0u);
    host.ExpectMessenger(ETrouble::DECLINED);
    OpenBox();
    EXPECT_EQ(friends.size(), 0u);

    // They are still on their way when he goes to send them hearts.
    Popup<PopupHeartBox>()->ShowTab(PopupHeartBox::TabMenu::Message);
    RunUntil([] { return !Services.IsLoading(); });
    Popup<PopupHeartBox>()->ShowTab(PopupHeartBox::TabMenu::HeartSend);
    RunUntil([] { return KakaoFriendController::Instance().HasRefreshed(); });
    FrameLoop::Steps(2);
    CellAt<FriendCell>(0);
    ShowMail();
    TouchRow(1);
    EXPECT_TRUE(Popup<PopupHeartRequest>());
}

// Nor the second time, nor when the server's clock has been set back. Two who are no friends have asked too.
TEST_F(HeartBox, WhoHasJoinedTheFriendsSinceTheStartIsNotAskingInVain)
{
    OpenBox();
    const std::string ivy = model.friend_set.Find(IVY)->user_id;
    for (int time = 0; time < 3; ++time) {
        host.Server().SkipTime(time == 2 ? -3600 : 0);
        model.friend_set.Remove(IVY);
        model.OnUpdateFriendSet();
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            for (const std::string& sender : {ivy, std::string("801"), std::string("802")}) {
                ServerDatas::Message request;
                request.m_type = int(HEART_REQUEST);
                request.sender = sender;
                Mailbox(inCall).Deliver(request);
            }
        });
        ShowMail();
        RunUntil([] { return KakaoFriendController::Instance().HasRefreshed(); });
        FrameLoop::Steps(2);
        EXPECT_EQ(Count(HEART_REQUEST), 1) << time;
        TouchRow(1);
        EXPECT_TRUE(Popup<PopupHeartRequest>()) << time;
        Touch("BTN_close");
    }
}

TEST_F(HeartBox, FriendsWhoWereMissedAtTheStartComeToWhoeverNeedsThem)
{
    StartWithoutFriends();
    PopupManager::Instance().Show<PopupHeartShop>();
    Settle();
    Touch("BTN_heart_request");
    RunUntil([] { return KakaoFriendController::Instance().HasRefreshed(); });
    FrameLoop::Steps(2);
    CellAt<FriendCell>(0);
}

// Only those whom he could invite were missed at the start. The next load brings less still, and the server's
// answer to it gets lost.
TEST_F(HeartBox, APoorLineTakesNoFriendAway)
{
    for (const ETrouble trouble : {ETrouble::NONE, ETrouble::NONE, ETrouble::DECLINED})
        host.ExpectMessenger(trouble);
    AppManager::GoToTitle(false);
    PassTitle();
    auto& friends = KakaoFriendController::Instance();
    const auto expectFriends = [&] {
        EXPECT_EQ(FriendManager::GetHeartSendFriends(FriendManager::ESortingType::namely).size(), 8u);
        EXPECT_TRUE(friends.GetFriendKakaoProfile(PIP));
    };
    for (const ETrouble trouble : {ETrouble::DECLINED, ETrouble::NONE}) {
        ASSERT_TRUE(friends.NeedsRefresh());
        host.ExpectMessenger(trouble);
        host.Expect(ETrouble::BROKEN_OFF);
        bool isOver = false;
        friends.UpdateKakaoFriends(Callback<>::Free([&] { isOver = true; }));
        RunUntil([&] {
            expectFriends();
            if (HasDialog())
                Answer(Dialog(), false);
            return isOver || HasFailure();
        });
    }
    OpenBox();
    Touch("BTN_tab_heartSend");
    TickFirst(1);
    SendBy("BTN_heartSend_enable");
    EXPECT_TRUE(HasToast("INDICATOR_SEND_HEART_ONLY"));
}

// The first have come, and he chooses from them.
TEST_F(HeartBox, FriendsWhoAreLateLeaveHisTicks)
{
    auto& friends = KakaoFriendController::Instance();
    OpenBox();
    friends.Clear();
    for (const ETrouble trouble : {ETrouble::NONE, ETrouble::LATE})
        host.ExpectMessenger(trouble);
    ShowMail();
    Touch("BTN_tab_heartSend");
    TickFirst(1);
    ASSERT_FALSE(friends.HasRefreshed());
    host.lateSeconds = 0;
    RunUntil([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return friends.HasRefreshed();
    });
    FrameLoop::Steps(2);
    EXPECT_TRUE(Shows(Popup<PopupHeartBox>()->sceneObject(), "BTN_heartSend_enable"));
}

TEST_F(HeartBox, TheShopLeadsToFriendsAndBackAndOnlyItsCrossLeadsHome)
{
    int returns = 0;
    const Hashtable param{{PopupHeartShop::EParam::C_FROM_POPUP, Callback<>::Free([&] { ++returns; })}};
    PopupManager::Instance().Show<PopupHeartShop>({}, {}, param);
    Settle();
    Save("friends-shop-full");
    Touch("BTN_heart_request");
    EXPECT_EQ(Popup<PopupHeartBox>()->GetCurrentTabMenu(), PopupHeartBox::TabMenu::HeartRequest);
    SetHearts(0);
    Touch("BTN_close");
    Settle();
    ASSERT_TRUE(Popup<PopupHeartShop>());
    Save("friends-shop");
    EXPECT_EQ(returns, 0);
    Touch("BTN_close");
    EXPECT_EQ(returns, 1);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

// What the server has delivered in hearts, the player has in the end.
TEST_F(HeartBox, TroublesMakeAndLoseNoHeart)
{
    const Kept<float> timeout{MessengerLine::TIMEOUT};
    MessengerLine::TIMEOUT = 1;
    host.lateSeconds = 2.5f;
    OpenBox();
    const int rounds = Rounds(6, 40);
    for (int answer = 0; answer < rounds * 10; ++answer) {
        const auto trouble = answer % 10 == 3 ? ETrouble(1 + answer / 10 % 4) : ETrouble::NONE;
        host.Expect(trouble);
        host.ExpectMessenger(trouble);
    }
    int waiting = Count(HEART_SEND);
    for (int round = 0; round < rounds; ++round) {
        host.Server().SkipTime(3700);
        SetHearts(0);
        Touch("BTN_tab_heartRequest");
        TickFirst(3);
        SendBy("BTN_heartRequest_enable");
        waiting += int(std::ranges::count_if(
            model.friend_set, [](auto& inEach) { return !inEach.second.IsAvailableHeartRequest(); }));
        host.Server().SkipTime(61);
        ShowMail();
        ASSERT_EQ(Count(HEART_SEND), waiting) << round;
        if (waiting == 0)
            continue;
        TouchRow(0);
        Touch("BTN_confirm");
        waiting -= model.user_attr->heart;
        ShowMail();
        ASSERT_EQ(Count(HEART_SEND), waiting) << round;
    }
}

TEST_F(Guest, ConnectsAndKeepsHisProgress)
{
    SkipTo(4);
    const std::string player = model.user_id();
    const HeardLog log;
    OpenBox();
    for (const std::string& line : log.Lines())
        EXPECT_FALSE(line.starts_with("Co_UpdateFriendList")) << "He has no friends to load.";
    Save("friends-guest");
    Touch("BTN_tab_heartSend");
    ASSERT_TRUE(Popup<PopupSocialLogin>());
    Save("friends-log-in");
    Preferences::Set("kept", 1);
    Touch("BTN_kakaoLogin");
    Answer("POPUP_KAKAO_CONNECT_SUCCESS");
    PassTitle();
    EXPECT_FALSE(SNS::Instance->isGuest());
    EXPECT_EQ(model.user_id(), player);
    EXPECT_EQ(model.currentStage(), 4);
    EXPECT_EQ(model.friend_set_by_user_id().size(), 8u);
    EXPECT_EQ(Preferences::GetInt("kept"), 1);
}

TEST_F(Guest, KeepsHisPlayerWhenTheServerMissesTheConnection)
{
    const std::string player = model.user_id();
    OpenBox();
    retries = false;
    host.Expect(ETrouble::DECLINED);
    Touch("BTN_kakaoLogin");
    Answer("POPUP_KAKAO_CONNECT_FAIL");
    PassTitle();
    EXPECT_FALSE(SNS::Instance->isGuest());
    EXPECT_EQ(model.user_id(), player);
}

TEST_F(Guest, SwitchesToTheAccountsPlayerOrHearsWhyNot)
{
    const std::string first = model.user_id();
    ConnectAndBeGuestAgain();
    ASSERT_NE(model.user_id(), first);
    const auto switchWith = [&](std::initializer_list<ETrouble> inTroubles) {
        Touch("BTN_kakaoLogin");
        for (const ETrouble trouble : inTroubles)
            host.ExpectMessenger(trouble);
        Answer("POPUP_KAKAO_CONNECT_ALREADY_USER");
    };

    // The log-in fails: he is the guest again.
    switchWith({ETrouble::NONE, ETrouble::DECLINED});
    Settle();
    EXPECT_TRUE(SNS::Instance->isLogin() && SNS::Instance->isGuest());
    // The log-out fails.
    switchWith({ETrouble::DECLINED});
    Answer("E_KAKAO_LOGIN_ERROR");
    PassTitle(true);

    OpenBox();
    Preferences::Set("kept", 1);
    switchWith({});
    RunUntil([] { return Preferences::GetInt("kept") == 0; });
    OpenTitle();
    PassTitle();
    EXPECT_EQ(model.user_id(), first);
}
