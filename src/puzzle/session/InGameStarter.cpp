#include "puzzle/session/InGameStarter.h"
#include "engine/Scenes.h"
#include "engine/files/Package.h"
#include "foundation/ResourceName.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/StageFileHandler.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/MissionManager.h"

bool InGameStarter::Load(std::string_view inStageId)
{
    const auto text =
        Package::Read("levels/" + std::to_string(ResourceName::GetReverseStageID(inStageId)), ".txt");
    auto level = text ? StageFileHandler::ReadFileByData(*text, true) : std::nullopt;
    if (level)
        StageDataManager::It().StageData = std::move(*level);
    return level.has_value();
}

bool InGameStarter::Start(std::string_view inStageId)
{
    MissionManager::It().StageId = inStageId;
    if (!Load(inStageId))
        return false;
    Scenes::Load(ResourceName::SCENE_GAMEMAIN);
    return true;
}

void InGameStarter::Restart()
{
    InGameManagerHandler::Clear(true);
    Scenes::Load(ResourceName::SCENE_GAMEMAIN);
}
