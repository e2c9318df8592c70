#include "server/client/session/MaintenanceController.h"
#include "engine/Scenes.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

using ServerDatas::Maintenance;

namespace {
/// Seconds away after which the player is asked to wait also in the middle of the game.
constexpr float LONG_AWAY = 600;

/// What the server tells this player, or else all of them: that only once.
std::optional<Maintenance> Announced()
{
    if (const Maintenance* own = ServerModel::Instance().GetMaintenance())
        return *own;
    auto& table = Statics::Instance().maintenance;
    const ServerStatics::Maintenance* common = table.Find(1);
    if (!common)
        return std::nullopt;
    const Maintenance window = common->AsRecord();
    table.clear();
    return window;
}
} // namespace

void MaintenanceController::OnEnterFocus(float inElapsedTime)
{
    if (inElapsedTime >= LONG_AWAY && Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP)
        CheckMaintenance();
}

bool MaintenanceController::CheckMaintenance(Callback<> onRead)
{
    const auto window = Announced();
    if (!window || window->GetStatus() != Maintenance::EStatus::MAINTENANCE)
        return false;
    const DateTime start = *DateTime::Parse(window->start);
    const auto seconds = std::chrono::seconds(int64_t(ExtensionMethod::DoubleValue(window->duration) * 60));
    Services.ShowMessage(
        ProjectExtensions::Locale(window->msg, start.ToText(), (start + seconds).ToText("MM-dd HH:mm:ss")),
        std::move(onRead));
    return true;
}
