#include "PlayedTitle.h"
#include "app/popups/SimplePopup.h"
#include "app/popups/settings/PopupNotice.h"
#include "app/popups/settings/PopupSelectLanguage.h"
#include "app/popups/settings/PopupSetting.h"
#include "app/popups/small/AppReview.h"
#include "app/popups/small/IndicatorUI.h"
#include "app/popups/small/PopupCreator.h"
#include "app/popups/small/PopupExitApp.h"
#include "app/popups/small/PopupGetUserAddress.h"
#include "app/popups/small/PopupGuide.h"
#include "app/popups/small/PopupMessage.h"
#include "app/popups/web/PopupWebView.h"
#include "base/HeardLog.h"
#include "engine/Device.h"
#include "events/rewards/PopupCommonReward.h"
#include "foundation/settings/GameConfig.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"
#include <SDL_clipboard.h>

using ProjectExtensions::Locale;

namespace {
/// A player who is logged in, before the town: nothing else opens popups there.
class Shell : public PlayedTitle {
protected:
    void LogIn(bool inIsGuest = false)
    {
        RestartUntil([] { return Step() == "PROC_PRELOAD"; }, inIsGuest);
        Scenes::FindComponent<TitleSceneMain>()->StopAllRoutines();
    }
    template <class T> Ref<T> Open(const Hashtable& inParam = {})
    {
        Popups().Show<T>({},
                         Callback<const Hashtable&>::Free([this](const Hashtable& inLeft) { left = inLeft; }),
                         inParam);
        RunUntil([] { return Popups().GetPopup<T>(); });
        FrameLoop::Steps(20);
        return Popups().GetPopup<T>();
    }
    static PopupManager& Popups() { return PopupManager::Instance(); }
    static void Type(std::string_view inField, std::string_view inText)
    {
        Tap(inField);
        Input::Type(inText);
        FrameLoop::Steps(2);
    }
    static bool IsSeen(std::string_view inObject) { return Scenes::FindObject(inObject)->IsActive(); }
    /// The addresses that a tap has handed to the system.
    static std::string Opens(const std::function<void()>& inTap)
    {
        constexpr std::string_view WORDS = "there is no display to show ";
        const HeardLog log;
        inTap();
        std::string addresses;
        for (const std::string& line : log.Lines())
            if (line.starts_with(WORDS))
                addresses += line.substr(WORDS.size());
        return addresses;
    }

    /// What the popup that was opened last has left when it closed.
    std::optional<Hashtable> left;
};
using Settings = Shell;
} // namespace

TEST_F(Settings, SwitchSoundsAndNotifications)
{
    Deploy(MrvBuildSettings::SERVICE);
    LogIn(true);
    Open<PopupSetting>();
    EXPECT_TRUE(IsSeen("BTN_kakaoLogin") && !IsSeen("BTN_kakaoLogout") && !IsSeen("OBJ_testInfo"));
    Tap("BTN_bgm");
    EXPECT_FALSE(SoundManager::Instance().IsBGMOn());
    EXPECT_EQ(IndicatorUI::Instance().GetText(), Locale("INDICATOR_BGM_OFF"));
    Save("settings");
    Tap("BTN_bgm");

    Tap("BTN_push");
    EXPECT_EQ(model.user_data->push_disabled, "1");
    EXPECT_EQ(TextOf("TXT_desc"), Locale("DESC_PUSH_UNSUBSCRIBE"));
    Save("settings-push");
    Tap("BTN_confirm");
    host.Expect(ETrouble::DECLINED);
    Tap("BTN_push");
    Answer(Locale("E_SERVER_BUSY"), false);
    Answer("E_SERVER_BUSY");
    EXPECT_TRUE(IsSeen("BTN_push/off"));

    Tap("BTN_copyId");
    Answer("POPUP_COPY_USER_ID_CONTENT");
    const std::unique_ptr<char, void (*)(void*)> copied(SDL_GetClipboardText(), SDL_free);
    EXPECT_EQ(copied.get(), SNS::Instance->me()->playerId());
    EXPECT_EQ(Opens([] { Tap("BTN_facebook"); }), host.Address() + "/pages/fans.html");
}

