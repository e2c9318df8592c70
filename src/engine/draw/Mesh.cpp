/*
 * Turns the game's mesh data into corners, triangles and boxes when they are first asked for.
 * Change marks them as out of date, and the next reader has WorkedOut build them all again.
 */
#include "engine/draw/Mesh.h"
#include "engine/draw/Gpu.h"

namespace {
// Starts at the first place rather than at (0, 0), which would stretch the box to the origin. An
// empty list gives an empty box.
template <class List, class F> Rect Around(const List& inList, F inPlaceOf)
{
    Vec2 least = inList.empty() ? Vec2() : inPlaceOf(inList[0]), most = least;
    for (const auto& each : inList) {
        const Vec2 at = inPlaceOf(each);
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}
} // namespace

Mesh::~Mesh()
{
    Gpu::Forget(*this);
}

Rect Mesh::Bounds() const
{
    return WorkedOut()._bounds;
}

std::span<const uint32_t> Mesh::Triangles(size_t inPart) const
{
    WorkedOut();
    if (inPart >= _data.parts.size())
        return {};
    // There is one more start than parts, so the next one exists for the last part too. Starts of
    // 0, 6, 18 give part 1 the 12 indices from 6 on.
    return std::span(_triangles).subspan(_partStarts[inPart], _partStarts[inPart + 1] - _partStarts[inPart]);
}

const Mesh& Mesh::WorkedOut() const
{
    if (std::exchange(_isWorkedOut, true))
        return *this;
    // The copy on the card was made from the old corners.
    Gpu::Forget(*this);
    _drawCount = 0;

    _corners.resize(_data.vertices.size());
    for (size_t i = 0; i < _corners.size(); ++i)
        _corners[i] = {_data.vertices[i].XY(),
                       i < _data.textureCoordinates.size() ? _data.textureCoordinates[i] : Vec2(),
                       i < _data.colors.size() ? Painter::Pack(_data.colors[i]) : ~0u};
    _bounds = Around(_corners, [](const Vertex& inCorner) { return inCorner.at; });

    _triangles.clear();
    _partStarts.assign(1, 0);
    for (const MeshData::Part& part : _data.parts) {
        const auto& from = part.indices;
        const size_t step = part.topology == MeshData::QUADS ? 4 : 3;
        // Indices left over at the end are dropped: 7 make two triangles. A quad 0, 1, 2, 3
        // becomes 0, 1, 2 and 0, 2, 3.
        for (size_t i = 0; i + step <= from.size(); i += step) {
            if (std::any_of(&from[i], &from[i] + step,
                            [&](uint32_t each) { return each >= _corners.size(); }))
                throw std::out_of_range("the mesh '" + _name + "' has no such corner");
            _triangles.insert(_triangles.end(), {from[i], from[i + 1], from[i + 2]});
            if (step == 4)
                _triangles.insert(_triangles.end(), {from[i], from[i + 2], from[i + 3]});
        }
        _partStarts.push_back(uint32_t(_triangles.size()));
    }
    _runBounds.clear();
    // Runs are counted over all parts together, as ForEachRunIn expects: 60 indices give boxes for
    // 24, 24 and 12.
    for (size_t first = 0; first < _triangles.size(); first += RUN)
        _runBounds.push_back(
            Around(std::span(_triangles).subspan(first, std::min<size_t>(RUN, _triangles.size() - first)),
                   [this](uint32_t inIndex) { return _corners[inIndex].at; }));
    return *this;
}
