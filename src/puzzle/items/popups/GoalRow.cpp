/*
 * Builds one item for each goal of the stage and spreads them evenly about the middle. Both kinds
 * of row share ForEachGoal and differ in template, spacing and what they fill in. Items are only
 * added, so a row that is shown twice must be emptied by its caller in between.
 */
#include "puzzle/items/popups/GoalRow.h"
#include "engine/Template.h"
#include "puzzle/items/popups/FailedMissionBlockDetail.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/hud/MissionItem.h"
#include "puzzle/rules/MissionManager.h"

template <class F> static void ForEachGoal(SceneObject& inRow, const char* inTemplate, float inStep, F inShow)
{
    const auto& goals = StageDataManager::It().StageData.MissionData->GetItems();
    // Three goals 80 apart stand at -80, 0 and 80, a single one at 0. With no goals the loop
    // doesn't run and the value goes unused.
    float place = -inStep * float(goals.size() - 1) / 2;
    for (const auto& [key, count] : goals) {
        const auto item = Template::Instantiate(inTemplate, inRow);
        item->transform().SetLocalPosition({place, 0});
        place += inStep;
        inShow(*item, key, count);
    }
}

void GoalRow::Show(SceneObject& inRow)
{
    ForEachGoal(inRow, "Prefabs/UI/Popup/InGame/Contents/MissionItemDetail", 80,
                [](const SceneObject& inItem, int inKey, int inCount) {
                    inItem.GetComponent<MissionItemDetail>()->Show(inKey, inCount);
                });
}

void GoalRow::ShowProgress(SceneObject& inRow)
{
    ForEachGoal(inRow, "Prefabs/UI/Popup/InGame/Contents/FailedMissionBlockDetail", 85,
                [](const SceneObject& inItem, int inKey, int inCount) {
                    const int collected = MissionManager::It().GetCollectItemCount(inKey);
                    inItem.GetComponent<FailedMissionBlockDetail>()->Init(inKey, collected, inCount);
                });
}
