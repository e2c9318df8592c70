/*
 * Shows one pooled creature from its sleep to its arrival at the goal panel. SetData lays it over
 * its cells; Catch then starts a chain in which the end of each step calls the next: the remove
 * animation, the flight, and the settle animation, which finally runs the caller's callback. A
 * small painter turns and scales the picture to fit its rectangle of cells.
 */
#include "puzzle/objects/goals/HiddenVeskoObject.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/objects/goals/GoalFlight.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/StageSound.h"

COMPONENT(HiddenVeskoObject);

void HiddenVeskoObject::Fields(FieldList& f)
{
    f("creature", _animator)("settle", _settleAnimator);
}

namespace {
constexpr const char* ANIMATION_LABEL_REMOVE = "FX1_Vesko_0_remove1";
constexpr const char* ANIMATION_LABEL_MOVE = "FX1_Vesko_0_move1";
constexpr const char* ANIMATION_LABEL_SETTLE = "FX1_Vesko_0_settle1";
} // namespace

void HiddenVeskoObject::SetData(const HiddenObjInfo& inInfo)
{
    // The object is used again from a pool, so the flag, layer and animations of an earlier catch
    // are set back here.
    _info = inInfo;
    _isRemoving = false;
    HiddenObjectPainter::SetPosition(transform(), inInfo.Index, inInfo.Width, inInfo.Height);
    GoalFlight::SetSortingLayer(sceneObject(), SortingLayerName::DEFAULT);
    _animator->Play("");
    _settleAnimator->Stop(true);
}

bool HiddenVeskoObject::OccupyAt(int inIndex) const
{
    return Lists::Has(GetOccupiedIndice(), inIndex);
}

void HiddenVeskoObject::Catch(Callback<> inCallback)
{
    // Sets the flag and reads its old value in one step; a repeated catch would replace the
    // callback and start the chain anew.
    if (std::exchange(_isRemoving, true))
        return;
    _callback = std::move(inCallback);
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    _animator->Play(ANIMATION_LABEL_REMOVE, {this, &HiddenVeskoObject::FlyToMissionUI});
    StageSound::Play("Vesko_Wahahoo");
    StageSound::Play("Block_Vesko_Find");
}

void HiddenVeskoObject::FlyToMissionUI()
{
    _animator->Play(ANIMATION_LABEL_MOVE);
    // A wide creature lies at 90 or -90 degrees, so it turns upright during the same second in
    // which it flies and shrinks.
    Tween::Rotate(transform(), 0, TIME_TO_FLY);
    Tween::Scale(transform(), 0.5f, TIME_TO_FLY);
    GoalFlight::ToMissionUI(sceneObject(), _info.Index, MISSION_KEY, TIME_TO_FLY,
                            {this, &HiddenVeskoObject::OnMovedToUI});
}

void HiddenVeskoObject::OnMovedToUI()
{
    _animator->Stop(true);
    _settleAnimator->Play(ANIMATION_LABEL_SETTLE, _callback);
    StageSound::Play("Mission_Block");
}

// Centres the picture between the first cell and the opposite corner. For 4 wide and 2 high from
// index 0 that corner is 3 + COLUMN_COUNT; across is 2 and along 4, so the scale stays 1 by 1 and
// the picture turns sideways. A 1 by 2 gets half of both scales and stays upright, as a square
// does.
void HiddenObjectPainter::SetPosition(Transform& outTransform, int inIndex, int inWidth, int inHeight)
{
    const auto [across, along] = std::minmax(inWidth, inHeight);
    outTransform.SetLocalPosition(
        Coordinate::GetPositionBetween(inIndex, inIndex + inWidth - 1 + (inHeight - 1) * COLUMN_COUNT));
    outTransform.SetLocalAngle(inHeight >= inWidth ? 0 : Random::Int(0, 2) < 1 ? 90 : -90);
    outTransform.SetLocalScale({across == 2 ? 1 : 0.5f, along == 4 ? 1 : 0.5f, 1});
}
