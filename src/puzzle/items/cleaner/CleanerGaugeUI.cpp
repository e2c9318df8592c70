#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "engine/interface/Image.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerAnimator.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/combo/ComboGaugeBarHead.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageSound.h"

COMPONENT(CleanerGaugeUI);

bool CleanerGaugeUI::IsInStage()
{
    return MissionManager::It().TrimmedStageId() >= CLEANER_TUTO_STAGE || GameConfig::INGAME_MAP_EDITOR ||
           GameConfig::GAME_MAIN_TESTER;
}

float CleanerGaugeUI::Charged(float inValue, float inCharge)
{
    const float sum = inValue + inCharge;
    return MissionManager::It().TrimmedStageId() == CLEANER_TUTO_STAGE ? std::min(sum, MAX_VALUE) : sum;
}

void CleanerGaugeUI::Fields(FieldList& f)
{
    f("dish", _cleanerBgImage)("fill", _progressBar)("track", _progressBarBg)("head", _barHead);
    f("cleaner", _cleanerAnimator)("flash", _chargingEffect);
}

void CleanerGaugeUI::Init()
{
    if (!IsInStage())
        return sceneObject().SetActive(false);
    Clear();
    _cleanerAnimator->Init();
    InitProgressBar();
}

void CleanerGaugeUI::Clear()
{
    _fill.Kill();
    _stableCheck.Stop();
    _cleanerAnimator->Clear();
    _gaugeUIData = MIN_VALUE;
    _progressBar->SetFillAmount(MIN_VALUE);
    UpdateBarHead(MIN_VALUE);
    _chargingEffectPlaying = _isCreatingCleaner = false;
}

void CleanerGaugeUI::InitProgressBar()
{
    const CleanerKind& kind = CleanerKind::Current();
    const InGameResourceManager& sprites = InGameResourceManager::It();
    _cleanerBgImage->SetSprite(sprites.GetSprite(kind.dish, InGameResourceManager::PREFIX_UI));
    _progressBar->SetSprite(sprites.GetSprite(kind.fill));
    _progressBarBg->SetSprite(sprites.GetSprite(kind.track));
    _barHead->Init();
    CreateProgressBarFadeSequence();
}

void CleanerGaugeUI::CreateProgressBarFadeSequence()
{
    _progressBarFadeSequence.Kill();
    _progressBarFadeSequence = Tween::Sequence({Tween::Fade(*_progressBar, 0.5f, TIME_TO_FADE_PROGRESS),
                                                Tween::Fade(*_progressBar, 1, TIME_TO_FADE_PROGRESS)})
                                   .Loop();
}

void CleanerGaugeUI::ShowGaugeAtFirst()
{
    sceneObject().SetActive(true);
    _cleanerAnimator->PlayOpenAnimation();
}

// ---- Filling

void CleanerGaugeUI::UpdateProgressUI(float inValue)
{
    if (!std::exchange(_chargingEffectPlaying, true))
        _chargingEffect->Play(CleanerKind::Current().chargeState,
                              {this, &CleanerGaugeUI::OnGaugeChargingEffectComplete});
    _gaugeUIData = Charged(_gaugeUIData, inValue);
    _fill.Kill();
    _fill = Tween::Fill(*_progressBar, _gaugeUIData, TIME_TO_FILL_GAUGE)
                .OnUpdate(this, [this](float) { UpdateBarHead(_progressBar->FillAmount()); })
                .OnComplete(this, [this] {
                    if (IsFull())
                        CreateCleaner();
                });
}

void CleanerGaugeUI::UpdateBarHead(float inFillAmount)
{
    if (inFillAmount > MIN_VALUE && inFillAmount < MAX_VALUE)
        _barHead->UpdatePosition(inFillAmount);
    else
        _barHead->sceneObject().SetActive(false);
}

void CleanerGaugeUI::CutGauge(float /*inCutValue*/, Callback<bool> onCut)
{
    _gaugeUIData -= TOTAL_VALUE;
    if (!IsFull()) {
        _fill.Kill();
        _progressBar->SetFillAmount(_gaugeUIData);
        UpdateBarHead(_gaugeUIData);
    }
    onCut(IsFull());
}

// ---- Full

void CleanerGaugeUI::CreateCleaner()
{
    StageSound::Play("RobotVacuum_Full");
    _cleanerAnimator->PlayLoopAnimation();
    if (BlockStableJudge::CheckStable(true))
        StartCreating();
    else if (!_stableCheck.IsRunning())
        _stableCheck = StartRoutine(Co_CheckStable());
}

// What had filled the gauge may have gone into the cleaners that were being made meanwhile.
Routine CleanerGaugeUI::Co_CheckStable()
{
    while (!BlockStableJudge::CheckStable(false))
        co_await Seconds{0.2f};
    if (IsFull())
        StartCreating();
}

void CleanerGaugeUI::StartCreating()
{
    _isCreatingCleaner = true;
    CleanerEnergyManager::It().CreateCleaner({this, &CleanerGaugeUI::OnCleanerCreated});
}

void CleanerGaugeUI::DisplayCreateNewCleanerAnimation(int inIndex, Callback<> onLanded)
{
    _cleanerAnimator->Create(inIndex, _gaugeUIData >= MAX_VALUE, std::move(onLanded));
}

// A hidden gauge would play nothing, and the stage would wait for it for ever.
void CleanerGaugeUI::DisplayChangeToRedCleanerAnimation(Callback<> onChanged)
{
    sceneObject().SetActive(true);
    _cleanerAnimator->PlayChangeAnimation(std::move(onChanged));
}

// Not while the stage opens: the stage's own lesson would come to lie under the pictures that explain the
// cleaner, and lose a scene to them.
void CleanerGaugeUI::OnClicked()
{
    if (InGameItemManager::It().ActiveItem() < 1 && InGame::IsInitialized &&
        InGameFlowManager::It().CurrentStatus == EInGameFlowState::NORMAL)
        IngameTutoManager::It().ShowCleanerImageTutorial();
}
