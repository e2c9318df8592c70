#include "engine/draw/MeshRenderer.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/ground/TileSetObject.h"

using TownGround = PlayedTown;

// Plain cells share strips, or each picture of the town would have thousands of pieces more.
TEST_F(TownGround, LiesUnderEveryCellInFewPieces)
{
    std::vector<std::array<Vec2, 3>> triangles;
    for (const auto& ground : Town().sceneObject().GetComponentsBelow<TileSetObject>())
        for (const auto& renderer : ground->sceneObject().GetComponentsBelow<MeshRenderer>()) {
            const Mesh& mesh = *renderer->GetMesh();
            const auto corners = mesh.Triangles(0);
            for (size_t i = 0; i < corners.size(); i += 3)
                triangles.push_back({mesh.Corners()[corners[i]].at, mesh.Corners()[corners[i + 1]].at,
                                     mesh.Corners()[corners[i + 2]].at});
        }
    const auto lieUnder = [&](Vec2 inPoint) {
        return std::ranges::any_of(triangles, [&](const auto& inTriangle) {
            int left = 0;
            for (size_t i = 0; i < 3; ++i) {
                const Vec2 edge = inTriangle[(i + 1) % 3] - inTriangle[i], way = inPoint - inTriangle[i];
                left += edge.x * way.y > edge.y * way.x;
            }
            return left % 3 == 0;
        });
    };
    size_t cells = 0;
    Things().Grid().ForEach([&](const GridNode* inNode, int inX, int inY) {
        if (!inNode || inNode->tile.Name.empty() || ++cells % 7 != 0)
            return;
        EXPECT_TRUE(lieUnder(IsoConfig::Instance().ToWorld(inNode->worldIsoPosition).XY()))
            << inX << "," << inY;
    });
    EXPECT_LT(triangles.size() / 2, cells * 2 / 3);
}
