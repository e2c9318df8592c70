/*
 * Sends a thing in an arc to its goal on the panel, then updates the panel and tells the caller.
 */
#include "puzzle/objects/goals/GoalFlight.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"

float GoalFlight::GetJumpHeight(int inFromIndex, int inBase)
{
    // The cut is towards zero, so middle rows can share a height. If there were 9 columns, base 40
    // would give 20 for row 0, 40 for rows 4 and 5, and 55 for row 8.
    return 5 * std::trunc(float(inFromIndex / COLUMN_COUNT) - COLUMN_COUNT / 2.0f) + float(inBase);
}

void GoalFlight::SetSortingLayer(const SceneObject& inThing, std::string_view inName)
{
    for (const Ref<Renderer>& renderer : inThing.GetComponentsBelow<Renderer>())
        renderer->SetSortingLayer(inName);
}

void GoalFlight::ToMissionUI(SceneObject& inThing, int inFromIndex, int inKey, float inSeconds,
                             Callback<> onLanded)
{
    InGameMissionUI& panel = *LayerManager::It().InGameMissionUI();
    if (panel.GetMissionUIItemCount(inKey) < 0)
        return onLanded();
    // In front of the panel, and of those that are on their way.
    SetSortingLayer(inThing, "Effect");
    // The first flight gets depth 0, the next -1, then -2; the target has the same depth, so the
    // order holds all the way.
    const float depth = -float(panel.FlyingBlockCount++);
    Transform& place = inThing.transform();
    place.SetLocalPosition({place.LocalPosition().XY(), depth});
    Tween::LocalMove(place, {panel.GetMissionUIPosition(inKey).XY(), depth}, inSeconds)
        .Jump(GetJumpHeight(inFromIndex, 40))
        .SetEase(EEase::LINEAR)
        .OnComplete(&panel, [=, &panel] {
            panel.UpdateMissionBlockUI(inKey);
            onLanded();
        });
}
