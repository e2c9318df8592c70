#pragma once
#include "tools/editor/board/MTCells.h"
#include <map>

/// The editor's board: for each layer a view of every cell. The layer of the present mode is seen in full,
/// the others dimly. Modes and kinds are of `EMTMenuType`.
class MTCellController : public MRVBehaviour {
public:
    template <class T> using Views = std::vector<Ref<T>>;

    void Init() { CreateCells(); }
    void CreateCells();
    void CreateBoardCells();
    void CreateBlockCells();
    void CreateObstacleCells();
    void CreateGravityCells();
    void CreateTriggerCells();
    void CreateTileDecoCells();
    void CreateSelectedCells();
    void Clear();
    template <class T> static void ClearGameObjectList(Views<T>& ioCells)
    {
        for (const auto& cell : std::exchange(ioCells, {}))
            cell->sceneObject().DestroyNow();
    }

    /// From the level record.
    void UpdateBoard();
    /// Joins the cells of waterways, gullies and the sea to their shapes.
    void DrawChannels();
    void DrawWaterway(const std::vector<int>& inWay, bool isCircular);
    void DrawGully(const std::vector<int>& inIndice, bool hasWater);
    /// One layer becomes that of a new level, in the record too.
    void ResetBoard(int inKind);

    void SetLayerVisible(int inMode);
    /// Where there is no ground, only the board's own layer and spawners are seen.
    template <class T> static void SetLayerVisibleAt(const Views<T>& inCells, bool isVisible, int inKind)
    {
        for (int index = 0; index < std::ssize(inCells); ++index)
            inCells[index]->SetAlpha(AlphaAt(index, isVisible, inKind));
    }
    template <class T> static void SetLayerAlpha(const Views<T>& inCells, float inAlpha)
    {
        for (const auto& cell : inCells)
            cell->SetAlpha(inAlpha);
    }
    /// All layers of a cell but its ground.
    void DimAbove(int inIndex);

    void SetTileDecoAt(int inIndex, int inType);
    /// They light up. What is no cell is passed over.
    void ShowSelectedCells(const std::vector<int>& inIndice);

    MTBoardCell& GetBoardCellAt(int inIndex) const { return *_boardCells.at(inIndex); }
    MTBlockCell& GetBlockCellAt(int inIndex) const { return *_blockCells.at(inIndex); }
    MTGravityCell& GetGravityCellAt(int inIndex) const { return *_gravityCells.at(inIndex); }
    MTTriggerCell& GetTriggerCellAt(int inIndex) const { return *_triggerCells.at(inIndex); }
    const Views<MTBoardCell>& BoardCellList() const { return _boardCells; }
    const Views<MTBlockCell>& BlockCellList() const { return _blockCells; }
    const Views<MTObstacleCell>& ObstacleCellList() const { return _obstacleCells; }
    const Views<MTTriggerCell>& TriggerCellList() const { return _triggerCells; }

    /// The parents of the views.
    Ref<SceneObject> BoardCellContainer, BlockCellContainer, ObstacleCellContainer, GravityCellContainer,
        TriggerCellContainer, PlantCellContainer, HiddenObjCellContainer;
    static constexpr const char* BlockCellTemplate = "Prefabs/MapTool/Cells/Block";

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    static float AlphaAt(int inIndex, bool isVisible, int inKind);

    Ref<SceneObject> _selectedCellContainer, _tileDecoCellContainer, _slotContainer;
    Views<MTBoardCell> _boardCells;
    Views<MTBlockCell> _blockCells;
    Views<MTObstacleCell> _obstacleCells;
    Views<MTGravityCell> _gravityCells;
    Views<MTTriggerCell> _triggerCells;
    Views<MTSelectedCell> _selectedCells;
    /// By their position outside the board.
    std::map<int, Ref<MTEdgeTileCell>> _tileDecoCells;
};

/// The positions around the board: top, right, bottom, left.
std::vector<int> GetOutsideIndice();
