/*
 * Plays an animator state and logs its progress frame by frame until it has ended; the two other
 * types are only registered here.
 */
#include "tools/test/SmallTesters.h"
#include "base/Log.h"
#include "engine/motion/Animator.h"
#include "ui/PopupAttribute.h"

COMPONENT(WaitAnimationTester);
COMPONENT(CurrentQuestIDViewer);
POPUP(PopupSampleTest, .local_path = "Prefabs/Sample/PopupSampleTest");

Routine WaitAnimationTester::Co_Watch()
{
    GetComponent<Animator>()->Play(aniId);
    while (AnimatorIsPlaying(aniId))
        co_await NextFrame{};
    Log::Info("Animation End");
}

bool WaitAnimationTester::AnimatorIsPlaying(std::string_view inStateName) const
{
    const Animator& animator = *GetComponent<Animator>();
    Log::Info(Text::Format("{0} {1}", animator.StateTime(), inStateName));
    // The watch ends when the time reaches 1, or earlier if the animator has gone into another
    // state.
    return animator.StateTime() < 1 && animator.StateName() == inStateName && animator.HasState(inStateName);
}
