/*
 * Edits the goals of the open level as a list of rows, with a palette of kinds to add. Cells call
 * the panel through Editor::Goals(), the panel passes the change to the table, and the table
 * alters both its row and the level's MissionData. Auto counting alters the row alone until the
 * row is next written. Changes from elsewhere come by SetGoal, which writes the record first and
 * then rebuilds the row from it. A key's range tells its kind: blocks lie below TILES, board tiles
 * from TILES, hidden objects from HIDDEN.
 */
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"
#include "engine/interface/InputField.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/panels/MTSettingLayer.h"

COMPONENT(MTMissionCurrentTypeTableViewCell);
COMPONENT(MTMissionCurrentTypeTableView);
COMPONENT(MTMissionItemTableViewCell);
COMPONENT(MTMissionItemTableView);
COMPONENT(MTMissionTypeSettingLayer);

using EBlockTypeUtil::IsBlockHavingMaxCount;
using Editor::Level;

namespace {
constexpr int TILES = MissionData::TYPE_BOARD_TILE_DELTA, HIDDEN = MissionData::TYPE_HIDDEN_OBJ_DELTA;

MissionData& Goals()
{
    return Level().MissionData.Edit();
}

// A level's file may limit any kind.
MTMissionTypeTableInfo RowOf(int inType, int inCount)
{
    const int most = Level().MissionData->GetMaxBlockCount(inType);
    return {inType, inCount, most > 0 || IsBlockHavingMaxCount(inType) ? most : -1};
}

void Write(const MTMissionTypeTableInfo& inRow)
{
    Goals().SetCollectItem(inRow.type, inRow.count);
    // A kind that can have a limit has it stored whatever the number, so a typed 0 replaces an old
    // limit of 3. For other kinds -1 and 0 stay out of the record.
    if (inRow.maxCount > 0 || IsBlockHavingMaxCount(inRow.type))
        Goals().SetMaxBlockCount(inRow.type, inRow.maxCount);
}

/// The texts of the settings would else bring back the old counts.
void UpdateSettings()
{
    MTLayerManager::It().MTSettingLayer->SetMissionBlockTypeCount(Level(), false);
}

bool IsCountable(int inType)
{
    return std::ranges::count(MTMissionCurrentTypeTableView::AUTO_COUNTING_LIST, inType) > 0;
}

/// All levels of a family count as one.
int CountIn(const std::vector<int>& inCells, int inType, const KindSet& inFamily)
{
    return int(std::ranges::count_if(
        inCells, [&](int each) { return inFamily(inType) ? inFamily(each) : each == inType; }));
}

void ShowGoal(Image& outImage, int inType, float inSide)
{
    // HIDDEN is tested first, since a hidden key is also at least TILES. The offset comes off to
    // give the number in the picture's name: the key HIDDEN + 3 asks for hiddenObjects_3.
    const std::string name = inType >= HIDDEN  ? Text::Format("hiddenObjects_{0}", inType - HIDDEN)
                             : inType >= TILES ? Text::Format("boardTiles_{0}", inType - TILES)
                                               : Text::Format("blocks_{0}", inType);
    ShowFitted(outImage, Text::Format("{0}_{1}", InGameResourceManager::PREFIX_UI, name), inSide);
}
} // namespace

// ---- The panel

void MTMissionTypeSettingLayer::Fields(FieldList& f)
{
    f("rows", _tableView)("palette", _palette);
}

void MTMissionTypeSettingLayer::Activate()
{
    sceneObject().SetActive(true);
    SetMissionTypes();
    _palette->Reset();
}

void MTMissionTypeSettingLayer::SetMissionTypes()
{
    const MissionData& goals = *Level().MissionData;
    std::vector<MTMissionTypeTableInfo> rows;
    // Hidden objects are left out here: their rows come from what the level hides, not from the
    // stored goal.
    for (const auto& [type, count] : goals.GetItems())
        if (type < HIDDEN)
            rows.push_back(RowOf(type, count));
    // A limit without a goal still needs a row. Where the goal is there too, this one is dropped,
    // since UpdateDataList keeps the first row of a key: {201, 5, 2} stays and {201, 0, 2} goes.
    for (const auto& [type, most] : *goals.MaxBlockCount)
        rows.push_back({type, 0, most});
    SetHiddenBlockTypeCountByBoard(rows, Level());
    // Rows already listed keep their counts, so opening the panel again doesn't undo a count that
    // isn't saved yet.
    _tableView->UpdateDataList(rows);
}

