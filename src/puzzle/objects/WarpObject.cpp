#include "puzzle/objects/WarpObject.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/session/StageSound.h"

COMPONENT(WarpObject);

void WarpObject::Fields(FieldList& f)
{
    f("entrance", _entrance)("exit", _exit);
}

namespace {
constexpr const char* ANIMAION_IDLE_LABEL = "FX1_Warp_0_idle1";
constexpr const char* ANIMAION_WARP_LABEL = "FX1_Warp_0_move1";

/// By `EDirection4`.
constexpr struct {
    Vec2 way;
    float angle;
} SIDES[] = {{{0, 1}, 180}, {{1, 0}, 90}, {{0, -1}, 0}, {{-1, 0}, -90}};
} // namespace

void WarpObject::Init(int inIndex, int inDirection, bool isSrcWarp)
{
    _index = inIndex;
    _direction = inDirection;
    _isSrcWarp = isSrcWarp;
    _entrance->SetActive(isSrcWarp);
    _exit->SetActive(!isSrcWarp);
    transform().SetLocalPosition(Coordinate::ToBlockPositionIncludingPlant(inIndex));
    if (size_t(inDirection) < std::size(SIDES)) {
        AdjustPosition();
        Rotate();
    }
    DisplayIdle();
}

void WarpObject::AdjustPosition()
{
    constexpr float POS_DELTA = 6;
    transform().SetLocalPosition(transform().LocalPosition().XY() +
                                 SIDES[_direction].way * (_isSrcWarp ? POS_DELTA : -POS_DELTA));
}

void WarpObject::Rotate()
{
    transform().SetLocalAngle(SIDES[_direction].angle);
}

void WarpObject::DisplayWarpAnimation()
{
    StageSound::Play("Block_Warp");
    GetComponent<BlockAnimatorV2>()->Animate(ANIMAION_WARP_LABEL, {this, &WarpObject::DisplayIdle});
}

void WarpObject::DisplayIdle()
{
    GetComponent<BlockAnimatorV2>()->Animate(ANIMAION_IDLE_LABEL);
}
