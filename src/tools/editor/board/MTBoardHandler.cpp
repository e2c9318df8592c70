#include "tools/editor/board/MTBoardHandler.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/MTPalettes.h"
#include "tools/editor/MTPopupLayer.h"
#include "tools/editor/MTTabKeyManager.h"
#include "tools/editor/board/MTCellController.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"

COMPONENT(MTBoardHandler);

using namespace EMTMenuType;
using Editor::Level;

namespace {
constexpr int NOTHING = -1;

template <class T = MTPalette> const T& Palette()
{
    return *Editor::Menu().GetActiveLayer()->GetComponent<T>();
}

bool Exists(int inIndex)
{
    return Level().GetBoardDataAt(inIndex) != EBoardTileType::NOT_EXIST;
}

std::vector<int> NeighboursOf(int inIndex)
{
    std::vector<int> neighbours;
    IndexUtil::GetCross4Indice(inIndex, neighbours);
    return neighbours;
}
} // namespace

MTCellController& MTBoardHandler::CellController() const
{
    return *GetComponent<MTCellController>();
}

const std::vector<Ref<MTBoardCell>>& MTBoardHandler::BoardCells() const
{
    return CellController().BoardCellList();
}

MTMenuTab& MTBoardHandler::MenuTab()
{
    return Editor::Menu();
}

// ---- A level comes and goes

void MTBoardHandler::Init()
{
    MTCellController& cells = CellController();
    cells.Init();
    InGameObjectPoolManager::It().InitBoardTiles();
    _blockPlantController.emplace(MTCellController::BlockCellTemplate, cells.PlantCellContainer);
    _blockPlantController->CreateBlockPlants();
    _hiddenObjController.Init(cells.HiddenObjCellContainer);
    _obstacleHandler.emplace(cells.ObstacleCellList());
    _triggerHandler.emplace(cells.TriggerCellList());
    cells.SetLayerVisible(SETTING);
    Editor::Panels().ActivateLayer(EMTObjectSettingType::MISSION_TYPE_SETTING);
}

void MTBoardHandler::Clear()
{
    // A panel that is hidden may still look at the board.
    Editor::Panels().ClearData();
    _touchController.Clear();
    ClearKeyInput();
    _blockPlantController->Clear();
    _hiddenObjController.Clear();
    _blockPlantController.reset();
    _obstacleHandler.reset();
    _triggerHandler.reset();
    CellController().Clear();
}

void MTBoardHandler::UpdateBoard()
{
    MTCellController& cells = CellController();
    cells.UpdateBoard();
    // The tab that was open stays so. Beside the settings, which edit no layer, the blocks are shown.
    const int mode = MenuTab().SelectedType;
    cells.SetLayerVisible(mode == HIDDEN_OBJ ? BOARD : mode);
    if (mode == SETTING)
        cells.SetLayerVisibleAt(cells.BlockCellList(), true, BLOCK);
    _blockPlantController->UpdateBlockPlant();
    _hiddenObjController.UpdateHiddenObject();
    _obstacleHandler->UpdateObstacle();
    _triggerHandler->UpdateTrigger();
}

void MTBoardHandler::ResetBoard(int inKind)
{
    CellController().ResetBoard(inKind);
}

// ---- Clicks

void MTBoardHandler::OnUpdate()
{
    if (!_triggerHandler || Editor::IsAsking())
        return;
    MTTabKeyManager::It().Detect();
    _inputKeyController.Detect();
    const auto [index, isLeft] = _touchController.Detect();
    if (index < 0)
        return;
    if (Input::IsHeld(EKey::LEFT_CONTROL))
        return MTTabKeyManager::It().SetTextOnCurrentFocusingField(index, isLeft,
                                                                   Input::IsHeld(EKey::LEFT_SHIFT));
    // What is being typed belongs to the panel as it is now.
    MTField::EndEditing();
    if (Editor::IsAsking())
        return;
    if (!IsCell(index))
        SetOutside(index);
    else if (_touchController.IsDoubleClick())
        ModifyObject(index, isLeft);
    else
        SetObject(index, isLeft);
}

void MTBoardHandler::SetObject(int inIndex, bool isLeft)
{
    const auto chosenOr = [=](int inOfRight) { return isLeft ? Palette().SelectedType : inOfRight; };
    switch (MenuTab().SelectedType) {
    case BOARD:
        return SetBoardTileAt(inIndex, chosenOr(EBoardTileType::NORMAL),
                              Palette<MTBoardLayer>().SelectedFloatingType);
    case BLOCK:
        return SetBlockAt(inIndex, chosenOr(EBlockType::RANDOM));
    case OBSTACLE:
        return SetObstacleAt(inIndex, chosenOr(NOTHING));
    case GRAVITY:
        return SetGravityAt(inIndex, Palette().SelectedType);
    case TRIGGER:
        return SetTriggerAt(inIndex, chosenOr(NOTHING));
    case HIDDEN_OBJ:
        const auto& hidden = Palette<MTHiddenBoardObjectLayer>();
        return SetHiddenObjAt(inIndex, chosenOr(NOTHING), hidden.Width(), hidden.Height());
    }
}

