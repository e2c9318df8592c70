/*
 * Lists the missions that match a typed text. The search field publishes each change as a message,
 * and the scroll view answers by rebuilding its list of ids. Cells get only an id and look up the
 * mission when they are filled, so field, list and cells hold no pointers to each other.
 */
#include "tools/story/MissionEditor.h"
#include "engine/interface/InputField.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"

namespace {
class MissionSearchField : public Component {
protected:
    void OnCreate() override
    {
        GetComponent<InputField>()->Changed.Add(this, [](const std::string& inText) {
            Publish(MissionEditorScrollView::MissionSearcher{inText});
        });
    }
};
} // namespace

COMPONENT(MissionEditor);
COMPONENT(MissionEditorScrollView);
COMPONENT(MissionEditorScrollViewCell);
COMPONENT(MissionSearchField);

void MissionEditorScrollView::OnCreate()
{
    MRVVerticalTableView::OnCreate();
    Messages<MissionSearcher>().Add(this, [this](auto& inSearch) { UpdateDataList(inSearch.Text); });
    // An empty text matches everything, so the list starts out full.
    UpdateDataList("");
}

void MissionEditorScrollView::UpdateDataList(std::string_view inText)
{
    const auto matches = [wanted = Text::ToUpper(inText)](std::string_view inWords) {
        return Text::ToUpper(inWords).find(wanted) != std::string::npos;
    };
    _dataList.clear();
    // The name is searched in its localised form, so the same text can find other missions in
    // another language.
    for (const auto& [id, mission] : Statics::Instance().mission)
        if (matches(id) || matches(ProjectExtensions::Locale(mission.name)))
            _dataList.push_back(id);
    // _dataList must be complete by now, since ResetCell indexes it without a check.
    SetTotalCellCount(int(_dataList.size()));
    Refresh();
    LocateCell(0, ERangeAnchor::FRONT);
}

void MissionEditorScrollView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    static_cast<MissionEditorScrollViewCell&>(inCell).SetText(_dataList[inCell.cellIndex]);
}

void MissionEditorScrollViewCell::Fields(FieldList& f)
{
    f("_textId", _textId)("_textName", _textName);
}

void MissionEditorScrollViewCell::SetText(const std::string& inId)
{
    const auto* mission = Statics::Instance().mission.Find(inId);
    _textId->SetText(inId);
    // An id that the table lacks still gets its row, with an empty name.
    _textName->SetText(mission ? ProjectExtensions::Locale(mission->name) : "");
}
