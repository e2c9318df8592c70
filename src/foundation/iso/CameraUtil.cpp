/*
 * Moves and measures the world map's camera and keeps its view inside a diamond.
 * ProcessCameraLimit derives an inner and an outer diamond from the grid and stores them in
 * GameConfig, where GetComputedPosition reads them; it has to run again when the size of the grid
 * changes. GetComputedPosition first clamps the wanted centre to rough bounds and then slides the
 * view along an edge if a corner still looks out. Camera has to be set before anything that reads
 * or moves the view, as the size of the view comes from it.
 */
#include "foundation/iso/CameraUtil.h"
#include "engine/SceneObject.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/iso/IsoConfig.h"
#include "foundation/settings/GameConfig.h"

Ref<Camera> CameraUtil::Camera;

float CameraUtil::OrthoSize()
{
    return Camera->OrthographicSize();
}
void CameraUtil::SetOrthoSize(float inSize)
{
    Camera->SetOrthographicSize(inSize);
}
Transform& CameraUtil::MainTransform()
{
    return Camera->transform();
}
Vec3 CameraUtil::MainPosition()
{
    return MainTransform().Position();
}
void CameraUtil::SetMainPosition(Vec3 inPosition)
{
    MainTransform().SetPosition(inPosition);
}

static bool IsWithin(Vec3 inViewportPoint, float inOffset)
{
    // The view runs from 0 to 1 on both axes, and its very border counts as outside. An offset of
    // 0.1 accepts what lies between -0.1 and 1.1.
    const auto isWithin = [=](float inPart) { return -inOffset < inPart && inPart < 1 + inOffset; };
    return isWithin(inViewportPoint.x) && isWithin(inViewportPoint.y);
}

bool CameraUtil::IsWorldPositionInScreen(Vec3 inPosition, float inOffset)
{
    return IsWithin(Camera->WorldToViewport(inPosition), inOffset);
}

bool CameraUtil::IsPositionOnViewport(Vec3 inScreenPoint)
{
    return IsWithin(Camera->ScreenToViewport(inScreenPoint), 0);
}

bool CameraUtil::IsOrthoCameraEqual(Vec3 inPosition)
{
    // Compared with the squared distance, so the camera may be about 0.03 units off. The z is
    // ignored.
    constexpr float NEAR = 0.001f;
    const Vec2 way = MainPosition().XY() - inPosition.XY();
    return way.x * way.x + way.y * way.y < NEAR;
}

