#pragma once
#include "engine/Geometry.h"

class FileBrowserHandler;
class MTBoardHandler;
class MTCellController;
class MTMenuTab;
class MTMissionTypeSettingLayer;
class MTObjectSettingLayer;
class MTPopupLayer;
class MapToolHandler;
class StageData;

/// How the pieces of the level editor find each other: by the names of their objects, active or not.
namespace Editor {
/// Red and green as the game has them.
constexpr Color WHITE, RED{1, 0.45f, 0.45f}, GREEN{0.45f, 0.85f, 0.35f}, YELLOW{1, 0.88f, 0.35f};

/// The level under edit; during a play test the copy that is played.
StageData& Level();

MapToolHandler& Root();
MTMenuTab& Menu();
MTBoardHandler& Board();
MTCellController& Cells();
MTObjectSettingLayer& Panels();
MTMissionTypeSettingLayer& Goals();
MTPopupLayer& Questions();
FileBrowserHandler& Picker();

/// A question or the picker is open: the board and the keys wait.
bool IsAsking();
} // namespace Editor
