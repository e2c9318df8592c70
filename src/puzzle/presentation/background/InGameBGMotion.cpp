#include "puzzle/presentation/background/InGameBGMotion.h"
#include "base/Text.h"
#include "engine/Clock.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/motion/Figure.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "server/data/rows/Mission.h"

COMPONENT(InGameBGMotion);

void InGameBGMotion::Fields(FieldList& f)
{
    f("skeleton", _skeleton);
}

namespace {
constexpr const char *ANI_IDLE = "idle_1", *ANI_SHAKE = "shake", *ANI_TOUCH = "touch",
                     *ANI_MULTIPLE_TOUCH = "multiple_touch";

std::string LabelOf(const char* inMotion, int inNumber)
{
    return Text::Format("{0}_{1}", inMotion, inNumber);
}
} // namespace

void InGameBGMotion::Display(std::string inLabel, bool inLoop, bool setDisplaying)
{
    if (_isDisplaying)
        return;
    _isDisplaying = setDisplaying;
    _playingLabel = std::move(inLabel);
    _skeleton->Reset();
    _skeleton->Completed.Add(this, &InGameBGMotion::AnimationComplete);
    _skeleton->SetAnimation(_playingLabel, inLoop);
}

void InGameBGMotion::AnimationComplete(const std::string& inLabel)
{
    if (inLabel != _playingLabel)
        return;
    _isDisplaying = false;
    DisplayIdle();
}

void InGameBGMotion::DisplayIdle()
{
    Display(ANI_IDLE, true, false);
}

void InGameBGMotion::DisplayShakeAnimation(int inType)
{
    if (inType >= 0)
        Display(LabelOf(ANI_SHAKE, inType), false, true);
}

// ---- Taps

void InGameBGMotion::OnUpdate()
{
    if (!Input::IsPointerReleased())
        return;
    if (const auto thing = Collider::At(Camera::Main()->ScreenToWorld(Input::PointerPosition()).XY()))
        DisplayTouchAnimation(GetClickedObjectId(thing->Name()));
}

int InGameBGMotion::GetClickedObjectId(std::string_view inName)
{
    return Text::ToInt(inName.substr(inName.rfind('_') + 1)).value_or(-1);
}

// The taps of a row count also while nothing can be shown for them.
void InGameBGMotion::DisplayTouchAnimation(int inAnimationId)
{
    if (inAnimationId < 0)
        return;
    const double pause =
        Clock::SinceSceneLoad() - std::exchange(_lastTouchObjectTime, Clock::SinceSceneLoad());
    if (inAnimationId == _lastTouchObjectId && pause <= MULTIPLE_TOUCH_TIME) {
        ++_lastTouchObjectCount;
    } else if (_isDisplaying) {
        return;
    } else {
        _lastTouchObjectId = inAnimationId;
        _lastTouchObjectCount = 1;
    }

    const std::string touch = LabelOf(ANI_TOUCH, inAnimationId),
                      surprise = LabelOf(ANI_MULTIPLE_TOUCH, inAnimationId);
    const bool isSurprise = _lastTouchObjectCount == MULTIPLE_TOUCH_COUNT;
    if (isSurprise)
        _lastTouchObjectCount = 1;
    if (isSurprise ? _playingLabel == surprise : _isDisplaying)
        return;
    if (_playingLabel == touch)
        _isDisplaying = false;
    Display(isSurprise ? surprise : touch, false, true);
    DisplaySound(inAnimationId, isSurprise);
}

void InGameBGMotion::DisplaySound(int inLastTouchObjectId, bool isMultipleTouch)
{
    // By the episode: its first thing, and all others.
    static constexpr struct {
        const char *tap, *surprise;
        float delay;
    } SOUNDS[][2] = {
        {{"EasterEgg_BallBounce", "EasterEgg_BallShoot", 0.5f},
         {"EasterEgg_TrashCanTap", "EasterEgg_TrashCanOpen", 0}},
        {{"EasterEgg_AxeSqueak", "EasterEgg_AxeSplit", 0.4f},
         {"EasterEgg_LanternShake", "EasterEgg_LanternFire", 0}},
    };
    const size_t episode = ServerStatics::Mission::GetCurrentEpisodeId() - 1;
    if (episode >= std::size(SOUNDS))
        return;
    const auto& sounds = SOUNDS[episode][inLastTouchObjectId != 0];
    if (isMultipleTouch)
        StageRun::Later(sounds.delay, {this, [&sounds] { StageSound::Play(sounds.surprise); }});
    else
        StageSound::Play(sounds.tap);
}
