#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;
class ComboEffector;
class GravityEffector;
class InGameClearEffect;
class WeatherEffector;

/// In front of the board: blocks play their end here, and what concerns the whole stage is shown here: hints,
/// the shuffle, the way of gravity, combos, the weather, the end.
class EffectLayer : public MRVBehaviour {
public:
    EffectLayer();
    ~EffectLayer() override;

    /// Where interface elements are shown over the stage: its middle, and the corners and the lower side of
    /// the screen.
    Ref<SceneObject> CanvasEffectLayer, CanvasEffectLayerLB, CanvasEffectLayerRB, CanvasEffectLayerBottom;

    void Init();
    void Clear(bool isRestart);

    void StartHint();
    void StopHint();
    /// Only in a stage with rain.
    ::WeatherEffector* WeatherEffector() const { return _weatherEffector.get(); }
    /// Calls 0.7 s after the start, when the blocks may change.
    void DisplayShuffle(Callback<> onCovered);
    /// Set by the shuffler.
    bool IsShuffling = false;
    /// The cleaner leaves no flowers: calls back at once.
    void DisplayCleanerFlowerEffect(Callback<> inCallback) { inCallback(); }

    /// A chain of so many special blocks has ended.
    void ShowComboEffect(int inCount);
    /// A live event collects what was made on the cell.
    void DisplayEventCollectFX(int inIndex);

    // ---- The opening of a stage

    void DisplayIdleEffects();
    void DisplayGravityEffect();
    /// Somebody tells of the stage's wind or rain, if it has any.
    void DisplayEvironmentCharacter(Callback<> onDisplayed);

    // ---- Its end: the celebration, the bonus for the moves that are left, and its result

    void DisplayLevelClear(Callback<> onDisplayed);
    /// At the counter of the moves, which loses one.
    void DisplayLastBloopTurnCountFX();
    void DisplayLastBloopGetCoinAnimation(int inIndex);
    void DisplayLastBloopBonusBillFX(int inIndex);
    int GetLastBloopCollectedCashCount() const;
    void DisplayStageSuccess(Callback<> onDisplayed);

    void Fields(FieldList& f) override;

protected:
    void OnLateUpdate() override;

private:
    Routine Co_DisplayLevelClear(Callback<> onDisplayed);

    std::unique_ptr<ComboEffector> _comboEffector;
    std::unique_ptr<GravityEffector> _gravityEffector;
    std::unique_ptr<::WeatherEffector> _weatherEffector;
    std::unique_ptr<InGameClearEffect> _clearEffect;
    Ref<AnimationObject> _shuffleEffect;
    /// Of the bonus, counted in this frame.
    bool _hasNewCoins = false;
};
