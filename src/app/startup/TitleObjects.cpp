#include "app/startup/TitleObjects.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/motion/Figure.h"

COMPONENT(TitleSceneLoader);
COMPONENT(TitleBall);
COMPONENT(TitleCharacter);

constexpr const char *IDLE_1 = "idle1", *IDLE_2 = "idle2";

Routine TitleSceneLoader::Co_Load()
{
    if (!std::exchange(HasShownLogos, true)) {
        Template::Instantiate("Prefabs/Title/SplashLogos");
        co_await NextFrame{};
    }
    for (const std::string& path : _loadingPathArr) {
        Template::Instantiate(path);
        co_await NextFrame{};
    }
}

void TitleBall::OnUpdate()
{
    constexpr float DEGREES_A_SECOND = -100;
    transform().SetLocalAngle(
        std::fmod(transform().LocalAngles().z + DEGREES_A_SECOND * Clock::Delta(), 360.f));
}

void TitleCharacter::Fields(FieldList& f)
{
    f("_minIdleMotionTime", _minIdleMotionTime)("_maxIdleMotionTime", _maxIdleMotionTime)("_animation",
                                                                                          _animation);
}

void TitleCharacter::OnStart()
{
    _animation->Completed.Add(this, &TitleCharacter::OnComplete);
    ResetIdleMotion();
}

void TitleCharacter::ResetIdleMotion()
{
    _curidleMotionTime = Random::Float(_minIdleMotionTime, _maxIdleMotionTime);
    _animation->SetAnimation(IDLE_1, false);
}

void TitleCharacter::OnUpdate()
{
    _curidleMotionTime -= Clock::Delta();
    if (_curidleMotionTime <= 0)
        OnClick();
}

void TitleCharacter::OnClick()
{
    if (_animation->AnimationName() == IDLE_1)
        _animation->SetAnimation(IDLE_2, false);
}

void TitleCharacter::OnComplete(const std::string& inAnimation)
{
    if (inAnimation == IDLE_2)
        ResetIdleMotion();
}
