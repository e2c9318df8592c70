#pragma once
#include "PlayedGame.h"
#include "app/popups/PopupSimple.h"
#include "app/scenes/AppManager.h"
#include "app/startup/TitleSceneMain.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "social/platform/SNS.h"

/// The game from its start to the end of the title, with dialogs that can be read, and a quit that only
/// counts.
class PlayedTitle : public PlayedGame {
protected:
    using ETrouble = GameServerHost::ETrouble;

    PlayedTitle()
    {
        Services.Quit = [this] { ++quits; };
    }
    void Deploy(MrvBuildSettings::DEPLOY inLevel)
    {
        MrvBuildSettings::Instance().deploy = inLevel;
        ApiSpec::Instance().ServerUrl() = host.Address() + "/";
    }

    /// "" outside of the title.
    static std::string_view Step()
    {
        const auto title = Scenes::FindComponent<TitleSceneMain>();
        return title ? title->StepName() : "";
    }
    static bool IsPastTitle() { return TitleSceneMain::IsInitialized && Step() == "PROC_GOTO_LOBBY"; }
    /// A new pass begins, and is played until it is so far.
    template <class F> static void RestartUntil(F inIsThere, bool inIsGuest = false)
    {
        const auto before = Scenes::FindComponent<TitleSceneMain>();
        if (Scenes::ActiveName().empty())
            OpenTitle();
        else
            AppManager::GoToTitle(false);
        RunUntil([&] { return !before; });
        GoOnUntil(inIsThere, inIsGuest);
    }
    template <class F>
    static void GoOnUntil(F inIsThere, bool inIsGuest = false, Line inWaiting = Line::current())
    {
        RunUntil([&] { return inIsThere() || (HurryThroughTitle(inIsGuest), false); }, inWaiting);
    }

    /// The key or the text of the dialog that can be answered now; "" for none.
    static std::string Dialog()
    {
        const auto dialog = PopupManager::Instance().GetPopup<PopupSimple>();
        return dialog && !dialog->HasParam("result") ? dialog->GetParam<std::string>("text") : "";
    }
    static bool HasDialog() { return !Dialog().empty(); }
    /// Waits for the dialog, and until whoever asked has heard the answer.
    static void Answer(std::string_view inText, bool inIsYes = true)
    {
        RunUntil(HasDialog);
        EXPECT_EQ(Dialog(), inText);
        const auto dialog = PopupManager::Instance().GetPopup<PopupSimple>();
        dialog->sceneObject().FindAnywhere(inIsYes ? "BTN_yes" : "BTN_no")->GetComponent<Button>()->Click();
        RunUntil([&] { return !dialog; });
        FrameLoop::Step();
    }
    static std::string TextOf(std::string_view inObject)
    {
        return Scenes::FindObject(inObject)->GetComponentBelow<Label>()->GetText();
    }

    /// As whoever runs the server.
    void ChangeAccount(const std::string& inPlayer, const char* inColumn, const Json& inValue)
    {
        host.Server().Administer(inPlayer, [&](const PlayerCall& inCall) {
            inCall.player.Write(inCall.player.Read("user_info").Set(inColumn, inValue), "user_info");
        });
    }

    ServerModel& model = ServerModel::Instance();
    int quits = 0;
};