void MTMissionTypeSettingLayer::SetHiddenBlockTypeCountByBoard(std::vector<MTMissionTypeTableInfo>& ioRows,
                                                               const StageData& inLevel)
{
    const HiddenObjData& hidden = inLevel.HiddenObjData;
    // A kind gets a row if some of it is placed or if it has an entry in CountData, even one of 0.
    // Two placed and three counted make a row of 5.
    for (const int type : hidden.GetHiddenObjectType())
        if (const int placed = int(hidden.GetPredefinedObjects(type).size());
            placed > 0 || hidden.CountData().Has(type))
            ioRows.push_back({HIDDEN + type, placed + hidden.GetCount(type)});
}

void MTMissionTypeSettingLayer::AddData(int inType, int inCount)
{
    _tableView->AddData(inType, inCount, 0);
    UpdateSettings();
}

void MTMissionTypeSettingLayer::RemoveData(int inType)
{
    _tableView->RemoveData(inType);
    UpdateSettings();
}

void MTMissionTypeSettingLayer::UpdateMissionData(int inType, int inCount, int inMaxCount)
{
    _tableView->UpdateDataList(inType, inCount, inMaxCount);
    UpdateSettings();
}

void MTMissionTypeSettingLayer::SetGoal(int inType, int inCount, bool updatesSettings)
{
    Goals().SetCollectItem(inType, inCount);
    _tableView->Follow(inType);
    if (updatesSettings)
        UpdateSettings();
}

void MTMissionTypeSettingLayer::FollowHiddenObjects(int inHiddenType)
{
    const HiddenObjData& hidden = Level().HiddenObjData;
    // The sum is the one that SetHiddenBlockTypeCountByBoard puts in a row. Keep the two alike, or
    // a goal would differ with the way it got its row.
    SetGoal(HIDDEN + inHiddenType,
            int(hidden.GetPredefinedObjects(inHiddenType).size()) + hidden.GetCount(inHiddenType));
}

void MTMissionTypeSettingLayer::SaveData()
{
    std::ranges::for_each(_tableView->TypeList(), Write);
    UpdateSettings();
}

// ---- The rows

MTMissionTypeTableInfo* MTMissionCurrentTypeTableView::Find(int inType)
{
    // The pointer leads into _dataList and is good only until rows are added, removed or sorted.
    const auto found = std::ranges::find(_dataList, inType, &MTMissionTypeTableInfo::type);
    return found == _dataList.end() ? nullptr : &*found;
}

void MTMissionCurrentTypeTableView::UpdateDataList(const std::vector<MTMissionTypeTableInfo>& inRows)
{
    for (const MTMissionTypeTableInfo& row : inRows)
        if (!Find(row.type))
            _dataList.push_back(row);
    std::ranges::sort(_dataList, {}, &MTMissionTypeTableInfo::type);
    Redraw();
}

void MTMissionCurrentTypeTableView::UpdateDataList(int inType, int inCount, int inMaxCount)
{
    if (MTMissionTypeTableInfo* row = Find(inType))
        Write(*row = {inType, inCount, inMaxCount});
}

void MTMissionCurrentTypeTableView::UpdateDataListByAuto(int inType)
{
    if (MTMissionTypeTableInfo* row = Find(inType); row && IsCountable(inType)) {
        // Only the row gets the number; the level record has it once the row is written, as
        // SaveData does.
        row->count = GetCountByAutoCounting(inType);
        Redraw();
    }
}

void MTMissionCurrentTypeTableView::AddData(int inType, int inCount, int inMaxCount)
{
    // A goal already listed is only located in the list; its count and the record stay as they
    // are.
    if (const MTMissionTypeTableInfo* listed = Find(inType))
        return LocateCell(int(listed - _dataList.data()), ERangeAnchor::CENTER);
    // With 0 and 0, a countable kind with 12 pieces on the board starts at 12 and another kind at
    // 1. A kind that can be limited starts with a limit of 1; the others keep the 0, which Write
    // doesn't store.
    const MTMissionTypeTableInfo row = {inType,
                                        inCount != 0          ? inCount
                                        : IsCountable(inType) ? GetCountByAutoCounting(inType)
                                                              : 1,
                                        inMaxCount == 0 && IsBlockHavingMaxCount(inType) ? 1 : inMaxCount};
    Write(row);
    UpdateDataList({row});
}

void MTMissionCurrentTypeTableView::RemoveData(int inType)
{
    // Both the goal and its limit must go before Follow looks, else it would list the row again.
    Goals().RemoveCollectingItem(inType);
    Goals().RemoveMaxBlockCount(inType);
    Follow(inType);
}

