#include "tools/editor/Editor.h"
#include "foundation/lifetimes/SceneObjectManager.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/FileBrowserHandler.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/MTPopupLayer.h"
#include "tools/editor/MapToolHandler.h"
#include "tools/editor/board/MTBoardHandler.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"

template <class T> static T& Find(const std::string& inName)
{
    return *GameObjectManager::it().GetObject(inName)->GetComponent<T>();
}

StageData& Editor::Level()
{
    return StageDataManager::It().StageData;
}

MapToolHandler& Editor::Root()
{
    return Find<MapToolHandler>("MapTool");
}

MTMenuTab& Editor::Menu()
{
    return Find<MTMenuTab>("MenuTab");
}

MTBoardHandler& Editor::Board()
{
    return Find<MTBoardHandler>("MaptoolBoard");
}

MTCellController& Editor::Cells()
{
    return Board().CellController();
}

MTObjectSettingLayer& Editor::Panels()
{
    return Find<MTObjectSettingLayer>("ObjectSettingLayer");
}

MTMissionTypeSettingLayer& Editor::Goals()
{
    return *Panels().MissionTypeSettingLayer;
}

MTPopupLayer& Editor::Questions()
{
    return Find<MTPopupLayer>("PopupLayer");
}

FileBrowserHandler& Editor::Picker()
{
    return Find<FileBrowserHandler>("MapTool/FileBrowser");
}

bool Editor::IsAsking()
{
    return Questions().IsOpen() || Picker().IsShowing();
}
