// What is shown in front of the town.
#include "story/panels/PopupCutScene.h"
#include "story/script/BaseScriptEventData.h"
#include "ui/PopupManager.h"
#include "worldmap/town/WorldMapMessages.h"

using namespace MessageWorldMapUI;

namespace {
/// Tells the HUD, and doesn't wait.
template <class Message> class Telling : public BaseScriptEventData {
protected:
    void Play() override
    {
        Publish(_message);
        OnComplete();
    }
    // A skipped scene still publishes the message, so the HUD ends up with the same news as after
    // a normal run.
    void Skip() override { Play(); }

    Message _message;
};

// `Duration` is only passed on in the message. The event itself completes as soon as it has
// published, so the scene goes on while the panel is still showing.
class NextMissionPanelBegin : public Telling<MessageBeginNextMissionPanel> {
    void Parse(const EventParameters& p) override
    {
        _message = {p.Convert("MissionName", "None"), p.Convert("Duration", 1.f)};
    }
};

class NextMissionPanelEnd : public Telling<MessageEndNextMissionPanel> {
    void Parse(const EventParameters& p) override { _message = {p.Convert("MissionName", "None")}; }
};

class PictureEvent : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        // The completion travels inside the message, because `Play` publishes and returns without
        // completing. The event lasts until the receiver calls it.
        _message.Callback = Completion();
        _message.PictureName = p.Convert("PictureName", "None");
        _message.BeginningAnimationName = p.Convert("BeginningAnimationName", "ShowPop");
        _message.EndAnimationName = p.Convert("EndAnimationName", "HidePop");
        _message.DelayTime = p.Convert("DelayTime", 0.f);
        // Spaces go before the text is split, so "a, b" gives "a" and "b". An empty parameter
        // leaves the list as it was.
        if (const std::string alerts = p.Convert("TouchAlerts"); !alerts.empty())
            _message.TouchAlerts = Text::Split(Text::Replace(alerts, " ", ""), ',');
    }
    void Play() override { Publish(_message); }
    void Skip() override { Publish(MessageHidePicture{}); }

    MessageShowPicture _message;
};

class PlayToWaitAMinute : public BaseScriptEventData {
    void Play() override { Publish(MessagePlayToWaitAMinute{Completion()}); }
};

class ShowCutScene : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _param = {{PopupCutScene::EParam::S_ASSETBUNDLE_PATH, p.Convert("AssetBundleName")},
                  {PopupCutScene::EParam::S_PREFAB_NAME, p.Convert("AnimationName")}};
    }
    void Play() override
    {
        // If nothing could be shown, no popup is there to call the completion, and the scene would
        // wait for good. The event therefore completes itself.
        if (!PopupManager::Instance().Show<PopupCutScene>({}, Completion<const Hashtable&>(), _param))
            OnComplete();
    }

    Hashtable _param;
};

class ShowPopup : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _name = p.Convert("Name");
        _missionId = p.Convert("MissionId");
    }
    // "SubtitleMissionReward" is the one name that is waited for: it returns early and leaves the
    // end to the completion in its message. The others complete at once, and so does a name that
    // matches none of the branches.
    void Play() override
    {
        if (_name == "SubtitleMissionReward")
            return Publish(MessageSubtitleReward{_missionId, Completion<const Hashtable&>()});
        if (_name == "Mission")
            Publish(MessageShowNormalMissionList{});
        else if (_name == "InGameReady")
            Publish(MessageStartPuzzle{});
        OnComplete();
    }

    std::string _name, _missionId;
};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<NextMissionPanelBegin>("NextMissionPanelBegin", "MissionName Duration"),
    Kind::Of<NextMissionPanelEnd>("NextMissionPanelEnd", "MissionName"),
    Kind::Of<PictureEvent>("PictureEvent",
                           "PictureName BeginningAnimationName EndAnimationName TouchAlerts DelayTime"),
    Kind::Of<PlayToWaitAMinute>("PlayToWaitAMinute", ""),
    Kind::Of<ShowCutScene>("ShowCutScene", "AssetBundleName AnimationName"),
    Kind::Of<ShowPopup>("ShowPopup", "Name MissionId"),
};
} // namespace

// `constinit` has the span set before any code runs, so other static initialisers can read it
// whatever their order.
constinit const std::span<const ScriptEventKind> PANEL_KINDS = KINDS;
