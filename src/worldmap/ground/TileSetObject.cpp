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

void Lay(const Sprite& inSprite, Vec2 inPlace, MeshData& ioMesh)
{
    for (const uint32_t index : Sprite::TRIANGLES)
        ioMesh.parts[0].indices.push_back(index + uint32_t(ioMesh.vertices.size()));
    for (const Vec2 vertex : inSprite.Vertices())
        ioMesh.vertices.push_back(vertex * SPRITE_SCALE + inPlace);
    for (const Vec2 coordinate : inSprite.TextureCoordinates())
        ioMesh.textureCoordinates.push_back(coordinate);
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
        Lay(*sprite, IsoConfig::Instance().ToWorld(node->worldIsoPosition).XY(), mesh);
        if (mesh.vertices.size() >= MOST_VERTICES) {
            finishMesh();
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
