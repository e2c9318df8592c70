/*
 * Gives payment tests a played game with shortcuts to open popups, tap in them and follow the
 * money. Cash reads the game's model, while CashAtTheServer and OpenOrders ask the server side
 * directly, so the two views may differ as long as an answer is missing. Helpers that wait run
 * frames meanwhile, since answers and popups arrive with those.
 */
#pragma once
#include "app/PlayedGame.h"
#include "app/popups/PopupSimple.h"
#include "app/scenes/AppManager.h"
#include "app/startup/TitleSceneMain.h"
#include "engine/Device.h"
#include "engine/interface/Label.h"
#include "worldmap/banners/UIBanner.h"

/// A player in his town, with the test store on his device.
class PlayedShops : public PlayedGame {
protected:
    using ETrouble = GameServerHost::ETrouble;

    static ServerModel& Model() { return ServerModel::Instance(); }
    static int Cash() { return Model().user_attr->cash; }
    int CashAtTheServer()
    {
        int cash = 0;
        // Relies on Administer running the function before it returns, since the local sum is
        // captured by reference.
        host.Server().Administer(Model().user_id(), [&](const PlayerCall& inCall) {
            cash = inCall.player.Read("user_attr")["cash"].Int();
        });
        return cash;
    }
    template <class T> static Ref<T> Popup() { return PopupManager::Instance().GetPopup<T>(); }
    template <class T> static void Await()
    {
        // A popup may be there while the game is still loading, so both conditions have to hold.
        RunUntil([] { return Popup<T>() && !Services.IsLoading(); });
        FrameLoop::Steps(50);
    }
    /// Like `Tap`, on the popup on top; "cell_2/BTN_buy" looks for one name below the other.
    static void TapOnTop(std::string_view inNames)
    {
        const auto target = OnTop(inNames);
        ASSERT_TRUE(target && target->IsActive()) << inNames;
        // Tap goes by name, and several objects may share one such as BTN_buy. The target gets a
        // name of its own for the tap. The tap may destroy it, so the reference is tested before
        // the old name is put back.
        const std::string name = target->Name();
        target->SetName("the target");
        Tap("the target");
        if (target)
            target->SetName(name);
    }
    static Ref<SceneObject> OnTop(std::string_view inNames)
    {
        const auto popup = PopupManager::Instance().topPopup();
        Ref<SceneObject> found = popup ? Ref(popup->sceneObject()) : nullptr;
        // The search narrows with each name, and a missing popup or name leaves the result empty
        // to the end.
        for (const std::string& name : Text::Split(inNames, '/'))
            found = found ? found->FindAnywhere(name) : nullptr;
        return found;
    }
    static std::string TextOnTop(std::string_view inNames)
    {
        const auto found = OnTop(inNames);
        return found ? found->GetComponent<Label>()->GetText() : "(nothing)";
    }
    static bool HasBanner(EWorldBannerId inId) { return bool(Scenes::FindComponent<UIBanner>()->Find(inId)); }
    static void TapBanner(EWorldBannerId inId)
    {
        ASSERT_TRUE(HasBanner(inId)) << inId;
        // Banners carry their number in the name: the id 3 is WorldMapBanner_3.
        Tap(Text::Format("WorldMapBanner_{0}", int(inId)));
    }

    /// The game comes to its town again as if its process were new: what was on its way is forgotten.
    static void Restart()
    {
        TitleSceneMain::IsInitialized = false;
        AppManager::GoToTitle(false);
        RunUntilIn(ResourceName::SCENE_TITLE);
        // Popups are closed in each pass, as an open one may hold up the way out of the title.
        RunUntil([] {
            if (const auto popup = PopupManager::Instance().topPopup())
                popup->OnAndroidBackbutton();
            HurryThroughTitle();
            return Scenes::ActiveName() != ResourceName::SCENE_TITLE;
        });
        RunUntilIn(ResourceName::SCENE_WORLDMAP);
        SettleIn();
    }
    /// Puts the server's clock to so long after its next midnight. The game hears of it with its next answer.
    void SkipToTomorrow(TimeSpan inTime = 12h)
    {
        // The rest of the day plus the given time, in seconds. At 22:00 the default skips 2 + 12
        // hours, that is 50400 seconds, and ends at noon.
        host.Server().SkipTime((24h - Model().localServerTime().TimeOfDay() + inTime) / 1.0s);
        Send(Server::userflag());
    }
    static bool Send(const ServerCall& inCall)
    {
        // The optional is empty until the callback runs, which tells a failed call from one
        // without an answer yet. Callback and loop share it.
        const auto answer = std::make_shared<std::optional<bool>>();
        inCall.Send(Callback<bool>::Free([=](bool inIsSuccess) { *answer = inIsSuccess; }));
        while (!*answer) {
            // The answer may be held up by a dialog, so any that appears is closed before the next
            // frame.
            if (const auto dialog = Popup<PopupSimple>())
                dialog->OnAndroidBackbutton();
            FrameLoop::Step();
        }
        return **answer;
    }
    Json AskStore(Json inMessage)
    {
        // The account is the device's id, not the player's, so orders are still found after a
        // change of player.
        return Json::Parse(
            host.Server().AnswerForStore(inMessage.Set("account", Device::UniqueId()).ToText()));
    }
    size_t OpenOrders()
    {
        return AskStore(Json().Set("action", "CHECK_UNFINISHED_PAYMENT"))["result"]["purchaseInfo"].Count();
    }
};
