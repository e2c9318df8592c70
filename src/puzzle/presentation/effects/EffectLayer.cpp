#include "puzzle/presentation/effects/EffectLayer.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/combo/ComboEffector.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/presentation/effects/HintEffector.h"
#include "puzzle/presentation/effects/WeatherEffector.h"
#include "puzzle/presentation/hud/InGameClearEffect.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/GravityEffector.h"

COMPONENT(EffectLayer);

namespace {
class GravityArrows : public GravityEffector {
public:
    GravityArrows(EffectLayer& inLayer, const GravityEffectData& inPaths)
        : GravityEffector(inLayer, inPaths), _parent(inLayer.sceneObject())
    {
        EffectPool::It().Preload(EInGameEffect::GRAVITY_DIRECTION, 10);
    }

private:
    void ShowArrow(int inIndex, float inDegrees) override
    {
        EffectPool::It().Play(EInGameEffect::GRAVITY_DIRECTION, _parent, Coordinate::ToBlockPosition(inIndex),
                              "FX1_gravity1", int(inDegrees));
    }
    bool IsHeldBack() const override
    {
        return InGameFlowManager::It().IsLastbloop() || IngameTutoManager::It().IsPlaying();
    }

    Ref<SceneObject> _parent;
};
} // namespace

EffectLayer::EffectLayer() = default;
EffectLayer::~EffectLayer() = default;

void EffectLayer::Fields(FieldList& f)
{
    f("CanvasEffectLayer", CanvasEffectLayer)("CanvasEffectLayerLB", CanvasEffectLayerLB);
    f("CanvasEffectLayerRB", CanvasEffectLayerRB)("CanvasEffectLayerBottom", CanvasEffectLayerBottom);
}

void EffectLayer::Init()
{
    if (!_comboEffector) {
        _comboEffector = std::make_unique<ComboEffector>();
        _comboEffector->Init();
    }
    const GravityEffectData& paths = StageDataManager::It().StageData.GravityEffectData;
    if (paths.HasEffectData())
        _gravityEffector = std::make_unique<GravityArrows>(*this, paths);
    if (StageDataManager::It().StageData.WeatherData->hasRainyTurn()) {
        _weatherEffector = std::make_unique<::WeatherEffector>();
        _weatherEffector->Init(sceneObject());
    }
}

void EffectLayer::Clear(bool isRestart)
{
    IsShuffling = false;
    if (_weatherEffector)
        _weatherEffector->Clear(isRestart);
    if (DroneController* drones = FacilityManager::It().DroneController())
        drones->Clear();
    InGameObjectPoolManager::It().BlockFactory.TakeBack(sceneObject());
    if (_clearEffect)
        _clearEffect->Clear();
}

void EffectLayer::StartHint()
{
    GetComponent<HintEffector>()->StartEffect();
}

void EffectLayer::StopHint()
{
    GetComponent<HintEffector>()->StopEffect();
}

void EffectLayer::DisplayShuffle(Callback<> onCovered)
{
    constexpr float COVER_TIME = 0.7f;
    if (!_shuffleEffect)
        _shuffleEffect =
            Template::Instantiate("Prefabs/Effects/InGame/Blocks/FX1_shuffle1/ShuffleEffect", sceneObject())
                ->GetComponent<AnimationObject>();
    _shuffleEffect->Play("Shuffle1", {this, [this] { _shuffleEffect->Stop(true); }});
    StageSound::Play("SE_Shuffle");
    StageRun::Later(COVER_TIME, std::move(onCovered));
}

void EffectLayer::ShowComboEffect(int inCount)
{
    if (_comboEffector && !GameConfig::INGAME_MAP_EDITOR && !InGameFlowManager::It().IsLastbloop())
        _comboEffector->Show(inCount);
}

