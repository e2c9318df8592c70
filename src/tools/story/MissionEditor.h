#pragma once
#include "ui/MRVBaseTableView.h"

class Label;

/// Holds the list of all missions.
class MissionEditor : public Component {};

/// The missions whose id or name holds a text, in whatever letter case.
class MissionEditorScrollView : public MRVVerticalTableView {
public:
    /// Every list hears it.
    struct MissionSearcher {
        std::string Text;
    };
    void UpdateDataList(std::string_view inText);

protected:
    void OnCreate() override;
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override;

private:
    std::vector<std::string> _dataList;
};

class MissionEditorScrollViewCell : public MRVVerticalTableViewCell {
public:
    void SetText(const std::string& inId);
    void OnClick() {}
    void Fields(FieldList& f) override;

private:
    Ref<Label> _textId, _textName;
};
