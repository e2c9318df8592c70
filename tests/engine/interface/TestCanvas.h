#pragma once
#include "../TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Pointers.h"

/// A canvas on a screen of the design's size without a window. Places are units from its middle.
class TestCanvas : public TestFrames {
protected:
    TestCanvas()
    {
        Screen::Open({.window = Screen::Options::NONE});
        FrameLoop::Step();
        // Scenes set it to what their screen asks for.
        Pointers::SetDragThreshold(10);
    }
    ~TestCanvas() override { Input::CancelAll(); }

    /// An element with an image that draws nothing but takes hits.
    SceneObject& Add(std::string_view inName, Rect inArea, Ref<SceneObject> inParent = nullptr)
    {
        SceneObject& element = SceneObject::CreateRect(inName, inParent ? inParent : &canvas.sceneObject());
        element.rectTransform().SetSizeDelta({inArea.width, inArea.height});
        element.rectTransform().SetAnchoredPosition(inArea.Center());
        element.AddComponent<Image>();
        return element;
    }

    static Vec2 Pixel(Vec2 inPlace)
    {
        return inPlace + Vec2{float(Screen::Width()), float(Screen::Height())} / 2;
    }
    static void Press(Vec2 inPlace, int inFinger = 0)
    {
        Input::Press(Pixel(inPlace), inFinger), FrameLoop::Step();
    }
    static void Move(Vec2 inPlace, int inFinger = 0)
    {
        Input::Move(Pixel(inPlace), inFinger), FrameLoop::Step();
    }
    static void Release(int inFinger = 0) { Input::Release(inFinger), FrameLoop::Step(); }
    static void Tap(Vec2 inPlace) { Press(inPlace), Release(); }
    static std::string TopAt(Vec2 inPlace)
    {
        const auto top = Canvas::ObjectAt(Pixel(inPlace));
        return top ? top->Name() : "";
    }

    Camera& camera = SceneObject::Create("Camera", object).AddComponent<Camera>();
    Canvas& canvas = SceneObject::CreateRect("Canvas", object).AddComponent<Canvas>();
};
