#pragma once
#include "engine/Routine.h"

class ComponentType;
class Hashtable;
class WorldMapManager;

/// All that happens each time the player comes home: news, scenes and lessons before he may touch the town,
/// then rewards. It lives in the suspended step that runs it.
class WorldMapSchedule {
public:
    static Routine Co_Schedule(WorldMapManager& inTown);

private:
    explicit WorldMapSchedule(WorldMapManager& inTown) : _town(inTown) {}

    Routine Co_Run();
    Routine Co_UpdateServerModel();
    void PlaceEverybody();
    Routine TryToUpdateMissionByAdmin();
    Routine CheckConnectionEvent();
    Routine Co_CheckNotice();
    Routine Co_StartTutorial();
    void CheckOpeningMissionPopup(bool isStageClear);
    Routine Co_ProcessRewards();
    Routine Co_OpenHeartShopOnFail();
    Routine Co_OpenInGameInfoUpdated();
    Routine Co_CheckReboot();

    Routine Co_Popup(const ComponentType& inType, Hashtable inParam);

    WorldMapManager& _town;
    bool playedConnectionMission = false;
    /// The player is on his way elsewhere: to the first stage, or to the title.
    bool _isLeaving = false;
};
