#include "server/client/session/SessionManager.h"
#include "engine/Clock.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "server/client/api/Server.h"

namespace {
/// Seconds away that nobody notices.
constexpr double MOMENT = 5;

float BackgroundOutTime()
{
    return ExtensionMethod::FloatValue(Services.SystemValue("background_out_time").value_or("86400"));
}

void TellAll(EObserverEventKey inKey, bool inStatus)
{
    ObserverManager::it().Dispatch(inKey, {{"status", inStatus}});
}
} // namespace

void SessionManager::Clear()
{
    const std::string clock = Services.SystemValue("client_reboot_time").value_or("04:00:00");
    const DateTime now = DateTime::Now();
    const auto today = DateTime::Parse(now.ToText("yyyy-MM-dd ") + clock);
    _targetRebootTime = today && *today > now ? *today : today.value_or(now) + 24h;
    _needReboot = false;
    _leftAt.reset();
}

void SessionManager::OnFocus(bool inHasFocus)
{
    Log::Info(Text::Format("Focus: {0}", inHasFocus));
    if (!inHasFocus)
        _leftAt = Clock::Real();
    else if (const auto leftAt = std::exchange(_leftAt, {}); leftAt && Clock::Real() - *leftAt > MOMENT)
        OnReturn(Clock::Real() - *leftAt);
    TellAll(EObserverEventKey::APPLICATION_FOCUS, inHasFocus);
}

void SessionManager::OnPause(bool inIsPaused)
{
    Log::Info(Text::Format("Pause: {0}", inIsPaused));
    TellAll(EObserverEventKey::APPLICATION_PAUSE, inIsPaused);
}

void SessionManager::OnReturn(double inSecondsAway)
{
    const auto me = Services.SignedInUser();
    if (!me || me->id.empty() || ExtensionMethod::IsNullOrEmpty(Services.UserId()))
        return;
    _needReboot = inSecondsAway > BackgroundOutTime();
    if (_needReboot)
        return ObserverManager::it().Dispatch(EObserverEventKey::NEED_REBOOT);
    Server::init_session().Send({this, [](bool inIsDone) {
                                     if (inIsDone)
                                         ObserverManager::it().Dispatch(EObserverEventKey::REFRESH_SESSION);
                                 }});
    Services.RefreshProducts();
}

bool SessionManager::CheckReboot()
{
    if (!_needReboot && DateTime::Now() <= _targetRebootTime)
        return false;
    Services.ShowMessage(ProjectExtensions::Locale("POPUP_REBOOT"), {this, [] { Services.GoToTitle(); }});
    return true;
}
