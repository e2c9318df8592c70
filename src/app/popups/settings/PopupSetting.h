#pragma once
#include "ui/MrvPopup.h"
#include "ui/ToggleHelpers.h"

class Figure;
class PopupSettingNoticeTableView;

/// The settings and, on a second tab, the news: sounds and notifications, help and legal pages, and the
/// player's account. Its template binds each button to its action.
class PopupSetting : public MrvPopup, public I_WorldMapUI {
public:
    bool TopUIEnable() const override { return false; }
    bool BottomUIEnable() const override { return false; }

    void ShowSetting() { ShowTab(true); }
    void ShowNotice();
    /// The three switches as they are stored, and the lines about player and version.
    void SetButtonStatus();
    void SetGameInfo();

    void OnTouchBGM();
    /// Five quick taps also switch the tester's mode.
    void OnTouchSFX();
    void OnTouchPush();
    void OnTouchSupport();
    void OnTouchCopyPID();
    void TryKakaoConnect();

    void OnButtonEvent(Ref<Button>) override { Exit(); }
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void ShowTab(bool inIsSetting);
    void OpenCredits();
    void OpenCoupon();
    /// With the key of a setting that holds an address.
    void OpenInBrowser(std::string_view inKey);
    void OpenPolicies();
    void AskToLogOut();
    void AskToUnregister();
    void Unregister();
    Routine Co_LogOut();

    /// Seen on the one tab, and on the other.
    std::vector<Ref<SceneObject>> _onSettingTab, _onNoticeTab;
    Ref<SceneObject> OBJ_testInfo, BTN_coupon, BTN_kakaoLogin, BTN_kakaoLogout;
    Ref<SceneObject> BTN_bgm, BTN_sfx, BTN_push;
    Ref<Label> TXT_platformId, TXT_currentVersion, TXT_lastestVersion;
    Ref<Figure> m_spine;
    Ref<PopupSettingNoticeTableView> m_noticeTableView;

    ToggleButtonStateHandler _bgmBtnHandler, _sfxBtnHandler, _pushBtnHandler;
    /// When the last quick tap came, and how many have followed the first.
    float timer = 0;
    int test_mode_counter = 0;
};
