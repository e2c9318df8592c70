/*
 * Lists the ids of all stages and lets the tester click one. Reset copies the ids into _dataList,
 * from which ResetCell fills each cell by its index; a click passes the id on to InGameTesterUI.
 * The marked stage lives in a static manager, so it outlasts the scene.
 */
#include "tools/test/InGameTesterTableView.h"
#include "engine/Scenes.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "server/data/rows/Stage.h"
#include "server/data/statics/Statics.h"
#include "tools/test/InGameTesterUI.h"

COMPONENT(InGameTesterTableView);
COMPONENT(InGameTesterTableViewCell);

InGameTesterManager& InGameTesterManager::It()
{
    static InGameTesterManager manager;
    return manager;
}

void InGameTesterTableView::Reset()
{
    _dataList.clear();
    for (const auto& [number, row] : Statics::Instance().stage)
        _dataList.push_back(row.id);
    auto& lastPlayed = InGameTesterManager::It().LastPlayedId;
    // Without a mark the first stage gets it; an empty table leaves it unset. This comes before
    // Refresh because the cells compare themselves with the mark.
    if (!lastPlayed && !_dataList.empty())
        lastPlayed = _dataList.front();
    SetTotalCellCount(int(_dataList.size()));
    Refresh();
}

int InGameTesterTableView::PlaceOf(std::string_view inStageId) const
{
    return int(std::ranges::find(_dataList, inStageId) - _dataList.begin());
}

void InGameTesterTableView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    static_cast<InGameTesterTableViewCell&>(inCell).Reset(_dataList[inCell.cellIndex]);
}

void InGameTesterTableViewCell::Fields(FieldList& f)
{
    f("_stageNo", _stageNo)("_stageButton", _stageButton);
}

void InGameTesterTableViewCell::Initialze()
{
    _stageButton->Clicked.Add(this, &InGameTesterTableViewCell::OnStageButtonClicked);
}

void InGameTesterTableViewCell::Reset(const std::string& inStageId)
{
    constexpr Color LAST_PLAYED = {1, 0.5f, 0.8f, 1};
    _stageNo->SetText(inStageId);
    _stageButton->GetComponent<Image>()->SetColor(
        inStageId == InGameTesterManager::It().LastPlayedId ? LAST_PLAYED : Color());
}

void InGameTesterTableViewCell::OnStageButtonClicked()
{
    // The label shows the bare id, so its text serves as the cell's only copy of it.
    Scenes::FindComponent<InGameTesterUI>()->OnClickStageButton(_stageNo->GetText());
}
