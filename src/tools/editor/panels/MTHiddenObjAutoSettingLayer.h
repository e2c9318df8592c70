#pragma once
#include "puzzle/level/HiddenObjData.h"
#include "tools/editor/panels/MTTableView.h"

class InputField;

/// So many creatures of one size.
struct MTHiddenItemDetail {
    HiddenObjData::Size Size;
    int Count = 1;
};

/// A size, in both lists; the palette's cells have no count and no button that removes.
class MTHiddenItemsTableViewCell : public MRVVerticalTableViewCell {
public:
    void Show(const MTHiddenItemDetail& inRow);
    void OnAddClicked();
    void OnRemoveClicked();
    void Methods(MethodList& m) override;

private:
    HiddenObjData::Size _size;
};
using MTHiddenItemSizeTableViewCell = MTHiddenItemsTableViewCell;

/// One row for each size that is used, the narrow ones first.
class MTHiddenItemsTableView : public MTTableView<MTHiddenItemDetail, MTHiddenItemsTableViewCell> {
public:
    const std::vector<MTHiddenItemDetail>& Rows() const { return _dataList; }
    void Reset(const std::vector<HiddenObjData::Size>& inSizes);
    void AddData(HiddenObjData::Size inSize);
    void RemoveData(HiddenObjData::Size inSize);

private:
    std::vector<MTHiddenItemDetail>::iterator Find(HiddenObjData::Size inSize);
};

class MTHiddenItemSizeTableView : public MTTableView<MTHiddenItemDetail, MTHiddenItemSizeTableViewCell> {
public:
    void Reset();
};

/// The creatures whose places the game chooses: how many of which size, and where not.
class MTHiddenObjAutoSettingLayer : public MRVBehaviour {
public:
    void Activate(int inType);
    void AddData(HiddenObjData::Size inSize);
    void RemoveData(HiddenObjData::Size inSize);
    /// The count moves with the rows; its field is never read.
    void SaveData();
    void OnClearButtonClicked();
    void ClearData();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnHide() override { SaveData(); }

private:
    void SetCount(int inCount);

    Ref<InputField> _ifUnableToPut, _ifCount;
    Ref<MTHiddenItemsTableView> _tableView;
    Ref<MTHiddenItemSizeTableView> _sizeTableView;
    int _type = -1, _count = 0;
};