void EffectLayer::DisplayEventCollectFX(int inIndex)
{
    const Vec2 place = Coordinate::ToBlockPosition(inIndex) + Vec2(45, 15);
    EffectPool::It().Play(EInGameEffect::EVENT_COLLECT_FX, sceneObject(), place, "InGameCollectEvent_idle");
}

void EffectLayer::DisplayIdleEffects()
{
    if (_weatherEffector)
        _weatherEffector->DisplayCloudEffect();
}

void EffectLayer::DisplayGravityEffect()
{
    if (_gravityEffector)
        _gravityEffector->ShowEffect();
}

void EffectLayer::DisplayEvironmentCharacter(Callback<> onDisplayed)
{
    const StageData& level = StageDataManager::It().StageData;
    const bool isRainy = level.WeatherData->hasRainyTurn();
    if (InGameItemManager::It().HasEquippedPassiveItem() ||
        !(isRainy || level.GravityEffectData.HasEffectData()))
        return onDisplayed();
    StageSound::Play(isRainy ? "Mission_Popup_Rain" : "Mission_Popup_Wind");
    const auto character = Template::Instantiate(
        "Prefabs/Ingame/UI/Environment/InGameEnvironmentCharacterEffect", CanvasEffectLayerRB);
    character->GetComponent<AnimationObject>()->Play(isRainy ? "rain1" : "wind1", {this, [=] {
                                                                                       character->Destroy();
                                                                                       onDisplayed();
                                                                                   }});
}

// ---- The end

void EffectLayer::DisplayLevelClear(Callback<> onDisplayed)
{
    StartRoutine(Co_DisplayLevelClear(std::move(onDisplayed)));
}

// The celebration is made a part at a time, so that the board doesn't stumble.
Routine EffectLayer::Co_DisplayLevelClear(Callback<> onDisplayed)
{
    if (!_clearEffect) {
        _clearEffect = std::make_unique<InGameClearEffect>();
        for (int part = 0; part < InGameClearEffect::PART_COUNT; ++part) {
            co_await NextFrame{};
            _clearEffect->Init(part);
            co_await NextFrame{};
        }
    }
    co_await Seconds{0.5f};
    _clearEffect->DisplayClearScene(std::move(onDisplayed));
}

void EffectLayer::DisplayLastBloopTurnCountFX()
{
    const Vec2 place = LayerManager::It().InGameUI->GetTurnCountPosition().XY();
    EffectPool::It().Play(EInGameEffect::LASTBLOOP_TURN_FX, sceneObject(), place, "Create_1");
}

void EffectLayer::DisplayLastBloopGetCoinAnimation(int inIndex)
{
    if (!_clearEffect)
        return;
    _clearEffect->DisplayGetCoinAnimation(inIndex);
    _hasNewCoins = true;
}

// Who is thrown out in the middle of the show gets what he has seen: the coins of a frame are saved before it
// is drawn.
void EffectLayer::OnLateUpdate()
{
    InGameDataManager& kept = InGameDataManager::It();
    if (std::exchange(_hasNewCoins, false) && kept.HasCachedClearInfo())
        kept.SaveClearInfoCache(kept.GetCashedClearInfoStageId(), GetLastBloopCollectedCashCount());
}

void EffectLayer::DisplayLastBloopBonusBillFX(int inIndex)
{
    StageSound::Play("Result_MoneyCount");
    EffectPool::It().Play(EInGameEffect::LASTBLOOP_BILL_FX, sceneObject(),
                          Coordinate::ToBlockPosition(inIndex), "InGameClear_Moneyfx_idle_1");
}

int EffectLayer::GetLastBloopCollectedCashCount() const
{
    return _clearEffect ? _clearEffect->GetCollectedCashCount()
                        : LastbloopController::DEFAULT_BONUS_COIN_COUNT;
}

void EffectLayer::DisplayStageSuccess(Callback<> onDisplayed)
{
    if (_clearEffect)
        _clearEffect->DisplayCompleteScene(std::move(onDisplayed));
    else
        onDisplayed();
}
