#include "foundation/GameServices.h"
#include "puzzle/rules/MissionManager.h"

void MissionManager::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    _heartFull = Services.AreHeartsFull();
    PopupOpened = false;
    TimePaused = true;
    UsedTurn = ComboCount = 0;
    LazyUpdateItems.clear();
    _collected.clear();
    _initialTurn = _remainTurn = level.TurnCount;
    _remainTime = level.TimeSec;
    _stageMode = level.StageMode;
}
