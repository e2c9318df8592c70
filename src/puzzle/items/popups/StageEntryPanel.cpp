#include "puzzle/items/popups/StageEntryPanel.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/items/popups/GoalRow.h"
#include "puzzle/items/popups/InGamePassiveItemHandler.h"

COMPONENT(StageEntryPanel);

using ProjectExtensions::Locale;

void StageEntryPanel::Fields(FieldList& f)
{
    f("title", _txtTitle)("start_text", _txtStart)("goals_text", _txtGoals)("items_text", _txtItems);
    f("start", _btnStart)("goals", _missionBlockContainer)("side", _side);
}

void StageEntryPanel::Show(int inStage, std::string_view inStartText, Callback<int> onBuy)
{
    _txtTitle->SetText(Locale("STAGE_NUMBER", inStage));
    _txtStart->SetText(Locale(inStartText));
    _txtGoals->SetText(Locale("GOALS"));
    _txtItems->SetText(Locale("TAKE_ALONG"));
    GoalRow::Show(*_missionBlockContainer);
    ItemHandler()->Init(std::move(onBuy));
}

void StageEntryPanel::PlayEntrance(Callback<> onEnd)
{
    _side->SetAnimation("start1", false);
    _side->AddAnimation("idle1", true);
    _side->Completed.Add(this, [=](const std::string& inAnimation) {
        if (inAnimation == "start1")
            onEnd();
    });
}

Ref<InGamePassiveItemHandler> StageEntryPanel::ItemHandler() const
{
    return GetComponent<InGamePassiveItemHandler>();
}
