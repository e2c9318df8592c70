#include "crosspromo/OpenUrlHelper.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/SceneObject.h"

namespace CrossPromotion {
void OpenUrlHelper::OpenUrl(std::string inExecUrl, std::string inMarketUrl)
{
    auto& helper = SceneObject::Create("OpenUrlHelper").AddComponent<OpenUrlHelper>();
    helper.StartRoutine(helper.Co_OpenUrl(std::move(inExecUrl), std::move(inMarketUrl)));
}

Routine OpenUrlHelper::Co_OpenUrl(std::string inExecUrl, std::string inMarketUrl)
{
    constexpr double SHORTEST_VISIT = 5;
    const double leftAt = Clock::Real();
    Device::OpenAddress(inExecUrl);
    co_await NextFrame{};
    if (Clock::Real() - leftAt < SHORTEST_VISIT)
        Device::OpenAddress(inMarketUrl);
    co_await NextFrame{};
    sceneObject().Destroy();
}
} // namespace CrossPromotion
