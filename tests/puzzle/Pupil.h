#pragma once
#include "engine/Scenes.h"
#include "engine/interface/Canvas.h"
#include "puzzle/Finger.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "ui/PopupManager.h"

/// A player who knows nothing, and does just what a lesson shows him.
namespace Pupil {
inline void TapPixel(Vec2 inPixel)
{
    Input::Press(inPixel);
    FrameLoop::Steps(2);
    Input::Release();
    FrameLoop::Step();
}

inline void TapWidget(std::string_view inName)
{
    const auto widget = Scenes::FindObject(inName);
    TapPixel(widget->GetComponentAbove<Canvas>()->PixelsOf(widget->rectTransform()).Center());
}

/// A scene stands, and waits for him.
inline bool IsAsked()
{
    const IngameTutoManager& lesson = IngameTutoManager::It();
    return lesson.IsPlaying() && !lesson.IsWatingForIdle() && lesson.CanTouchable() &&
           !InGameItemManager::It().IsEffectDisplaying();
}

/// He copies the hand; without one he turns the page, or taps anywhere.
inline void Obey()
{
    constexpr std::pair<std::string_view, Vec2> WAYS[] = {
        {"swipe_left1", {-66, 0}}, {"swipe_right1", {66, 0}}, {"swipe_up1", {0, 66}},
        {"swipe_down1", {0, -66}}, {"drag_right1", {264, 0}}, {"click1", {}}};
    const IngameTutoSceneData& scene = *IngameTutoManager::It().CurrentSceneData();
    if (scene.IsInfoPopupScene())
        return TapWidget("BTN_next");
    if (!scene.FingerData)
        return Finger::Drag(5, {});
    if (scene.FingerData->Index == InGameTutorialUIMask::ITEM_AX)
        return TapWidget("AxButton");
    for (const auto& [label, way] : WAYS)
        if (label == scene.FingerData->Label)
            return Finger::Drag(scene.FingerData->Index, way);
}
} // namespace Pupil
