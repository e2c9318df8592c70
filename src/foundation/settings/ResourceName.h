#pragma once
#include "base/Common.h"

/// The names of the scenes, and the ids of the stages.
namespace ResourceName {
constexpr const char *SCENE_TITLE = "Title", *SCENE_LOADING = "LoadingScene", *SCENE_WORLDMAP = "WorldMap",
                     *SCENE_INTRO = "Intro", *SCENE_GAMEMAIN = "GameMain", *SCENE_MAPTOOL = "MapTool",
                     *SCENE_INGAME_TESTER = "InGameTester";

constexpr const char* STAGE_PREFIX = "STAGE_";
/// 12: "STAGE_12"
std::string GetStageID(int inNumber);
/// "STAGE_12": 12. 0 for what is no stage.
int GetReverseStageID(std::string_view inStageId);
} // namespace ResourceName
