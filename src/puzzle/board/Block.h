#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/cells/EBlockType.h"

class BlockAniController;
class BlockAnimatorV2;
class BlockCommonAnimator;
class BlockSlider;
class SpriteRenderer;

/// What stands on a cell or slides towards one: a colour, a special block, a crate, a bear. Kinds with rules
/// of their own derive from it.
///
/// `InGameObjectPoolManager::GetBlockAt` gives blocks; removed ones go back to it by themselves. A block
/// keeps its picture and its slider through all its lives.
class Block : public MRVBehaviour {
public:
    /// Between the leap of a block and its flight.
    static constexpr float JUMP_ANIMATION_TIME = 0.25f;

    Block();
    ~Block() override;

    /// In the order in which the blocks of a stage were made.
    int Id = 0;
    /// The cell that it stands on or is leaving, or a spawner; -1 in the pool.
    int Index = -1;
    /// Of `EBlockType`.
    int Type = EBlockType::NOT_DEFINED;
    /// On its way out. It keeps its cell until the cell is handed back.
    bool IsRemoving = false;
    bool IsGettingAttack = false;
    /// It strikes other cells.
    bool IsAttacking = false;
    /// A special block in the making: it plays nothing and doesn't slide.
    bool IsCreatingSpecial = false;
    /// It waits in a chain of special blocks, see `ComboMatchManager`.
    bool ComboDirty = false;

    bool IsSpecialBlock() const { return EBlockTypeUtil::IsSpecialBlock(Type); }
    bool IsSliding() const;
    /// The cell that it stands on or is heading for.
    int PlaceIndex() const;
    /// None for kinds that never slide.
    BlockSlider* Slider() const { return _slider.get(); }
    BlockAniController* AniController() const { return _aniController.get(); }
    /// The picture: that of the controller, or the first one in the block's own template.
    Ref<SpriteRenderer> Renderer() const;

    // ---- Its lives. The factory calls these.

    /// The first one, on a fresh object.
    virtual void Init(int inIndex, int inType);
    /// Each later one; for kinds that hold more than a block does.
    virtual void ReInit(int /*inIndex*/, int /*inType*/) {}
    /// Ready for the pool: no cell, no flag, no motion.
    virtual void Clear();

    // ---- Hits

    /// One hit on a kind that takes several.
    virtual void GetAttacked();
    /// Plays the animation, calls with the cell once others may slide into it, and ends in the pool.
    /// REMOVE_AFTER_MOVE does both at once.
    virtual void Remove(int inAnimationType, Callback<int> onCellFree = {});

    // ---- Picture and motion

    /// Its kind as it is now.
    void Draw();
    void DrawSpriteByName(std::string_view inName);
    /// Of all its pictures.
    virtual void SetAlpha(float inAlpha);
    /// Triggered comes before complete, each once. Neither comes from a block that is in the making, sinks or
    /// bursts already, nor when its kind lacks the SLIDE that is asked for.
    virtual void AnimateBlock(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {});
    void StopAnimateBlock();
    /// Of `EDirection4`; -1 for a block that is to be touched.
    void SetHintBlock(int inDirection4);
    void UnsetHintBlock();
    /// A refused swap: leans against the neighbour that stays.
    virtual void ShowNotSwappable(int inSrcIndex, int inDstIndex);
    /// A landing that needs no clip; the direction is of `EDirection`.
    void ShowCutionAnimation(int inDirection);

    void MoveTo(Vec3 inLocalPosition, float inSeconds, Callback<> onMoved = {});
    void ScaleTo(float inScale, float inSeconds, Callback<> onScaled = {});
    /// Into the water, and out of it.
    void Sink(float inSeconds, Callback<> onSinked);
    void Rise(float inSeconds, Callback<> onRised);
    /// With its pad. Always calls back.
    void DisplaySinkEffect(Callback<> onSunk);

    void SlideTo(int inDstIndex, float inInitialSpeed);
    /// At the next cell; at once for a block that can't slide.
    void StopSliding(Callback<int> onStopped);

    // ---- Flights

    /// To the goal panel, which counts it.
    void FlyToMissionUI();
    /// In front of those that are on their way there; gives the new depth.
    float AdjustBlockZPosition();
    virtual void OnArrivedAtUI();
    /// In a leap to a place on the effect layer, and into the pool. Without a trail it takes one of its own.
    void FlyTo(Vec3 inPosition, float inSeconds, Ref<BlockAnimatorV2> inTrail, Callback<> onArrived);

protected:
    void InitData(int inIndex, int inType);
    /// Takes the factory's controller for the kind. Kinds that bring their own, or have none, override it.
    virtual void InitAnimator(int inType);
    void SetAniController(std::unique_ptr<BlockAniController> inController);

private:
    /// To the front, where what leaves the board plays its end.
    void MoveToEffectLayer();
    Ref<BlockAnimatorV2> Picture() const;
    BlockCommonAnimator& CommonAnimator();
    void AddTrailEffect();
    void StopTrailEffect();

    std::unique_ptr<BlockSlider> _slider;
    std::unique_ptr<BlockAniController> _aniController;
    std::unique_ptr<BlockCommonAnimator> _commonAnimator;
    Ref<BlockAnimatorV2> _trailEffect;
    /// Somebody waits for the end of that motion, so no other one may take its place.
    bool _isSinking = false;
};
