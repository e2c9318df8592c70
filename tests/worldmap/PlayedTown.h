#pragma once
#include "app/PlayedStage.h"
#include "engine/colliders/Collider.h"
#include "foundation/iso/CameraUtil.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

/// A player who has come home, with a finger on his town.
class PlayedTown : public PlayedStage {
protected:
    static WorldMapManager& Town() { return *WorldMapManager::Instance; }
    static WorldObjectManager& Things() { return *Town().ObjectManager(); }
    static WorldCameraController& View() { return *WorldCameraController::Instance(); }
    static Vec2 ViewCentre() { return View().CameraPosition().XY(); }

    /// 0 is the closest view, 1 the widest.
    static void LookAt(Vec2 inPlace, float inZoom = 0)
    {
        View().DoZoom(0, inZoom, EEase::LINEAR, {});
        View().DoMove(0, inPlace.x, inPlace.y, EEase::LINEAR, {});
        FrameLoop::Steps(2);
    }
    /// Brings a thing to the middle of the screen, and gives a pixel at which a finger finds it.
    static Vec2 PixelOf(std::string_view inId)
    {
        const auto thing = Things().GetObject(inId);
        LookAt(thing->CameraPivotPos().XY());
        for (float up = 0; up < 200; up += 10) {
            const Vec2 place = thing->CameraPivotPos().XY() + Vec2{0, up};
            if (const auto hit = Collider::At(place); hit && hit->sceneObject().IsBelow(thing->sceneObject()))
                return CameraUtil::Camera->WorldToScreen(place).XY();
        }
        ADD_FAILURE() << "No finger finds " << inId;
        return {};
    }
    static void Hold(Vec2 inPixel, int inFrames)
    {
        Input::Press(inPixel);
        FrameLoop::Steps(inFrames);
        Input::Release();
        FrameLoop::Steps(2);
    }
    /// The finger stays down.
    static void Drag(Vec2 inFrom, Vec2 inTo, int inFrames, int inFinger = 0)
    {
        Input::Press(inFrom, inFinger);
        for (int frame = 0; frame <= inFrames; ++frame) {
            FrameLoop::Step();
            Input::Move(Lerp(inFrom, inTo, float(frame) / inFrames), inFinger);
        }
        FrameLoop::Step();
    }
    static void PressBack()
    {
        Input::PressKey(EKey::BACK);
        FrameLoop::Step();
        Input::ReleaseKey(EKey::BACK);
        FrameLoop::Steps(30);
    }
    static void Send(const std::vector<ServerCall>& inCalls)
    {
        const auto answer = std::make_shared<std::optional<bool>>();
        Server::batch(inCalls).Send(Callback<bool>::Free([=](bool inIsSuccess) { *answer = inIsSuccess; }));
        RunUntil([=] { return answer->has_value(); });
        EXPECT_EQ(*answer, true);
    }
};
