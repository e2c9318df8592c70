#include "worldmap/ground/TileSetObject.h"
#include "engine/Clock.h"
#include "engine/SceneObject.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Sprite.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/GameConfig.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/map/WorldGrid.h"

COMPONENT(TileSetObject);

namespace {
constexpr size_t MOST_VERTICES = 65'000;
constexpr double SECONDS_A_FRAME = 0.03;
/// Tiles are drawn at half their size.
constexpr float SPRITE_SCALE = 2;

/// How far plain ground reaches into the cells around it, so that no seam shows.
constexpr float OVERLAP = 0.1f;

/// A cell of one colour, which its picture's border tells. The next one of its column goes on with its strip.
struct PlainCell {
    int x = 0, y = 0;
    Rect picture;
    bool GoesOnAfter(const PlainCell& inLast) const
    {
        return x == inLast.x && y == inLast.y + 1 && picture == inLast.picture;
    }
};

void AddTriangles(MeshData& ioMesh)
{
    for (const uint32_t index : Sprite::TRIANGLES)
        ioMesh.parts[0].indices.push_back(index + uint32_t(ioMesh.vertices.size()));
}

void Lay(const Sprite& inSprite, Vec2 inPlace, MeshData& ioMesh)
{
    AddTriangles(ioMesh);
    for (const Vec2 vertex : inSprite.Vertices())
        ioMesh.vertices.push_back(vertex * SPRITE_SCALE + inPlace);
    for (const Vec2 coordinate : inSprite.TextureCoordinates())
        ioMesh.textureCoordinates.push_back(coordinate);
}

// Most ground is plain. Plain cells that follow each other in a column become one strip, which, unlike
// sprites, has no clear corners that are painted in vain.
void LayPlain(const Sprite& inSprite, Vec2 inPlace, bool inGoesOn, MeshData& ioMesh)
{
    const Vec2 x = IsoConfig::Instance().TILE_SIZE / 2, y{-x.x, x.y};
    if (inGoesOn) {
        // The strip's last edge moves on.
        for (Vec3& vertex : std::span(ioMesh.vertices).last(3).first(2))
            vertex = vertex + Vec3(y);
        return;
    }
    AddTriangles(ioMesh);
    for (const Vec2 corner : {x * -1 - y, y - x, x + y, x - y}) {
        ioMesh.vertices.push_back(inPlace + corner * (0.5f + OVERLAP));
        ioMesh.textureCoordinates.push_back(inSprite.Part().Center());
    }
}
} // namespace

void TileSetObject::Fields(FieldList& f)
{
    f("tileSetMeshRendererList", tileSetMeshRendererList);
}

Routine TileSetObject::GenerateTileSet(std::string inAreaName, std::vector<GridNode*> inTileList,
                                       Callback<bool> onSuccess)
{
    _areaName = std::move(inAreaName);
    co_await StartRoutine(Co_GenerateTileSet(std::move(inTileList), onSuccess));
}

Routine TileSetObject::Co_GenerateTileSet(std::vector<GridNode*> inTileList, Callback<bool> onSuccess)
{
    MeshData mesh;
    mesh.parts.resize(1);
    const auto finishMesh = [&] {
        tileSetMeshRendererList.back()->SetMesh(Asset<Mesh>::Make(std::exchange(mesh, {})));
        tileSetMeshRendererList.back()->SetSortingOrder(GameConfig::WORLD_LAYER_TILE);
        mesh.parts.resize(1);
    };
    OrderedMap<std::string, Asset<Sprite>> sprites;
    PlainCell last;
    double spent = 0;
    for (const GridNode* node : inTileList) {
        const std::string& name = node->tile.Name;
        if (ExtensionMethod::IsNullOrEmpty(name))
            continue;
        const Asset<Sprite> sprite = sprites.Has(name) ? sprites[name] : sprites[name] = FindTileSprite(name);
        if (!sprite)
            continue;
        const double begun = Clock::Real();
        tileSetMeshRendererList.back()->SharedMaterial()->SetMainTexture(sprite->GetTexture());
        const Vec2 place = IsoConfig::Instance().ToWorld(node->worldIsoPosition).XY();
        if (sprite->Border().IsNone()) {
            Lay(*sprite, place, mesh);
            last = {};
        } else {
            const PlainCell cell{node->gridX, node->gridY, sprite->Area()};
            LayPlain(*sprite, place, cell.GoesOnAfter(last), mesh);
            last = cell;
        }
        if (mesh.vertices.size() >= MOST_VERTICES) {
            finishMesh();
            last = {};
            SceneObject& next =
                tileSetMeshRendererList.back()->sceneObject().Copy(sceneObject(), EKeep::WORLD);
            tileSetMeshRendererList.push_back(next.GetComponent<MeshRenderer>());
        }
        if ((spent += Clock::Real() - begun) > SECONDS_A_FRAME) {
            spent = 0;
            co_await NextFrame{};
        }
    }
    finishMesh();
    onSuccess(true);
}

Asset<Sprite> FindTileSprite(std::string_view inName)
{
    const auto sprite = TownAssets::GetSprite("tiles", inName);
    if (!sprite)
        Log::Error(Text::Format("[Tile] {0}이 존재하지 않습니다.", inName));
    return sprite;
}
