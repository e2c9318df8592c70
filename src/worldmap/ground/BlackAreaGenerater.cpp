#include "worldmap/ground/BlackAreaGenerater.h"
#include "base/OrderedMap.h"
#include <map>
#include <set>

using namespace BlackAreaGenerater;

namespace {
/// A corner of the outline, and the square of the band around it.
struct VTX {
    /// `point` lies in the clear, `inner_point` in the dark, the two others on the square's other corners.
    Vec2 point, inner_dir, inner_point, l_point, r_point;
    /// The line of the grid that it lies on: -1 on the left and the upper border.
    int idx_x, idx_y;
    /// Dark cells around it: 1 at an outer corner, 3 at an inner one.
    int arround_sum = 1;
};
/// From left to right, or upwards.
struct LINE {
    const VTX *pt_1, *pt_2;
};

float Cross(Vec2 inA, Vec2 inB)
{
    return inA.x * inB.y - inA.y * inB.x;
}
float Dot(Vec2 inA, Vec2 inB)
{
    return inA.x * inB.x + inA.y * inB.y;
}
bool IsSame(Vec2 inA, Vec2 inB)
{
    return Dot(inA - inB, inA - inB) < 1e-10f;
}

std::vector<VTX> FindCorners(int inWidth, int inHeight, std::span<const int> inData, float inCell,
                             float inBand)
{
    std::vector<VTX> corners;
    const auto dark = [&](int inColumn, int inRow) { return inData[inColumn + inWidth * inRow]; };
    // At the upper left corner of a cell, which may lie one beyond the last.
    const auto add = [&](int inColumn, int inRow, int inRight, int inUp, float inReach) -> VTX& {
        const Vec2 base{inColumn * inCell, -inRow * inCell}, direction{float(inRight), float(inUp)};
        const Vec2 outer = base - direction * inReach, inner = base + direction * inReach;
        return corners.emplace_back(VTX{outer,
                                        direction,
                                        inner,
                                        {outer.x, inner.y},
                                        {inner.x, outer.y},
                                        inColumn == inWidth ? inWidth : inColumn - 1,
                                        inRow == inHeight ? inHeight : inRow - 1});
    };
    for (const int row : {0, inHeight})
        for (const int column : {0, inWidth})
            if (dark(std::min(column, inWidth - 1), std::min(row, inHeight - 1)))
                add(column, row, column == 0 ? 1 : -1, row == 0 ? -1 : 1, 0);
    for (const int column : {0, inWidth})
        for (int row = 1, cell = std::min(column, inWidth - 1); row < inHeight; ++row)
            if (const int up = dark(cell, row - 1) - dark(cell, row)) {
                VTX& corner = add(column, row, 0, up, inBand);
                corner.l_point = corner.r_point =
                    (up > 0) == (column == 0) ? corner.inner_point : corner.point;
            }
    for (const int row : {0, inHeight})
        for (int column = 1, cell = std::min(row, inHeight - 1); column < inWidth; ++column)
            if (const int right = dark(column, cell) - dark(column - 1, cell)) {
                VTX& corner = add(column, row, right, 0, inBand);
                if (right < 0)
                    std::swap(corner.l_point, corner.r_point);
            }
    for (int column = 1; column < inWidth; ++column)
        for (int row = 1; row < inHeight; ++row) {
            const int upperLeft = dark(column - 1, row - 1), upperRight = dark(column, row - 1),
                      lowerLeft = dark(column - 1, row), lowerRight = dark(column, row);
            if (const int sum = upperLeft + upperRight + lowerLeft + lowerRight; sum % 2 == 1)
                add(column, row, upperRight + lowerRight - upperLeft - lowerLeft,
                    upperLeft + upperRight - lowerLeft - lowerRight, inBand)
                    .arround_sum = sum;
        }
    return corners;
}

// Along a line of the grid the outline begins and ends in turn.
std::vector<LINE> JoinCorners(const std::vector<VTX>& inCorners)
{
    std::map<int, std::vector<const VTX*>> columns;
    OrderedMap<int, std::vector<const VTX*>> rows;
    for (const VTX& corner : inCorners) {
        columns[corner.idx_x].push_back(&corner);
        rows[corner.idx_y].push_back(&corner);
    }
    std::vector<LINE> lines;
    const auto pair = [&](auto& ioGridLines, float Vec2::*inAlong) {
        for (auto& [key, corners] : ioGridLines) {
            std::ranges::stable_sort(corners, {},
                                     [=](const VTX* inCorner) { return inCorner->point.*inAlong; });
            for (size_t i = 0; i + 1 < corners.size(); i += 2)
                lines.push_back({corners[i], corners[i + 1]});
        }
    };
    pair(columns, &Vec2::y);
    pair(rows, &Vec2::x);
    return lines;
}

std::array<Vec2, 4> CornerCoordinates(const VTX& inCorner)
{
    const float half = inCorner.arround_sum == 1 ? 0 : 0.5f;
    const float left = inCorner.inner_dir.x > 0 ? half : half + 0.5f, right = 2 * half + 0.5f - left;
    const float upper = inCorner.inner_dir.y > 0 ? 0 : 1, lower = 1 - upper;
    return {{{left, upper}, {right, upper}, {right, lower}, {left, lower}}};
}

// The upright lines also lay the squares at the corners, each once; a level line lays only what is between
// them.
std::vector<VINFO> LayBand(const std::vector<LINE>& inLines)
{
    std::vector<VINFO> band;
    std::set<std::string> laid;
    for (const auto& [p1, p2] : inLines) {
        std::array<Vec2, 8> s = {p1->inner_point, p1->point, p1->l_point, p1->r_point,
                                 p2->inner_point, p2->point, p2->l_point, p2->r_point};
        std::ranges::sort(s, {}, [](Vec2 inPoint) { return std::pair(inPoint.x, -inPoint.y); });
        const auto lay = [&](std::array<int, 4> inPoints, std::array<Vec2, 4> inCoordinates) {
            for (size_t i = 0; i < 4; ++i)
                band.push_back({s[inPoints[i]], inCoordinates[i]});
        };
        const auto layOnce = [&](std::array<int, 4> inPoints, std::array<Vec2, 4> inCoordinates) {
            if (laid.insert(GetHash(s[inPoints[0]], s[inPoints[1]], s[inPoints[2]], s[inPoints[3]])).second)
                lay(inPoints, inCoordinates);
        };
        if (p1->idx_y == p2->idx_y) {
            const float upper = p1->inner_dir.y > 0 ? 0 : 1;
            if (s[2].y != s[3].y || s[4].y != s[5].y)
                lay({2, 4, 5, 3}, {{{0.5f, upper}, {0.5f, upper}, {0.5f, 1 - upper}, {0.5f, 1 - upper}}});
            continue;
        }
        const float left = p1->inner_dir.x < 0 ? 1 : 0.5f, right = 1.5f - left;
        layOnce({1, 5, 6, 2}, {{{left, 1}, {right, 1}, {right, 0.8f}, {left, 0.8f}}});
        layOnce({0, 4, 5, 1}, CornerCoordinates(s[0].y > p2->idx_y ? *p1 : *p2));
        layOnce({2, 6, 7, 3}, CornerCoordinates(s[2].y < p1->idx_y ? *p1 : *p2));
    }
    return band;
}

// Joins corners through the dark wherever no line is in the way, until only triangles are left.
void AddDiagonals(std::vector<VTX> inCorners, std::vector<MESH_LINE>& ioLines)
{
    std::ranges::stable_sort(inCorners, {}, &VTX::idx_y);
    for (const VTX& from : inCorners)
        for (const VTX& to : inCorners) {
            const MESH_LINE line{from.inner_point, to.inner_point};
            const Vec2 way = line.pt_2 - line.pt_1;
            // Less than 45 degrees from the way inwards; at an inner corner, less than 135.
            const float ahead = Dot(from.inner_dir, way), aside = std::abs(Cross(from.inner_dir, way));
            const bool leadsInwards = ahead > (from.arround_sum == 1 ? aside : -aside);
            const auto isInTheWay = [&](const MESH_LINE& inOther) {
                return IsLineIntersect(line, inOther) && !IsSame(line.pt_1, inOther.pt_1) &&
                       !IsSame(line.pt_1, inOther.pt_2) && !IsSame(line.pt_2, inOther.pt_1) &&
                       !IsSame(line.pt_2, inOther.pt_2);
            };
            if (leadsInwards && std::ranges::none_of(ioLines, isInTheWay))
                ioLines.push_back(line);
        }
}
} // namespace

