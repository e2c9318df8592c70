#pragma once
#include "base/Event.h"
#include "engine/Geometry.h"
#include "engine/motion/Ease.h"

class Hashtable;

/// What the story and the town's things ask of the HUD. It acts inside the call that publishes them; without
/// a town nobody hears them.
namespace MessageWorldMapUI {
/// Fading out covers the screen, with a line of text; fading in uncovers it.
struct MessageFadeInOut {
    bool FadeIn = false;
    ::Color Color;
    float Time = 0;
    std::string Text;
    EEase Ease = EEase::UNSET;
    ::Callback<> Callback;
};
struct MessageBeginNextMissionPanel {
    std::string MissionId;
    float Duration = 0;
};
struct MessageEndNextMissionPanel {
    std::string MissionId;
};
/// Calls back when the picture has gone.
struct MessageShowPicture {
    ::Callback<> Callback;
    std::string PictureName, BeginningAnimationName, EndAnimationName;
    std::vector<std::string> TouchAlerts;
    float DelayTime = 0;
};
struct MessageHidePicture {};
/// Takes both bars away, or gives them back.
struct MessageSetAllUIActive {
    bool Active = false;
};
/// Calls back only when a mission that was chosen there has been played.
struct MessageShowNormalMissionList {
    ::Callback<bool> Callback;
};
struct MessageStartPuzzle {};
/// Is answered at once, with an empty table.
struct MessageSubtitleReward {
    std::string MissonId;
    ::Callback<const Hashtable&> Callback;
};
struct MessageBtnFastForwardEnable {
    bool Enable = false;
};
struct MessagePlayToWaitAMinute {
    ::Callback<> Callback;
};
/// Of a long press; 0 hides the bar. The place is as the HUD's camera sees it.
struct MessageUpdateTouchProgressBarRatio {
    float Ratio = 0;
    Vec3 Position;
};
/// Calls back whether a selection was open.
struct MessageCancelSkinSelection {
    ::Callback<bool> Callback;
};
/// Calls back with the skin that was chosen, or with "". The camera goes to the position unless that is all
/// zero.
struct MessagePlaySkinSelection {
    std::string GroupId;
    ::Callback<const std::string&> Callback;
    bool IsMissionMode = false;
    Vec3 TargetPosition;
};
} // namespace MessageWorldMapUI
