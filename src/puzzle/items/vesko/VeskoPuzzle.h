#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/items/vesko/PopupVesko.h"
#include <bitset>
#include <set>

class Image;

/// The grid that Vesko hides under. Cells are counted row after row, from the upper left.
class VeskoPuzzle : public MRVBehaviour {
public:
    static constexpr int MAX_ROW_COUNT = 6, MAX_COL_COUNT = 9,
                         MAX_BLOCK_PIECE_COUNT = MAX_ROW_COUNT * MAX_COL_COUNT;

    using Cells = std::bitset<MAX_BLOCK_PIECE_COUNT>;
    /// Whether he was found, and the ids of the rewards that were.
    using ResultCallback = Callback<bool, const std::vector<std::string>&>;
    struct Cell {
        int x = 0, y = 0;
    };

    /// All is covered, and nothing lies under it.
    void Init(ResultCallback inResultCallback, const PopupVesko::VeskoLevelData& inLevelData);
    /// With his upper left corner on that cell, if he fits there.
    void SetVesko(int inIndex, const PopupVesko::VeskoLevelData& inLevelData);
    void SetVeskoAtRandomIndex(const PopupVesko::VeskoLevelData& inLevelData);
    /// None when there is none.
    Asset<Sprite> GetVeskoSprite(std::string_view inName) const;

    /// The covered cells that a bomb would open from a cell.
    std::set<int> GetBombTargetIndeces(int inTargetIndex, int inItemId) const;
    /// These covers are light, all others grey.
    void UpdateTargetCoverTiles(const std::set<int>& inTargets);

    static int ConvertToIndex(Cell inCell) { return inCell.x + inCell.y * MAX_COL_COUNT; }
    static Cell ConvertToIndex2(int inIndex) { return {inIndex % MAX_COL_COUNT, inIndex / MAX_COL_COUNT}; }

    // ---- How the game stands

    Cells CoverTiles, VeskoTiles;
    std::array<int, MAX_BLOCK_PIECE_COUNT> ItemTiles = {};
    std::vector<int> FindObjList;
    int VeskoPivotIndex = 0;
    PopupVesko::VeskoLevelData LevelData;
    /// Ends the game.
    ResultCallback OnResult;

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    /// Each is copied for every cell.
    Ref<Image> _cover, _ground;
    std::vector<Ref<Image>> _upper_puzzle_list, _bg_puzzle_list;
    std::string _veskoSheet;
    Ref<Image> _find_vesko;
    Color _veskoBGColor, _emptyBGColor;
};
