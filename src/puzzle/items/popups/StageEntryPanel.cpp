#include "puzzle/items/popups/StageEntryPanel.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/items/popups/GoalRow.h"
#include "puzzle/items/popups/InGamePassiveItemDetail.h"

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
    for (const auto& item : sceneObject().GetComponentsBelow<InGamePassiveItemDetail>())
        item->Init(onBuy);
    _side->SetAnimation("wave1", false);
    _side->AddAnimation("idle1", true);
}
