/*
 * Reads a map object's shape from its JSON node, moves it from the editor's pixels to the world's
 * cells, and tells whether a point lies in it. ScaleObject takes the world's rows and columns from
 * GameConfig, so these must be set first. It changes the shape in place and must run just once for
 * each object.
 */
#include "tools/map/MapObject.h"
#include "foundation/settings/GameConfig.h"

namespace Tiled {
namespace {
Rect Around(const std::vector<Vec2>& inPoints)
{
    if (inPoints.empty())
        return {};
    const auto [left, right] = std::ranges::minmax(inPoints, {}, &Vec2::x);
    const auto [low, high] = std::ranges::minmax(inPoints, {}, &Vec2::y);
    return {left.x, low.y, right.x - left.x, high.y - low.y};
}
} // namespace

BaseObject::BaseObject(const Json& inNode)
    : Rotation(inNode.Has("rotation") ? 360 - inNode["rotation"].Float() : 0)
{
    const auto side = [&](const char* inKey) { return inNode.Has(inKey) ? inNode[inKey].Float() : 1; };
    Bounds = {inNode["x"].Float(), inNode["y"].Float(), side("width"), side("height")};
    if (inNode.Has("ellipse")) {
        ObjType = ObjectType::Ellipse;
    } else if (inNode.Has("polygon") || inNode.Has("polyline")) {
        ObjType = inNode.Has("polygon") ? ObjectType::Polygon : ObjectType::Polyline;
        for (const Json& point : inNode[ObjType == ObjectType::Polygon ? "polygon" : "polyline"].Items())
            Points.push_back({Bounds.x + point["x"].Float(), Bounds.y + point["y"].Float()});
        // Points are stored relative to the object: at 100,50 the point 10,-20 becomes 110,30. The
        // outline then decides the bounds, in place of the node's width and height.
        Bounds = Around(Points);
    }
}

BaseObject::BaseObject(ObjectType inType, Rect inBounds, float inRotation, std::vector<Vec2> inPoints)
    : ObjType(inType), Bounds(inBounds), Rotation(inRotation), Points(std::move(inPoints))
{
}

void BaseObject::ScaleObject(float inTileWidth, float inTileHeight)
{
    const float rows = float(GameConfig::WORLD_TILE_ROW_COUNT),
                columns = float(GameConfig::WORLD_TILE_COL_COUNT);
    // Height becomes the extent along x. Mirroring makes the far edge the near one, so the size is
    // taken off too: with 10 rows and tiles 32 high, y 64 and height 32 give 10 - 2 - 1 = 7.
    const Vec2 size{Bounds.height / inTileHeight, Bounds.width / inTileWidth};
    Bounds = {rows - Bounds.y / inTileHeight - size.x, columns - Bounds.x / inTileWidth - size.y, size.x,
              size.y};
    for (Vec2& point : Points)
        point = {rows - point.y / inTileHeight - 0.5f, columns - point.x / inTileWidth - 0.5f};
}

bool BaseObject::IsInPoint(Vec2 inPoint) const
{
    if (ObjType == ObjectType::Box)
        return Bounds.Contains(inPoint);
    const bool isOutline = ObjType == ObjectType::Polygon || ObjType == ObjectType::Polyline;
    // A polyline counts as closed only when its last point repeats the first exactly.
    if (!isOutline || Points.size() < 4 ||
        (ObjType == ObjectType::Polyline && Points.front() != Points.back()))
        return false;
    // Each edge that passes on one side of the point flips the answer, so an odd number means
    // inside. An edge owns its right end but not its left, so a shared corner isn't counted twice.
    // Upright edges fail that test, and multiplying instead of dividing needs no slope.
    bool isInside = false;
    Vec2 before = Points.back();
    for (const Vec2 point : Points) {
        const Vec2 a = before.x < point.x ? before : point, b = before.x < point.x ? point : before;
        if (a.x < inPoint.x && inPoint.x <= b.x &&
            (inPoint.y - a.y) * (b.x - a.x) < (b.y - a.y) * (inPoint.x - a.x))
            isInside = !isInside;
        before = point;
    }
    return isInside;
}

// A gid with its top flag set is too large for a signed 32-bit number, hence Long. 0x80000005
// gives GID 5 and a horizontal flip.
MapObject::MapObject(const Json& inNode, const MapObjectLayer& inLayer)
    : BaseObject(inNode), Name(inNode.Has("name") ? inNode["name"].Text() : "Object"),
      Type(inNode["type"].Text()), Properties(PropertyCollection::Of(inNode)),
      GID(uint32_t(inNode["gid"].Long()) & SpriteEffects::ID_BITS),
      Visible(!inNode.Has("visible") || inNode["visible"].Bool()), ParentObjectLayer(&inLayer),
      SpriteEffect(SpriteEffects::Of(uint32_t(inNode["gid"].Long())))
{
}
} // namespace Tiled
