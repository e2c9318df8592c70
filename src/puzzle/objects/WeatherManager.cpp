#include "puzzle/objects/WeatherManager.h"
#include "engine/interface/CanvasPart.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/WeatherEffector.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/sliding/BlockSlidingManager.h"

static const WeatherData& Weather()
{
    return *StageDataManager::It().StageData.WeatherData;
}

WeatherManager& WeatherManager::It()
{
    static WeatherManager manager;
    return manager;
}

void WeatherManager::Init()
{
    Clear();
    _lastTurnProcessed = -1;
    _isWet = IsRaining();
    if (Weather().hasRainyTurn())
        _rainController.emplace();
}

bool WeatherManager::Process()
{
    const int turn = MissionManager::It().RemainTurn();
    if (!HasRainChanged(turn)) {
        if (_rainController && _rainController->IsTurnToStart(turn - 1))
            LayerManager::It().EffectLayer->WeatherEffector()->DisplayThunderEffect();
        return false;
    }
    _lastTurnProcessed = turn;
    _isWet = !_isWet;
    // Nothing falls and nothing is touched while the ground changes.
    BlockSlidingManager::It().StopAllBlock({});
    _rainController->Process(turn);
    return true;
}

void WeatherManager::OnWeatherChanged()
{
    BlockSlidingManager::It().ReleaseAllBlock();
    GravityManager::It().UpdateTable();
    BlockStableJudge::It().Look();
    if (auto matches = BlockBoardManager::It().GetMatchedBlockInfos(-1, -1); !matches.empty())
        BlockRemovalManager::It().RemoveMatchedBlockInfos(std::move(matches));
    else
        BlockSlidingManager::It().SlideAllBlocks();
}

bool WeatherManager::HasRainChanged(int inNextTurn) const
{
    return _rainController && IsRainingOn(inNextTurn) != _isWet;
}

bool WeatherManager::Processed(EWeatherType /*inType*/) const
{
    return !_rainController || _lastTurnProcessed == MissionManager::It().RemainTurn();
}

bool WeatherManager::IsWeatherChanging(int inTurn) const
{
    return Weather().IsChangingWeather(inTurn);
}

bool WeatherManager::IsRaining() const
{
    return Weather().IsRaningNow();
}

bool WeatherManager::IsRainingOn(int inRemainTurn) const
{
    return Weather().IsRainingOn(inRemainTurn);
}
