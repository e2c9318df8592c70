#pragma once
#include "tools/editor/panels/MTTableView.h"

class BlockPlantData;
class Toggle;

/// A row of a spawner's blocks; its id is its number, from 0.
struct MtBlockPlantItemDetail {
    int id, type;
};

class MTBlockPlantItemsTableViewCell : public MRVVerticalTableViewCell {
public:
    void Show(const MtBlockPlantItemDetail& inRow);
    /// The next block that is clicked in the palette takes its place.
    void OnModifyClicked();
    void OnRemoveClicked();
    void Methods(MethodList& m) override;

private:
    int _itemId = 0;
};

/// The blocks that a spawner makes, in their order.
class MTBlockPlantItemsTableView
    : public MTTableView<MtBlockPlantItemDetail, MTBlockPlantItemsTableViewCell> {
public:
    /// A spawner without blocks gets one that is left to chance.
    void Reset(BlockPlantData& ioPlant);
    void AddData(int inType);
    void RemoveDataAt(int inRow);
    void ModifyDataAt(int inRow, int inType);
    void ClearData();

private:
    bool HasRow(int inRow) const;
};

class MTBlockTypeItemsTableViewCell : public MRVVerticalTableViewCell {
public:
    void Show(int inType);
    void OnBlockClicked();
    void Methods(MethodList& m) override;

private:
    int _blockType = 0;
};

/// All that a spawner can make.
class MTBlockTypeItemsTableView : public MTTableView<int, MTBlockTypeItemsTableViewCell> {
public:
    void Reset();
};

/// The spawners of one position: one for each direction in which blocks leave it.
class MTBlockPlantSettingLayer : public MRVBehaviour {
public:
    /// A position without any gets one.
    void Activate(int inIndex);
    void ClearData() { _tableView->ClearData(); }

    void OnGravityButtonClicked(int inGravity);
    /// The switch says whether there is a spawner for the chosen direction.
    void OnToggleValueChanged();
    bool HasPlantWithGravity(int inGravity) const;
    /// -1 for all four.
    void SetGravityImageColor(int inGravity, Color inColor);
    void InitDefaultSetting();

    void AddBlockItem(int inType);
    void ModifyBlockItem(int inType);
    void RemoveBlockItem(int inRow);
    /// The row that waits for another block, or -1.
    int IndexToModify = -1;
    bool IsModifyMode() const { return IndexToModify >= 0; }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    /// nullptr, and a red line, when there is none.
    BlockPlantData* ChosenPlant() const;
    void ShowPlants();

    /// Clockwise from the top.
    std::vector<Ref<Image>> _gravityImages;
    Ref<class Label> _txtIndex;
    Ref<Toggle> _activeToggle;
    Ref<MTBlockPlantItemsTableView> _tableView;
    Ref<MTBlockTypeItemsTableView> _blockTableView;
    int _index = -1, _currentTargetGravity = 0;
};
