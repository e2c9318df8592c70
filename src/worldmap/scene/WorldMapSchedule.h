#pragma once
#include "base/Callback.h"
#include "engine/Routine.h"

class ComponentType;
class Hashtable;
class WorldMapManager;

/// All that happens each time the player comes home, before he may touch the town: news, scenes, lessons,
/// rewards. It lives in the suspended step that runs it, and so do the callbacks that it hands out.
class WorldMapSchedule : public Tracked {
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

    /// A callback for the one thing that it waits for, and the wait. `_isSuccess` is what that was told.
    template <class... Args> Callback<Args...> Done();
    Routine Co_Done();
    Routine Co_Popup(const ComponentType& inType, Hashtable inParam);

    WorldMapManager& _town;
    bool _isDone = false, _isSuccess = false;
    bool playedConnectionMission = false;
    /// The player is on his way elsewhere: to the first stage, or to the title.
    bool _isLeaving = false;
};
