#pragma once
#include "engine/motion/Animator.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// Something that plays a motion now and then, beside an `Animator`: effects, signs, gates, pads.
class AnimationObject : public MRVBehaviour {
public:
    /// Shows the object. Both callbacks come with events of the clip.
    void Play(std::string_view inState, Callback<> onComplete = {}, Callback<> onTriggered = {});
    void Stop(bool isHidden = false);
    void StopAnimation() { Stop(); }
    void SetAnimatorEnabled(bool isEnabled);
    virtual void Clear();
    void ChangeSortingLayerInChildren(std::string_view inName);
    /// "clip@group,clip".
    static void PlaySounds(std::string_view inSounds);

    void Methods(MethodList& m) override
    {
        m("OnAnimationComplete", &AnimationObject::OnAnimationComplete)(
            "OnTriggered", &AnimationObject::OnTriggered)("PlaySound", &AnimationObject::PlaySound);
    }

private:
    void OnAnimationComplete() { _onComplete(); }
    void OnTriggered() { _onTriggered(); }
    void PlaySound(std::string_view inSounds) { PlaySounds(inSounds); }

    Callback<> _onComplete, _onTriggered;
};
