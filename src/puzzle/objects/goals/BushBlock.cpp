/*
 * Plays a bush being hit, thinned and removed, with particles that follow the names of the
 * animation states. A hit lowers Type at once, and the pictures catch up in two callbacks:
 * ShowWhatStays after a fixed delay, OnHit when the motion ends. The animation controller hands
 * each named state to PlayEffect and refuses other motions while the leaves come off.
 */
#include "puzzle/objects/goals/BushBlock.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/objects/goals/BushBunnyController.h"
#include "puzzle/presentation/animation/BlockAnimator.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(BushBlock);

void BushBlock::Fields(FieldList& f)
{
    f("rustle", _particle)("smoke", _particleSmoke)("leaves", _particleBush);
}

using namespace EBlockAnimationType;

static StaggerClock STAGGER(0.03f);

void BushBlock::InitAnimator(int inType)
{
    SetAniController(std::make_unique<BushBlockAniController>(*this, inType));
}

void BushBlock::Clear()
{
    Block::Clear();
    DeactiveParticleSystem();
    OwnRenderer()->SetSprite(nullptr);
    // Undoes the z offset that Remove sets; a reused block would otherwise keep it.
    AniController()->BlockAnimator()->transform().SetLocalPosition({});
}

Ref<SpriteRenderer> BushBlock::OwnRenderer() const
{
    return GetComponent<SpriteRenderer>();
}

// ---- Hits

void BushBlock::GetAttacked()
{
    StageSound::Play("Block_Grass_Remove");
    // Comes before Type is lowered, so the leaves that fly off are those of the old level.
    Draw();
    OwnRenderer()->SetSprite(nullptr);
    IsGettingAttack = true;
    Type = EBlockTypeUtil::GetNextTypeByAttack(Type);
    StageRun::Later(ATTACK_BUSH_DELAY, {this, &BushBlock::ShowWhatStays});
    AnimateBlock(REMOVE, {this, &BushBlock::OnHit});
}

void BushBlock::ShowWhatStays()
{
    // A removal may begin during the delay. Remove has cleared this sprite by then, and it must
    // not come back.
    if (IsRemoving)
        return;
    BlockPainter::Draw(OwnRenderer(), Type);
    if (Type == EBlockType::BUSH_LV_1)
        MissionBlockManager::It().AttackBush(Index);
}

void BushBlock::OnHit()
{
    constexpr float OVERLAP = 0.1f;
    IsGettingAttack = false;
    Draw();
    AnimateBlock(IDLE);
    // The second picture stays for another 0.1 seconds behind the redrawn idle state, so that the
    // two overlap.
    StageRun::Later(OVERLAP, {this, [this] { OwnRenderer()->SetSprite(nullptr); }});
}

void BushBlock::Remove(int /*inAnimationType*/, Callback<int> onCellFree)
{
    constexpr float IN_FRONT = -10;
    StageSound::Play("Block_Grass_Remove");
    if (BushBunnyController* bunnies = MissionBlockManager::It().BushBunnyController())
        bunnies->CatchBunny(Index);
    OwnRenderer()->SetSprite(nullptr);
    IsGettingAttack = false;
    Draw();
    AniController()->BlockAnimator()->transform().SetLocalPosition({0, 0, IN_FRONT});
    // The first callback runs at the end of the motion, the second at its trigger, so the cell can
    // be free before the block goes back to its pool.
    AnimateBlock(REMOVE, {this, [this] { InGameObjectPoolManager::It().PushBlock(this); }},
                 {this, [=, this] { onCellFree(Index); }});
}

void BushBlock::PlayEffect(std::string_view inAnimationName)
{
    if (inAnimationName == "FX1_Bush_0_shake" || inAnimationName == "FX1_Bush_0_appear")
        _particles.Start(STAGGER, {_particle});
    else if (inAnimationName == "FX1_Bush_0_remove")
        _particles.Start(STAGGER, {_particleSmoke, _particleBush});
}

// ---- Its motions

BushBlockAniController::BushBlockAniController(BushBlock& inBlock, int inType)
    : ObjectAniController(inBlock.sceneObject(), inType, STATENAME_PREFIX), _block(inBlock)
{
}

void BushBlockAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    _lastAnimationType = inAnimationType;
    // A refused motion calls neither of its callbacks, though it is noted as the last one asked
    // for.
    if (_isRemoving && inAnimationType != REMOVE)
        return;
    _isRemoving = inAnimationType == REMOVE;
    ObjectAniController::Animate(inAnimationType, std::move(onComplete), std::move(onTriggered));
}

void BushBlockAniController::Animate(std::string_view inName, Callback<> onComplete, Callback<> onTriggered)
{
    _block.PlayEffect(inName);
    ObjectAniController::Animate(inName,
                                 {this,
                                  [=, this] {
                                      // Unlocked before onComplete, because OnHit asks for IDLE
                                      // from there and would be refused while the flag is set.
                                      _isRemoving = false;
                                      _block.DeactiveParticleSystem();
                                      onComplete();
                                  }},
                                 std::move(onTriggered));
}

void BushBlockAniController::Clear()
{
    ObjectAniController::Clear();
    // Without this a block cleared in mid-removal would refuse everything but REMOVE when it is
    // used again.
    _isRemoving = false;
}
