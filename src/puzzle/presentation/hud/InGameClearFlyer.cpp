#include "puzzle/presentation/hud/InGameClearFlyer.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"

COMPONENT(InGameClearFlyer);

void InGameClearFlyer::Fly(Vec3 inTarget, Callback<> onArrived)
{
    constexpr float BEZIER_TIME = 0.75f, SIZE_AT_COUNTER = 0.55f;
    const Vec3 start = transform().Position();
    // It leaves to the side and arrives from below.
    const Vec2 control = {inTarget.x, start.y};
    sceneObject().SetActive(true);
    _trailObject->SetActive(true);
    Tween::Scale(transform(), SIZE_AT_COUNTER, BEZIER_TIME).SetEase(EEase::IN_QUAD);
    Tween::Number(*this, 0, 1, BEZIER_TIME,
                  {this,
                   [=, this](float inTime) {
                       transform().SetPosition(
                           {FlyingPath::Bezier2(start.XY(), control, inTarget.XY(), inTime), start.z});
                   }})
        .SetEase(EEase::LINEAR)
        .OnComplete(this, [=, this] {
            Vanish();
            onArrived();
        });
}

void InGameClearFlyer::Vanish()
{
    constexpr float SWELL_TIME = 0.2f, SWELLING = 1.2f;
    const float size = transform().LocalScale().x;
    _trailObject->SetActive(false);
    _arrivalParticleObject->SetActive(true);
    Tween::Sequence({Tween::Scale(transform(), size * SWELLING, SWELL_TIME),
                     Tween::Scale(transform(), size, SWELL_TIME)});
    Tween::Fade(*GetComponent<Image>(), 0, SWELL_TIME).Delay(SWELL_TIME);
}
