#include "ui/sound/ButtonEventPlayer.h"
#include "engine/interface/Widget.h"
#include "engine/motion/Animator.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "ui/sound/SoundManager.h"

COMPONENT(ButtonEventPlayer);

void ButtonEventPlayer::Fields(FieldList& f)
{
    f("sound", _buttonSoundData.clipName)("sound_group", _buttonSoundData.groupName);
}

void ButtonEventPlayer::OnPointerDown(const Pointer&)
{
    if (const auto widget = GetComponent<Widget>(); widget && !widget->CanBeUsed())
        return;
    if (const auto animator = GetComponent<Animator>())
        animator->SetTrigger("Pressed");
    SoundManager::Instance().Play(_buttonSoundData.clipName, _buttonSoundData.groupName);
    ObserverManager::it().Dispatch(EObserverEventKey::FOLD_PORTRAIT,
                                   {{"gameobject", Ref<SceneObject>(sceneObject())}});
}
