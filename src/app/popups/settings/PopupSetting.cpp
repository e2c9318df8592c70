/*
 * Runs the settings popup: PrevOpen builds the three switches, fills the lines about player and
 * version and chooses which buttons are seen, and the bound methods then act on touches. Sound
 * switches change at once, while the one for notifications waits for the server. Logging out and
 * unregistering both end in Co_LogOut, which clears the player's data before the title scene
 * comes. Addresses and some form ids come from system values of the service, and a missing one
 * either has a fallback or makes the button do nothing.
 */
#include "app/popups/settings/PopupSetting.h"
#include "app/popups/SimplePopup.h"
#include "app/popups/settings/PopupNotice.h"
#include "app/popups/settings/PopupPushOnOff.h"
#include "app/popups/settings/PopupRegisterCoupon.h"
#include "app/popups/small/IndicatorUI.h"
#include "app/popups/small/PopupCreator.h"
#include "app/popups/web/PopupWebView.h"
#include "app/popups/web/WebPage.h"
#include "app/scenes/AppManager.h"
#include "app/services/ESystem.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/settings/GameConfig.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/data/statics/Statics.h"
#include "social/platform/AccountConnection.h"
#include "social/platform/SNS.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

using ProjectExtensions::Locale;
using enum IndicatorText;

POPUP(PopupSetting, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupSetting", .sync = false);

namespace {
/// One without an id when nobody is logged in.
GameServices::SocialUser Me()
{
    return Services.SignedInUser().value_or(GameServices::SocialUser());
}

// The button's object needs children named "on", "off" and "label", the last with a Label. Both
// states get the same text, so only the "on" and "off" parts tell them apart.
ToggleButtonStateHandler SwitchOn(const SceneObject& inButton, const std::string& inText)
{
    return {inButton.Find("on"), inButton.Find("off"), inButton.Find("label")->GetComponent<Label>(), inText,
            inText};
}

void TellServerError()
{
    SimplePopup::Alert(ServerModel::Instance().latestErrorMessage());
}
} // namespace

void PopupSetting::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("setting_tab", _onSettingTab)("notice_tab", _onNoticeTab)("OBJ_testInfo", OBJ_testInfo);
    f("BTN_coupon", BTN_coupon)("BTN_kakaoLogin", BTN_kakaoLogin)("BTN_kakaoLogout", BTN_kakaoLogout);
    f("BTN_bgm", BTN_bgm)("BTN_sfx", BTN_sfx)("BTN_push", BTN_push)("TXT_platformId", TXT_platformId);
    f("TXT_currentVersion", TXT_currentVersion)("TXT_lastestVersion", TXT_lastestVersion);
    f("m_spine", m_spine)("m_noticeTableView", m_noticeTableView);
}

void PopupSetting::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    // The template finds its actions by these strings, so a renamed method must keep its string,
    // or the template must change with it.
    m("ShowSetting", &PopupSetting::ShowSetting)("ShowNotice", &PopupSetting::ShowNotice);
    m("OnTouchBGM", &PopupSetting::OnTouchBGM)("OnTouchSFX", &PopupSetting::OnTouchSFX);
    m("OnTouchPush", &PopupSetting::OnTouchPush)("OnTouchSupport", &PopupSetting::OnTouchSupport);
    m("OnTouchCopyPID", &PopupSetting::OnTouchCopyPID)("TryKakaoConnect", &PopupSetting::TryKakaoConnect);
    m("OpenCredits", &PopupSetting::OpenCredits)("OpenCoupon", &PopupSetting::OpenCoupon);
    m("OpenInBrowser", &PopupSetting::OpenInBrowser)("OpenPolicies", &PopupSetting::OpenPolicies);
    m("AskToLogOut", &PopupSetting::AskToLogOut)("AskToUnregister", &PopupSetting::AskToUnregister);
}

// ---- What it shows

void PopupSetting::PrevOpen()
{
    MrvPopup::PrevOpen();
    OBJ_testInfo->SetActive(MrvBuildSettings::IsDev());
    // The handlers must exist before SetButtonStatus, which sets all three to their stored states.
    _bgmBtnHandler = SwitchOn(*BTN_bgm, Locale("BT_BGM"));
    _sfxBtnHandler = SwitchOn(*BTN_sfx, Locale("BT_SFX"));
    _pushBtnHandler = SwitchOn(*BTN_push, Locale("BT_PUSH"));
    SetButtonStatus();
    // When it is unknown whether the player is a guest, he is taken for none, and the log-out
    // button is shown instead of the log-in.
    const bool isGuest = Services.IsGuest().value_or(false);
    BTN_kakaoLogin->SetActive(isGuest);
    BTN_kakaoLogout->SetActive(!isGuest);
    SetGameInfo();
    ShowSetting();
    // Without this setting the coupon button stays hidden, and the test for it also guards the
    // dereference that follows. With it, the button is seen as long as comparing the setting with
    // this client's version gives zero or more.
    const auto lastWithCoupons = Services.SystemValue(ESystem::COUPON_VERSION_GOOGLE);
    BTN_coupon->SetActive(lastWithCoupons &&
                          MRVCommon::CheckVersion(*lastWithCoupons, MrvBuildSettings::CLIENT_VERSION()) >= 0);
}

