/*
 * Draws a goal block from separate pieces and handles its way to the goal panel. The block finds
 * its helper in Init and passes it the type, from which the helper builds the sprite name of each
 * piece. The controller adapts the common block animations, and its Clear undoes the change of
 * layer made for the flight.
 */
#include "puzzle/objects/goals/TriggerMRVBlock.h"
#include "base/Text.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/objects/goals/GoalFlight.h"
#include "puzzle/presentation/animation/BlockAnimator.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/session/StageSound.h"

COMPONENT(TriggerMRVBlock);
COMPONENT(TriggerMRVBlockEffectHelper);

namespace {
// Pairs a scene object with its sprite. The order ties each row to the renderer of the same index,
// both in Fields and in Draw.
constexpr struct {
    const char *object, *sprite;
} PIECES[] = {{"armR2", "arm2"},    {"armL2", "arm2"},          {"nose2", "nose2"}, {"mouth2", "mouth2"},
              {"eye2", "eye2"},     {"armR1", "arm1"},          {"armL1", "arm1"},  {"nose1", "nose1"},
              {"mouth1", "mouth1"}, {"eye1blink", "eye1blink"}, {"eye1", "eye1"},   {"picture", "body1"}};
} // namespace

void TriggerMRVBlock::Init(int inIndex, int inType)
{
    Block::Init(inIndex, inType);
    _effectHelper = sceneObject().GetComponentBelow<TriggerMRVBlockEffectHelper>();
    _effectHelper->Draw(inType);
}

void TriggerMRVBlock::ReInit(int /*inIndex*/, int inType)
{
    // Changes the type in place and uses the helper found by Init, which must therefore have run
    // before.
    Type = inType;
    _effectHelper->Draw(inType);
}

void TriggerMRVBlock::OnArrivedAtUI()
{
    Block::OnArrivedAtUI();
    StageSound::Play("Mission_Block_Heart");
    // The type stays registered as a trigger until the block has reached the panel.
    BlockTriggerManager::It().RemoveMrvTriggerType(Type);
}

// ---- Its pictures

void TriggerMRVBlockEffectHelper::Fields(FieldList& f)
{
    for (size_t i = 0; i < _renderers.size(); ++i)
        f(PIECES[i].object, _renderers[i]);
}

void TriggerMRVBlockEffectHelper::Draw(int inType)
{
    // Left and right arms share one sprite: for type 7, armR2 and armL2 both get blocks_7_arm2.
    for (size_t i = 0; i < _renderers.size(); ++i)
        BlockPainter::DrawSpriteByName(_renderers[i],
                                       Text::Format("blocks_{0}_{1}", inType, PIECES[i].sprite));
    // A fade from earlier use would otherwise remain on the new pictures.
    SetAlpha(1);
}

void TriggerMRVBlockEffectHelper::SetAlpha(float inAlpha)
{
    for (const Ref<SpriteRenderer>& renderer : _renderers)
        renderer->SetAlpha(inAlpha);
}

// ---- Its motions

TriggerMRVAniController::TriggerMRVAniController(SceneObject& inBlock, int inType)
    : ObjectAniController(inBlock, inType, STATENAME_PREFIX,
                          "Prefabs/Effects/InGame/MissionObjects/SignboxObject/FX1_OVtox_0")
{
}

void TriggerMRVAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    using namespace EBlockAnimationType;
    // A jump only lifts the block to the effect layer and plays a sound; no animation starts here
    // and neither callback is run.
    if (inAnimationType == JUMP) {
        GoalFlight::SetSortingLayer(BlockAnimator()->sceneObject(), "Effect");
        StageSound::Play("Block_Pumblets_Get");
    } else {
        // Both directions of caution share the vertical animation, though the type asked for is
        // the one remembered below.
        ObjectAniController::Animate(inAnimationType == CUTION_HORIZONTAL ? int(CUTION_VERTICAL)
                                                                          : inAnimationType,
                                     std::move(onComplete), std::move(onTriggered));
    }
    _lastAnimationType = inAnimationType;
}

void TriggerMRVAniController::Clear()
{
    ObjectAniController::Clear();
    // Without this, a block that had jumped would still be drawn on the effect layer at its next
    // use.
    GoalFlight::SetSortingLayer(BlockAnimator()->sceneObject(), SortingLayerName::DEFAULT);
}
