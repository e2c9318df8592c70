// What the characters say. A popup stays open from line to line, until an end event closes it.
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "story/kinds/InTown.h"
#include "story/script/BaseScriptEventData.h"
#include "story/talk/PopupEventDialogue.h"
#include "story/talk/PopupTalkBox.h"
#include "ui/PopupManager.h"

namespace {
/// One line in a popup of that class. It is over when the popup says so, has gone, or can't be opened.
template <class Popup> class Line : public BaseScriptEventData {
protected:
    /// Opens a popup, whose coming leads to `Say`.
    virtual bool Open() = 0;
    // Hands the parsed line to the popup. `Say` calls it once the popup is there, be it new or
    // still open from the line before.
    virtual void PlayScript(Popup& ioPopup) const = 0;

    void ParseLine(const EventParameters& p, float inDefaultSpeed)
    {
        _contentsName = p.Convert("ContentsName");
        _actorName = p.Convert("ActorName");
        _soundName = p.Convert("SoundName");
        _delayTime = p.Convert("DelayTime", 0.5f);
        _scriptSpeed = p.Convert("ScriptSpeed", inDefaultSpeed);
    }
    // Beginning goes through `Update`, so a line that finds its popup leaving simply tries again
    // with the next update.
    void Play() override { Update(0); }
    // A popup that is on its way out is waited for.
    void Update(float) override
    {
        // Asked for anew each time. Before the line has begun, a leaving popup means waiting;
        // afterwards, a missing one means that the line is over, since its `OnEndDialogue` can't
        // come any more.
        const auto open = PopupManager::Instance().GetPopup<Popup>();
        if (_hasBegun) {
            if (!open)
                OnComplete();
        } else if (!open || !open->IsLeaving()) {
            // Set before anything is opened, so the next update watches the popup instead of
            // opening another.
            _hasBegun = true;
            // An open popup is used again, which keeps a conversation in one window. If none can
            // be opened, the line ends and the scene goes on.
            if (open)
                Say(*open);
            else if (!Open())
                OnComplete();
        }
    }
    void Say(Popup& ioPopup)
    {
        // The opening may report back after the line was skipped. Playing it then would put an old
        // text in front of the player and leave a listener behind.
        if (_isOver)
            return;
        _popup = ioPopup;
        PlayScript(ioPopup);
        // Added after `PlayScript`, so an end that the popup reports during that call isn't taken
        // for the end of this line.
        ioPopup.OnEndDialogue.Add(this, &Line::OnComplete);
    }
    // `_popup` is still empty when the line is skipped before `Say`. `OnComplete` then sets
    // `_isOver`, which holds back the late `Say`.
    void Skip() override
    {
        if (_popup)
            _popup->SkipScript();
        OnComplete();
    }
    void OnComplete() override
    {
        _isOver = true;
        // The next line may use the same popup. If this listener stayed, the end of that line
        // would complete this one again.
        if (_popup)
            _popup->OnEndDialogue.Remove(this, &Line::OnComplete);
        BaseScriptEventData::OnComplete();
    }

    std::string _contentsName, _actorName, _soundName;
    float _delayTime = 0, _scriptSpeed = 0;

private:
    Ref<Popup> _popup;
    bool _hasBegun = false, _isOver = false;
};

// The dialogue's default, and the talk box's when the system value is missing.
constexpr float USUAL_SPEED = 1.5f;

class TalkBox : public Line<PopupTalkBox> {
    using ESide = PopupTalkBox::CharacterBGInfo::EDirection;
    static constexpr const char* SCRIPT_SPEED = "default_talkbox_appearing_speed";

    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, ESide> SIDES[] = {
            {"LEFT", ESide::LEFT}, {"RIGHT", ESide::RIGHT}, {"CENTER", ESide::CENTER}};
        // The script's own `ScriptSpeed` goes first, then this system value, then `USUAL_SPEED`.
        const auto speed = Services.SystemValue(SCRIPT_SPEED);
        ParseLine(p, speed ? ExtensionMethod::FloatValue(*speed) : USUAL_SPEED);
        _subtitle = p.Convert("Subtitle");
        for (const auto& parts : p.Entries("Motion", 4)) {
            if (_motionInfos.Has(parts[0]))
                p.Refuse(parts[0], "second character");
            // The last two parts change places: the script gives the flag before the number, the
            // info takes the number first.
            _motionInfos[parts[0]] = {parts[0], parts[1], ExtensionMethod::IntValue(parts[3]),
                                      ExtensionMethod::BoolValue(parts[2])};
        }
        for (const auto& parts : p.Entries("Background", 2)) {
            const auto side = p.Member<ESide>(parts[1], SIDES);
            // One background for each side, as the map is keyed by it; a second one for the same
            // side is refused.
            if (_bgInfos.Has(side))
                p.Refuse(parts[1], "free side");
            _bgInfos[side] = {parts[0], side};
        }
    }
    bool Open() override
    {
        // The line is played from the popup's opened callback, not when `Show` returns, whose
        // result just says whether a popup is coming.
        const Callback<PopupTalkBox&> opened(this, [this](PopupTalkBox& ioPopup) { Say(ioPopup); });
        return PopupManager::Instance().Show<PopupTalkBox>(
            {}, {}, {{PopupTalkBox::EParam::C_OPENED_CALLBACK, opened}});
    }
    void PlayScript(PopupTalkBox& ioPopup) const override
    {
        ioPopup.PlayScript(_motionInfos, _bgInfos, _actorName, _subtitle, _contentsName, _soundName,
                           _delayTime, _scriptSpeed);
    }