void PopupSetting::PostOpen()
{
    // "start1" plays once, and "idle1" is queued behind it to go on in a loop.
    m_spine->SetAnimation("start1", false);
    m_spine->AddAnimation("idle1", true);
}

void PopupSetting::SetButtonStatus()
{
    _bgmBtnHandler.SetEnable(SoundManager::Instance().IsBGMOn());
    _sfxBtnHandler.SetEnable(SoundManager::Instance().IsSFXOn());
    // The server's flag is a text and says the opposite of the switch: "0" shows it as on, and any
    // other value, an empty one included, as off.
    _pushBtnHandler.SetEnable(ServerModel::Instance().user_data->push_disabled == "0");
}

void PopupSetting::SetGameInfo()
{
    constexpr const char* LINE = "<color=#A17358>{0} : </color>{1}";
    // {0} is the coloured caption and {1} the value after it. With nobody signed in, Me() gives an
    // empty user instead of failing.
    TXT_platformId->SetText(Text::Format(LINE, Locale("GAME_PLAYER_ID"), Me().playerId));
    TXT_currentVersion->SetText(
        Text::Format(LINE, Locale("CURRENT_VERSION"), MrvBuildSettings::CLIENT_VERSION()));
    TXT_lastestVersion->SetText(
        Text::Format(LINE, Locale("LATEST_VERSION"), MRVCommon::LatestMarketVersion()));
}

void PopupSetting::ShowTab(bool inIsSetting)
{
    // The second loop has the last word: a part in both lists would be hidden on the settings tab
    // and seen on the news tab.
    for (const auto& part : _onSettingTab)
        part->SetActive(inIsSetting);
    for (const auto& part : _onNoticeTab)
        part->SetActive(!inIsSetting);
}

void PopupSetting::ShowNotice()
{
    ShowTab(false);
    // The list is filled anew at each visit to this tab, once its parts are active.
    m_noticeTableView->SetInfo();
    m_noticeTableView->Refresh();
}

// ---- The switches

void PopupSetting::OnTouchBGM()
{
    // The handler flips first, and its new state is then what both the sound manager and the toast
    // are told.
    _bgmBtnHandler.ChangeToggleStatus();
    SoundManager::Instance().TurnBGMOn(_bgmBtnHandler.isEnabled);
    IndicatorUI::Instance().Show(_bgmBtnHandler.isEnabled ? INDICATOR_BGM_ON : INDICATOR_BGM_OFF);
}

void PopupSetting::OnTouchSFX()
{
    constexpr float QUICK = 5;
    _sfxBtnHandler.ChangeToggleStatus();
    SoundManager::Instance().TurnSfxOn(_sfxBtnHandler.isEnabled);
    const float now = float(Clock::Real());
    // Each tap must come within five seconds of the one before, or the count starts again at 0.
    // Taps at 100, 101, 102, 103 and 104 seconds count 0, 1, 2, 3 and 4, and the fifth switches
    // the mode. Each of them has also flipped the sound effects, so after five they are the
    // opposite of what they were.
    test_mode_counter = now - timer > QUICK ? 0 : test_mode_counter + 1;
    if (test_mode_counter >= 4) {
        test_mode_counter = 0;
        GameConfig::SetDevTester(!GameConfig::DEV_TESTER());
        // The toast about the mode takes the place of the one about sound effects. The count is
        // back at 0, so the next change of mode needs a new run of taps.
        return IndicatorUI::Instance().Show(GameConfig::DEV_TESTER() ? TEST_MODE_ON : TEST_MODE_OFF);
    }
    timer = now;
    IndicatorUI::Instance().Show(_sfxBtnHandler.isEnabled ? INDICATOR_SFX_ON : INDICATOR_SFX_OFF);
}

void PopupSetting::OnTouchPush()
{
    // A switch that is on now is about to be turned off, so its present state is the new value of
    // "disabled". The callback keeps a copy, as the answer comes later.
    const bool isDisabled = _pushBtnHandler.isEnabled;
    const auto answered = [=, this](bool inIsSuccess) {
        if (!inIsSuccess)
            return TellServerError();
        // Switch and model change only after the server has agreed; on an error both stay as they
        // were, and the player sees the server's message.
        _pushBtnHandler.ChangeToggleStatus();
        ServerModel::Instance().user_data.Edit().SetPushDisabledState(isDisabled ? "1" : "0");
        PopupManager::Instance().Show<PopupPushOnOff>({}, {}, {{"isDisabled", isDisabled}});
    };
    Server::register_pushtoken_disable(isDisabled, true).SendBehindSpinner({this, answered});
}