TEST_F(Settings, DevelopersHaveACornerOfTheirOwn)
{
    LogIn();
    SkipTo(3);
    const auto settings = Open<PopupSetting>();
    Save("settings-developer");
    // The first tap counts as well while the process is less than five seconds old.
    int taps = 0;
    for (; !GameConfig::DEV_TESTER() && taps < 100; ++taps)
        settings->OnTouchSFX();
    EXPECT_TRUE(taps == 4 || taps == 5);
    EXPECT_EQ(IndicatorUI::Instance().GetText(), Locale("TEST_MODE_ON"));
    SoundManager::Instance().TurnSfxOn(true);

    Tap("BTN_TestSetStar100");
    EXPECT_EQ(model.user_attr->star, 102);
    Tap("BTN_TestResetAll");
    RunUntil([] { return Step() == "PROC_REQUEST_PERMISSION"; });
    OpenTitle();
    GoOnUntil(IsPastTitle);
    EXPECT_EQ(model.currentStage(), 1);
}

TEST_F(Settings, PlayersGetNoStarsAndNoResetByAsking)
{
    Deploy(MrvBuildSettings::SERVICE);
    LogIn();
    SkipTo(3);
    // Players can't end an account without its token, either.
    for (const ServerCall& call : {Server::etc_incStar(100), Server::stage_reset(0), Server::mission_reset(),
                                   Server::register_un(SNS::Instance->me()->id()),
                                   Server::batch({Server::register_un(SNS::Instance->me()->id())})}) {
        call.Send();
        Answer(Locale("E_NOT_ALLOWED"));
    }
    host.Server().SetFlag(model.user_id(), PlayerCall::REPAIR_FLAG, "1");
    Server::batch({Server::etc_incStar(100), Server::stage_reset(0)}).Send();
    RunUntil([&] { return model.currentStage() == 1; });
    EXPECT_EQ(model.user_attr->star, 102);
}

TEST_F(Settings, ACouponIsGoodOnce)
{
    LogIn();
    Open<PopupSetting>();
    Tap("BTN_coupon");
    Save("settings-coupon");
    const int cash = model.user_attr->cash;
    Type("IF_couponNum", " welcomehome");
    Tap("BTN_confirm");
    ASSERT_TRUE(Popups().GetPopup<PopupCommonReward>());
    Popups().topPopup()->Exit();
    FrameLoop::Steps(30);
    const std::pair<const char*, const char*> CASES[] = {
        {"", "E_COUPON_INVALID_NUMBER"},       {"WELCOMEHOME", "E_COUPON_ERROR_USED"},
        {"FIRSTBEAR", "E_COUPON_ERROR_USED"},  {"LASTSUMMER", "E_COUPON_ERROR_EXPIRED"},
        {"' OR 1=1", "E_COUPON_WRONG_NUMBER"},
    };
    for (const auto& [code, answer] : CASES) {
        Type("IF_couponNum", code);
        Tap("BTN_confirm");
        Answer(answer);
    }
    EXPECT_EQ(model.user_attr->cash, cash + 300);
}

TEST_F(Settings, ACouponWhoseAnswerGotLostIsNoUsedOne)
{
    LogIn();
    Open<PopupSetting>();
    Tap("BTN_coupon");
    const int cash = model.user_attr->cash;
    host.Expect(ETrouble::BROKEN_OFF);
    Type("IF_couponNum", "WELCOMEHOME");
    Tap("BTN_confirm");
    Tap("BTN_no");
    Answer("E_NOT_SMOOTH_NETWORK");
    RunUntil([&] { return model.user_attr->cash == cash + 300; });
    Type("IF_couponNum", "WELCOMEHOME");
    Tap("BTN_confirm");
    EXPECT_TRUE(Popups().GetPopup<PopupCommonReward>());
    EXPECT_EQ(model.user_attr->cash, cash + 300);
}

