#pragma once
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"

/// A hand on the screen. It knows no more of a button than a player does: that it can be touched.
namespace Hand {
inline Vec2 PixelOf(const SceneObject& inWidget)
{
    return inWidget.GetComponentAbove<Canvas>()->PixelsOf(inWidget.rectTransform()).Center();
}

/// Those that are on the screen with nothing above them, in the order of their scene.
inline std::vector<Ref<SceneObject>> ButtonsInReach(std::string_view inName = {})
{
    std::vector<Ref<SceneObject>> found;
    for (const auto& button : Scenes::FindComponents<Button>()) {
        const SceneObject& object = button->sceneObject();
        if (!button->IsActiveAndEnabled() || (!inName.empty() && object.Name() != inName))
            continue;
        const Vec2 pixel = PixelOf(object);
        if (pixel.x < 0 || pixel.y < 0 || pixel.x >= Screen::Width() || pixel.y >= Screen::Height())
            continue;
        if (const auto hit = Canvas::ObjectAt(pixel); hit && (&*hit == &object || hit->IsBelow(object)))
            found.push_back(button->sceneObject());
    }
    return found;
}

inline void Tap(Vec2 inPixel)
{
    Input::Press(inPixel);
    FrameLoop::Steps(3);
    Input::Release();
    FrameLoop::Steps(2);
}

/// On the first of these that is in reach. False when none is.
inline bool Tap(std::initializer_list<std::string_view> inNames)
{
    for (const std::string_view name : inNames)
        if (const auto buttons = ButtonsInReach(name); !buttons.empty())
            return Tap(PixelOf(*buttons.front())), true;
    return false;
}

inline void TapTheMiddle()
{
    Tap(Vec2{Screen::Width() * 0.5f, Screen::Height() * 0.5f});
}

inline void PressBack()
{
    Input::PressKey(EKey::BACK);
    FrameLoop::Step();
    Input::ReleaseKey(EKey::BACK);
    FrameLoop::Step();
}

/// The first number that is written on it.
inline int Read(const SceneObject& inWidget)
{
    for (const auto& label : inWidget.GetComponentsBelow<Label>()) {
        std::string digits = label->GetText();
        std::erase_if(digits, [](char inEach) { return !std::isdigit(uint8_t(inEach)); });
        if (!digits.empty())
            return *Text::ToInt(digits);
    }
    return 0;
}
} // namespace Hand
