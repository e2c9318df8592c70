/*
 * Carries edits of obstacles, walls, signs and warps into the cell views and, for walls and signs,
 * into the level record; the update methods go the other way, from record to views. An edit names
 * a cell and its clicked side, and the position beyond that side, which may lie off the board, is
 * the other half of a wall or warp. Warps are passed on to the warp controller.
 */
#include "tools/editor/board/MTBoardObjectHandlers.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"

// ---- Obstacles

void MTBoardObstacleHandler::SetObstacleAt(int inIndex, int inType, int inTouchedArea)
{
    if (EObstacleTypeUtil::IsStickType(inType))
        SetStickAt(inIndex, inType, inTouchedArea);
    else
        _cells[inIndex]->Draw(inType);
}

void MTBoardObstacleHandler::SetStickAt(int inIndex, int inType, int inTouchedArea)
{
    ObstacleData& obstacles = Editor::Level().ObstacleData.Edit();
    const int other = IndexUtil::GetIndexByDirectionIncludingPlant(inIndex, inTouchedArea);
    // A wall belongs to a pair of positions but is drawn by one cell of the two, here the clicked
    // one. Removal may start from either side, so it hides the wall in both.
    if (obstacles.HasStickDataAt(inIndex, other)) {
        ShowStick(inIndex, other, false);
        ShowStick(other, inIndex, false);
        obstacles.RemoveStickData(inIndex, other);
    } else {
        _cells[inIndex]->SetStickAt(inTouchedArea);
        obstacles.AddStickData(inIndex, other, inType);
    }
}

void MTBoardObstacleHandler::UpdateObstacle()
{
    const ObstacleData& obstacles = *Editor::Level().ObstacleData;
    // If the left position is off the board, the right cell draws the wall.
    for (const NormalStickData& stick : obstacles.StickDatas)
        IsCell(stick.LhsIndex) ? ShowStick(stick.LhsIndex, stick.RhsIndex, true)
                               : ShowStick(stick.RhsIndex, stick.LhsIndex, true);
    for (const auto& [index, type] : *obstacles.LightObstacles)
        if (IsCell(index))
            _cells[index]->Draw(type);
}

void MTBoardObstacleHandler::ShowStick(int a, int b, bool isVisible)
{
    if (IsCell(a))
        _cells[a]->SetStickBetween(a, b, isVisible);
}

// ---- Triggers

void MTBoardTriggerHandler::SetTriggerAt(int inIndex, int inType, int inTouchedArea)
{
    const bool removes = inType == ETriggerType::EMPTY;
    // EMPTY goes to the warp controller only if a warp is on the clicked side; otherwise it clears
    // the cell's sign below.
    if (ETriggerTypeUtil::IsWarpTrigger(inType) ||
        (removes && _warpController.HasWarp(inIndex, inTouchedArea)))
        return _warpController.SetWarpAt(inIndex, inType, inTouchedArea);
    if (!removes && Editor::Level().GetBoardDataAt(inIndex) == 0)
        return MTLogManager::It().LogError(Text::Format("{0}-index does NOT have the board data", inIndex));
    // The cast turns a negative index into a huge one, so this test covers both ends.
    if (size_t(inIndex) >= _cells.size())
        return MTLogManager::It().LogError("TriggerCell is NULL");
    _cells[inIndex]->SetType(inIndex, inType);
    Editor::Level().TriggerData.Edit().SetTriggerType(inIndex, inType);
}

void MTBoardTriggerHandler::ModifyAt(int inIndex, int inDirection)
{
    const int other = IndexUtil::GetIndexByDirectionIncludingPlant(inIndex, inDirection);
    if (_warpController.CheckWarpAlreadyHad(inIndex, other))
        _warpController.Modify(inIndex, other);
}

void MTBoardTriggerHandler::UpdateTrigger()
{
    // A warp's id is its place in the record's list, counted from 0.
    for (int id = 0; const WarpData& warp : Editor::Level().FacilityData->WarpDatas())
        _warpController.SetWarpAt(id++, warp);
}

void MTBoardTriggerHandler::Clear()
{
    _cells.clear();
    _warpController.Clear();
}