void MTBoardHandler::ModifyObject(int inIndex, bool isLeft)
{
    switch (MenuTab().SelectedType) {
    case BOARD:
        return ModifyBoardTileObject(inIndex, BoardCells()[inIndex]->Type());
    case BLOCK:
        if (!Exists(inIndex) && Palette().SelectedType == EBlockType::RANDOM)
            return ModifyBlockPlantAt(inIndex);
        return ModifyBlockObjectAt(inIndex, Palette().SelectedType, NOTHING);
    case GRAVITY:
        return SetGravityAt(inIndex, Palette().SelectedType);
    case TRIGGER:
        return isLeft ? ModifyTriggerAt(inIndex) : SetTriggerAt(inIndex, NOTHING);
    }
}

void MTBoardHandler::SetOutside(int inIndex)
{
    if (MenuTab().SelectedType == BOARD)
        return SetTileDecoTypeAt(inIndex);
    if (MenuTab().SelectedType != BLOCK)
        return;
    const int type = Palette().SelectedType;
    if (type != NOTHING && Level().HasBlockPlantData(inIndex))
        return ModifyBlockPlantAt(inIndex);
    _blockPlantController->SetBlockPlant(inIndex, type);
    if (type == NOTHING)
        Editor::Panels().ActivateLayer(EMTObjectSettingType::DEFAULT);
}

int MTBoardHandler::DetectKeyboardInput() const
{
    const EKey key = _inputKeyController.InputKey();
    return key == EKey::NONE ? 1 : 1 + int(key) - int(EKey::DIGIT_1);
}

// ---- Ground

void MTBoardHandler::SetBoardTileAt(int inIndex, int inType, int inFloatingType)
{
    if (inFloatingType >= 0)
        return SetFloatingTypeAt(inIndex, inFloatingType);
    // Ground without levels: the digit keys have no effect on it.
    constexpr KindSet SINGLES = {EBoardTileType::NOT_EXIST, EBoardTileType::NORMAL,
                                 EBoardTileType::SEAL_SEA_START, EBoardTileType::SEAL_SHORELINE};
    const int tile = SINGLES(inType) ? inType : inType + DetectKeyboardInput() - 1;
    if (BoardCells()[inIndex]->isSameType(tile))
        return Editor::Panels().ModifyBoardTileInfo(inIndex, tile);
    SetGround(inIndex, tile);
    if (inType == EBoardTileType::SEAL_SEA_START)
        SetSealShorelineAround(inIndex);
    if (inType == EBoardTileType::NOT_EXIST) {
        Level().SetGravityDataAt(inIndex, EDirection::BOTTOM);
        CellController().GetGravityCellAt(inIndex).SetGravity(inIndex, EDirection::BOTTOM);
        RemoveFloatingTypeAt(inIndex);
    }
    CellController().DimAbove(inIndex);
    CellController().DrawChannels();
}

void MTBoardHandler::SetGround(int inIndex, int inType)
{
    BoardCells()[inIndex]->SetBoardTile(inIndex, inType);
    Level().SetBoardDataAt(inIndex, inType);
    BoardTileManager::It().SetTypeAt(inIndex, inType);
}

void MTBoardHandler::SetSealShorelineAround(int inIndex)
{
    for (const int index : NeighboursOf(inIndex))
        if (!BoardCells()[index]->BoardTile() && Exists(index))
            SetGround(index, EBoardTileType::SEAL_SHORELINE);
}

void MTBoardHandler::SetFloatingTypeAt(int inIndex, int inType)
{
    const int type = Level().GetFloatingObjectDataAt(inIndex) == inType ? 0 : inType;
    BoardCells()[inIndex]->SetFloatingObject(type);
    if (WaterwayData* way = Level().GetWaterwayData(inIndex))
        way->SetFloatingObjectTypeAt(inIndex, type);
    Level().SetFloatingObjectAt(inIndex, type);
}

void MTBoardHandler::RemoveFloatingTypeAt(int inIndex)
{
    if (Level().GetFloatingObjectDataAt(inIndex) > 0)
        SetFloatingTypeAt(inIndex, 0);
}

void MTBoardHandler::SetTileDecoTypeAt(int inIndex)
{
    const int type = Palette<MTBoardLayer>().SelectedTileDecoType;
    CellController().SetTileDecoAt(inIndex, type);
    Level().SetTileDecoAt(inIndex, type);
}

void MTBoardHandler::ModifyBoardTileObject(int inIndex, int inType)
{
    if (EBoardTileTypeUtil::IsWaterway(inType))
        Editor::Panels().ActivateLayer(EMTObjectSettingType::WATERWAY, inIndex);
    else if (EBoardTileTypeUtil::IsGully(inType))
        Editor::Panels().ActivateLayer(EMTObjectSettingType::GULLY, inIndex);
}

// ---- Blocks and spawners

