#include "foundation/iso/CameraUtil.h"
#include "engine/TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/iso/IsoConfig.h"
#include "foundation/iso/IsoTransform.h"
#include "foundation/settings/GameConfig.h"

namespace {
/// A world of 100 x 100 tiles.
class WorldCamera : public TestFrames {
protected:
    WorldCamera()
    {
        GameConfig::WORLD_TILE_ROW_COUNT = GameConfig::WORLD_TILE_COL_COUNT = 100;
        GameConfig::ProcessCameraLimit();
        CameraUtil::Camera = object.AddComponent<Camera>();
        CameraUtil::SetOrthoSize(GameConfig::WORLD_CAMERA_ZOOM_DEFAULT);
    }

    /// How far a camera there looks out of the world, at its worst corner.
    static float LooksOut(Vec2 inPlace)
    {
        using namespace GameConfig;
        const Vec2 middle = (WORLD_CAMERA_LEFT_LIMIT + WORLD_CAMERA_RIGHT_LIMIT) / 2;
        const float width = WORLD_CAMERA_RIGHT_LIMIT.x - middle.x,
                    height = WORLD_CAMERA_TOP_LIMIT.y - middle.y;
        const Vec2 half{CameraUtil::OrthoSize() * Screen::Aspect(), CameraUtil::OrthoSize()};
        const Vec2 corner{std::abs(inPlace.x - middle.x) + half.x, std::abs(inPlace.y - middle.y) + half.y};
        return (corner.x / width + corner.y / height - 1) * height;
    }
};
} // namespace

TEST_F(WorldCamera, StaysWhereItSeesNothingButTheWorld)
{
    const Vec2 middle = (GameConfig::WORLD_CAMERA_TOP_LIMIT + GameConfig::WORLD_CAMERA_BOTTOM_LIMIT) / 2;
    EXPECT_EQ(CameraUtil::GetComputedPosition(middle, true), middle);
    float worst = -1e9f;
    Vec2 at;
    for (float x = -5000; x <= 5000; x += 100)
        for (float y = -2500; y <= 2500; y += 100) {
            const Vec2 wished = middle + Vec2{x, y};
            const Vec2 allowed = CameraUtil::GetComputedPosition(wished, true);
            if (LooksOut(wished) < -1) {
                EXPECT_EQ(allowed, wished);
            }
            if (LooksOut(allowed) > worst)
                worst = LooksOut(allowed), at = wished - middle;
        }
    EXPECT_LT(worst, 1) << at.x << " " << at.y;
}

TEST_F(WorldCamera, WhatIsSeenLeadsBackToWhereItStands)
{
    auto& house = SceneObject::Create("House", object).AddComponent<IsoTransform>();
    house.SetPosition({480, 30, -96});
    const Vec3 seen = house.transform().Position();
    EXPECT_LT((IsoConfig::Instance().ToIso(seen) - house.Position()).Length(), 0.01f);
    EXPECT_LT((IsoConfig::Instance().ToGround(seen.XY(), 30) - house.Position()).Length(), 0.01f);
    house.SetPosition({480, 30, 0});
    EXPECT_GT(house.transform().Position().z, seen.z) << "further back";
}
