/*
 * Edits the spawners at one position of the board: one plant for each gravity, each with its list
 * of blocks. A gravity button chooses the plant, the switch creates or removes it, and the palette
 * adds a block or replaces the row marked for change. Rows and palette cells hold no plant
 * themselves; they find the panel above them and call it. The panel changes the level record and
 * the visible rows side by side, so both must keep the same order.
 */
#include "tools/editor/panels/MTBlockPlantSettingLayer.h"
#include "base/Log.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/board/MTBoardHandler.h"

COMPONENT(MTBlockPlantItemsTableViewCell);
COMPONENT(MTBlockPlantItemsTableView);
COMPONENT(MTBlockTypeItemsTableViewCell);
COMPONENT(MTBlockTypeItemsTableView);
COMPONENT(MTBlockPlantSettingLayer);

using Editor::Level;

namespace {
MTBlockPlantSettingLayer& PanelOf(const Component& inCell)
{
    // The cells must hang somewhere below the panel in the scene, since the result is used
    // unchecked.
    return *inCell.sceneObject().GetComponentAbove<MTBlockPlantSettingLayer>();
}

void ShowBlock(const Component& outCell, int inType)
{
    ShowFitted(*outCell.sceneObject().Find("picture")->GetComponent<Image>(),
               inType == EBlockType::RANDOM ? "block_random" : Text::Format("blocks_{0}", inType), 34);
}
} // namespace

// ---- The panel

void MTBlockPlantSettingLayer::Fields(FieldList& f)
{
    f("gravities", _gravityImages)("index", _txtIndex)("switch", _activeToggle);
    f("rows", _tableView)("palette", _blockTableView);
}

void MTBlockPlantSettingLayer::Methods(MethodList& m)
{
    m("OnGravityButtonClicked", &MTBlockPlantSettingLayer::OnGravityButtonClicked);
}

void MTBlockPlantSettingLayer::OnCreate()
{
    _activeToggle->Changed.Add(this, [this](bool) { OnToggleValueChanged(); });
}

void MTBlockPlantSettingLayer::Activate(int inIndex)
{
    sceneObject().SetActive(true);
    _index = inIndex;
    _txtIndex->SetText(Text::Format("Index : {0}", inIndex));
    // Opening the panel on a position without plants already creates one, with the gravity of the
    // cell.
    if (!Level().HasBlockPlantData(inIndex))
        StageDataManager::It().AddBlockPlantDataAt(inIndex, Level().GetGravityDataAt(inIndex));
    // Needs at least one plant in the entry, which is why switching off the last one removes the
    // whole entry. The index must be set by now, as the lookups use it.
    OnGravityButtonClicked(Level().GetBlockPlantDataAt(inIndex)->front().Gravity);
    _blockTableView->Reset();
}

void MTBlockPlantSettingLayer::OnGravityButtonClicked(int inGravity)
{
    _currentTargetGravity = inGravity;
    // Set silently: this only shows the state of the plant and must not create or remove one.
    _activeToggle->SetOnSilently(HasPlantWithGravity(inGravity));
    HasPlantWithGravity(inGravity) ? _tableView->Reset(*ChosenPlant()) : _tableView->ClearData();
    ShowPlants();
}

void MTBlockPlantSettingLayer::OnToggleValueChanged()
{
    // Nothing to do if the plant already agrees with the switch. AddBlockItem relies on this to
    // call here whether or not the plant exists.
    if (_activeToggle->IsOn() == HasPlantWithGravity(_currentTargetGravity))
        return;
    if (_activeToggle->IsOn()) {
        StageDataManager::It().AddBlockPlantDataAt(_index, _currentTargetGravity);
        _tableView->ClearData();
    } else {
        Level().RemoveBlockPlantData(*ChosenPlant());
        // No empty entry is left behind, because Activate takes the first plant of any entry it
        // finds.
        if (Level().GetBlockPlantDataAt(_index)->empty())
            Level().RemoveBlockPlantDataAt(_index);
        BlockPlantData none;
        _tableView->Reset(none);
    }
    ShowPlants();
}