void MTBoardHandler::SetBlockAt(int inIndex, int inType)
{
    if (inType == EBlockType::MAP_TOOL_PICKER)
        return ModifyObject(inIndex);
    if (!Exists(inIndex))
        return SetBlockPlant(inIndex, inType);
    MTBlockCell& cell = CellController().GetBlockCellAt(inIndex);
    if (EBlockTypeUtil::IsBushBlock(cell.Type()) && Level().MissionObjectData->HasBunnyAt(inIndex))
        return OpenWarningPopupRemoveBunny(inIndex, inType);
    constexpr KindSet LAYERED = {EBlockTypeUtil::WOODS, EBlockTypeUtil::BUSHES};
    cell.Draw(inType + (LAYERED(inType) ? DetectKeyboardInput() - 1 : 0));
    Level().SetBlockDataAt(inIndex, cell.Type());
    // A spawner may be left from when the cell had no ground.
    Level().RemoveBlockPlantDataAt(inIndex);
}

void MTBoardHandler::OpenWarningPopupRemoveBunny(int inIndex, int inType)
{
    const auto onAnswer = [=, this](bool isYes) {
        if (!isYes)
            return;
        BushBunnyData& bunnies = Level().MissionObjectData.Edit().BushBunnyData.Edit();
        bunnies.SetExistenceAt(inIndex, false);
        Editor::Goals().SetGoal(EBlockType::BUSH_BUNNY, bunnies.BunnyCount);
        SetBlockAt(inIndex, inType);
    };
    Editor::Questions().OpenTwoButtonPopup(
        "There is a bunny in the bush.\nAre you sure to remove?\n(Bunny will be deleted)", {this, onAnswer});
}

void MTBoardHandler::ModifyBlockObjectAt(int inIndex, int inType, int /*inKey*/)
{
    const bool picks = inType == EBlockType::MAP_TOOL_PICKER;
    Editor::Panels().ModifyBlockInfo(inIndex,
                                     picks ? CellController().GetBlockCellAt(inIndex).Type() : inType);
}

void MTBoardHandler::SetBlockPlant(int inIndex, int inType)
{
    // A spawner is made by its panel, which a double click opens.
    if (inType != NOTHING)
        return;
    CellController().GetBlockCellAt(inIndex).Draw(NOTHING);
    Level().RemoveBlockPlantDataAt(inIndex);
    Editor::Panels().ActivateLayer(EMTObjectSettingType::DEFAULT);
}

void MTBoardHandler::ModifyBlockPlantAt(int inIndex)
{
    Editor::Panels().ModifyBlockPlant(inIndex);
}

void MTBoardHandler::UpdateBlockPlantAt(int inIndex)
{
    const bool isThere = Level().HasBlockPlantData(inIndex);
    if (!IsCell(inIndex))
        return _blockPlantController->SetPlantCellType(inIndex, isThere ? EBlockType::RANDOM : NOTHING);
    MTBlockCell& cell = CellController().GetBlockCellAt(inIndex);
    isThere ? cell.DrawBlockPlantCell() : cell.Draw(NOTHING);
}

// ---- Obstacles, gravity, triggers and hidden objects

void MTBoardHandler::SetObstacleAt(int inIndex, int inType)
{
    using namespace EObstacleTypeUtil;
    // Over a hole there is only something to take away.
    const int type = !Exists(inIndex)        ? NOTHING
                     : IsHavingLayer(inType) ? std::min(inType + DetectKeyboardInput() - 1, int(PRETZEL_LV_2))
                                             : inType;
    ObstacleData& obstacles = Level().ObstacleData.Edit();
    type == NOTHING ? obstacles.RemoveObstacle(inIndex) : obstacles.AddObstacle(inIndex, type);
    _obstacleHandler->SetObstacleAt(inIndex, type, _touchController.TouchedArea());
}

void MTBoardHandler::SetGravityAt(int inIndex, int inType)
{
    if (!Exists(inIndex))
        return;
    CellController().GetGravityCellAt(inIndex).SetGravity(inIndex, inType);
    Level().SetGravityDataAt(inIndex, inType);
    GravityManager::It().SetGravityAt(inIndex, inType);
    ModifyAdjacentGravity(inIndex, inType);
}

void MTBoardHandler::ModifyAdjacentGravity(int inIndex, int inType)
{
    const int target = IndexUtil::GetIndexByDirection(inIndex, inType);
    if (Level().GetBoardDataAt(target) < EBoardTileType::NORMAL)
        return;
    for (const int index : NeighboursOf(target))
        if (const int gravity = Level().GetGravityDataAt(index);
            index != inIndex && IndexUtil::GetIndexByDirection(index, gravity) == target)
            SetGravityAt(index, gravity + EDirection::END_POINT_DELTA);
}

void MTBoardHandler::SetTriggerAt(int inIndex, int inType)
{
    _triggerHandler->SetTriggerAt(inIndex, inType, _touchController.TouchedArea());
}

void MTBoardHandler::ModifyTriggerAt(int inIndex)
{
    _triggerHandler->ModifyAt(inIndex, _touchController.TouchedArea());
}

void MTBoardHandler::SetHiddenObjAt(int inIndex, int inType, int inWidth, int inHeight)
{
    _hiddenObjController.SetObject(inIndex, inType, inWidth, inHeight);
}