    std::string _subtitle;
    PopupTalkBox::CharacterInfos _motionInfos;
    PopupTalkBox::CharacterBGInfos _bgInfos;
};

/// Waits until the box has closed.
class TalkBoxEnd : public BaseScriptEventData {
    void Play() override
    {
        if (!(talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>()))
            return OnComplete();
        // The callback has to be in place before `Exit`, or a box that closes at once would go
        // unheard.
        talkBox->SetParam(PopupTalkBox::EParam::C_CLOSED_CALLBACK, Completion());
        talkBox->SkipScript();
        talkBox->Exit();
    }
    void Update(float) override
    {
        // The box may also vanish without reporting that it closed.
        if (!talkBox)
            OnComplete();
    }
    void Skip() override { Play(); }

    Ref<PopupTalkBox> talkBox;
};

class TalkDialog : public Line<PopupEventDialogue> {
    using ESide = DialogueData::ECharacterSide;

    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, ESide> SIDES[] = {{"Left", ESide::Left},
                                                                {"Right", ESide::Right}};
        ParseLine(p, USUAL_SPEED);
        _titleAlign = p.Convert("TitleAlign", ETextAlign::MIDDLE_LEFT);
        _contentsAlign = p.Convert("ContentsAlign", ETextAlign::UPPER_LEFT);
        _actorSide = p.Member<ESide>(p.Convert("ActorSide", "Left"), SIDES);
        _actorStatusName = p.Convert("ActorStatusName", "talk1");
        _gesture.Parse(p);
    }
    void Play() override
    {
        // Started here and not in `PlayScript`, so it doesn't wait for a popup that is still
        // leaving. `Play` runs it once, however often `Update` tries to begin the line.
        _gesture.Play(InTown::Actor(_actorName));
        Line::Play();
    }
    bool Open() override
    {
        // The cast holds because `Show` was asked for exactly this class.
        return PopupManager::Instance().Show<PopupEventDialogue>(
            {this, [this](MrvPopup& ioPopup) { Say(static_cast<PopupEventDialogue&>(ioPopup)); }});
    }
    void PlayScript(PopupEventDialogue& ioPopup) const override
    {
        ioPopup.PlayScript(_titleAlign, _contentsName, _contentsAlign, _actorName, _actorStatusName,
                           _actorSide, _soundName, _delayTime, _scriptSpeed);
    }

    ETextAlign _titleAlign = {}, _contentsAlign = {};
    ESide _actorSide = ESide::Left;
    std::string _actorStatusName;
    Gesture _gesture;
};

/// Doesn't wait.
class TalkDialogEnd : public BaseScriptEventData {
    // Completes without waiting for the popup to go. A dialogue line that follows and finds it
    // still leaving waits in `Line::Update`.
    void Play() override
    {
        if (const auto dialogue = PopupManager::Instance().GetPopup<PopupEventDialogue>()) {
            dialogue->SkipScript();
            dialogue->Close();
        }
        OnComplete();
    }
    void Skip() override { Play(); }
};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<TalkBox>(
        "TalkBox",
        "ContentsName ActorName DelayTime ScriptSpeed SoundName LoopCount Motion Subtitle Background"),
    Kind::Of<TalkBoxEnd>("TalkBoxEnd", ""),
    Kind::Of<TalkDialog>("TalkDialog", ""),
    Kind::Of<TalkDialogEnd>("TalkDialogEnd", ""),
};
} // namespace

constinit const std::span<const ScriptEventKind> TALK_KINDS = KINDS;
