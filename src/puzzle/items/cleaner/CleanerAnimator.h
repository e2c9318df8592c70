#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;

/// The robot cleaner that sits in the gauge. When its time has come it leaps onto the board, and the next one
/// takes its place.
class CleanerAnimator : public MRVBehaviour {
public:
    static constexpr const char* ANI_PREFIX = "FX1_ScavenserGaugeBody";
    static constexpr int PRELOAD_COUNT = 2;

    void Init();
    /// Whoever is in the air never lands.
    void Clear();

    /// Calls back when the block of the cell has become a cleaner.
    void Create(int inIndex, bool isFullAgain, Callback<> onLanded);
    void FlyCleaner(Ref<AnimationObject> inFigure, int inIndex, Callback<> onLanded);
    /// It turns red.
    void PlayChangeAnimation(Callback<> onChanged);
    void PlayOpenAnimation();
    /// The gauge is full: it can hardly wait.
    void PlayLoopAnimation();
    /// The state for a motion of `EBlockAnimationType`: "FX1_ScavenserGaugeBody_0_idle1".
    static std::string GetAnimationLabel(int inAniType);

    // ---- Copies of the figure

    void Preload();
    Ref<AnimationObject> CreateAnimationObject();
    Ref<AnimationObject> PopAnimationObject();
    void PushAnimationObject(Ref<AnimationObject> inFigure);
    static void ResetAnimationObject(AnimationObject& ioFigure);

    void Fields(FieldList& f) override;

private:
    void Play(int inAniType, Callback<> onComplete = {});
    void ShowNextCleaner(bool isFullAgain);

    std::vector<Ref<AnimationObject>> _pool;
    Ref<AnimationObject> _activeObject;
    /// The figure gathers itself for its leap.
    bool _isCreating = false;
};
