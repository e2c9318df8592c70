#include "app/controllers/AppControllers.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "foundation/lifetimes/KeptInstance.h"
#include <memory_resource>

AppControllers& AppControllers::Instance()
{
    return KeptInstance<AppControllers>("(Singleton)AppControllers");
}

// ---- Who is there

bool AppControllers::Register(const Controller& inController)
{
    const std::string id = inController->controllerId();
    Log::Info(id);
    if (Find(id)) {
        Log::Info(Text::Format("Duplicated id: {0}", id));
        return false;
    }
    _list.push_back(inController);
    inController->InitializeController();
    return true;
}

void AppControllers::Register(const std::vector<Controller>& inControllers)
{
    for (const Controller& controller : inControllers)
        Register(controller);
}

void AppControllers::Unregister(const IController& inController)
{
    const Controller known = Find(inController.controllerId());
    if (!known)
        return Log::Info(Text::Format("Unknown id: {0}", inController.controllerId()));
    std::erase(_list, known);
    known->FinalizeController();
}

void AppControllers::Clear()
{
    Tell(&IController::FinalizeController);
    _list.clear();
}

AppControllers::Controller AppControllers::Find(const std::string& inId) const
{
    const auto found = std::ranges::find(_list, inId, &IController::controllerId);
    return found == _list.end() ? nullptr : *found;
}

// ---- What they are told

template <class I, class... Args> void AppControllers::Tell(void (I::*inEvent)(Args...), Args... inArgs) const
{
    // A controller may change the list when it is told, so this walks through a copy. The copy lies on the
    // stack: this runs every second.
    std::byte room[256];
    std::pmr::monotonic_buffer_resource memory(room, sizeof room);
    for (const Controller& controller : std::pmr::vector<Controller>(_list.begin(), _list.end(), &memory))
        if (I* listener = dynamic_cast<I*>(controller.get()))
            (listener->*inEvent)(inArgs...);
}

void AppControllers::DispatchSituation(ESituation inSituation)
{
    switch (inSituation) {
    case ESituation::ENTERED_LOBBY:
        return Tell(&ILobbyUpdatable::OnEnterLobby);
    case ESituation::LEFT_LOBBY:
        return Tell(&ILobbyUpdatable::OnLeaveLobby);
    case ESituation::START_GAME:
        return Tell(&IGamePlay::OnStartGame);
    case ESituation::FAILED_GAME:
        return Tell(&IGamePlay::OnFailedGame);
    case ESituation::CLEARED_GAME:
        return Tell(&IGamePlay::OnClearedGame);
    case ESituation::UNKNOWN:
        return;
    }
}

Routine AppControllers::Co_Dispatch(ESituation inSituation, float inSeconds)
{
    DispatchSituation(inSituation);
    co_await Seconds{inSeconds};
}

void AppControllers::OnUpdate()
{
    _elapsedTime += Clock::SmoothDelta();
    if (_elapsedTime < 1)
        return;
    _elapsedTime = 0;
    Tick(DateTime::Now());
}

void AppControllers::Tick(DateTime inNow)
{
    Tell(&IUpdatablePerSecond::OnNewSecond);
    const DateTime before = std::exchange(_latestDateTime, inNow);
    if (before.Day() != inNow.Day())
        Tell(before.Month() != inNow.Month() ? &IDailyUpdatable::OnNewMonth : &IDailyUpdatable::OnNewDay);
}

void AppControllers::OnFocus(bool inHasFocus)
{
    if (inHasFocus)
        return Tell(&IFocusUpdatable::OnEnterFocus, float(Clock::Real()) - _focusLeaveTime);
    _focusLeaveTime = float(Clock::Real());
    Tell(&IFocusUpdatable::OnLeaveFocus);
}
