#pragma once
#include "engine/interface/Button.h"
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;
class CleanerAnimator;
class ComboGaugeBarHead;
class Image;

/// The ring beside the board in which the robot cleaner waits. It shows the energy whose orbs have arrived,
/// and when it is full and the board is at rest it has the cleaners made. A tap explains it.
class CleanerGaugeUI : public MRVBehaviour, public ButtonListener {
public:
    /// Empty and full, as parts of the ring, which has a gap at its top.
    static constexpr float MIN_VALUE = 0.085f, MAX_VALUE = 0.915f, TOTAL_VALUE = MAX_VALUE - MIN_VALUE;
    /// The stage that brings the cleaner.
    static constexpr int CLEANER_TUTO_STAGE = 3;
    static constexpr float TIME_TO_FILL_GAUGE = 0.5f, TIME_TO_FADE_PROGRESS = 0.7f;

    // ---- What holds for the energy as well

    /// Whether the running stage has a gauge.
    static bool IsInStage();
    /// In hundredths: ten tenths may add up to a little less than 1, and have to be enough.
    static bool IsFullAt(float inValue) { return int(inValue * 100) >= int(MAX_VALUE * 100); }
    /// The sum; in the cleaner's first stage never more than one cleaner's worth.
    static float Charged(float inValue, float inCharge);

    void Init();
    /// Empty, and with nothing under way.
    void Clear();
    void InitProgressBar();
    void CreateProgressBarFadeSequence();
    void ShowGaugeAtFirst();

    /// An orb has arrived.
    void UpdateProgressUI(float inValue);
    /// Takes one cleaner's worth off, and tells whether it is still full.
    void CutGauge(float inCutValue, Callback<bool> onCut);
    void UpdateBarHead(float inFillAmount);
    float GaugeUIData() const { return _gaugeUIData; }
    bool IsFull() const { return IsFullAt(_gaugeUIData); }
    bool IsCreatingCleaner() const { return _isCreatingCleaner; }

    /// A new cleaner flies to a cell.
    void DisplayCreateNewCleanerAnimation(int inIndex, Callback<> onLanded);
    void DisplayChangeToRedCleanerAnimation(Callback<> onChanged);

    void OnClicked();
    void OnButtonEvent(Ref<Button>) override { OnClicked(); }
    void Fields(FieldList& f) override;

private:
    void CreateCleaner();
    Routine Co_CheckStable();
    void StartCreating();
    void OnCleanerCreated() { _isCreatingCleaner = false; }
    void OnGaugeChargingEffectComplete() { _chargingEffectPlaying = false; }

    Ref<Image> _cleanerBgImage, _progressBar, _progressBarBg;
    Ref<ComboGaugeBarHead> _barHead;
    Ref<CleanerAnimator> _cleanerAnimator;
    Ref<AnimationObject> _chargingEffect;
    RoutineHandle _stableCheck;
    Tween _fill, _progressBarFadeSequence;
    bool _isCreatingCleaner = false, _chargingEffectPlaying = false;
    float _gaugeUIData = MIN_VALUE;
};
