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
    /// Afterwards, for as long as he stays: when the hour of the day has passed, the game begins anew. That
    /// cuts off no scene, no letter and no purchase.
    static Routine Co_AwaitNewDay(WorldMapManager& inTown);

private:
    explicit WorldMapSchedule(WorldMapManager& inTown) : _town(inTown) {}

    Routine Co_Run();
    bool IsPlayerFree() const;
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

    Routine Co_Popup(const ComponentType& inType, Hashtable inParam);

    WorldMapManager& _town;
    bool playedConnectionMission = false;
    /// The player is on his way elsewhere: to the first stage, or to the title.
    bool _isLeaving = false;
};
