#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/client/model/ServerModel.h"

/// The heart clock. The server's record says how many hearts there were when they last changed; since then
/// one has come back after each interval, up to a limit. The clock counts them, and tells the server when
/// there are more.
///
///     HeartSimulator::Instance().Changed.Add(this, &TopHeartUI::Refresh);
class HeartSimulator : public MRVBehaviour {
public:
    static HeartSimulator& Instance();

    /// Takes the interval and the limit from the server's settings. False while it runs already.
    bool Start();
    /// No heart comes back any more.
    void Stop();

    /// What the player has at this moment.
    int HeartCount() const { return Now().heartCount; }
    /// 0 when hearts are full.
    int NextHeartRemainSeconds() const { return Now().nextHeartRemainSeconds; }
    /// As many as there are by waiting; gifts and purchases go beyond.
    int maxHeartByTime() const { return _maxHeartByTime; }
    bool IsFull() const { return HeartCount() >= _maxHeartByTime; }
    /// In seconds; 0 while the clock stands.
    int GetRemainTimeUntilMax() const;

    /// The count, or the seconds until the next heart, are others than before.
    Event<> Changed;

    /// Hearts that the server has given already, while their icons still fly to the counter. They don't count
    /// until then.
    void SetFakeValue(int inCount);

    /// What the clock does each second, and at every answer about the player.
    void SimulateHeart(ServerModel::EEventListenerKey = {});
    /// Tells the server when there are more hearts than it knows of.
    void SyncHeart();

private:
    struct State {
        int heartCount = 0, nextHeartRemainSeconds = 0;
        friend bool operator==(const State&, const State&) = default;
    };
    State Now() const;
    double SecondsSinceChange() const;
    Routine Co_Tick();

    /// In seconds.
    double _heartInterval = std::numeric_limits<double>::max();
    int _maxHeartByTime = 0, _fakeValue = 0;
    RoutineHandle _updater;
    State _told;
    /// The record and the count that the server was told last.
    std::pair<std::string, int> _synced;
};
