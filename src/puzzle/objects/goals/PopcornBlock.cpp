/*
 * Carries popcorn from a machine to a cell and makes it a block of the board. The factory takes it
 * from the block pool, MovePopcorn flies it, and Co_OnMoved reports the landing through a
 * callback. The machine gathers these reports and calls UpdateBlock when its batch is down; until
 * then the popcorn lies above the board without being part of it. The controller at the end joins
 * its animations to its crumbs.
 */
#include "puzzle/objects/goals/PopcornBlock.h"
#include "base/Random.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/objects/goals/GoalFlight.h"
#include "puzzle/objects/goals/PopcornManager.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

COMPONENT(PopcornBlock);

void PopcornBlock::Fields(FieldList& f)
{
    f("puff", _particleHit1)("corn", _particleHit2)("trail", _particleTrail1);
}

using namespace EBlockAnimationTypeUtil;

// One clock for all popcorn, handed to each start of particles.
static StaggerClock STAGGER(0.05f);

Ref<PopcornBlock> PopcornFactory::Create(int inIndex, SceneObject& inParent)
{
    const auto popcorn =
        InGameObjectPoolManager::It().GetBlockAt(inIndex, EBlockType::POPCORN).As<PopcornBlock>();
    popcorn->sceneObject().SetParent(inParent, EKeep::LOCAL);
    return popcorn;
}

void PopcornBlock::Clear()
{
    Block::Clear();
    StopAllRoutines();
    // A trail end still waiting would otherwise set the idle animation on a block that has been
    // cleared.
    _trailEnd.Stop();
    DeactiveParticleSystem();
}

void PopcornBlock::MovePopcorn(int inTargetIndex, OnPopcornCreated onCreated)
{
    AnimateBlock(TRAIL);
    Tween::LocalMove(transform(), Coordinate::ToBlockPosition(inTargetIndex), FLYING_TIME)
        .Jump(GoalFlight::GetJumpHeight(Index, Random::Int(20, 40)))
        .SetEase(EEase::LINEAR)
        .OnComplete(this, [=, this] { StartRoutine(Co_OnMoved(inTargetIndex, onCreated)); });
}

Routine PopcornBlock::Co_OnMoved(int inArrivedIndex, OnPopcornCreated onCreated)
{
    // The block at the target may be in the middle of its removal; the landing is reported only
    // after that is over.
    while (LiveBoard::It().GetBlockAtOrMovingTo(inArrivedIndex).IsRemoving)
        co_await NextFrame{};
    // The trail stays for a while after the landing. If the popcorn is being removed by then, its
    // removal animation must not give way to the idle one.
    _trailEnd = StageRun::Later(TRAIL_REMAIN_TIME, {this, [this] {
                                                        if (!IsRemoving)
                                                            AnimateBlock(IDLE);
                                                    }});
    // Set before the callback, since the machine checks the landing cell by this Index and
    // UpdateBlock replaces the block there.
    Index = inArrivedIndex;
    onCreated(this);
}

void PopcornBlock::UpdateBlock()
{
    BlockLayer& layer = *LayerManager::It().BlockLayer;
    // The old block has to leave the cell first, so the popcorn enters the board in the callback.
    // It gives up its reservation only after SetBlockAt: from then on its own type keeps other
    // popcorn from choosing the cell.
    layer.RemoveBlockAtWithoutAnimation(Index,
                                        {this, [this, &layer] {
                                             sceneObject().SetParent(layer.sceneObject(), EKeep::LOCAL);
                                             transform().SetLocalPosition(Coordinate::ToBlockPosition(Index));
                                             layer.SetBlockAt(Index, this);
                                             PopcornManager::It().OnArrived(Index);
                                             BlockSlidingManager::It().SlideBlock(this);
                                         }});
}

void PopcornBlock::PlayEffect(std::string_view inAnimationName)
{
    if (inAnimationName == "FX1_PopcornFX_0_explode1")
        _particles.Start(STAGGER, {_particleHit1, _particleHit2});
    else if (inAnimationName == "FX1_PopcornFX_0_trail1")
        _particles.Start(STAGGER, {_particleTrail1});
}

// ---- Its motions

PopcornAniController::PopcornAniController(SceneObject& inBlock, int inType)
    : ObjectAniController(inBlock, inType, STATENAME_PREFIX), _block(inBlock.GetComponent<PopcornBlock>())
{
}

void PopcornAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    const bool isExplosion = IsExplosionAnimation(inAnimationType);
    if (isExplosion)
        StageSound::Play("Block_Popcorn_Remove");
    // Caution and shock states play nothing here, so neither callback is run for them. Every
    // explosion type becomes EXPLOSION_DEFAULT, but the type asked for is what gets remembered
    // below.
    if (!IsCutionAnimation(inAnimationType) && inAnimationType != SHOCK)
        ObjectAniController::Animate(isExplosion ? int(EXPLOSION_DEFAULT) : inAnimationType,
                                     std::move(onComplete), std::move(onTriggered));
    _lastAnimationType = inAnimationType;
}

// Starts the crumbs that belong to the state by its name and stops them when it completes, before
// the caller is told.
void PopcornAniController::Animate(std::string_view inName, Callback<> onComplete, Callback<> onTriggered)
{
    _block->PlayEffect(inName);
    ObjectAniController::Animate(inName,
                                 {this,
                                  [=, this] {
                                      _block->DeactiveParticleSystem();
                                      onComplete();
                                  }},
                                 std::move(onTriggered));
}
