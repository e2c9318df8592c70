#include "app/popups/small/PopupExitApp.h"
#include "worldmap/PlayedTown.h"

class TownCamera : public PlayedTown {
protected:
    TownCamera() { LookAt(MIDDLE); }
    static constexpr Vec2 MIDDLE{0, 2000};
};

TEST_F(TownCamera, TheGroundStaysUnderAFingerAndGlidesOnAfterAFlick)
{
    Drag({700, 300}, {500, 300}, 40);
    FrameLoop::Steps(40);
    // One and a half units a pixel, less the hundredth of the screen after which a drag begins.
    EXPECT_NEAR(ViewCentre().x, (200 - 15) * 1.5f, 2);
    Input::Release();
    FrameLoop::Steps(30);
    EXPECT_NEAR(ViewCentre().x, (200 - 15) * 1.5f, 2) << "it had rested";

    Drag({200, 300}, {900, 300}, 8);
    Input::Release();
    FrameLoop::Steps(2);
    const float before = ViewCentre().x;
    FrameLoop::Step();
    EXPECT_NEAR((before - ViewCentre().x) * 60, 2000, 10);
    Hold({568, 300}, 2);
    const Vec2 caught = ViewCentre();
    FrameLoop::Steps(10);
    EXPECT_EQ(ViewCentre(), caught);
}

TEST_F(TownCamera, TwoFingersAndTheWheelZoomWithinTheLimits)
{
    Input::Press({300, 300}, 1);
    Drag({800, 300}, {350, 300}, 20, 2);
    FrameLoop::Steps(20);
    EXPECT_EQ(CameraUtil::OrthoSize(), 721);
    Input::Release(1);
    Input::Release(2);
    FrameLoop::Steps(40);
    EXPECT_NEAR(CameraUtil::OrthoSize(), 720, 0.01);

    Input::Move({568, 300});
    for (int step = 0; step < 8; ++step) {
        Input::TurnWheel(1);
        FrameLoop::Steps(4);
    }
    FrameLoop::Steps(60);
    EXPECT_NEAR(CameraUtil::OrthoSize(), 480, 0.01);

    Show(1600, 450);
    LookAt(MIDDLE + Vec2{0, 5000}, 1);
    const float north = ViewCentre().y;
    LookAt(MIDDLE - Vec2{0, 5000}, 1);
    EXPECT_GT(north - ViewCentre().y, 500) << "At 32:9 the widest view can't be moved";
    Show(1200, 450);
    LookAt(MIDDLE, 0.5f);
    EXPECT_NEAR(CameraUtil::OrthoSize(), 600, 0.01) << "what a scene shows on every screen";
}

// Whatever is in sight is switched on, and no corner of the screen looks beyond the ground.
TEST_F(TownCamera, NothingPopsInAndTheViewNeverLeavesTheMap)
{
    const auto check = [] {
        const Rect view = View().CameraRect(1);
        for (const auto& [id, thing] : Things().ObjectList()) {
            const Rect box = thing->MapObjectData()->WorldRect();
            if (Overlap({box.x + 50, box.y + 50, box.width - 100, box.height - 100}, view) &&
                std::min(box.width, box.height) > 100 && !thing->sceneObject().IsActive())
                ADD_FAILURE() << id << " is missing";
        }
        for (const float x : {view.x + 20, view.x + view.width - 20})
            for (const float y : {view.y + 20, view.y + view.height - 20})
                EXPECT_TRUE(Things().FindGridNodeFromWorldPosition({x, y})) << x << "," << y;
    };
    for (const float zoom : {0.f, 1.f})
        for (const Vec2 way : {Vec2{300, 0}, {0, 200}, {-300, 0}, {0, -200}, {200, 150}}) {
            Show(1136, 640);
            LookAt(MIDDLE, zoom);
            Drag({568, 320}, Vec2{568, 320} + way, 12);
            Input::Release();
            for (int frame = 0; frame < 150 && !HasFailure(); ++frame) {
                FrameLoop::Step();
                check();
            }
            Show(1600, 720);
            check();
        }
}

TEST_F(TownCamera, AScenesMoveCallsBackOnceHoweverItEnds)
{
    int calls = 0;
    const auto move = [&](float inSeconds) {
        View().DoMove(inSeconds, 300, 2100, EEase::OUT_BACK, Callback<>::Free([&] { ++calls; }));
    };
    move(1);
    move(1);
    EXPECT_EQ(calls, 1);
    WorldTouchController::Instance()->SetTouchEnable(false);
    EXPECT_EQ(calls, 2);
    move(0.5f);
    FrameLoop::Steps(60);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(ViewCentre(), (Vec2{300, 2100}));
    move(0);
    View().Clear();
    EXPECT_EQ(calls, 4);
}

TEST_F(TownCamera, OnlyAFingerThatCameDownOnTheTownTapsIt)
{
    // A butterfly over the spot would take the finger.
    for (const auto& collider : Town().sceneObject().GetComponentsBelow<Collider>())
        if (collider->sceneObject().Tag() == "FlyingObject")
            collider->SetEnabled(false);
    int taps = 0;
    const Tracked listener;
    WorldTouchController::Instance()->AddTapEvent({&listener, [&](Vec2, Ref<Collider>) { ++taps; }});
    Hold({568, 320}, 200);
    EXPECT_EQ(taps, 1) << "however long it rests";
    Drag({568, 320}, {468, 320}, 10);
    Input::Release();
    FrameLoop::Steps(2);
    EXPECT_EQ(taps, 1);

    Hold({568, 320}, 1);
    Tap("_btnStartStage");
    EXPECT_EQ(taps, 2);
}

TEST_F(TownCamera, TheBackKeyAsksBeforeItLeaves)
{
    PressBack();
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupExitApp>());
    PressBack();
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}
