/*
 * Holds the state of a grid of 9 columns and 6 rows and draws it with two images per cell, a cover
 * and a ground. `OnCreate` makes the images, and has to run before the methods that colour them.
 * `Init` empties the state, so `SetVesko` must come after it, or his cells are wiped again. For a
 * bomb held over a cell, `GetBombTargetIndeces` finds the cells it would open, and
 * `UpdateTargetCoverTiles` lights them up.
 */
#include "puzzle/items/vesko/VeskoPuzzle.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/interface/Image.h"
#include "puzzle/items/GameEnums.h"

COMPONENT(VeskoPuzzle);

namespace {
using namespace GameEnums::EItemType;

constexpr float CELL = 66;

/// Whether a bomb reaches a cell that is so many columns and rows away.
constexpr struct {
    // Both distances come without sign, and the aimed cell is 0, 0. Away from the edges
    // `INGAME_MATCHING_2_2` reaches a cross of 5 cells and `INGAME_MATCHING_5` a square of 9.
    // `INGAME_CRABOO` reaches a whole row and column, 9 + 6 - 1 = 14. An item that isn't listed
    // reaches nothing.
    int item;
    bool (*reaches)(int inColumns, int inRows);
} BOMBS[] = {
    {INGAME_MATCHING_H_4, [](int, int inRows) { return inRows == 0; }},
    {INGAME_MATCHING_V_4, [](int inColumns, int) { return inColumns == 0; }},
    {INGAME_MATCHING_2_2, [](int inColumns, int inRows) { return inColumns + inRows <= 1; }},
    {INGAME_MATCHING_5, [](int inColumns, int inRows) { return inColumns <= 1 && inRows <= 1; }},
    {INGAME_CRABOO, [](int inColumns, int inRows) { return inColumns == 0 || inRows == 0; }},
};

/// The first one lies on the first cell.
std::vector<Ref<Image>> CopyForEachCell(Image& inFirst)
{
    std::vector<Ref<Image>> images = {inFirst};
    // Starts at 1, because the given image itself serves cell 0. Each copy begins at that image's
    // position and is moved from there: index 20 is column 2, row 2, so it shifts by (132, -132).
    // Rows count downwards while y grows upwards, hence the minus.
    for (int index = 1; index < VeskoPuzzle::MAX_BLOCK_PIECE_COUNT; ++index) {
        SceneObject& copy = inFirst.sceneObject().Copy(inFirst.sceneObject().Parent());
        const auto [x, y] = VeskoPuzzle::ConvertToIndex2(index);
        copy.rectTransform().SetAnchoredPosition(copy.rectTransform().AnchoredPosition() +
                                                 Vec2{float(x), float(-y)} * CELL);
        images.push_back(copy.GetComponent<Image>());
    }
    return images;
}
} // namespace

void VeskoPuzzle::Fields(FieldList& f)
{
    f("cover", _cover)("ground", _ground)("vesko", _find_vesko)("sheet", _veskoSheet);
    f("vesko_color", _veskoBGColor)("empty_color", _emptyBGColor);
}

void VeskoPuzzle::OnCreate()
{
    _upper_puzzle_list = CopyForEachCell(*_cover);
    _bg_puzzle_list = CopyForEachCell(*_ground);
}

void VeskoPuzzle::Init(ResultCallback inResultCallback, const PopupVesko::VeskoLevelData& inLevelData)
{
    FindObjList.clear();
    LevelData = inLevelData;
    OnResult = std::move(inResultCallback);
    CoverTiles.set();
    VeskoTiles.reset();
    ItemTiles = {};
}

// ---- Vesko

void VeskoPuzzle::SetVesko(int inIndex, const PopupVesko::VeskoLevelData& inLevelData)
{
    const auto& shape = inLevelData.veskoInfo;
    const auto [x, y] = ConvertToIndex2(inIndex);
    // Checked before anything changes, so a refused cell leaves him where he was. Without the
    // check for columns he would wrap into the next row: 3 wide, he fits at index 6 (6 + 3 = 9)
    // but not at 7.
    if (inIndex < 0 || inIndex >= MAX_BLOCK_PIECE_COUNT || x + shape.w > MAX_COL_COUNT ||
        y + shape.h > MAX_ROW_COUNT)
        return Log::Error(Text::Format("베스코를 [{0}]에 위치할 수 없습니다.", inIndex));

    VeskoPivotIndex = inIndex;
    VeskoTiles.reset();
    // The map runs row after row in his own width, the grid in its nine columns. With a width of 3
    // and his corner on cell 20, entry 4 is column 1, row 1 of him, so column 3, row 3 of the
    // grid: cell 30. A width of 0 never gets to the division, as the loop doesn't run.
    for (int i = 0; i < shape.w * shape.h; ++i)
        VeskoTiles[ConvertToIndex({x + i % shape.w, y + i / shape.w})] = shape.map.at(i) == 1;
    for (int index = 0; index < MAX_BLOCK_PIECE_COUNT; ++index)
        _bg_puzzle_list[index]->SetColor(VeskoTiles[index] ? _veskoBGColor : _emptyBGColor);

    _find_vesko->SetSprite(GetVeskoSprite(inLevelData.veskoImg));
    _find_vesko->SetNativeSize();
    // Half a cell to the left and up from the ground image: from (132, -132) to (99, -99).
    _find_vesko->sceneObject().rectTransform().SetAnchoredPosition(
        _bg_puzzle_list[inIndex]->sceneObject().rectTransform().AnchoredPosition() + Vec2{-CELL, CELL} / 2);
}

void VeskoPuzzle::SetVeskoAtRandomIndex(const PopupVesko::VeskoLevelData& inLevelData)
{
    // Adding 1 counts the possible rows: a height of 2 leaves rows 0 to 4, which are 6 - 2 + 1 =
    // 5. He must be no larger than the grid, or there is no row or column to draw.
    const int row = Random::Int(0, MAX_ROW_COUNT - inLevelData.veskoInfo.h + 1);
    const int column = Random::Int(0, MAX_COL_COUNT - inLevelData.veskoInfo.w + 1);
    SetVesko(ConvertToIndex({column, row}), inLevelData);
}

Asset<Sprite> VeskoPuzzle::GetVeskoSprite(std::string_view inName) const
{
    return Sprite::Load(_veskoSheet + "/" + std::string(inName));
}

// ---- Bombs

std::set<int> VeskoPuzzle::GetBombTargetIndeces(int inTargetIndex, int inItemId) const
{
    // Cells already open are left out, but the aimed cell may itself be open and still serve as
    // the centre. `INGAME_MATCHING_5` aimed at cell 0 of a covered grid gives 0, 1, 9 and 10.
    std::set<int> targets;
    const Cell target = ConvertToIndex2(inTargetIndex);
    for (const auto& bomb : BOMBS)
        for (int index = 0; bomb.item == inItemId && index < MAX_BLOCK_PIECE_COUNT; ++index)
            if (const Cell cell = ConvertToIndex2(index);
                CoverTiles[index] && bomb.reaches(std::abs(cell.x - target.x), std::abs(cell.y - target.y)))
                targets.insert(index);
    return targets;
}

void VeskoPuzzle::UpdateTargetCoverTiles(const std::set<int>& inTargets)
{
    constexpr Color GREY = {0.5f, 0.5f, 0.5f};
    // Goes over the whole grid, so that the lights of the previous aim go out. An empty set greys
    // every cover.
    for (int index = 0; index < MAX_BLOCK_PIECE_COUNT; ++index)
        _upper_puzzle_list[index]->SetColor(inTargets.contains(index) && CoverTiles[index] ? Color() : GREY);
}
