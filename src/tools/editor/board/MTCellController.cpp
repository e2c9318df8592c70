/*
 * Builds one view per cell for each layer of the editor's board, fills the views from the level
 * record and sets how strongly each layer is seen. Views lie in vectors whose places are the cell
 * indices, so they must be created before anything is drawn and cleared before they are created
 * again. UpdateBoard first gives each cell its plain look, then DrawChannels lays the joined
 * shapes of sea, waterways and gullies over it. Tiles of the edge rows are kept apart, in a map by
 * their own keys.
 */
#include "tools/editor/board/MTCellController.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/GravityManager.h"
#include "tools/editor/EMTMenuType.h"
#include "tools/editor/Editor.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(MTCellController);

using namespace EBoardTileTypeUtil;

namespace {
SceneObject& Place(std::string_view inTemplate, const Ref<SceneObject>& inContainer, Vec2 inPosition)
{
    SceneObject& view = *Template::Instantiate(inTemplate, inContainer);
    view.transform().SetLocalPosition(inPosition);
    return view;
}

// The vector must come in empty: a view's place in it serves as its cell index in all later
// lookups.
template <class T>
void CreateLayer(std::string_view inTemplate, const Ref<SceneObject>& inContainer,
                 std::vector<Ref<T>>& outCells)
{
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index) {
        SceneObject& view = Place(inTemplate, inContainer, Coordinate::ToBlockPosition(index));
        view.SetName(std::to_string(index));
        outCells.push_back(view.GetComponent<T>());
    }
}
} // namespace

// A corner cell adds two positions, one for each of its open sides. Within a side they follow the
// order of the cells.
std::vector<int> GetOutsideIndice()
{
    std::vector<int> indice;
    for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
        for (int index = 0; index < StageData::BLOCK_TOTAL; ++index)
            if (const int beyond = IndexUtil::GetIndexByDirectionIncludingPlant(index, side); !IsCell(beyond))
                indice.push_back(beyond);
    return indice;
}

void MTCellController::Fields(FieldList& f)
{
    f("Boards", BoardCellContainer)("Blocks", BlockCellContainer)("Obstacles", ObstacleCellContainer);
    f("Gravities", GravityCellContainer)("Triggers", TriggerCellContainer)("Plants", PlantCellContainer);
    f("HiddenObjects", HiddenObjCellContainer)("Flashes", _selectedCellContainer);
    f("TileDecos", _tileDecoCellContainer)("Slots", _slotContainer);
}

// ---- The views

// The places that take clicks outlast all levels. Cells show their number, which many fields ask for.
void MTCellController::OnCreate()
{
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index)
        Place("Prefabs/MapTool/Cells/Slot", _slotContainer, Coordinate::ToBlockPosition(index))
            .GetComponentBelow<MRVBitmapFont>()
            ->SetText(std::to_string(index));
    // These indices lie outside the range of cells, hence the conversion that also knows the
    // positions around the board.
    for (const int index : GetOutsideIndice())
        Place("Prefabs/MapTool/Cells/OutsideSlot", _slotContainer,
              Coordinate::ToBlockPositionIncludingPlant(index));
}

void MTCellController::CreateCells()
{
    CreateBoardCells();
    CreateBlockCells();
    CreateObstacleCells();
    CreateGravityCells();
    CreateTriggerCells();
    CreateTileDecoCells();
    CreateSelectedCells();
}

void MTCellController::CreateBoardCells()
{
    CreateLayer("Prefabs/MapTool/Cells/Board", BoardCellContainer, _boardCells);
}

void MTCellController::CreateBlockCells()
{
    CreateLayer(BlockCellTemplate, BlockCellContainer, _blockCells);
}

void MTCellController::CreateObstacleCells()
{
    CreateLayer("Prefabs/MapTool/Cells/Obstacle", ObstacleCellContainer, _obstacleCells);
}

void MTCellController::CreateGravityCells()
{
    GravityManager::It().Init();
    CreateLayer("Prefabs/MapTool/Cells/Gravity", GravityCellContainer, _gravityCells);
}

void MTCellController::CreateTriggerCells()
{
    CreateLayer("Prefabs/MapTool/Cells/Trigger", TriggerCellContainer, _triggerCells);
}

void MTCellController::CreateSelectedCells()
{
    CreateLayer("Prefabs/MapTool/Cells/Flash", _selectedCellContainer, _selectedCells);
}

