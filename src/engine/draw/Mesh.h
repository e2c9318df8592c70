#pragma once
#include "engine/Asset.h"
#include "engine/Geometry.h"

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
    /// A second set for shaders that want one.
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
    /// The data for changing, within this call's statement or block.
    MeshData& Change()
    {
        ++_version;
        return _data;
    }
    /// The box around the vertices.
    Rect Bounds() const;

private:
    friend class Gpu;
    std::string _name;
    MeshData _data;
    uint32_t _version = 1;
    /// The copy on the graphics card, and the version it was made of.
    mutable uint32_t _copy[2] = {};
    mutable uint32_t _copiedVersion = 0;
    mutable Rect _bounds;
    mutable uint32_t _boundsVersion = 0;
};
