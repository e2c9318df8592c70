#pragma once
#include "engine/Asset.h"
#include "engine/draw/Mesh.h"

/// Makes the mesh that covers the dark cells of a grid: part 0 fills them, part 1 is a soft band that
/// straddles their outline. The grid is flat and square, with row 0 at the top and all of it below y = 0.
/// Dark cells must not touch at a corner only.
///
/// The band's texture holds an outer corner in its left half and an inner corner in its right half; both have
/// the dark at their lower right.
namespace BlackAreaGenerater {
/// An edge of the fill.
struct MESH_LINE {
    Vec2 pt_1, pt_2;
};
/// A corner of a piece of the band.
struct VINFO {
    Vec2 point, uv;
};

/// inData holds 1 for dark and 0 for clear, row by row. The band reaches inGradientWeight of a cell to each
/// side.
Asset<Mesh> GetMesh(int inMapWidth, int inMapHeight, std::span<const int> inData, float inBlockSize,
                    float inGradientWeight);
/// Every three lines that close become a triangle of the fill.
Asset<Mesh> GetMesh(std::span<const MESH_LINE> inLines, std::span<const VINFO> inVertices,
                    std::vector<uint32_t> inQuads);

/// Ends count; lines that run side by side never cross.
bool LineIntersect(Vec2 a_1, Vec2 a_2, Vec2 b_1, Vec2 b_2);
inline bool IsLineIntersect(const MESH_LINE& inA, const MESH_LINE& inB)
{
    return LineIntersect(inA.pt_1, inA.pt_2, inB.pt_1, inB.pt_2);
}
/// Equal for equal points in the same order.
std::string GetHash(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
} // namespace BlackAreaGenerater
