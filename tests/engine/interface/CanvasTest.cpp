#include "TestCanvas.h"
#include "engine/interface/CanvasPart.h"

using CanvasTest = TestCanvas;

TEST_F(CanvasTest, ShowsAllOfTheDesignOnEveryScreen)
{
    camera.SetOrthographicSize(100);
    camera.transform().SetLocalPosition({50, 60, 0});
    const struct {
        int width, height;
        float match;
        Vec2 size;
    } CASES[] = {
        {1136, 640, Canvas::FIT, {1136, 640}},
        {1600, 1200, Canvas::FIT, {1136, 852}},
        {2400, 1080, Canvas::FIT, {1422.2222f, 640}},
        {1600, 1200, 1, {853.3333f, 640}},
        {2400, 1080, 0, {1136, 511.2f}},
    };
    for (const auto& each : CASES) {
        Screen::SetSize(each.width, each.height);
        canvas.SetMatch(each.match);
        FrameLoop::Step();
        const Vec2 size = canvas.sceneObject().rectTransform().Size();
        EXPECT_NEAR(size.x, each.size.x, 0.01f);
        EXPECT_NEAR(size.y, each.size.y, 0.01f);
        EXPECT_NEAR(canvas.Bounds().height, 200, 0.01f) << "it fills what the camera sees";
        EXPECT_NEAR(canvas.Bounds().Center().x, 50, 0.01f);
    }
}

TEST_F(CanvasTest, FingersFindWhatIsDrawnTopmost)
{
    SceneObject& low = Add("low", {0, 0, 100, 100});
    Add("high", {0, 0, 100, 100});
    SceneObject& inner = Add("inner", {0, 0, 40, 40}, low);
    EXPECT_EQ(TopAt({10, 10}), "high");
    EXPECT_EQ(TopAt({-10, -10}), "");

    // Lifted above the others by a canvas of its own, and put back.
    auto& own = inner.AddComponent<Canvas>();
    own.SetOverridesSorting(true);
    own.SetSortingLayer("UI");
    EXPECT_EQ(TopAt({60, 60}), "inner");
    own.SetTakesHits(false);
    EXPECT_EQ(TopAt({60, 60}), "high");
    own.DestroyNow();
    EXPECT_EQ(TopAt({60, 60}), "high");
}

TEST_F(CanvasTest, WhatIsHiddenOrLetsFingersThroughIsNotFound)
{
    SceneObject& group = Add("group", {0, 0, 200, 200});
    SceneObject& inner = Add("inner", {0, 0, 400, 100}, group);
    const auto& image = inner.GetComponent<Image>();
    image->SetAlpha(0);
    EXPECT_EQ(TopAt({110, 110}), "inner") << "an invisible image takes hits";
    image->SetTakesHits(false);
    EXPECT_EQ(TopAt({110, 110}), "group");
    image->SetTakesHits(true);

    inner.transform().SetLocalScale(0);
    EXPECT_EQ(TopAt({110, 110}), "group");
    inner.transform().SetLocalScale(1);

    EXPECT_EQ(TopAt({250, 110}), "inner");
    group.AddComponent<Mask>();
    EXPECT_EQ(TopAt({250, 110}), "") << "cut off by the mask";
    group.AddComponent<CanvasGroup>().SetTakesHits(false);
    EXPECT_EQ(TopAt({110, 110}), "");
    canvas.SetEnabled(false);
}

TEST_F(CanvasTest, WithoutACameraItLiesAboveAllOthers)
{
    Add("below", {0, 0, 100, 100});
    canvas.SetSortingLayer("UpperPopup");
    auto& top = SceneObject::CreateRect("Top", object).AddComponent<Canvas>();
    top.SetViewCamera(nullptr);
    SceneObject& element = Add("above", {-568, -320, 600, 400}, top.sceneObject());
    EXPECT_EQ(TopAt({10, 10}), "above");
    EXPECT_EQ(Camera::Main().Get(), &camera);
    // The canvas above all cameras is there also between two scenes, when there is no other camera.
    camera.DestroyNow();
    FrameLoop::Step();
    EXPECT_EQ(TopAt({10, 10}), "above");
    EXPECT_EQ(element.rectTransform().Size(), (Vec2{600, 400}));
}
