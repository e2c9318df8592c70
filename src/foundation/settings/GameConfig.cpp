/*
 * Keeps the tester switch in Preferences as 1 or 0; a stored 1 counts only in development builds.
 */
#include "foundation/settings/GameConfig.h"
#include "engine/files/Preferences.h"
#include "foundation/settings/MrvBuildSettings.h"

constexpr const char* TESTER_KEY = "DEV_TESTER";

bool GameConfig::DEV_TESTER()
{
    return MrvBuildSettings::IsDev() && Preferences::GetInt(TESTER_KEY) == 1;
}

void GameConfig::SetDevTester(bool inIsTester)
{
    Preferences::Set(TESTER_KEY, inIsTester ? 1 : 0);
}
