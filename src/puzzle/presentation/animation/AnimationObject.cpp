/*
 * Starts the animator's states by name and hands the clip's events on to two callbacks stored at
 * the start. Play wakes the object, the component and the animator before it starts the state.
 * Stop can hide the object again, while Clear leaves it active with this component disabled.
 */
#include "puzzle/presentation/animation/AnimationObject.h"
#include "base/Text.h"
#include "engine/draw/Renderer.h"
#include "ui/sound/SoundManager.h"

COMPONENT(AnimationObject);

void AnimationObject::Play(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    // Stored before the clip starts; the callbacks of the motion before are overwritten and not
    // called.
    _onComplete = std::move(onComplete);
    _onTriggered = std::move(onTriggered);
    sceneObject().SetActive(true);
    SetEnabled(true);
    const auto animator = GetComponent<Animator>();
    animator->SetEnabled(true);
    animator->Play(inState);
}

void AnimationObject::Stop(bool isHidden)
{
    GetComponent<Animator>()->Stop();
    if (isHidden)
        sceneObject().SetActive(false);
}

void AnimationObject::SetAnimatorEnabled(bool isEnabled)
{
    GetComponent<Animator>()->SetEnabled(isEnabled);
}

void AnimationObject::Clear()
{
    const Vec3 scale = transform().LocalScale();
    // The absolute values undo a mirroring, such as an x of -1.
    transform().SetLocalScale({std::abs(scale.x), std::abs(scale.y), 0});
    transform().SetLocalAngles({});
    SetEnabled(false);
    GetComponent<Animator>()->Stop();
}

void AnimationObject::ChangeSortingLayerInChildren(std::string_view inName)
{
    for (const auto& renderer : sceneObject().GetComponentsBelow<Renderer>())
        if (renderer->sceneObject().IsActive())
            renderer->SetSortingLayer(inName);
}

void AnimationObject::PlaySounds(std::string_view inSounds)
{
    for (const std::string& sound : Text::Split(inSounds, ','))
        SoundManager::Instance().PlayWithClipAtGroup(sound);
}