Asset<Mesh> BlackAreaGenerater::GetMesh(int inMapWidth, int inMapHeight, std::span<const int> inData,
                                        float inBlockSize, float inGradientWeight)
{
    const auto corners =
        FindCorners(inMapWidth, inMapHeight, inData, inBlockSize, inBlockSize * inGradientWeight);
    const auto outline = JoinCorners(corners);
    const auto band = LayBand(outline);
    std::vector<MESH_LINE> lines;
    for (const LINE& line : outline)
        lines.push_back({line.pt_1->inner_point, line.pt_2->inner_point});
    AddDiagonals(corners, lines);
    std::vector<uint32_t> quads;
    while (quads.size() < band.size())
        quads.push_back(uint32_t(quads.size()));
    return GetMesh(lines, band, std::move(quads));
}

Asset<Mesh> BlackAreaGenerater::GetMesh(std::span<const MESH_LINE> inLines, std::span<const VINFO> inVertices,
                                        std::vector<uint32_t> inQuads)
{
    MeshData mesh;
    for (const VINFO& vertex : inVertices) {
        mesh.vertices.push_back(vertex.point);
        mesh.textureCoordinates.push_back(vertex.uv);
    }
    mesh.textureCoordinates2 = mesh.textureCoordinates;

    const auto indexOf = [&](Vec2 inPoint) {
        uint32_t index = uint32_t(std::max<size_t>(inVertices.size(), 1) - 1);
        while (index > 0 && !IsSame(inVertices[index].point, inPoint))
            --index;
        return index;
    };
    std::vector<std::pair<uint32_t, uint32_t>> edges;
    std::map<uint32_t, std::set<uint32_t>> neighbours;
    for (const MESH_LINE& line : inLines) {
        const auto [a, b] = edges.emplace_back(indexOf(line.pt_1), indexOf(line.pt_2));
        neighbours[a].insert(b);
        neighbours[b].insert(a);
    }
    std::vector<uint32_t> fill;
    std::set<std::set<uint32_t>> known;
    for (const auto& [a, b] : edges)
        for (const uint32_t k : neighbours[a])
            if (neighbours[k].contains(b) && !inVertices.empty() && known.insert({k, a, b}).second) {
                const auto at = [&](uint32_t inIndex) { return inVertices[inIndex].point; };
                const bool isClockwise = Cross(at(a) - at(k), at(b) - at(k)) <= 0;
                const uint32_t second = isClockwise ? a : b, third = isClockwise ? b : a;
                // Three lines may also close around smaller triangles, or around a clearing.
                const auto isInside = [&](const auto& inCorner) {
                    const Vec2 p = at(inCorner.first);
                    return Cross(at(k) - p, at(second) - p) < 0 && Cross(at(second) - p, at(third) - p) < 0 &&
                           Cross(at(third) - p, at(k) - p) < 0;
                };
                if (std::ranges::none_of(neighbours, isInside))
                    fill.insert(fill.end(), {k, second, third});
            }
    mesh.parts = {{std::move(fill)}, {std::move(inQuads), MeshData::QUADS}};
    return Asset<Mesh>::Make(std::move(mesh));
}

bool BlackAreaGenerater::LineIntersect(Vec2 a_1, Vec2 a_2, Vec2 b_1, Vec2 b_2)
{
    const Vec2 a = a_2 - a_1, b = b_2 - b_1, between = b_1 - a_1;
    const float turn = Cross(a, b);
    if (turn == 0)
        return false;
    const float alongA = Cross(between, b) / turn, alongB = Cross(between, a) / turn;
    return 0 <= alongA && alongA <= 1 && 0 <= alongB && alongB <= 1;
}

std::string BlackAreaGenerater::GetHash(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    return Text::Format("{0}{1}{2}{3}{4}{5}{6}{7}", a.x, a.y, b.x, b.y, c.x, c.y, d.x, d.y);
}
