#include "server/client/session/SessionObserver.h"
#include "base/DateTime.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/api/Server.h"

namespace {
/// Whole seconds that were played and not yet reported.
constexpr const char* PLAYER_PREF_KEY = "SessionObserver.SessionTime";
/// Steps that take longer are no play, and much longer ones end a session.
constexpr double PAUSE = 10, ABSENCE = 180;
/// So much is lost at most when the game is killed; each saving holds up a frame.
constexpr double LONGEST_UNSAVED = 60;
} // namespace

void SessionObserver::Init()
{
    SendSessionTime(Preferences::GetInt(PLAYER_PREF_KEY));
    SessionObserver& observer = KeptInstance<SessionObserver>("SessionObserver");
    observer.StopAllRoutines();
    observer.StartRoutine(observer.Co_Counter());
}

// Nobody plays between the return to the title and the next log-in.
void SessionObserver::OnCreate()
{
    Scenes::Loaded.Add(this, [this](const std::string& inScene) {
        if (inScene == ResourceName::SCENE_TITLE)
            StopAllRoutines();
    });
}

void SessionObserver::SendSessionTime(double inSeconds)
{
    if (int64_t(inSeconds) != 0)
        Server::logs_stats("session", Json().Set("time", int64_t(inSeconds))).Send();
}

Routine SessionObserver::Co_Counter()
{
    _sessionTime = 0;
    Keep();
    DateTime last = DateTime::Now();
    float waited = 0;
    for (;;) {
        co_await NextFrame{};
        waited += Clock::Delta();
        if (waited <= 1)
            continue;
        const DateTime now = DateTime::Now();
        CheckSessionTime(std::chrono::duration<double>(now - last).count());
        last = now;
        waited = 0;
    }
}

void SessionObserver::CheckSessionTime(double inSeconds)
{
    if (inSeconds > ABSENCE) {
        SendSessionTime(_sessionTime);
        _sessionTime = 0;
    } else if (inSeconds > 0 && inSeconds < PAUSE) // Clocks are also set back.
        _sessionTime += inSeconds;
    Keep();
}

void SessionObserver::Keep()
{
    Preferences::Note(PLAYER_PREF_KEY, int(_sessionTime));
    // What was reported must not come back.
    if (_sessionTime > 0 && _sessionTime < _savedTime + LONGEST_UNSAVED)
        return;
    _savedTime = _sessionTime;
    Preferences::SaveNotes();
}