// A row above the board, and two below it.
void MTCellController::CreateTileDecoCells()
{
    constexpr int DELTA = IndexUtil::PLANT_INDEX_DELTA;
    const int rows = StageData::ROW_COUNT, columns = StageData::COL_COUNT;
    // Each pair holds the key of a row's first tile and the row where it stands, counted from the
    // board's top row as 0. On a board of 9 by 9, the keys would be DELTA to DELTA + 8 at row -1,
    // 3 * DELTA + 72 to 80 at row 9, and 3 * DELTA + 81 to 89 at row 10.
    const std::pair<int, int> firstKeyOfRow[] = {
        {DELTA, -1}, {3 * DELTA + columns * (rows - 1), rows}, {3 * DELTA + columns * rows, rows + 1}};
    for (const auto& [first, row] : firstKeyOfRow)
        for (int column = 0; column < columns; ++column)
            _tileDecoCells[first + column] =
                Place("Prefabs/MapTool/Cells/EdgeTile", _tileDecoCellContainer,
                      Coordinate::ToBlockPosition(column) - Vec2(0, float(row * GameConfig::BLOCK_HEIGHT)))
                    .GetComponent<MTEdgeTileCell>();
}

void MTCellController::Clear()
{
    // Board cells hold tiles borrowed from pools. They give these up first, while the cell objects
    // still exist; only then may the objects be destroyed.
    for (const auto& cell : _boardCells)
        cell->Clear();
    ClearGameObjectList(_boardCells);
    ClearGameObjectList(_blockCells);
    ClearGameObjectList(_obstacleCells);
    ClearGameObjectList(_gravityCells);
    ClearGameObjectList(_selectedCells);
    ClearGameObjectList(_triggerCells);
    // The map is emptied before the loop runs, so the member never holds a destroyed tile. The
    // slots are left alone, since OnCreate makes them only once.
    for (const auto& [index, cell] : std::exchange(_tileDecoCells, {}))
        cell->sceneObject().DestroyNow();
}

// ---- What they show

void MTCellController::UpdateBoard()
{
    const StageData& level = Editor::Level();
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index) {
        GetBoardCellAt(index).SetBoardTile(index, level.GetBoardDataAt(index));
        MTBlockCell& block = GetBlockCellAt(index);
        // A spawner wins over any block recorded for the same cell.
        level.HasBlockPlantData(index) ? block.DrawBlockPlantCell() : block.Draw(level.GetBlockDataAt(index));
        GetGravityCellAt(index).SetGravity(index, level.GetGravityDataAt(index));
    }
    // Only recorded signs are drawn; a cell without an entry keeps what it shows.
    for (const auto& [index, type] : *level.TriggerData->TriggerTypes)
        if (IsCell(index))
            GetTriggerCellAt(index).SetType(index, type);
    // This has to follow the loop above, as SetBoardTile puts away any joined shape.
    DrawChannels();
}

void MTCellController::DrawChannels()
{
    const StageData& level = Editor::Level();
    std::vector<int> sea;
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index) {
        const int type = level.GetBoardDataAt(index);
        // Going back to the plain tile first removes the old shape from cells that no longer
        // belong to a way. Done after the shapes, it would wipe them.
        if (WayShapePainter::GetBaseType(type) >= 0)
            GetBoardCellAt(index).SetBoardTile(index, type);
        if (IsSealSea(type))
            sea.push_back(index);
    }
    // Each shape is worked out from the whole list, so the list must be complete before the first
    // cell is drawn.
    for (const int index : sea) {
        const auto shape = WayShapePainter::DrawStaticWay(index, sea, SEAL_SEA_START);
        GetBoardCellAt(index).ShowSea({shape.type, shape.rotation});
    }
    for (const WaterwayData& way : *level.WaterwayDataList)
        DrawWaterway(way.Way, way.IsCircularWay);
    for (const GullyData& gully : *level.GullyDataList)
        DrawGully(gully.Indice, gully.StartWithWater);
}