void MTBlockPlantSettingLayer::ShowPlants()
{
    for (int side = 0; side < std::ssize(_gravityImages); ++side) {
        // The images stand for every second direction value: image 0 for gravity 0, image 1 for 2,
        // image 3 for 6. Green marks a gravity that has a plant.
        SetGravityImageColor(side * 2, HasPlantWithGravity(side * 2) ? Editor::GREEN : Editor::RED);
        _gravityImages[side]->sceneObject().Find("chosen")->SetActive(side * 2 == _currentTargetGravity);
    }
    Editor::Board().UpdateBlockPlantAt(_index);
}

bool MTBlockPlantSettingLayer::HasPlantWithGravity(int inGravity) const
{
    return Level().GetBlockPlantDataByGravityAt(_index, inGravity);
}

void MTBlockPlantSettingLayer::SetGravityImageColor(int inGravity, Color inColor)
{
    // NONE colours all images.
    for (int side = 0; side < std::ssize(_gravityImages); ++side)
        if (inGravity == EDirection::NONE || inGravity == side * 2)
            _gravityImages[side]->SetColor(inColor);
}

void MTBlockPlantSettingLayer::InitDefaultSetting()
{
    for (const int gravity : {EDirection::TOP, EDirection::LEFT, EDirection::RIGHT})
        SetGravityImageColor(gravity, Editor::RED);
}

BlockPlantData* MTBlockPlantSettingLayer::ChosenPlant() const
{
    // Points into the level record, so changes made through it are changes to the level. It is
    // looked up anew for each action, as the switch may have removed the plant.
    BlockPlantData* plant = Level().GetBlockPlantDataByGravityAt(_index, _currentTargetGravity);
    if (!plant)
        MTLogManager::It().LogError(Text::Format("There's no plant that has the index - {0}, gravity - {1}",
                                                 _index, _currentTargetGravity));
    return plant;
}

void MTBlockPlantSettingLayer::AddBlockItem(int inType)
{
    // Silent, then handled by hand, so that the handler runs just once. After it the plant is sure
    // to exist, and the block can be added without a check.
    _activeToggle->SetOnSilently(true);
    OnToggleValueChanged();
    ChosenPlant()->AddBlockType(inType);
    _tableView->AddData(inType);
}

void MTBlockPlantSettingLayer::ModifyBlockItem(int inType)
{
    // Taken and reset in one step, so a choice from the palette changes one row and the next one
    // adds again, even if the plant is gone.
    const int row = std::exchange(IndexToModify, -1);
    if (BlockPlantData* plant = ChosenPlant()) {
        plant->ModifyBlockTypeAt(row, inType);
        _tableView->ModifyDataAt(row, inType);
        MTLogManager::It().Clear();
    }
}

void MTBlockPlantSettingLayer::RemoveBlockItem(int inRow)
{
    if (BlockPlantData* plant = ChosenPlant()) {
        // The row number fits both lists. Taking the last block leaves the plant in place with no
        // blocks, until Reset gives it a random one.
        plant->RemoveBlockTypeAt(inRow);
        _tableView->RemoveDataAt(inRow);
    }
}

// ---- The rows

void MTBlockPlantItemsTableView::Reset(BlockPlantData& ioPlant)
{
    // Writes to the plant itself: merely showing an empty plant of the level gives it a random
    // block.
    if (ioPlant.List.empty())
        ioPlant.AddBlockType(EBlockType::RANDOM);
    _dataList.clear();
    for (const int type : ioPlant.List)
        _dataList.push_back({int(_dataList.size()), type});
    Redraw();
    LocateCell(0, ERangeAnchor::FRONT);
}

