/*
 * Turns a stage's id into a level ready to play and opens the game scene with it. Load finds the
 * level, checks its size, adapts it and leaves it in `StageDataManager`; Start adds the change of
 * scene. Restart reads nothing again and relies on the level that an earlier Load left there.
 */
#include "puzzle/session/InGameStarter.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/SceneParam.h"
#include "app/services/AnalyticsManager.h"
#include "base/Log.h"
#include "engine/files/Package.h"
#include "foundation/helpers/StringHelper.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileImporter.h"
#include "puzzle/objects/LevelCheck.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "server/data/rows/Stage.h"

// Until somebody has logged in there are no tables, and the package's own levels are played.
static ServerStatics::Stage FindStage(std::string_view inStageId)
{
    if (const auto* stage = ServerStatics::Stage::GetById(inStageId))
        return *stage;
    ServerStatics::Stage stage;
    const std::string number = std::to_string(ResourceName::GetReverseStageID(inStageId));
    // A missing level file becomes an empty text, which Load answers with false.
    stage.data = Package::Read("levels/" + number, ".txt").value_or("");
    return stage;
}

bool InGameStarter::Load(std::string_view inStageId)
{
    const ServerStatics::Stage stage = FindStage(inStageId);
    auto level = stage.data.empty() ? std::nullopt : StageFileImporter::ImportWithCompressedData(stage.data);
    if (!level)
        return false;
    if (BoardSize::ROW_COUNT != ROW_COUNT || BoardSize::COL_COUNT != COLUMN_COUNT) {
        Log::Error(Text::Format("{0} can't be played: its board is {1} by {2}, not {3} by {4}", inStageId,
                                BoardSize::COL_COUNT, BoardSize::ROW_COUNT, COLUMN_COUNT, ROW_COUNT));
        // The refused level's size must not stay behind, so the size that the puzzle is built for
        // is put back. The message above needs the old values and therefore comes first.
        BoardSize::Set(ROW_COUNT, COLUMN_COUNT);
        return false;
    }
    // A count in the table wins over the level's own: 25 there and 30 in the level give 25, while
    // 0 there leaves 30.
    if (stage.turn > 0 && !GameConfig::INGAME_MAP_EDITOR && !GameConfig::GAME_MAIN_TESTER)
        level->TurnCount = stage.turn;
    // Also called with an empty list, so that the items barred by the stage before don't stay
    // barred.
    InGameItemManager::It().SetNotAllowedItems(
        StringHelper::StringToList(stage.not_allowed_item, ',').value_or(std::vector<int>()));
    // Has to happen before the next line, which moves the level away.
    LevelCheck::Mend(*level);
    StageDataManager::It().StageData = std::move(*level);
    SceneParamManager::Instance().SetStageStartParam();
    return true;
}

bool InGameStarter::Start(std::string_view inStageId)
{
    // Stays set even if Load fails. InGameLoader takes an empty id for a scene that was opened by
    // itself.
    MissionManager::It().StageId = inStageId;
    if (!Load(inStageId))
        return false;
    AnalyticsManager::Level_N_Start(MissionManager::It().TrimmedStageId());
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_GAMEMAIN, ELoadingType::DAILY_PICTURE);
    return true;
}

void InGameStarter::Restart()
{
    AnalyticsManager::Level_N_Retry(MissionManager::It().TrimmedStageId());
    SceneParamManager::Instance().SetStageStartParam();
    // The clearing is handed over and not done here, so the old stage keeps its managers until the
    // loading calls for it.
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_GAMEMAIN, ELoadingType::DAILY_PICTURE, {},
                                         Callback<>::Free([] { InGameManagerHandler::Clear(true); }));
}
