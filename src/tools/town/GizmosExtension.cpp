/*
 * Breaks shapes into single edges and hands them to `DebugLines`, keeping only x and y of each
 * place in the world. Cells and iso units first pass through `IsoConfig`; `GLLine` and
 * `GLTriangleStrip` expect world places already.
 */
#include "tools/town/GizmosExtension.h"
#include "tools/map/MapObject.h"
#include "tools/town/DebugLines.h"
#include "worldmap/objects/WorldObject.h"

namespace {
/// The point counts in cells.
Vec3 InWorld(Vec2 inPoint)
{
    return IsoConfig::Instance().ToWorld(ExtensionMethod::ConvertToIsoPosition(inPoint));
}
} // namespace

void GizmosExtension::GLLine(Vec3 inStart, Vec3 inEnd)
{
    DebugLines::Add({inStart.XY(), inEnd.XY(), {0, 0, 0, 1}});
}

void GizmosExtension::GLTriangleStrip(Vec3 inP1, Vec3 inP2, Vec3 inP3, Vec3 inP4, Color inColor)
{
    inColor.a = 0.3f;
    const Vec3 corners[] = {inP1, inP2, inP3, inP4};
    for (size_t i = 0; i < 4; ++i)
        DebugLines::Add({corners[i].XY(), corners[(i + 1) % 4].XY(), inColor});
}

// The bits of a corner's number say on which side it lies; an edge joins two that differ in one.
void GizmosExtension::DrawIsoWireCube_GL_Line(Vec3 inCenter, Vec3 inSize)
{
    // Number 5 has the bits 1 and 4 set, so it lies at +x, -y, +z, half the size from the centre.
    const auto corner = [&](int inNumber) {
        const auto side = [=](int inBit) { return inNumber & inBit ? 0.5f : -0.5f; };
        return IsoConfig::Instance().ToWorld(
            inCenter + Vec3(side(1) * inSize.x, side(2) * inSize.y, side(4) * inSize.z));
    };
    // Only clear bits are followed, so each edge comes once, from its lower number: 12 in all.
    for (int number = 0; number < 8; ++number)
        for (const int bit : {1, 2, 4})
            if (!(number & bit))
                GLLine(corner(number), corner(number | bit));
}

void GizmosExtension::DrawIsoWireCube_GL_Line(const Tiled::MapObject& inObject)
{
    // Starting at 1 gives each point a predecessor; fewer than two points draw nothing.
    if (inObject.ObjType == Tiled::ObjectType::Polygon)
        for (size_t i = 1; i < inObject.Points.size(); ++i)
            GLLine(InWorld(inObject.Points[i - 1]), InWorld(inObject.Points[i]));
}

void GizmosExtension::DrawIsoWireCube_GL_Line(const WorldObject& inObject, Color inColor)
{
    for (const TileIndexer offset : inObject.BlockedAreaIndexList()) {
        const TileIndexer cell = inObject.GridPos() + offset;
        // Cells are centred on whole numbers: cell (3, 4) reaches from (2.5, 3.5) to (3.5, 4.5).
        const auto corner = [=](float inX, float inY) { return InWorld({cell.x + inX, cell.y + inY}); };
        GLTriangleStrip(corner(-0.5f, -0.5f), corner(-0.5f, 0.5f), corner(0.5f, 0.5f), corner(0.5f, -0.5f),
                        inColor);
    }
}
