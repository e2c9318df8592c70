#include "puzzle/objects/StaggeredParticles.h"
#include "engine/Clock.h"
#include "puzzle/session/StageRun.h"

float StaggerClock::NextDelay()
{
    _delay = std::exchange(_frame, Clock::Frame()) == Clock::Frame() ? _delay + _step : 0;
    return _delay;
}

void StaggeredParticles::Start(StaggerClock& ioClock, std::vector<Ref<SceneObject>> inSwarms)
{
    Stop();
    _swarms = std::move(inSwarms);
    _start = StageRun::Later(ioClock.NextDelay(), {this, [this] { SetActive(true); }});
}

void StaggeredParticles::Stop()
{
    _start.Stop();
    SetActive(false);
}

void StaggeredParticles::SetActive(bool isActive)
{
    for (const Ref<SceneObject>& swarm : _swarms)
        swarm->SetActive(isActive);
}
