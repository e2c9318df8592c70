/*
 * Checks how a camera turns points between world, viewport and screen, how its view fits the shape
 * of the screen, and which camera counts as the main one. The screen is opened without a window,
 * so its size is whatever the tests set.
 */
#include "engine/draw/Camera.h"
#include "../TestFrames.h"
#include "../TestPackage.h"
#include "engine/Template.h"
#include "engine/draw/Screen.h"

/// Cameras answer without any window.
class Cameras : public TestFrames {
protected:
    Cameras() { Screen::Open({.width = 1000, .height = 500, .window = Screen::Options::NONE}); }
    ~Cameras() override { Screen::Open({.window = Screen::Options::NONE}); }

    Camera& camera = SceneObject::Create("Camera", object).AddComponent<Camera>();
};

TEST_F(Cameras, TurnPointsOfTheWorldIntoPointsOfTheScreenAndBack)
{
    camera.SetOrthographicSize(330);
    camera.transform().SetLocalPosition({100, 50, -10});
    const auto near = [](Vec3 inA, Vec3 inB) { return (inA - inB).Length() < 0.01f; };
    // 1000 by 500 pixels with a half height of 330 give a half width of 660. Screen y runs
    // upwards, and z is the distance from the camera: 0 - (-10) = 10.
    EXPECT_PRED2(near, camera.WorldToScreen({100, 50, 0}), Vec3(500, 250, 10));
    EXPECT_PRED2(near, camera.WorldToViewport({100 + 660, 50 - 330, -10}), Vec3(1, 0, 0));
    EXPECT_PRED2(near, camera.ScreenToWorld({0, 500}), Vec3(100 - 660, 50 + 330, -10));

    camera.SetViewport({0, 0, 0.7f, 1});
    camera.transform().SetLocalAngle(30);
    EXPECT_PRED2(near, camera.ViewportToWorld({0.5f, 0.5f, 10}), Vec3(100, 50, 0));
    // The viewport is 700 pixels wide, so its middle is at 350; turning the camera leaves that
    // point in place.
    EXPECT_PRED2(near, camera.WorldToScreen({100, 50, 0}), Vec3(350, 250, 10));
    for (const Vec3 point : {Vec3(0, 0, 0), Vec3(-300, 44, 7)})
        EXPECT_PRED2(near, camera.ScreenToWorld(camera.WorldToScreen(point)), point);
}

TEST_F(Cameras, SeeMoreHeightWhereAWidthWouldNotFit)
{
    const TestPackage package;
    package.Write("Square.xml", R"(<object name="Square"><Camera size="100" width="300"/></object>)");
    const auto square = Template::Instantiate("Square", object)->GetComponent<Camera>();
    EXPECT_EQ(square->View(), (Rect{-200, -100, 400, 200}));
    Screen::SetSize(500, 1000);
    // On a screen half as wide as high, a height of 200 would show a width of 100. The 300 asked
    // for win, and the height grows to 600.
    EXPECT_EQ(square->View(), (Rect{-150, -300, 300, 600}));
    EXPECT_EQ(square->ScreenToWorld({500, 1000}).XY(), Vec2(150, 300));
}

TEST_F(Cameras, AreMainByTheirTagElseByTheirAge)
{
    auto& tagged = SceneObject::Create("Tagged", object);
    tagged.SetTag("MainCamera");
    tagged.AddComponent<Camera>();
    // The tagged camera is the younger one and still wins.
    EXPECT_EQ(Camera::Main()->Name(), "Tagged");
    tagged.SetActive(false);
    EXPECT_EQ(Camera::Main()->Name(), "Camera");
    camera.SetEnabled(false);
    EXPECT_FALSE(Camera::Main());
}
