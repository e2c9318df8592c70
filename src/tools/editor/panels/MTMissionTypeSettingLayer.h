#pragma once
#include "tools/editor/panels/MTTableView.h"

class InputField;
class StageData;

/// A goal as the editor lists it. Its type is a key of `MissionData`.
struct MTMissionTypeTableInfo {
    int type = 0, count = 0;
    /// The most that the board may hold at a time, for the kinds that have such a limit.
    int maxCount = -1;
};

class MTMissionCurrentTypeTableViewCell : public MRVVerticalTableViewCell {
public:
    void Show(const MTMissionTypeTableInfo& inRow);
    void OnMissionCountChanged() { Take(*_ifCount, _row.count); }
    void OnMaxBlockCountChanged() { Take(*_ifMaxTriggerCount, _row.maxCount); }
    void onBtnAutoCountingClicked();
    void OnBtnRemoveClicked();

    /// What is being typed belongs to the row that it shows now.
    void OnRecycle() override;
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    void Take(const InputField& inField, int& ioValue);

    Ref<Image> _image;
    Ref<InputField> _ifCount, _ifMaxTriggerCount;
    Ref<SceneObject> _btnAutoCounting;
    MTMissionTypeTableInfo _row;
};

/// The goals of the level, one row for each key, in the order of the keys.
class MTMissionCurrentTypeTableView
    : public MTTableView<MTMissionTypeTableInfo, MTMissionCurrentTypeTableViewCell> {
public:
    /// Crates, seals, popcorn and ice can be counted on the board.
    static constexpr int AUTO_COUNTING_LIST[] = {201, 313, 321, 10011};

    const std::vector<MTMissionTypeTableInfo>& TypeList() const { return _dataList; }
    /// Adds those whose key isn't listed.
    void UpdateDataList(const std::vector<MTMissionTypeTableInfo>& inRows);
    /// Without drawing the list again: it is the row's own cell that has changed it.
    void UpdateDataList(int inType, int inCount, int inMaxCount);
    void UpdateDataListByAuto(int inType);
    /// In the level record too. A count or a limit of 0 is chosen for it.
    void AddData(int inType, int inCount, int inMaxCount);
    void RemoveData(int inType);
    /// The row as the level record has it now; none for a goal that it lacks.
    void Follow(int inType);
    void Reset();

    static int GetCountByAutoCounting(int inType);
    static int GetCountBoardMissionByAutoCounting(int inType);
    static int GetCountBlockMissionByAutoCounting(int inType);

private:
    MTMissionTypeTableInfo* Find(int inType);
};

class MTMissionItemTableViewCell : public MRVVerticalTableViewCell {
public:
    void Show(int inType);
    void OnBtnAddClicked();
    void Methods(MethodList& m) override;

private:
    int _convertedType = 0;
};

/// All that can be a goal.
class MTMissionItemTableView : public MTTableView<int, MTMissionItemTableViewCell> {
public:
    void Reset();
};

/// The panel of the goals. Saving writes its rows in place of the level record's goals.
class MTMissionTypeSettingLayer : public MRVBehaviour {
public:
    void Activate();
    /// Adds the level's goals to the rows.
    void SetMissionTypes();
    /// Adds a row for each kind of hidden object: so many as the level hides.
    static void SetHiddenBlockTypeCountByBoard(std::vector<MTMissionTypeTableInfo>& ioRows,
                                               const StageData& inLevel);

    void AddData(int inType, int inCount);
    void RemoveData(int inType);
    void UpdateMissionData(int inType, int inCount, int inMaxCount);
    void UpdateMissionDataByAuto(int inType) { _tableView->UpdateDataListByAuto(inType); }

    /// For goals that are changed elsewhere: in the level record, in its row, and in the settings' fields
    /// unless it comes from there. A count below 1 removes it.
    void SetGoal(int inType, int inCount, bool updatesSettings = true);
    /// Makes the goal of a kind of hidden objects as large as their number.
    void FollowHiddenObjects(int inHiddenType);

    void SaveData();
    int GetMissionTypeCount() const { return int(_tableView->TypeList().size()); }
    void Clear() { _tableView->Reset(); }

    void Fields(FieldList& f) override;

private:
    Ref<MTMissionCurrentTypeTableView> _tableView;
    Ref<MTMissionItemTableView> _palette;
};
