#include "social/HeartSimulator.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "server/client/api/Server.h"

COMPONENT(HeartSimulator);

using EKey = ServerModel::EEventListenerKey;

HeartSimulator& HeartSimulator::Instance()
{
    return KeptInstance<HeartSimulator>("HeartSimulator");
}

bool HeartSimulator::Start()
{
    if (_updater.IsRunning())
        return false;
    if (const double interval = ExtensionMethod::DoubleValue(Services.SystemValue("heart_time").value_or(""));
        interval > 0)
        _heartInterval = interval;
    _maxHeartByTime = ExtensionMethod::IntValue(Services.SystemValue("heart_max").value_or(""));
    ServerModel::Instance().AddEventListener({this, &HeartSimulator::SimulateHeart}, EKey::user_attr);
    const Ref<HeartSimulator> clock = this;
    Services.HeartCount = [=] { return clock ? clock->HeartCount() : 0; };
    Services.StopHeartClock = [=] {
        if (clock)
            clock->Stop();
    };
    _updater = StartRoutine(Co_Tick());
    return true;
}

void HeartSimulator::Stop()
{
    _updater.Stop();
    ServerModel::Instance().RemoveEventListener({this, &HeartSimulator::SimulateHeart});
    _heartInterval = std::numeric_limits<double>::max();
}

Routine HeartSimulator::Co_Tick()
{
    for (;;) {
        SimulateHeart();
        // 0 seconds are no fault: the heart was spent in this frame.
        if (ServerModel::Instance().user_attr->heart < _maxHeartByTime && SecondsSinceChange() < 0)
            Log::Warning("[SERVER_HEART] invalid elpased time");
        co_await Seconds{1};
    }
}

void HeartSimulator::SimulateHeart(EKey)
{
    if (ExtensionMethod::IsNullOrEmpty(ServerModel::Instance().user_attr->heart_last_changed))
        return Log::Error("[SERVER_HEART] not initialed ServerModel");
    SyncHeart();
    if (const State now = Now(); std::exchange(_told, now) != now)
        Changed();
}

// Everything follows from the server's record, which stays as it is until the server answers: so no interval
// counts twice, whenever that is.
HeartSimulator::State HeartSimulator::Now() const
{
    const int known = ServerModel::Instance().user_attr->heart - _fakeValue;
    const int missing = _maxHeartByTime - known;
    if (missing <= 0)
        return {known, 0};
    const double passed = std::max(SecondsSinceChange(), 0.0);
    const double gained = std::min(std::floor(passed / _heartInterval), double(missing));
    const double left =
        gained < missing ? std::floor(_heartInterval) - std::floor(passed - gained * _heartInterval) : 0;
    return {known + int(gained), int(std::min(left, double(INT32_MAX)))};
}

double HeartSimulator::SecondsSinceChange() const
{
    const auto& changed = ServerModel::Instance().user_attr->heart_last_changed;
    return (Services.ServerNow() - ExtensionMethod::DoubleValue(changed)) / 1000;
}

// A count is told once: when the server can't be reached, the next heart brings the next try.
void HeartSimulator::SyncHeart()
{
    const auto& attr = *ServerModel::Instance().user_attr;
    const int count = HeartCount() + _fakeValue;
    if (count > attr.heart &&
        std::exchange(_synced, {attr.heart_last_changed, count}) != std::pair(attr.heart_last_changed, count))
        Server::userAttr_heart_sync(count).Send();
}

void HeartSimulator::SetFakeValue(int inCount)
{
    _fakeValue = inCount;
    SimulateHeart();
}

int HeartSimulator::GetRemainTimeUntilMax() const
{
    const int missing = _maxHeartByTime - ServerModel::Instance().user_attr->heart;
    return missing < 1 || !_updater.IsRunning()
               ? 0
               : int(std::max(missing * _heartInterval - SecondsSinceChange(), 0.0));
}
