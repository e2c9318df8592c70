#pragma once
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "worldmap/town/WorldMapMessages.h"

class Animator;
class BubbleGuard;
class CanvasGroup;
class Figure;
class Label;
class NextMissionUI;
class PictureUI;
class SkinSelection;
class WorldMapTouchProgressBar;
class WorldMapWaitAMinute;

/// What lies over the town: two bars of counters and buttons, and all that the story shows in front of it.
/// Most reach it by the messages of `MessageWorldMapUI`.
class WorldMapUI : public MRVBehaviour, public IHashReceiver {
public:
    // ---- The bars

    /// Slides them in and out, and the banners. It lasts for this frame: in each one they follow popups, the
    /// story and the choice of skins anew.
    void SetWorldMapUI(bool topShow, bool bottomShow, bool bForce);
    void SetWorldmapUIHideImmediately();
    /// The bars stay away until they are enabled.
    void SetWorldMapUIEnable(bool inIsEnabled);
    /// Fingers count on a bar only while it is shown.
    bool isTopUIShowing() const { return _top.isShowing; }
    bool isBottomUIShowing() const { return _bottom.isShowing; }
    bool IsSkinSelectionActive() const;
    /// For the buttons that others have on that bar. A yes shuts out all taps for half a second.
    bool TakesTapOnTopBar() const { return MayAct(_top); }

    /// Plays the mission that the player chooses there, and calls back after it; never when he chooses none,
    /// and with false when the list can't be opened.
    void ShowNormalMissionList(Callback<bool> inCallback, bool inIsTutorial);
    /// It was asked for, and waits until the panels of new missions have gone, and a skin is chosen.
    bool IsMissionListComing() const { return _missionListWait.IsRunning(); }
    /// The player has begun a mission meanwhile: it would open over the scene.
    void ForgetMissionList() { _missionListWait.Stop(); }

    // ---- For the story

    void FadeInOut(bool isFadeIn, Color inColor, float inTime, std::string_view inText, EEase inEase,
                   Callback<> inCallBack);
    void ShowPicture(const MessageWorldMapUI::MessageShowPicture& inMessage);
    void HidePicture(bool inForce);
    void BeginNextMissionPanel(const std::string& inMissionId, float inDuration);
    void EndNextMissionPanel(const std::string& inMissionId);
    void PlayWaitAMinute(Callback<> inCallback);
    void SetBtnFastForwardEnabled(bool inIsEnabled);

    // ---- For bubbles

    Ref<SceneObject> bubbleUI() const { return _bubbleUI; }
    /// Where on the HUD a place of the town is seen.
    Vec2 ConvertWorldToCanvasPosition(Vec3 inPosition) const;
    /// What they keep clear of.
    std::vector<Ref<BubbleGuard>> BubbleGuards;

    void ReceiveEvent(EObserverEventKey inEventKey, const Hashtable& inParam) override;
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;
    void OnShow() override { SetWorldmapUIHideImmediately(); }
    void OnStart() override;
    void OnUpdate() override;

private:
    struct Bar {
        Ref<Animator> animator;
        bool isShowing = false;
        /// As popups have it.
        bool isWanted = true;
        void Show(bool inIsShown, bool inIsForced);
    };
    void Subscribe();
    void LeaveRoomForPopups(bool inIsForced);
    void ShowStage();
    void PlayMascot(const std::string& inEnded);
    Routine Co_ShowNormalMissionList(Callback<bool> inCallback, bool inIsTutorial);
    void OnMissionListClosed(const Hashtable& inResult, Callback<bool> inCallback);
    void ShowPopupPuzzle();

    // The buttons.
    bool MayAct(const Bar& inBar) const;
    bool MayLeaveTheTown() const;
    void StartPuzzle();
    void OnTouchMissions();
    void OnTouchSetting();
    void OnTouchMessage();
    void OnFastForward();
    void TouchEnable();
    void OnDevelopingYet();
    void Test();

    Bar _top, _bottom;
    bool isWorldMapUIEnable = false, _areFriendsSeen = true;
    RoutineHandle _missionListWait;

    Ref<CanvasGroup> _fadeInOut;
    Tween _fade;
    Ref<Label> _fadeText, _stageIdx;
    Ref<SceneObject> _bubbleUI, _btnFastForward, newMessageIcon;
    Ref<NextMissionUI> _nextMissionUI;
    Ref<PictureUI> _pictureUI;
    Ref<WorldMapWaitAMinute> _waitAMinute;
    Ref<WorldMapTouchProgressBar> _progressBar;
    Ref<SkinSelection> _skinSelection;
    /// The mascot.
    Ref<Figure> m_spine;
};
