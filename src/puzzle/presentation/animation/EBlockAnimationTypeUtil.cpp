#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/cells/EDirection.h"

namespace {
using namespace EBlockAnimationType;

constexpr struct {
    int type;
    const char* label;
} LABELS[] = {
    {IDLE, "idle1"},
    {IDLE2, "idle2"},
    {IDLE3, "idle3"},
    {CLEAR, "clear1"},
    {IDLE_1, "idle_1"},
    {TENSION_TYPE_1_TOP, "tension1_top1"},
    {TENSION_TYPE_1_TOP_RIGHT, "tension1_topright1"},
    {TENSION_TYPE_1_RIGHT, "tension1_right1"},
    {TENSION_TYPE_1_BOTTOM_RIGHT, "tension1_bottomright1"},
    {TENSION_TYPE_1_BOTTOM, "tension1_bottom1"},
    {TENSION_TYPE_1_BOTTOM_LEFT, "tension1_bottomleft1"},
    {TENSION_TYPE_1_LEFT, "tension1_left1"},
    {TENSION_TYPE_1_TOP_LEFT, "tension1_topleft1"},
    {TENSION_TYPE_2_TOP, "tension1_top2"},
    {TENSION_TYPE_2_RIGHT, "tension1_right2"},
    {TENSION_TYPE_2_BOTTOM, "tension1_bottom2"},
    {TENSION_TYPE_2_LEFT, "tension1_left2"},
    {TENSION_TYPE_3, "tension2_center1"},
    {TENSION_TYPE_4, "tension2_center2"},
    {STRETCH_HORIZONTAL, "stretch1_width1"},
    {STRETCH_VERTICAL, "stretch1_height1"},
    {STRETCH_LT, "stretch1_topleft1"},
    {STRETCH_RT, "stretch1_topright1"},
    {EXPLOSION_TYPE_1_TOP, "explode2_top1"},
    {EXPLOSION_TYPE_1_TOP_RIGHT, "explode2_topright1"},
    {EXPLOSION_TYPE_1_RIGHT, "explode2_right1"},
    {EXPLOSION_TYPE_1_BOTTOM_RIGHT, "explode2_bottomright1"},
    {EXPLOSION_TYPE_1_BOTTOM, "explode2_bottom1"},
    {EXPLOSION_TYPE_1_BOTTOM_LEFT, "explode2_bottomleft1"},
    {EXPLOSION_TYPE_1_LEFT, "explode2_left1"},
    {EXPLOSION_TYPE_1_TOP_LEFT, "explode2_topleft1"},
    {EXPLOSION_TYPE_2_TOP, "explode2_top2"},
    {EXPLOSION_TYPE_2_RIGHT, "explode2_right2"},
    {EXPLOSION_TYPE_2_BOTTOM, "explode2_bottom2"},
    {EXPLOSION_TYPE_2_LEFT, "explode2_left2"},
    {EXPLOSION_DEFAULT, "explode1"},
    {JUMP, "jump1"},
    {SETTLE, "settle1"},
    {CUTION_VERTICAL, "cution1"},
    {CUTION_HORIZONTAL, "cution2"},
    {LEAF_OPEN, "leafopen1"},
    {LEAF_IDLE, "leafidle1"},
    {LEAF_CLOSE, "leafclose1"},
    {HINT_TOP, "hint1_top1"},
    {HINT_RIGHT, "hint1_right1"},
    {HINT_BOTTOM, "hint1_bottom1"},
    {HINT_LEFT, "hint1_left1"},
    {HINT_CENTER, "hint1_center1"},
    {CREATE, "create1"},
    {APPEAR, "appear"},
    {DISAPPEAR, "disappear"},
    {REMOVE, "remove"},
    {SHAKE, "shake"},
    {DIVE, "dive1"},
    {SHOCK, "shock1"},
    {EXPLODE_LV_1, "explode1"},
    {EXPLODE_LV_2, "explode2"},
    {EXPLODE_LV_3, "explode3"},
    {ROTATE, "rotate1"},
    {CAST, "cast1"},
    {MOVE, "move1"},
    {FLY, "fly1"},
    {GAUGE, "gauge1"},
    {DROP, "drop1"},
    {HIT, "hit1"},
    {APPEAR_2, "appear2"},
    {SLIDE, "slide1"},
    {SHAKE_IDLE, "shake_idle"},
    {CLEANER_TARGETING, "cleanertargeter1"},
    {MOVE_2, "move2"},
    {TRAIL, "trail1"},
    {FADE_IN, "fade_in1"},
    {REMOVE_1, "remove1"},
    {REMOVE_2, "remove2"},
    {REMOVE_3, "remove3"},
    {OPEN, "open1"},
    {CLOSE, "close1"},
    {CHANGE, "change1"},
    {LOOP, "loop1"},
};
} // namespace

const char* EBlockAnimationTypeUtil::GetLabel(int inType)
{
    const auto found = std::ranges::find(LABELS, inType, [](const auto& each) { return each.type; });
    return found == std::end(LABELS) ? "" : found->label;
}

int EBlockAnimationTypeUtil::GetExplosionDirection(int inType)
{
    constexpr KindSet EDGES = {EXPLOSION_TYPE_2_TOP, EXPLOSION_TYPE_2_RIGHT, EXPLOSION_TYPE_2_BOTTOM,
                               EXPLOSION_TYPE_2_LEFT};
    if (inType >= EXPLOSION_TYPE_1_TOP && inType <= EXPLOSION_TYPE_1_TOP_LEFT)
        return inType - EXPLOSION_TYPE_1_TOP;
    return EDGES(inType) ? inType - EXPLOSION_TYPE_2_TOP : int(EDirection::NONE);
}
