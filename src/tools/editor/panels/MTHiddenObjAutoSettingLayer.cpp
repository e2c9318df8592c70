/*
 * Edits, for one type of hidden object, how many of each size the game places and which cells it
 * must avoid. The buttons of both lists call the panel, which changes the rows and then the total;
 * `SetCount` shows the total, saves and informs the goals. Saving rebuilds the type's entry in the
 * level from what the panel holds.
 */
#include "tools/editor/panels/MTHiddenObjAutoSettingLayer.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/board/MTHiddenObjectController.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"

COMPONENT(MTHiddenItemsTableViewCell);
COMPONENT(MTHiddenItemsTableView);
COMPONENT(MTHiddenItemSizeTableView);
COMPONENT(MTHiddenObjAutoSettingLayer);

// ---- The panel

void MTHiddenObjAutoSettingLayer::Fields(FieldList& f)
{
    f("unableToPut", _ifUnableToPut)("hiddenCount", _ifCount)("rows", _tableView)("palette", _sizeTableView);
}

void MTHiddenObjAutoSettingLayer::Methods(MethodList& m)
{
    m("SaveData", &MTHiddenObjAutoSettingLayer::SaveData);
    m("OnClearButtonClicked", &MTHiddenObjAutoSettingLayer::OnClearButtonClicked);
}

void MTHiddenObjAutoSettingLayer::Activate(int inType)
{
    const HiddenObjData& hidden = Editor::Level().HiddenObjData;
    sceneObject().SetActive(true);
    _type = inType;
    _count = hidden.GetCount(inType);
    _ifCount->SetTextSilently(_count == 0 ? "" : std::to_string(_count));
    _ifUnableToPut->SetTextSilently(MTText::ListOf(hidden.GetIndiceNotToPut(inType)));
    _ifUnableToPut->Focus();
    // The level's list names a size once per creature; the table gathers equal ones, so 2x1, 1x1,
    // 2x1 becomes one 1x1 and two 2x1.
    _tableView->Reset(hidden.GetAutoObjectSize(inType));
    _sizeTableView->Reset();
}

void MTHiddenObjAutoSettingLayer::AddData(HiddenObjData::Size inSize)
{
    _tableView->AddData(inSize);
    SetCount(_count + 1);
}

void MTHiddenObjAutoSettingLayer::RemoveData(HiddenObjData::Size inSize)
{
    _tableView->RemoveData(inSize);
    SetCount(std::max(_count - 1, 0));
}

void MTHiddenObjAutoSettingLayer::OnClearButtonClicked()
{
    ClearData();
    SetCount(0);
    // Must come last: `SetCount` saves, and that puts an entry for the type back into the level.
    Editor::Level().HiddenObjData.ClearType(_type);
}

// The level is written before the goals are told, as they are given only the type and not the
// count.
void MTHiddenObjAutoSettingLayer::SetCount(int inCount)
{
    _count = inCount;
    _ifCount->SetTextSilently(std::to_string(inCount));
    SaveData();
    Editor::Goals().FollowHiddenObjects(_type);
}

void MTHiddenObjAutoSettingLayer::SaveData()
{
    HiddenObjData& hidden = Editor::Level().HiddenObjData;
    // Cleared first, so that saving again, as on hiding, doesn't add the same rows a second time.
    hidden.ClearType(_type);
    hidden.AddHiddenObject(_type);
    hidden.AddIndiceUnableToPut(_type, _ifUnableToPut->GetText());
    hidden.SetCount(_type, _count);
    for (const MTHiddenItemDetail& row : _tableView->Rows())
        hidden.AddAutoObjectSize(_type, row.Size, row.Count);
}

// Empties only what is shown; `_count` and the level keep their values.
void MTHiddenObjAutoSettingLayer::ClearData()
{
    _ifUnableToPut->SetTextSilently("");
    _ifCount->SetTextSilently("");
    _tableView->Reset({});
}

// ---- Its lists

std::vector<MTHiddenItemDetail>::iterator MTHiddenItemsTableView::Find(HiddenObjData::Size inSize)
{
    return std::ranges::find_if(
        _dataList, [=](const auto& row) { return row.Size.x == inSize.x && row.Size.y == inSize.y; });
}

void MTHiddenItemsTableView::Reset(const std::vector<HiddenObjData::Size>& inSizes)
{
    _dataList.clear();
    // Needed for an empty list, where no `AddData` follows to redraw it.
    Redraw();
    for (const auto& size : inSizes)
        AddData(size);
}

void MTHiddenItemsTableView::AddData(HiddenObjData::Size inSize)
{
    if (const auto row = Find(inSize); row != _dataList.end())
        ++row->Count;
    else
        _dataList.push_back({inSize});
    // Sorted by width, then height: 1x2 stands before 2x1.
    std::ranges::sort(_dataList, {}, [](const auto& row) { return std::pair(row.Size.x, row.Size.y); });
    Redraw();
}

void MTHiddenItemsTableView::RemoveData(HiddenObjData::Size inSize)
{
    // The count goes down only if the row was found. From 2 it stays with 1; from 1 the row goes.
    if (const auto row = Find(inSize); row != _dataList.end() && --row->Count < 1)
        _dataList.erase(row);
    Redraw();
}

void MTHiddenItemSizeTableView::Reset()
{
    _dataList.clear();
    for (const auto& size : MTHiddenObject::SIZES)
        _dataList.push_back({size});
    Redraw();
}

void MTHiddenItemsTableViewCell::Methods(MethodList& m)
{
    m("OnAddClicked", &MTHiddenItemsTableViewCell::OnAddClicked);
    m("OnRemoveClicked", &MTHiddenItemsTableViewCell::OnRemoveClicked);
}

void MTHiddenItemsTableViewCell::Show(const MTHiddenItemDetail& inRow)
{
    _size = inRow.Size;
    const std::string size = Text::Format("{0}x{1}", _size.x, _size.y);
    sceneObject().SetName(size);
    const std::pair<const char*, std::string> texts[] = {
        {"number", std::to_string(cellIndex)}, {"size", size}, {"count", std::to_string(inRow.Count)}};
    // A label that the cell doesn't have is skipped, which lets one class serve both lists.
    for (const auto& [name, text] : texts)
        if (const auto label = sceneObject().Find(name))
            label->GetComponent<Label>()->SetText(text);
}

// Goes to the panel and not to the cell's own list, so that a click in the palette adds to the
// rows and the total follows. The cell must therefore lie below the panel in the scene.
void MTHiddenItemsTableViewCell::OnAddClicked()
{
    sceneObject().GetComponentAbove<MTHiddenObjAutoSettingLayer>()->AddData(_size);
}

void MTHiddenItemsTableViewCell::OnRemoveClicked()
{
    sceneObject().GetComponentAbove<MTHiddenObjAutoSettingLayer>()->RemoveData(_size);
}
