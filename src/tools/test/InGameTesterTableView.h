#pragma once
#include "ui/MRVBaseTableView.h"

class Button;
class Label;

/// What the stage tester remembers while its scene is gone.
class InGameTesterManager {
public:
    static InGameTesterManager& It();

    /// The stage that the picker marks; none before it was first shown.
    std::optional<std::string> LastPlayedId;
};

class InGameTesterTableViewCell : public MRVVerticalTableViewCell {
public:
    void Reset(const std::string& inStageId);
    void OnStageButtonClicked();

    void Fields(FieldList& f) override;

protected:
    void Initialze() override;

private:
    Ref<Label> _stageNo;
    Ref<Button> _stageButton;
};

/// A button for each row of the table of stages.
class InGameTesterTableView : public MRVVerticalTableView {
public:
    /// For a list of stages that belong together; the picker has none.
    struct CollectionData {
        int id = 0;
        std::string stages;
    };

    void Reset();
    /// Its place in the table; the number of rows when it has none.
    int PlaceOf(std::string_view inStageId) const;

protected:
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override;

private:
    std::vector<std::string> _dataList;
};
