#pragma once
#include "PlayedGame.h"
#include "app/popups/PopupSimple.h"
#include "events/EventController.h"
#include "puzzle/items/popups/InGamePassiveItemDetail.h"
#include "puzzle/items/popups/PopupInGameRestart.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameStarter.h"
#include "ui/PopupManager.h"

/// A new player in his first stages.
class PlayedStage : public PlayedGame {
protected:
    using ETrouble = GameServerHost::ETrouble;

    PlayedStage() { Start(); }

    static void Begin(int inStage)
    {
        // As the start popup tells it.
        EventController::Current().OnLeaveLobby();
        InGame::IsInitialized = false;
        InGameStarter::Start(ResourceName::GetStageID(inStage));
        RunUntilReady();
    }
    /// From home, by tapping whatever leads there.
    static void EnterNextStage()
    {
        InGame::IsInitialized = false;
        GoOnUntil([] {
            // A new item has to be taken along.
            if (const auto item = NewItem())
                Tap(item->Name());
            const PopupManager& popups = PopupManager::Instance();
            if (popups.GetPopup<PopupInGameStart>())
                Tap("start");
            else if (IsHome() && popups.topPopup() && !popups.GetPopup<PopupSimple>())
                popups.topPopup()->OnAndroidBackbutton();
            else if (HasTheTown())
                Tap("_btnStartStage");
            return InGame::IsInitialized;
        });
    }
    static void RunUntilReady()
    {
        RunUntil([] {
            LeaveTalk();
            return InGame::IsInitialized && BlockStableJudge::It().IsStable();
        });
    }
    /// As if the last move had brought all that was missing.
    static void Win()
    {
        MeetGoals();
        BlockStableJudge::It().Look();
    }
    /// The same, but blocks still fall: until the judge looks.
    static void MeetGoals()
    {
        MissionManager& mission = MissionManager::It();
        for (const auto& [key, count] : mission.GetRemainMissionCount())
            for (int i = 0; i < count; ++i)
                mission.UpdateMission(key, EPanelUpdate::NOW);
    }
    static void Lose()
    {
        MissionManager::It().SetRemainTurn(0);
        BlockStableJudge::It().Look();
        RunUntil([] { return !PopupManager::Instance().hasNoPopup(); });
        FrameLoop::Steps(30);
    }
    static void GiveUp()
    {
        PopupManager::Instance().OnAndroidBackButton();
        RunUntil([] { return PopupManager::Instance().GetPopup<PopupInGameRestart>(); });
        FrameLoop::Steps(30);
    }
    /// On the first element of that name, which may have gone by the second click.
    static void DoubleClick(std::string_view inName)
    {
        const auto target = Scenes::FindObject(inName);
        const Vec2 place = target->GetComponentAbove<Canvas>()->PixelsOf(target->rectTransform()).Center();
        for (int click = 0; click < 2; ++click, FrameLoop::Steps(15)) {
            Input::Press(place);
            FrameLoop::Steps(5);
            Input::Release();
        }
    }
    /// Reads what he is told on the way, and tries again whatever failed.
    template <class F> static void GoOnUntil(F inIsDone, Line inWaiting = Line::current())
    {
        RunUntil(
            [&] {
                if (PopupManager::Instance().GetPopup<PopupSimple>())
                    Tap(Scenes::FindObject("BTN_yes")->IsActive() ? "BTN_yes" : "BTN_confirm");
                return HasFailure() || inIsDone();
            },
            inWaiting);
    }
    /// Whatever is said on the way is read and closed.
    static void GoHome()
    {
        RunUntil([] {
            if (const auto popup = PopupManager::Instance().topPopup())
                popup->OnAndroidBackbutton();
            return IsHome();
        });
        SettleIn();
    }
    static bool IsHome()
    {
        return Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP &&
               !LoadingManager::Instance().IsShowing();
    }

    /// In the popup before a stage, the one whose lesson runs.
    static Ref<InGamePassiveItemDetail> NewItem()
    {
        for (const auto& item : Scenes::FindComponents<InGamePassiveItemDetail>())
            if (item->IsTutorialMode)
                return item;
        return nullptr;
    }

    const ServerModel& model = ServerModel::Instance();
};
