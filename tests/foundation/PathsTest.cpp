/*
 * Checks flight curves, easings, line crossings, the isometric grid, quad meshes, camera size and
 * vectors read from texts. Results are compared with values worked out by hand, through a small
 * tolerance where rounding may creep in. The grid test changes the global IsoConfig and restores
 * it; the camera test sets the screen size before each adjustment.
 */
#include "engine/TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/helpers/MRVExtension.h"
#include "foundation/helpers/MRVMath.h"
#include "foundation/helpers/QuadMesh.h"
#include "foundation/iso/IsoConfig.h"
#include <numbers>

using namespace FlyingPath;

static void ExpectNear(Vec3 inFound, Vec3 inExpected)
{
    EXPECT_LT((inFound - inExpected).Length(), 0.01f)
        << TextForm<Vec3>::Write(inFound) << " is not " << TextForm<Vec3>::Write(inExpected);
}

TEST(FlyingPath, CurvesGoFromTheFirstPointToTheLast)
{
    // Halfway, the weights are 1/8, 3/8, 3/8 and 1/8, so x is 3/8 + 1/8 = 0.5 and y is 6/8 = 0.75.
    ExpectNear(Bezier3<Vec3>({0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}, 0.5f), {0.5f, 0.75f, 0});
    EXPECT_EQ(Bezier2<Vec2>({1, 2}, {9, 9}, {3, 4}, 1), (Vec2{3, 4}));
    const Vec2 p[] = {{0, 1}, {5, 2}, {7, 8}, {-3, 4}, {2, 2}, {0.1f, 0.7f}};
    // Compared exactly: at both ends the other points must have no weight at all.
    EXPECT_EQ(Bezier5(p[0], p[1], p[2], p[3], p[4], p[5], 0), Vec3(p[0]));
    EXPECT_EQ(Bezier5(p[0], p[1], p[2], p[3], p[4], p[5], 1), Vec3(p[5]));
}

TEST(FlyingPath, ControlPointsTurnAroundTheEnd)
{
    ExpectNear(PullPointReferenceToLineWithAngle({3, 1}, {1, 1}, 0), {3, 1});
    // The offset from the end is (2, 0). A quarter turn makes it (0, 2), and adding the end (1, 1)
    // gives (1, 3).
    ExpectNear(PullPointReferenceToLineWithAngle({3, 1}, {1, 1}, std::numbers::pi_v<float> / 2), {1, 3});
    // Both limits are 0, which leaves chance no room.
    ExpectNear(GetRandomControlPointWithAngle({3, 1, 5}, {1, 1, 5}, 0, 0), {3, 1});
}

TEST(Easings, AFlightDrawsFarBackAndNeverReturns)
{
    // Both values follow from an overshoot of 4: 1 - 5 × 0.125 + 4 × 0.25 = 1.375, and 0.25 × (5 ×
    // 0.5 - 4) / 2 = -0.1875.
    EXPECT_FLOAT_EQ(Easings::Interpolate(0.5f, EEase::OUT_BACK), 1.375f);
    EXPECT_FLOAT_EQ(Easings::Interpolate(0.25f, EEase::IN_OUT_BACK), -0.1875f);
    EXPECT_EQ(Easings::Interpolate(0.75f, EEase::FLASH), 0.75f);
}

TEST(MRVMath, WhereLinesCross)
{
    using namespace MRVMath;
    EXPECT_EQ(GetIntersectPoint({0, 0}, {2, 2}, {0, 2}, {2, 0}), (Vec2{1, 1}));
    EXPECT_EQ(GetIntersectPoint({0, 0}, {1, 0}, {1, 0}, {1, 1}), (Vec2{1, 0}));
    // Touching at a shared starting point doesn't count as crossing. Parallel lines and a crossing
    // beyond the end of one line don't either.
    EXPECT_FALSE(HasIntersectPoint({0, 0}, {1, 0}, {0, 0}, {0, 1}));
    EXPECT_FALSE(HasIntersectPoint({0, 0}, {1, 0}, {0, 1}, {1, 1}));
    EXPECT_FALSE(HasIntersectPoint({0, 0}, {1, 0}, {2, -1}, {2, 1}));
    // A value on the lower bound is inside when the first flag is set.
    EXPECT_TRUE(CheckInnerValue(5, 10, 5, true, false));
    EXPECT_FALSE(CheckInnerValue(5, 10, 5, false, false));
}

TEST(IsoConfig, CellsLieInADiamond)
{
    using namespace ExtensionMethod;
    IsoConfig& config = IsoConfig::Instance();
    const IsoConfig before = std::exchange(config, {});
    config.TILE_SIZE = {68, 68};
    // A step along the first axis goes half a tile right and a quarter up, 34 and 17 for a size of
    // 68. The second axis goes left instead.
    ExpectNear(ConvertToWorldPosition({1, 0}, 0).XY(), {34, 17});
    ExpectNear(ConvertToWorldPosition({0, 1}, 0).XY(), {-34, 17});
    EXPECT_EQ(ConvertToIndex(ConvertToIsoPosition(TileIndexer{3, 8})), (TileIndexer{3, 8}));
    // Halves round to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(ConvertToIndex(Vec2{2.5f, 3.5f}), (TileIndexer{2, 4}));
    config = before;
}

TEST(QuadMesh, IsHeldByItsPivot)
{
    using namespace ExtensionMethod;
    const auto corners = [](MESH_PIVOT inPivot) { return CreateMesh(100, 50, inPivot, 2)->Bounds(); };
    // The scale of 2 turns 100 by 50 into 200 by 100. The pivot is the origin, so it decides how
    // much of the height lies below zero.
    EXPECT_EQ(corners(MESH_PIVOT::BOTTOM), (Rect{-100, 0, 200, 100}));
    EXPECT_EQ(corners(MESH_PIVOT::Top), (Rect{-100, -100, 200, 100}));
    EXPECT_EQ(corners(MESH_PIVOT::CENTER), (Rect{-100, -50, 200, 100}));
}

using ScreenFit = TestFrames;
TEST_F(ScreenFit, NarrowScreensShowTheWholeWidth)
{
    Camera& camera = object.AddComponent<Camera>();
    camera.SetOrthographicSize(320);
    Screen::SetSize(1920, 1080);
    MRVExtension::SetResolution(camera);
    EXPECT_EQ(camera.OrthographicSize(), 320);
    Screen::SetSize(1024, 768);
    MRVExtension::SetResolution(camera);
    // At 1024 by 768, a half height of 426 shows 426 × 1024 / 768 = 568 units to either side. The
    // wider screen before kept its 320.
    EXPECT_FLOAT_EQ(camera.OrthographicSize(), 426);
}

TEST(MRVExtension, VectorsFromTexts)
{
    // An unreadable number becomes 0, but a wrong count of numbers gives the zero vector.
    EXPECT_EQ(MRVExtension::ConvertToVector2("1.5,abc"), (Vec2{1.5f, 0}));
    EXPECT_EQ(MRVExtension::ConvertToVector2("1,2,3"), Vec2());
    EXPECT_EQ(MRVExtension::ConvertToVector3("1,2,3"), Vec3(1, 2, 3));
}
