#pragma once
#include "engine/Geometry.h"

class WorldObject;
namespace Tiled {
struct MapObject;
}

/// Outlines over the town, for one frame. `DebugLines` shows them.
namespace GizmosExtension {
/// Black, between two places in the world.
void GLLine(Vec3 inStart, Vec3 inEnd);
/// The closed outline through four of them, see-through whatever the colour's alpha.
void GLTriangleStrip(Vec3 inP1, Vec3 inP2, Vec3 inP3, Vec3 inP4, Color inColor);

/// A box in iso units.
void DrawIsoWireCube_GL_Line(Vec3 inCenter, Vec3 inSize);
/// A polygon of the editor's map, without its last edge; nothing for other shapes.
void DrawIsoWireCube_GL_Line(const Tiled::MapObject& inObject);
/// Each cell that the thing blocks.
void DrawIsoWireCube_GL_Line(const WorldObject& inObject, Color inColor);
} // namespace GizmosExtension
