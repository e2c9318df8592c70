#include "worldmap/scene/Town.h"
#include "engine/SceneObject.h"
#include "engine/draw/MeshRenderer.h"

COMPONENT(Town);

namespace {
constexpr Vec2 TILE{136, 68};
constexpr int REACH = 14;
constexpr float KERB = 7;
constexpr Color GRASS[] = {{0.655f, 0.835f, 0.416f, 1}, {0.627f, 0.812f, 0.384f, 1}};
constexpr Color SAND[] = {{0.965f, 0.878f, 0.725f, 1}, {0.937f, 0.835f, 0.667f, 1}};
constexpr Color KERB_COLOR{0.824f, 0.651f, 0.420f, 1};

bool IsPath(int inColumn, int inRow)
{
    const bool isSquare = std::abs(inColumn) <= 1 && std::abs(inRow) <= 1;
    return inColumn == 0 || inRow == 0 || isSquare;
}

void AddQuad(MeshData& ioMesh, std::array<Vec2, 4> inCorners, Color inColor)
{
    for (const Vec2 corner : inCorners) {
        ioMesh.parts[0].indices.push_back(uint32_t(ioMesh.vertices.size()));
        ioMesh.vertices.push_back(corner);
        ioMesh.colors.push_back(inColor);
    }
}
} // namespace

void Town::OnCreate()
{
    MeshData ground;
    ground.parts = {{.topology = MeshData::QUADS}};
    const auto lay = [&](bool inIsPath, Vec2 inShift, auto inColorOf) {
        const Vec2 right{TILE.x / 2, 0}, top{0, TILE.y / 2};
        for (int column = -REACH; column <= REACH; ++column)
            for (int row = -REACH; row <= REACH; ++row)
                if (IsPath(column, row) == inIsPath) {
                    const Vec2 middle = Vec2{float(column - row), float(column + row)} * TILE / 2 + inShift;
                    AddQuad(ground, {middle - right, middle + top, middle + right, middle - top},
                            inColorOf((column + row) & 1));
                }
    };
    // Paths lie a little higher than the grass in front of them.
    lay(false, {}, [](int inTurn) { return GRASS[inTurn]; });
    lay(true, {0, -KERB}, [](int) { return KERB_COLOR; });
    lay(true, {}, [](int inTurn) { return SAND[inTurn]; });
    sceneObject().AddComponent<MeshRenderer>().SetMesh(Asset<Mesh>::Make(std::move(ground)));
}
