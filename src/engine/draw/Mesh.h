#pragma once
#include "engine/Asset.h"
#include "engine/draw/Painter.h"

/// Triangles and quads made by the game. Colours and texture coordinates are optional: none is white, and (0,
/// 0).
struct MeshData {
    enum ETopology { TRIANGLES, QUADS };
    struct Part {
        std::vector<uint32_t> indices;
        ETopology topology = TRIANGLES;
    };

    std::vector<Vec3> vertices;
    std::vector<Color> colors;
    std::vector<Vec2> textureCoordinates;
    /// A second set, for who reads the mesh; no shader uses it.
    std::vector<Vec2> textureCoordinates2;
    /// Each is drawn with the material of the same number, or the last one.
    std::vector<Part> parts;
};

/// A shape, shared by the renderers that show it. Large ones that stay as they are cost next to nothing.
class Mesh {
public:
    Mesh() = default;
    explicit Mesh(MeshData inData, std::string_view inName = {}) : _name(inName), _data(std::move(inData)) {}
    ~Mesh();
    Mesh(const Mesh&) = delete;

    const std::string& Name() const { return _name; }
    const MeshData& Data() const { return _data; }
    /// The data for changing; not to be kept.
    MeshData& Change()
    {
        _isWorkedOut = false;
        return _data;
    }

    /// The box around the vertices.
    Rect Bounds() const;
    /// The vertices as `Painter` takes them, and a part's triangles: nothing when there is no such part.
    const std::vector<Vertex>& Corners() const { return WorkedOut()._corners; }
    std::span<const uint32_t> Triangles(size_t inPart) const;
    /// Gives runs of a part's triangles, in their order: all that reach into the area, and a few beside it.
    template <class F> void ForEachRunIn(size_t inPart, const Rect& inArea, F inCall) const;
    /// It was drawn before as it is now.
    bool IsSettled() const { return _drawCount++ > 0; }

private:
    friend class Gpu;
    const Mesh& WorkedOut() const;

    std::string _name;
    MeshData _data;

    mutable bool _isWorkedOut = false;
    mutable std::vector<Vertex> _corners;
    /// Of all parts, and where each begins; the last entry is their end.
    mutable std::vector<uint32_t> _triangles, _partStarts;
    mutable Rect _bounds;
    /// The box around each run of so many indices.
    static constexpr uint32_t RUN = 24;
    mutable std::vector<Rect> _runBounds;
    mutable uint32_t _drawCount = 0;

    /// The copy of the corners on the graphics card, and the run of the card that it was made in; 0
    /// when it is out of date.
    mutable uint32_t _copy = 0, _copyRun = 0;
};

template <class F> void Mesh::ForEachRunIn(size_t inPart, const Rect& inArea, F inCall) const
{
    for (std::span<const uint32_t> left = Triangles(inPart); !left.empty();) {
        const size_t first = left.data() - _triangles.data(),
                     count = std::min(RUN - first % RUN, left.size());
        const Rect& box = _runBounds[first / RUN];
        if (box.x <= inArea.x + inArea.width && inArea.x <= box.x + box.width &&
            box.y <= inArea.y + inArea.height && inArea.y <= box.y + box.height)
            inCall(left.first(count));
        left = left.subspan(count);
    }
}
