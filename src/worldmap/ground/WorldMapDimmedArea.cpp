#include "worldmap/ground/WorldMapDimmedArea.h"
#include "engine/SceneObject.h"
#include "engine/draw/MeshRenderer.h"
#include "foundation/settings/GameConfig.h"
#include "worldmap/ground/BlackAreaGenerater.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldGrid.h"

COMPONENT(WorldMapDimmedArea);

namespace {
constexpr float GRADIENT_WEIGHT = 0.48f;

// Upright edges are cut from the upper fifth of the inner corner, so nothing may change with the height
// there.
float BandDarkness(float u, float v)
{
    const float height = std::min(v / 0.8f, 1.f);
    const float part =
        std::min(u < 0.5f ? std::hypot(1 - 2 * u, height) : std::hypot(2 * u - 1, 1 - height), 1.f);
    const float soft = part * part * (3 - 2 * part);
    return u < 0.5f ? 1 - soft : soft;
}

Asset<Material> Paint(Color inColor, float (*inDarkness)(float u, float v))
{
    constexpr int WIDTH = 64, HEIGHT = 32;
    std::vector<uint8_t> pixels;
    for (int y = 0; y < HEIGHT; ++y)
        for (int x = 0; x < WIDTH; ++x) {
            const float alpha = inColor.a * inDarkness(x / (WIDTH - 1.f), y / (HEIGHT - 1.f));
            for (const float channel : {inColor.r, inColor.g, inColor.b, alpha})
                pixels.push_back(uint8_t(std::lround(channel * 255)));
        }
    const auto material = Asset<Material>::Make();
    material->SetMainTexture(Texture::OfSize(WIDTH, HEIGHT));
    material->MainTexture()->SetPixels(std::move(pixels));
    return material;
}
} // namespace

void WorldMapDimmedArea::Fields(FieldList& f)
{
    f("_body", _body)("_meshRenderer", _meshRenderer)("color", _color);
}

void WorldMapDimmedArea::OnCreate()
{
    _meshRenderer->SetMaterials(
        {Paint(_color, [](float, float) { return 1.f; }), Paint(_color, BandDarkness)});
    _meshRenderer->SetSortingOrder(GameConfig::WORLD_LAYER_DIMMED);
}

void WorldMapDimmedArea::GenerateDimmedArea(const MapData& inMapData, const WorldGrid& inGrid)
{
    const auto [width, height] = inMapData.MapSize;
    std::vector<int> isDark(width * height);
    inGrid.ForEach([&, width = width, height = height](const GridNode* inNode, int inX, int inY) {
        const Tile* tile = inMapData.BaseTiles({inX, inY});
        isDark[(height - 1 - inY) * width + inX] =
            inNode && !inNode->isOpenArea && tile && !tile->Name.empty();
    });
    const IsoConfig& iso = IsoConfig::Instance();
    _meshRenderer->SetMesh(
        BlackAreaGenerater::GetMesh(width, height, isDark, iso.SNAP_SIZE_ON_ISO(), GRADIENT_WEIGHT));

    const Vec3 corner = ExtensionMethod::ConvertToWorldPosition({0, height}, 0);
    _body->transform().SetLocalScale({1, 0.5f, 1});
    _body->transform().SetPosition(corner - Vec3(0, iso.TILE_SIZE.y / 2));
    _meshRenderer->transform().SetLocalAngle(45);
}