// A limit keeps the row of a goal that is gone.
void MTMissionCurrentTypeTableView::Follow(int inType)
{
    // The old row must go first, as UpdateDataList skips keys that are listed.
    std::erase_if(_dataList, [=](const MTMissionTypeTableInfo& row) { return row.type == inType; });
    const int* count = Goals().GetItems().Find(inType);
    if (count || Goals().GetMaxBlockCount(inType) > 0)
        UpdateDataList({RowOf(inType, count ? *count : 0)});
    else
        Redraw();
}

void MTMissionCurrentTypeTableView::Reset()
{
    _dataList.clear();
    Redraw();
}

int MTMissionCurrentTypeTableView::GetCountByAutoCounting(int inType)
{
    return inType >= HIDDEN  ? 0
           : inType >= TILES ? GetCountBoardMissionByAutoCounting(inType)
                             : GetCountBlockMissionByAutoCounting(inType);
}

int MTMissionCurrentTypeTableView::GetCountBoardMissionByAutoCounting(int inType)
{
    return CountIn(Level().BoardDatas, inType - TILES, EBoardTileTypeUtil::IsIceTile);
}

int MTMissionCurrentTypeTableView::GetCountBlockMissionByAutoCounting(int inType)
{
    return CountIn(Level().BlockDatas, inType, EBlockTypeUtil::IsWoodTile);
}

// ---- One of them

void MTMissionCurrentTypeTableViewCell::Fields(FieldList& f)
{
    f("picture", _image)("count", _ifCount)("most", _ifMaxTriggerCount)("BTN_count", _btnAutoCounting);
}

void MTMissionCurrentTypeTableViewCell::Methods(MethodList& m)
{
    using Cell = MTMissionCurrentTypeTableViewCell;
    m("OnMissionCountChanged", &Cell::OnMissionCountChanged)("OnMaxBlockCountChanged",
                                                             &Cell::OnMaxBlockCountChanged);
    m("onBtnAutoCountingClicked", &Cell::onBtnAutoCountingClicked)("OnBtnRemoveClicked",
                                                                   &Cell::OnBtnRemoveClicked);
}

void MTMissionCurrentTypeTableViewCell::Show(const MTMissionTypeTableInfo& inRow)
{
    _row = inRow;
    sceneObject().SetName(Text::Format("goal {0}", inRow.type));
    ShowGoal(*_image, inRow.type, 42);
    _ifCount->SetTextSilently(std::to_string(inRow.count));
    _ifMaxTriggerCount->SetTextSilently(std::to_string(inRow.maxCount));
    // A limit that the level's file gives another kind stays in the row, though its field is
    // hidden.
    _ifMaxTriggerCount->sceneObject().SetActive(IsBlockHavingMaxCount(inRow.type));
    _btnAutoCounting->SetActive(IsCountable(inRow.type));
}

void MTMissionCurrentTypeTableViewCell::OnRecycle()
{
    _ifCount->EndEditing();
    _ifMaxTriggerCount->EndEditing();
}

void MTMissionCurrentTypeTableViewCell::Take(const InputField& inField, int& ioValue)
{
    const auto number = Text::ToInt(inField.GetText());
    // ioValue is a member of _row, so the row passed on already has the new number. With 5 stored,
    // typing 8 exchanges 5 for 8 and reports it; a second event with 8 finds no difference and
    // stops. Text without a number changes nothing.
    if (number && std::exchange(ioValue, *number) != *number)
        Editor::Goals().UpdateMissionData(_row.type, _row.count, _row.maxCount);
}

void MTMissionCurrentTypeTableViewCell::onBtnAutoCountingClicked()
{
    Editor::Goals().UpdateMissionDataByAuto(_row.type);
}

void MTMissionCurrentTypeTableViewCell::OnBtnRemoveClicked()
{
    Editor::Goals().RemoveData(_row.type);
}

// ---- The palette

void MTMissionItemTableView::Reset()
{
    // The numbers are full keys, offsets included, since ShowGoal and AddData use them unchanged.
    _dataList = {1,   2,   3,   4,   5,   6,   7,   101, 102,   103,   108,
                 109, 110, 201, 211, 301, 312, 313, 321, 10011, 100001};
    Redraw();
}

void MTMissionItemTableViewCell::Methods(MethodList& m)
{
    m("OnBtnAddClicked", &MTMissionItemTableViewCell::OnBtnAddClicked);
}

void MTMissionItemTableViewCell::Show(int inType)
{
    _convertedType = inType;
    sceneObject().SetName(Text::Format("add goal {0}", inType));
    ShowGoal(*sceneObject().Find("picture")->GetComponent<Image>(), inType, 38);
}

void MTMissionItemTableViewCell::OnBtnAddClicked()
{
    Editor::Goals().AddData(_convertedType, 0);
}
