#include "puzzle/objects/RainController.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/objects/water/GullyPainter.h"
#include "puzzle/objects/water/WaterwayPainter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/WeatherEffector.h"
#include "puzzle/session/StageRun.h"

void RainController::Process(int inTurn)
{
    constexpr float WITHOUT_CHANNELS = 0.5f;
    ChangeBackgroundImage(WeatherManager::It().IsRainingOn(inTurn));

    WaterwayPainter* waterways = LayerManager::It().BoardLayer->WaterwayPainter();
    GullyPainter* gullies = LayerManager::It().BoardLayer->GullyPainter();
    const Callback<> onDone = {this, &RainController::OnProccessed};
    // Both painters are counted first: one with nothing to do reports at once.
    _processingCount = waterways && gullies ? 2 : 1;
    if (waterways)
        waterways->DrawWaterway(onDone);
    if (gullies)
        gullies->FillGully(onDone);
    if (!waterways && !gullies)
        StageRun::Later(WITHOUT_CHANNELS, onDone);
}

void RainController::OnProccessed()
{
    if (--_processingCount == 0)
        WeatherManager::It().OnWeatherChanged();
}

bool RainController::IsTurnToStart(int inTurn) const
{
    return StageDataManager::It().StageData.WeatherData->IsRainStartingTurn(inTurn);
}

bool RainController::IsTurnToStop(int inTurn) const
{
    return StageDataManager::It().StageData.WeatherData->IsRainEndingTurn(inTurn);
}

void RainController::ChangeBackgroundImage(bool isStartingToRain)
{
    if (GameConfig::INGAME_MAP_EDITOR)
        return;
    WeatherEffector& sky = *LayerManager::It().EffectLayer->WeatherEffector();
    if (isStartingToRain)
        sky.DisplayStartRainEffect();
    else
        sky.DisplayStopRainEffect();
}
