#pragma once
#include "engine/SceneObject.h"

class Button;
class GaugeBar;
class Label;
class SoundSource;

/// The first scene. It brings the game from nothing to the world map, one step after the other, and tells the
/// player which. A step that can't be done asks the player what to do, and ends when it is done.
/// `app/README.md` tells the whole way.
class TitleSceneMain : public Component {
public:
    /// A pass has gone through all its steps in this process: later ones leave out what is set up only once.
    static inline bool IsInitialized = false;

    void OnLoginButton();
    void OnLoginGuestButton();
    void LoginAsGuest();
    /// The name of the step that runs; "" before the first.
    std::string_view StepName() const { return _stepName; }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    struct Step {
        /// Also the key of the text that the player reads meanwhile.
        const char* name;
        Routine (TitleSceneMain::*run)();
        /// Asked before the first step runs; none for always.
        bool (*isNeeded)() = nullptr;
    };
    static const Step STEPS[];

    static void InitLogger();
    Routine Co_initialize();
    void UpdateLoadingInfo(size_t inStep, size_t inMaxSteps, std::string inMessage);
    /// In place of the bar.
    void ShowSnsLoginButton(bool inShow);

    // TitleSetUp.cpp
    Routine PROC_INIT_PLUGINS();
    Routine PROC_INIT_SYSTEM();
    Routine PROC_SEND_INSTALL_REFERER();
    Routine PROC_REQUEST_PERMISSION();
    Routine PROC_POLICY_AGREEMENT();
    Routine PROC_CHECK_NOTIFICATION_POLICY();
    Routine PROC_INIT_LOCAL_DATA();
    // TitleLogIn.cpp
    Routine WAIT_FOR_ONLINE();
    Routine PROC_LOGIN_SNS();
    Routine PROC_LOGIN_GAMESERVER();
    Routine PROC_WATERMARK();
    // TitlePulls.cpp
    Routine PROC_UPDATE_INAPP_PRODUCTS();
    Routine PROC_INIT_CONTROLLERS();
    Routine PROC_UPDATE_SNS();
    Routine TryToPullDataFromGameServiceServer1();
    /// These two have nothing to ask for, and only show their texts.
    Routine TryToPullDataFromGameServiceServer2() { co_return; }
    Routine PROC_UPDATE_GAMEDATA() { co_return; }
    Routine PROC_SEND_PUSH_TOKEN();
    Routine PROC_UPDATE_INGAME_CACHED_DATA();
    // TitleEntry.cpp
    Routine PROC_DOWNLOAD_ASSETBUNDLES();
    Routine PROC_PRELOAD();
    Routine PROC_GOTO_LOBBY();

    Ref<Button> _loginSNSButton, _guestLoginSNSButton;
    Ref<GaugeBar> _loadingBar;
    Ref<Label> _userId, _veltris;
    /// The labels whose texts have to wait for the player's language.
    std::vector<Ref<SceneObject>> _worded;
    Ref<SoundSource> _bgm;

    std::string _cachedStaticsVersions;
    std::string_view _stepName;
};
