#include "app/popups/small/TouchAlert.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "foundation/helpers/ProjectExtensions.h"

COMPONENT(TouchAlert);

void TouchAlert::Fields(FieldList& f)
{
    f("_animator", _animator)("_text", _text)("_locales", _locales);
}

void TouchAlert::Reset()
{
    _index = 0;
    Stop();
}

void TouchAlert::SetPosition(Vec2 inScreenPosition)
{
    const Vec3 point =
        (_camera ? _camera : Camera::Main())->ScreenToWorld({inScreenPosition.x, inScreenPosition.y, 0});
    transform().SetPosition({point.x, point.y, transform().Position().z});
}

bool TouchAlert::Play(std::string_view inAnimationName)
{
    const float played = _animator->StateTime();
    if (_locales.empty() || (sceneObject().IsActiveSelf() && played > 0 && played < 1))
        return false;
    sceneObject().SetActive(true);
    _animator->Play(inAnimationName);
    // The list may have become shorter.
    _index %= _locales.size();
    _text->SetText(ProjectExtensions::Locale(_locales[_index++]));
    return true;
}