// ---- Other popups and pages

void PopupSetting::OpenCredits()
{
    // With no rows in the table there would be nothing to roll, so the popup isn't opened.
    if (!Statics::Instance().setting_creator.empty())
        PopupManager::Instance().Show<PopupCreator>();
}

void PopupSetting::OpenCoupon()
{
    PopupManager::Instance().Show<PopupRegisterCoupon>();
}

void PopupSetting::OpenInBrowser(std::string_view inKey)
{
    // An unknown key, or one without a value, does nothing.
    if (const auto address = Services.SystemValue(inKey))
        Device::OpenAddress(*address);
}

void PopupSetting::OpenPolicies()
{
    if (const auto address = Services.SystemValue(ESystem::SETTING_POLICIES_URL))
        PopupWebView::OpenPopup(*address, false);
}

void PopupSetting::OnTouchSupport()
{
    // The service's value wins and the given text is the fallback, so the ids of the form's fields
    // can change without a new client.
    const auto setting = [](const char* inKey, const std::string& inUsual) {
        return Services.SystemValue(inKey).value_or(inUsual);
    };
    // Pairs the id of a field on the support page with the text to put there: player id, device
    // model and client version.
    const PageScript::Values form = {
        {setting(ESystem::CS_DOM_ID_FOR_KAKAO_ID, "request_custom_fields_1"), Me().playerId},
        {setting(ESystem::CS_DOM_ID_FOR_DEVICE_MODEL, "request_custom_fields_2"), Device::Model()},
        {setting(ESystem::CS_DOM_ID_FOR_DEVICE_CLIENT_VERSION, "request_custom_fields_3"),
         MrvBuildSettings::CLIENT_VERSION()}};
    using enum PopupWebView::EParam;
    // One parameter carries the script that defines applyParam, the other the call to it. The name
    // is written in both, and they must agree.
    PopupManager::Instance().Show<PopupWebView>(
        {}, {},
        {{S_URL, setting(ESystem::SERVICE_CENTER, ApiSpec::Instance().AddressOf("support"))},
         {S_JAVASCRIPT, PageScript::Function("applyParam", form)},
         {S_JAVASCRIPT_FUNCTION, "applyParam()"}});
}

// ---- The account

void PopupSetting::OnTouchCopyPID()
{
    // Without a signed-in player there is no id to copy, and the clipboard is left alone.
    if (Me().id.empty())
        return;
    MorvaneNativeExtension::Instance().SetTextToSystemClipboard(Me().playerId);
    SimplePopup::Alert("POPUP_COPY_USER_ID_CONTENT", {}, {.titleText = "POPUP_COPY_USER_ID_TITLE"});
}

void PopupSetting::TryKakaoConnect()
{
    AccountConnection::TryKakaoConnect();
}

void PopupSetting::AskToLogOut()
{
    // The routine starts on "yes" alone; the empty callback means that "no" has no further effect.
    SimplePopup::Alert_YesNo("CONFIRM_LOGOUT", {this, [this] { StartRoutine(Co_LogOut()); }}, {},
                             {.titleText = "CONFIRM_LOGOUT_TITLE"});
}

void PopupSetting::AskToUnregister()
{
    SimplePopup::Alert_YesNo("WARNING_UNREGISTER", {this, &PopupSetting::Unregister}, {},
                             {.titleText = "UNREGISTER_ACCOUNT"});
}

// Friends know a player's id at the messenger: only his token shows that it is he who asks.
void PopupSetting::Unregister()
{
    // Without an id the request can't name an account. The player is told, and sent to the title
    // once he has closed the message.
    if (Me().id.empty())
        return SimplePopup::Alert("INVALID_GAME_STATUS_PLEASE_RESTART_GAME",
                                  Callback<>::Free(Services.GoToTitle));
    Server::register_un(Me().id)
        .AddParam("access_token", Me().accessToken)
        .SendBehindSpinner({this, [this](bool inIsSuccess) {
                                // Logging out follows only when the server has removed the
                                // account. After an error the player stays signed in and can try
                                // again.
                                if (inIsSuccess)
                                    StartRoutine(Co_LogOut());
                                else
                                    TellServerError();
                            }});
}

// A log-out that fails leads to the title as well. The change of scenes takes the spinner away.
Routine PopupSetting::Co_LogOut()
{
    Services.ShowLoading(true);
    SNS::Instance->Logout();
    // Logging out takes more than one frame. Clearing the model and leaving the scene wait until
    // it is over, so that the title doesn't start with a log-out still running.
    co_await Until([] { return !SNS::Instance->isLoggingOut(); });
    ServerModel::Instance().Clear();
    AppManager::GoToTitle(true);
}
