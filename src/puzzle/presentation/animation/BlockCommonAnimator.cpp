/*
 * Moves a block's picture by curves, frame by frame, for a refused swap and for a landing.
 * TakePicture stops the animator and stores the resting pose, a routine then moves the picture
 * away from it, and Clear brings the pose back. Co_Cution needs none of that state, so that other
 * code can run a landing on a transform of its own.
 */
#include "puzzle/presentation/animation/BlockCommonAnimator.h"
#include "engine/Clock.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Keys.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/presentation/animation/BlockAniController.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/session/StageSound.h"
#include <numbers>

using namespace GameConfig;

namespace {

/// From 0 through the keys and back to 0, within inLength. The motions read it at the part of them that is
/// over, 0 to 1, and not at the seconds: the swing has ended when that part comes to inLength, and the
/// picture stands still for the rest.
Curve Swing(float inLength, std::initializer_list<std::pair<float, float>> inKeys)
{
    // For a length of 0.4 a key at 0.125 lies at 0.05. The swing is over when the part reaches
    // 0.4, which is 0.16 s into a motion of 0.4 s.
    Curve curve;
    curve.Add(0, 0, EEase::UNSET);
    for (const auto& [part, value] : inKeys)
        curve.Add(part * inLength, value, EEase::UNSET);
    curve.Add(inLength, 0, EEase::UNSET);
    curve.Smooth(false);
    return curve;
}

} // namespace

void BlockCommonAnimator::DisplayNotSwappableAnimation(int inDirection)
{
    // TakePicture has to be the last test, as it ends the running motion and stops the animator; a
    // block refused by an earlier one is left untouched. The time must be above 0 because the
    // routine divides by it.
    if (_targetBlock.IsGettingAttack || _targetBlock.IsRemoving || _targetBlock.IsSliding() ||
        !_targetBlock.sceneObject().IsActive() || BLOCK_NOT_SWAPPABLE_TIME <= 0 || !TakePicture())
        return;
    StageSound::Play("Block_Refuse");
    _motion = _targetBlock.StartRoutine(Co_NotSwappable(inDirection));
}

void BlockCommonAnimator::DisplayCutionAnimation(int inDirection)
{
    if (BLOCK_CUTSION_TIME > 0 && TakePicture())
        _motion = _targetBlock.StartRoutine(Co_Land(inDirection));
}

// From its rest: a motion that began in the middle of another would end there.
bool BlockCommonAnimator::TakePicture()
{
    // Puts back a picture that is still moving, so that the pose stored below is the resting one
    // and not one from mid-motion.
    Clear();
    const auto controller = _targetBlock.AniController();
    const auto animator = controller ? controller->BlockAnimator() : nullptr;
    if (const auto renderer = _targetBlock.Renderer())
        _picture = renderer->transform();
    else if (animator)
        _picture = animator->baseTransform();
    if (!_picture)
        return false;
    if (animator) {
        animator->StopAnimation();
        _animator = animator->GetComponent<Animator>();
        _animator->Rebind();
    }
    _position = _picture->LocalPosition();
    _scale = _picture->LocalScale();
    _angles = _picture->LocalAngles();
    return true;
}

bool BlockCommonAnimator::IsMachineRunning() const
{
    // TakePicture leaves the animator disabled, so if it is enabled again, a clip has been asked
    // for since.
    return _animator && _animator->IsEnabled();
}

void BlockCommonAnimator::Clear()
{
    _motion.Stop();
    // Emptied here, so a second Clear can't force an old pose onto a picture that has moved on.
    const Ref<Transform> picture = std::exchange(_picture, nullptr);
    if (!picture)
        return;
    picture->SetLocalPosition(_position);
    picture->SetLocalScale(_scale);
    picture->SetLocalAngles(_angles);
}