Vec3 CameraUtil::GetObjectsCentroidPosition(const std::vector<Ref<SceneObject>>& inObjects)
{
    // The list must hold at least one object; at() throws for an empty one.
    const Vec3 first = inObjects.at(0)->transform().Position();
    if (inObjects.size() == 1)
        return first;
    // The middle of the box is not the average: objects at x 0, 0 and 9 give 4.5, not 3.
    Vec2 low = first.XY(), high = low;
    for (const auto& object : inObjects) {
        const Vec3 place = object->transform().Position();
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return (low + high) / 2;
}

// ---- The diamond

namespace {
struct Diamond {
    Vec2 left, right, top, bottom;
};

/// A corner of the camera's view, and the edge of the diamond that it has to stay behind.
struct Corner {
    /// -1 for the left and the lower ones, 1 for the others.
    float side, up;
    Vec2 start;
    // How much the edge rises per unit of x. Together with start it describes an endless line, so
    // EdgeAt also answers beyond the ends of the edge.
    float slope;

    float EdgeAt(float inX) const { return start.y + (inX - start.x) * slope; }
    bool IsOutside(Vec2 inView, Vec2 inHalf) const
    {
        // Takes the corner of a view centred at inView and measures its height over the edge. The
        // factor up turns the sign for lower corners, which are outside when they lie below. A
        // corner exactly on the edge is inside.
        return up * (inView.y + up * inHalf.y - EdgeAt(inView.x + side * inHalf.x)) > 0;
    }
};

// The points must differ in x. Neighbouring corners of the diamond do.
float Slope(Vec2 inFrom, Vec2 inTo)
{
    return (inTo.y - inFrom.y) / (inTo.x - inFrom.x);
}

/// In the order of `ECameraChecker`.
std::array<Corner, 4> CornersOf(const Diamond& inDiamond)
{
    const auto& [left, right, top, bottom] = inDiamond;
    return {{{-1, 1, left, Slope(left, top)},
             {1, 1, top, Slope(top, right)},
             {-1, -1, left, Slope(left, bottom)},
             {1, -1, bottom, Slope(bottom, right)}}};
}

Vec2 HalfView()
{
    // The orthographic size is half the height of the view, and the aspect is width by height.
    return {CameraUtil::OrthoSize() * Screen::Aspect(), CameraUtil::OrthoSize()};
}

// The bounds cross when the diamond is too small for the view.
float Clamp(float inValue, float inLow, float inHigh)
{
    // std::clamp may not be given crossed bounds. Here a value below inLow still gives inLow, and
    // any other gives at most inHigh: with bounds 6 and 4, 5 becomes 6 and 7 becomes 4.
    return inValue < inLow ? inLow : std::min(inValue, inHigh);
}

// A corner that looks out slides along its edge, inwards, until the other corner on its side is inside as
// well.
Vec2 Slide(Vec2 inView, Vec2 inHalf, const Corner& inCorner, const Corner& inOther)
{
    constexpr int POSITION_CHECK_REPEAT_COUNT = 100;
    // The x of the corner itself, not of the view's centre.
    const float start = inView.x + inCorner.side * inHalf.x;
    Vec2 view;
    for (int i = 0; i < POSITION_CHECK_REPEAT_COUNT; ++i) {
        // Each round moves the corner one unit inwards: a left corner at -12 tries -12, -11, -10.
        // The first round changes only the height.
        const float x = start - inCorner.side * float(i);
        // Puts the corner exactly on its edge and works back to the centre of the view. If the
        // other corner is still outside after the last round, the last view is returned as it is.
        view = {x - inCorner.side * inHalf.x, inCorner.EdgeAt(x) - inCorner.up * inHalf.y};
        if (!inOther.IsOutside(view, inHalf))
            break;
    }
    return view;
}
} // namespace

float CameraUtil::GetLinearEquationValueY(Vec2 inP1, Vec2 inP2, float inX)
{
    // The points must differ in x here, and in y for GetLinearEquationValueX.
    return inP1.y + (inX - inP1.x) * Slope(inP1, inP2);
}

float CameraUtil::GetLinearEquationValueX(Vec2 inP1, Vec2 inP2, float inY)
{
    return inP1.x + (inY - inP1.y) * (inP2.x - inP1.x) / (inP2.y - inP1.y);
}

bool CameraUtil::Check(ECameraChecker inChecker, Vec2 inPos, Vec2 inLeft, Vec2 inRight, Vec2 inTop,
                       Vec2 inBottom)
{
    const auto corners = CornersOf({inLeft, inRight, inTop, inBottom});
    // The checker's value is the index into the corners, so the enum and CornersOf must keep the
    // same order. A value beyond them gives false.
    return size_t(inChecker) < corners.size() && corners[size_t(inChecker)].IsOutside(inPos, HalfView());
}

Vec2 CameraUtil::GetComputedPosition(Vec2 inPos, bool inLimit)
{
    using namespace GameConfig;
    const auto [left, right, top, bottom] =
        inLimit ? Diamond{WORLD_CAMERA_LEFT_LIMIT, WORLD_CAMERA_RIGHT_LIMIT, WORLD_CAMERA_TOP_LIMIT,
                          WORLD_CAMERA_BOTTOM_LIMIT}
                : Diamond{WORLD_CAMERA_LEFT_INNER_LIMIT, WORLD_CAMERA_RIGHT_INNER_LIMIT,
                          WORLD_CAMERA_TOP_INNER_LIMIT, WORLD_CAMERA_BOTTOM_INNER_LIMIT};
    const Vec2 half = HalfView();
    const auto [leftTop, rightTop, leftBottom, rightBottom] = CornersOf({left, right, top, bottom});

    constexpr float MARGIN = 2;
    // The x bounds are where the upper edges have risen by half the view's height over the side
    // corners: with a slope of 0.5 and a half height of 10, that is 20 units in from the left
    // corner, plus the margin and half the width. The y bounds are those of a view centred under
    // the top or over the bottom corner, with its left corner on the edge.
    const Vec2 view{Clamp(inPos.x, left.x + half.y / leftTop.slope + MARGIN + half.x,
                          top.x + (right.y + half.y - top.y) / rightTop.slope - MARGIN - half.x),
                    Clamp(inPos.y, leftBottom.EdgeAt(bottom.x - half.x) + half.y,
                          leftTop.EdgeAt(top.x - half.x) - half.y)};
    // Only the first corner that looks out is mended.
    const std::pair<const Corner&, const Corner&> sides[] = {
        {leftTop, leftBottom}, {rightTop, rightBottom}, {leftBottom, leftTop}, {rightBottom, rightTop}};
    // Each pair shares a side, because Slide moves the view along x away from that side.
    for (const auto& [corner, other] : sides)
        if (corner.IsOutside(view, half))
            return Slide(view, half, corner, other);
    return view;
}

void Resolution::SetResolution()
{
    // Half of 640 divided by the aspect gives half the height: an aspect of 0.5 gives 640, a view
    // 640 wide and 1280 high. At exactly the design's aspect the size stays as it was.
    if (Screen::Aspect() != SCREEN_WIDTH / SCREEN_HEIGHT)
        CameraUtil::SetOrthoSize(SCREEN_WIDTH / 2 / Screen::Aspect());
}

void GameConfig::ProcessCameraLimit()
{
    const int lastRow = WORLD_TILE_ROW_COUNT - 1, lastColumn = WORLD_TILE_COL_COUNT - 1;
    const auto place = [](int inX, int inY) {
        return ExtensionMethod::ConvertToWorldPosition(TileIndexer{inX, inY}, 0).XY();
    };
    // World x grows with the first index and falls with the second, while y grows with both. So
    // the highest cell has both indices at their end, and the two side corners have one at its end
    // and the other at 0.
    WORLD_CAMERA_TOP_INNER_LIMIT = place(lastRow, lastColumn);
    WORLD_CAMERA_BOTTOM_INNER_LIMIT = place(0, 0);
    WORLD_CAMERA_LEFT_INNER_LIMIT = place(0, lastColumn);
    WORLD_CAMERA_RIGHT_INNER_LIMIT = place(lastRow, 0);
    // The outer corners are those of the corner tiles.
    const Vec2 halfTile = Vec2{float(TILE_WIDTH), float(TILE_HEIGHT)} / 2;
    WORLD_CAMERA_TOP_LIMIT = WORLD_CAMERA_TOP_INNER_LIMIT + Vec2{0, halfTile.y};
    WORLD_CAMERA_BOTTOM_LIMIT = WORLD_CAMERA_BOTTOM_INNER_LIMIT - Vec2{0, halfTile.y};
    WORLD_CAMERA_LEFT_LIMIT = WORLD_CAMERA_LEFT_INNER_LIMIT - Vec2{halfTile.x, 0};
    WORLD_CAMERA_RIGHT_LIMIT = WORLD_CAMERA_RIGHT_INNER_LIMIT + Vec2{halfTile.x, 0};
}