TEST_F(Settings, TheSupportFormKnowsThePlayerAndReachesTheServer)
{
    LogIn();
    Open<PopupSetting>();
    Tap("BTN_support");
    Type("message", "My fox & I=stuck");
    // He looks something up in another window.
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    Save("settings-support");
    // However long it becomes, its end says who has written it.
    Type("message", std::string(100'000, '.'));
    Tap("_webView/list/Viewport/Content/send");
    const auto letters = host.Server().Letters();
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_TRUE(letters[0].starts_with("message=My%20fox%20%26%20I%3Dstuck."));
    EXPECT_NE(letters[0].find(".&player=" + SNS::Instance->me()->playerId()), std::string::npos);
    Tap("back");
    EXPECT_FALSE(Popups().GetPopup<PopupWebView>());

    Tap("BTN_policy");
    Save("settings-policies");
    Tap("BTN_right");
    Open<PopupWebView>({{PopupWebView::EParam::S_URL, host.Address() + "/pages/missing.html"}});
    EXPECT_TRUE(IsSeen("TXT_loading") && TextOf("TXT_loading").starts_with("404"));
    Tap("BTN_right");
    left.reset();
    Popups().Show<PopupWebView>({}, Callback<const Hashtable&>::Free([&](auto& inLeft) { left = inLeft; }));
    Answer("URL is null");
    EXPECT_TRUE(left);
}

TEST_F(Settings, LoggingOutAndDeletingLeadToAFreshTitle)
{
    for (const auto& [button, question] : {std::pair("BTN_kakaoLogout", "CONFIRM_LOGOUT"),
                                           std::pair("BTN_UnRegister", "WARNING_UNREGISTER")}) {
        LogIn();
        Open<PopupSetting>();
        Tap(button);
        Answer(question);
        RunUntil([] { return Step() == "PROC_REQUEST_PERMISSION"; });
        EXPECT_FALSE(SNS::Instance->isLogin());
        OpenTitle();
    }
    GoOnUntil(HasDialog);
    const std::string before = model.user_id();
    Answer("ALERT_DELETE_PROGRESS_USER_DESC", false);
    host.Server().SkipTime(30 * 86'400);
    GoOnUntil(IsPastTitle);
    EXPECT_NE(model.user_id(), before);
}

// A message that has failed leaves the platform in error, which reads like logged out.
TEST_F(Settings, ALogOutIsWaitedForAlsoAfterAFailure)
{
    LogIn();
    host.ExpectMessenger(ETrouble::DECLINED);
    SNS::Instance->SendGameMessage({}, nullptr, "5812");
    RunUntil([] { return !SNS::Instance->isLogin(); });
    Open<PopupSetting>();
    Tap("BTN_kakaoLogout");
    Answer("CONFIRM_LOGOUT");
    RunUntil([] { return LoadingManager::Instance().IsShowing(); });
    EXPECT_EQ(SNS::Instance->status(), SNS::EStatus::LOGOUT);
}

TEST_F(Settings, TheCreditsRunThroughAndClose)
{
    LogIn();
    Open<PopupSetting>();
    Tap("BTN_creator");
    RunUntil([] { return TextOf("TXT_name_3") == "Fredoka\nNanumSquareRound"; });
    Save("settings-credits");
    Clock::FixDelta(0.1f);
    RunUntil([] { return TextOf("TXT_name_1") == SNS::Instance->me()->GetNickname(); });
    EXPECT_FALSE(IsSeen("OBJ_space_1") || IsSeen("TXT_job_3"));
    RunUntil([] { return !Popups().GetPopup<PopupCreator>(); });
    EXPECT_TRUE(Popups().GetPopup<PopupSetting>());
}

// ---- Notices

TEST_F(Shell, ANoticeThatIsHiddenForTodayStaysInTheList)
{
    using ServerStatics::Notice;
    LogIn();
    SkipTo(6);
    Statics::Instance().notice[2].type = Notice::both;
    Open<PopupNotice>({{"event_id", 3}});
    EXPECT_TRUE(Scenes::FindObject("IMG_notice")->GetComponent<Image>()->IsEnabled());
    Save("notice");
    EXPECT_EQ(Opens([] { Tap("BTN_update"); }), host.Address() + "/pages/fans.html");
    Tap("BTN_close");
    Open<PopupNotice>({{"event_id", 2}});
    EXPECT_FALSE(IsSeen("BTN_update"));
    EXPECT_TRUE(Notice::CheckEvent(model.localServerTime(), 2, Notice::worldmap));
    Tap("BTN_dontToday");
    EXPECT_FALSE(Notice::CheckEvent(model.localServerTime(), 2, Notice::worldmap));

    Open<PopupSetting>();
    Tap("BTN_notice_on");
    EXPECT_EQ(Scenes::FindComponent<PopupSettingNoticeTableView>()->noticeList(), (std::vector{1, 2}));
    Save("settings-news");
}

// Whoever writes it doesn't see how much room it has.
TEST_F(Shell, ALongNoticeCanBeReadToItsEnd)
{
    LogIn();
    ServerStatics::Notice& notice = Statics::Instance().notice[1];
    notice.title = "On Friday the whole town sleeps for two hours, and its shops are closed";
    notice.content =
        "From 10:00 to 12:00 we repair the server, and nobody can play.\\nYour hearts stay full.\\n"
        "Thank you for your patience!\\nSee you in town";
    const auto popup = Open<PopupNotice>({{"event_id", 1}});
    Save("notice-long");
    for (const auto& label : popup->sceneObject().GetComponentsBelow<Label>())
        EXPECT_EQ(label->FittingCharacterCount(), label->CharacterCount()) << label->GetText();
}

TEST_F(Shell, OnlyWebAddressesLeaveTheGame)
{
    LogIn();
    const auto view = Open<PopupNotice>({{"event_id", 1}})->GetComponent<NoticeView>();
    const std::tuple<const char*, const char*, std::string> CASES[] = {
        {"BT_UPDATE", "http://elsewhere", host.Address() + "/store.html"},
        {"GO", "https://a/xpromo://3", "https://a/xpromo://3"},
        {"GO", "file:///etc/passwd#http", ""},
        {"GO", "", ""},
    };
    for (const auto& [button, link, opened] : CASES) {
        ServerStatics::Notice notice;
        notice.btn_sub = button;
        notice.bt_link = link;
        view->Show(notice);
        EXPECT_EQ(Opens([&] { view->OnLink(); }), opened);
    }
}

// ---- The review

TEST_F(Shell, APlayerIsAskedForAReviewAWeekApartUntilHeSaysYes)
{
    LogIn();
    int calls = 0;
    const auto isAsked = [&] {
        AppReview::ShowPopupReview(Callback<>::Free([&] { ++calls; }));
        FrameLoop::Steps(30);
        return bool(Popups().GetPopup<PopupAppReview>());
    };
    const auto wait = [&](int inHours) {
        host.Server().SkipTime(inHours * 3600);
        Server::userflag().Send();
        FrameLoop::Steps(5);
    };
    EXPECT_FALSE(isAsked());
    SkipTo(10);
    EXPECT_TRUE(isAsked());
    EXPECT_EQ(AppReview::GetCurrentCount(), 1);
    Save("review");
    Tap("BTN_later");
    wait(167);
    EXPECT_FALSE(isAsked());
    wait(1);
    EXPECT_TRUE(isAsked());
    EXPECT_EQ(Opens([] { Tap("BTN_yes"); }), host.Address() + "/store.html");
    wait(1000);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(calls, 5);
}

TEST_F(Shell, WhoWaitsForAReviewThatCannotOpenGoesOn)
{
    LogIn();
    SkipTo(10);
    Open<PopupAppReview>();
    bool isOver = false;
    AppReview::ShowPopupReview(Callback<>::Free([&] { isOver = true; }));
    RunUntil([&] { return isOver; });
}

// ---- Error reports

// Who is told to wait, or that the game begins anew, isn't told so above a spinner.
TEST_F(Shell, OnlyFailuresAreToldAboveTheSpinner)
{
    for (const bool isFailure : {false, true}) {
        (isFailure ? Services.ShowFailure : Services.ShowMessage)("a text", {});
        RunUntil(HasDialog);
        EXPECT_EQ(Popups().topPopup()->sortingLayerName() == "LoadingLayer", isFailure);
        Answer("a text");
    }
}

// Fingers reach nothing below the spinner, and that stays until the question is answered.
TEST_F(Shell, WhatStandsBeforeAQuestionAboveTheSpinnerCanBeRead)
{
    LogIn();
    SimplePopup::Alert("first");
    SimplePopup::Alert("second", Callback<>::Free([] { SimplePopup::Alert("third"); }));
    std::optional<bool> isSuccess;
    host.Expect(ETrouble::LOST);
    Server::userflag().SendBehindSpinner(
        Callback<bool>::Free([&](bool inIsSuccess) { isSuccess = inIsSuccess; }));
    RunUntil([&] {
        for (const char* button : {"BTN_confirm", "BTN_yes"})
            if (Scenes::FindObject(button))
                Tap(button);
        return isSuccess && PopupManager::Instance().hasNoPopup();
    });
    EXPECT_EQ(isSuccess, true);
}

TEST_F(Shell, APlayersErrorGoesToTheServerOnceAndNeverTroublesHim)
{
    Deploy(MrvBuildSettings::SERVICE);
    LogIn();
    // Whichever request comes first is declined: the report, or else the one after it.
    std::vector<bool> wasReported;
    while (wasReported.size() < 2) {
        host.Expect(ETrouble::DECLINED);
        Log::Error("the fountain is dry");
        std::optional<bool> isSuccess;
        const Tracked sender;
        Server::userflag().Send({&sender, [&](bool inIsSuccess) { isSuccess = inIsSuccess; }});
        RunUntil([&] { return isSuccess || HasDialog(); });
        wasReported.push_back(isSuccess.has_value());
    }
    EXPECT_EQ(wasReported, (std::vector{true, false}));
    Answer(Locale("E_SERVER_BUSY"));
}

// ---- The small ones

TEST_F(Shell, TheAddressFormTakesOnlyAWholeAddress)
{
    LogIn();
    Open<PopupGetUserAddress>({{"gift_code", "PLUSH"}});
    Type("IF_name", "Tilly");
    Type("IF_phone", "None");
    Type("IF_address", "1 Carrot Lane");
    Tap("BTN_confirm");
    Answer("POPUP_GET_ADDRESS_WARNING_NODATA");
    Type("IF_phone", "7");
    Tap("BTN_confirm");
    Save("address");
    Tap("BTN_confirm_final");
    EXPECT_EQ(left->Get<Json>("user_info").ToText(),
              R"({"userName":"Tilly", "phoneNum":"None7", "address":"1 Carrot Lane", "gift_code":"PLUSH"})");
}

TEST_F(Shell, SmallPopupsLeaveTheirAnswers)
{
    LogIn();
    const HeardLog log;
    AppManager::ShowExitAppPopup(true);
    AppManager::ShowExitAppPopup(true);
    FrameLoop::Steps(60);
    EXPECT_EQ(Popups().displayedPopupCount(), 1);
    Save("exit");
    Popups().OnAndroidBackButton();
    FrameLoop::Steps(30);
    Open<PopupExitApp>();
    Tap("BTN_yes");
    EXPECT_EQ(left->Get<std::string>("Clicked_Button"), "Yes");

    using Language = PopupSelectLanguage::Language;
    EXPECT_EQ(Open<PopupSelectLanguage>()->SelectedItem(), Language::KO);
    Tap("english");
    Save("language");
    Tap("BTN_confirm");
    EXPECT_EQ(left->Get<Language>("USER_LANG"), Language::EN);

    for (const int page : {0, 5}) {
        const auto guide = Open<PopupGuide>({{PopupGuide::EParam::TYPE, page}});
        Save(Text::Format("guide-{0}", page));
        Tap("_copyrightMorvane");
        EXPECT_TRUE(guide);
        Tap("_contents");
        EXPECT_FALSE(guide);
    }

    EXPECT_EQ(log.Troubles(), std::vector<std::string>());

    ServerStatics::Message message;
    message.title = "NOTICE_HELLO_TITLE";
    message.msg = "NOTICE_HELLO_CONTENT";
    for (const std::string& picture : {std::string(), host.Address() + "/notices/hello_icon.png"}) {
        message.img_link = picture;
        Open<PopupMessage>({{"msgStatic", message}});
        EXPECT_EQ(IsSeen("messageImage"), !picture.empty());
        Save(picture.empty() ? "message-plain" : "message");
        Tap("BTN_confirm");
    }
}