void MTBlockPlantItemsTableView::AddData(int inType)
{
    _dataList.push_back({int(_dataList.size()), inType});
    Redraw();
    // Scrolls to the new row, which may lie below the visible part.
    LocateCell(_dataList.back().id, ERangeAnchor::BACK);
}

void MTBlockPlantItemsTableView::RemoveDataAt(int inRow)
{
    if (!HasRow(inRow))
        return;
    // Ids must stay equal to the rows, because the buttons pass them back as row numbers. Removing
    // row 1 from 0, 1, 2, 3 leaves 0, 2, 3, which become 0, 1, 2.
    for (auto later = _dataList.erase(_dataList.begin() + inRow); later != _dataList.end(); ++later)
        --later->id;
    Redraw();
}

void MTBlockPlantItemsTableView::ModifyDataAt(int inRow, int inType)
{
    if (!HasRow(inRow))
        return;
    _dataList[inRow].type = inType;
    Redraw();
}

void MTBlockPlantItemsTableView::ClearData()
{
    _dataList.clear();
    Redraw();
}

bool MTBlockPlantItemsTableView::HasRow(int inRow) const
{
    // The cast turns a negative row into a huge number, so -1 is refused by the same test.
    if (size_t(inRow) >= _dataList.size())
        Log::Info("_dataList.Count <= inIndex");
    return size_t(inRow) < _dataList.size();
}

void MTBlockPlantItemsTableViewCell::Methods(MethodList& m)
{
    m("OnModifyClicked", &MTBlockPlantItemsTableViewCell::OnModifyClicked);
    m("OnRemoveClicked", &MTBlockPlantItemsTableViewCell::OnRemoveClicked);
}

void MTBlockPlantItemsTableViewCell::Show(const MtBlockPlantItemDetail& inRow)
{
    _itemId = inRow.id;
    sceneObject().SetName(Text::Format("spawned {0}", inRow.id));
    // Shown from 1, while the id counts from 0.
    sceneObject().Find("number")->GetComponent<Label>()->SetText(std::to_string(inRow.id + 1));
    ShowBlock(*this, inRow.type);
}

void MTBlockPlantItemsTableViewCell::OnModifyClicked()
{
    // Only marks the row; the next click in the palette makes the change.
    PanelOf(*this).IndexToModify = _itemId;
    MTLogManager::It().LogWarning("Touch the block that you want to change");
}

void MTBlockPlantItemsTableViewCell::OnRemoveClicked()
{
    PanelOf(*this).RemoveBlockItem(_itemId);
}

// ---- The palette

void MTBlockTypeItemsTableView::Reset()
{
    using namespace EBlockType;
    // The same choice for each plant, in the order of the list.
    _dataList = {RANDOM,          NORMAL_YELLOW,  NORMAL_RED,      NORMAL_BLUE,   NORMAL_ORANGE,
                 NORMAL_GREEN,    NORMAL_PINK,    NORMAL_7,        SPECIAL_CROSS, SPECIAL_MATCH_LT,
                 SPECIAL_RAINBOW, SPECIAL_CRABOO, SPECIAL_CLEANER, SPECIAL_SKUNK, POPCORN};
    Redraw();
    LocateCell(0, ERangeAnchor::FRONT);
}

void MTBlockTypeItemsTableViewCell::Methods(MethodList& m)
{
    m("OnBlockClicked", &MTBlockTypeItemsTableViewCell::OnBlockClicked);
}

void MTBlockTypeItemsTableViewCell::Show(int inType)
{
    _blockType = inType;
    sceneObject().SetName(Text::Format("spawn {0}", inType));
    ShowBlock(*this, inType);
}

void MTBlockTypeItemsTableViewCell::OnBlockClicked()
{
    MTBlockPlantSettingLayer& panel = PanelOf(*this);
    // A row marked earlier makes this click a replacement; otherwise the block is appended, and
    // the plant is created if need be.
    panel.IsModifyMode() ? panel.ModifyBlockItem(_blockType) : panel.AddBlockItem(_blockType);
}