Routine BlockCommonAnimator::Co_NotSwappable(int inDirection)
{
    constexpr Vec2 WAYS[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    // Out at a third of the swing, then back past the rest by a fifth: a lean of 5 gives 5, then
    // -1.
    constexpr float OUT = 1 / 3.0f, BACK = 0.75f;
    const float time = BLOCK_NOT_SWAPPABLE_TIME, lean = -BLOCK_CUTSION_HEIGHT, swell = BLOCK_CUTSION_SCALE;
    const Curve offset = Swing(time, {{OUT, lean}, {BACK, -0.2f * lean}});
    const Curve across = Swing(time, {{OUT, swell}, {BACK, -swell / 2}});
    const Curve along = Swing(time, {{OUT, -swell / 2}, {BACK, swell}});
    const int side = EDirection4Util::ConvertEDirectionToEDirection4(inDirection);

    co_await NextFrame{};
    // Asked again after each frame, so that the routine lets go as soon as a clip takes over. An
    // undefined side skips the loop altogether.
    for (float part = 0; part <= 1 && side != EDirection4::NOT_DEFINED && !IsMachineRunning();) {
        part += Clock::SmoothDelta() / time;
        const Vec2 way = WAYS[side];
        // Squashes the picture along its way and widens it across. Moving sideways with a swell of
        // 0.1, it has x at -0.05 and y at +0.1 when furthest out.
        const Vec2 swollen =
            way.x ? Vec2(along.At(part), across.At(part)) : Vec2(across.At(part), along.At(part));
        _picture->SetLocalPosition({_position.XY() + way * offset.At(part), _position.z});
        _picture->SetLocalScale({_scale.XY() + swollen, _scale.z});
        co_await NextFrame{};
    }
    Clear();
    // TakePicture stopped the idle motion of a special block, so it is started again, unless
    // another clip already runs. Colours stay still.
    if (!EBlockTypeUtil::IsNormalBlock(_targetBlock.Type) && !IsMachineRunning())
        _targetBlock.AnimateBlock(EBlockAnimationType::IDLE);
}

Routine BlockCommonAnimator::Co_Land(int inDirection)
{
    // Co_Cution moves the picture about the origin and a scale of 1; Clear then restores the pose
    // that was stored.
    co_await Co_Cution(*_picture, inDirection, {-6, 2, -2, 1});
    Clear();
}

// The transform is held by reference across frames and must outlive the routine.
// BLOCK_CUTSION_TIME must be above 0, which both callers check.
Routine BlockCommonAnimator::Co_Cution(Transform& ioPicture, int inDirection, std::array<float, 4> inHeights)
{
    constexpr float DOWN = 0.125f, UP = 1 / 2.8f, TO_FOOT = 28;
    const float time = BLOCK_CUTSION_TIME, swell = BLOCK_CUTSION_SCALE;
    const Curve offset = Swing(
        time, {{DOWN, inHeights[0]}, {UP, inHeights[1]}, {1 / 1.6f, inHeights[2]}, {1 / 1.4f, inHeights[3]}});
    const Curve width = Swing(time, {{DOWN, swell}, {UP, -swell / 2}});
    const Curve height = Swing(time, {{DOWN, -swell / 2}, {UP, swell}});
    // 1 down to the right, -1 down to the left, 0 for other directions, which bounce.
    const int slope = (inDirection == EDirection::BOTTOM_RIGHT) - (inDirection == EDirection::BOTTOM_LEFT);

    for (float part = 0; part <= 1;) {
        co_await NextFrame{};
        part += Clock::SmoothDelta() / time;
        if (slope) {
            // Here the heights serve as degrees. The shift keeps a point 28 below the centre in
            // place, so the picture rocks on its foot: at -6 degrees it moves by about 2.9 in x
            // and -0.15 in y.
            const float angle = float(slope) * offset.At(part),
                        turn = angle * std::numbers::pi_v<float> / 180;
            ioPicture.SetLocalAngle(angle);
            ioPicture.SetLocalPosition({-TO_FOOT * std::sin(turn), TO_FOOT * (std::cos(turn) - 1)});
        } else {
            ioPicture.SetLocalPosition({0, offset.At(part)});
            ioPicture.SetLocalScale({1 + width.At(part), 1 + height.At(part), 1});
        }
    }
}