// A way that is only half typed has no shape yet.
void MTCellController::DrawWaterway(const std::vector<int>& inWay, bool isCircular)
{
    // Looks for the first two successive cells that do not adjoin. The way 3, 4, 6 fails at 4 and
    // 6, so none of it is drawn and its cells keep their plain tiles.
    if (std::ranges::adjacent_find(inWay, std::not_fn(IndexUtil::IsOnCross4Index)) != inWay.end())
        return;
    // The place in the way is passed on, not just the cell, because the flow follows the order of
    // the list. The type test also keeps out cells without a pooled tile, which ShowWaterway
    // needs.
    for (int place = 0; place < std::ssize(inWay); ++place)
        if (const int type = Editor::Level().GetBoardDataAt(inWay[place]); IsWaterway(type))
            GetBoardCellAt(inWay[place])
                .ShowWaterway(inWay[place], WayShapePainter::DrawFlowingWay(place, inWay, type, isCircular));
}

void MTCellController::DrawGully(const std::vector<int>& inIndice, bool hasWater)
{
    // Unlike a waterway, the list is not tested for gaps. Cells whose recorded type is no gully
    // are passed over.
    for (const int index : inIndice)
        if (const int type = Editor::Level().GetBoardDataAt(index); IsGully(type))
            GetBoardCellAt(index).ShowGully(index, WayShapePainter::DrawStaticWay(index, inIndice, type),
                                            hasWater);
}

void MTCellController::ResetBoard(int inKind)
{
    StageData& level = Editor::Level();
    // View and record are changed together so that they agree afterwards. A kind without a case
    // here changes nothing.
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index)
        switch (inKind) {
        case EMTMenuType::BOARD:
            GetBoardCellAt(index).SetBoardTile(index, NORMAL);
            level.SetBoardDataAt(index, NORMAL);
            break;
        case EMTMenuType::BLOCK:
            GetBlockCellAt(index).Draw(EBlockType::RANDOM);
            level.SetBlockDataAt(index, EBlockType::RANDOM);
            break;
        case EMTMenuType::GRAVITY:
            GetGravityCellAt(index).SetGravity(index, EDirection::BOTTOM);
            level.SetGravityDataAt(index, EDirection::BOTTOM);
            break;
        case EMTMenuType::TRIGGER:
            GetTriggerCellAt(index).SetType(index, ETriggerType::EMPTY);
            level.TriggerData.Edit().SetTriggerType(index, ETriggerType::EMPTY);
        }
}

void MTCellController::SetTileDecoAt(int inIndex, int inType)
{
    // Keys are those given out by CreateTileDecoCells; any other is ignored.
    if (const auto found = _tileDecoCells.find(inIndex); found != _tileDecoCells.end())
        found->second->SetDeco(inType);
}

void MTCellController::ShowSelectedCells(const std::vector<int>& inIndice)
{
    for (const int index : inIndice)
        if (IsCell(index))
            _selectedCells.at(index)->Display();
}

// ---- How strongly

void MTCellController::SetLayerVisible(int inMode)
{
    // Layers other than the present one pass -1 as their kind, so the exception that AlphaAt makes
    // for the board applies only while the board itself is being edited.
    const auto show = [=](const auto& inCells, int inKind) {
        SetLayerVisibleAt(inCells, inKind == inMode, inKind == inMode ? inKind : -1);
    };
    show(_boardCells, EMTMenuType::BOARD);
    show(_blockCells, EMTMenuType::BLOCK);
    show(_gravityCells, EMTMenuType::GRAVITY);
    show(_triggerCells, EMTMenuType::TRIGGER);
    PlantCellContainer->SetActive(inMode == EMTMenuType::BLOCK);
}

void MTCellController::DimAbove(int inIndex)
{
    // With these arguments the result is 0.2, or 0 where the cell has neither ground nor spawner.
    const float alpha = AlphaAt(inIndex, false, -1);
    GetBlockCellAt(inIndex).SetAlpha(alpha);
    GetGravityCellAt(inIndex).SetAlpha(alpha);
    GetTriggerCellAt(inIndex).SetAlpha(alpha);
}

float MTCellController::AlphaAt(int inIndex, bool isVisible, int inKind)
{
    const StageData& level = Editor::Level();
    // In block mode, a cell without ground gets 0 in every layer set here, unless it has a
    // spawner: then its block is at 1 and the others at 0.2. In board mode the empty cell's board
    // view stays at 1.
    if (inKind != EMTMenuType::BOARD && level.GetBoardDataAt(inIndex) == NOT_EXIST &&
        !level.HasBlockPlantData(inIndex))
        return 0;
    return isVisible ? 1 : 0.2f;
}
