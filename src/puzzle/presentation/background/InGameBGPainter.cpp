#include "puzzle/presentation/background/InGameBGPainter.h"
#include "base/Log.h"
#include "engine/draw/MeshRenderer.h"
#include "server/data/rows/Mission.h"

COMPONENT(InGameBGPainter);

namespace {
constexpr const char* SHEETS[] = {"background", "boardTile"};
/// Of one sheet; beyond that the lowest are left out.
constexpr size_t MOST_SPRITES = 1000;
} // namespace

void InGameBGPainter::Init()
{
    for (size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        layer.sheet = Text::Format("TexturePack/Ingame/BoardTiles/Episode_{0}/{1}",
                                   ServerStatics::Mission::GetCurrentEpisodeId(), SHEETS[i]);
        layer.mesh = Asset<Mesh>::Make();
        const auto material = Asset<Material>::Make();
        material->SetMainTexture(Texture::Load(layer.sheet));
        auto& renderer = SceneObject::Create(SHEETS[i], sceneObject()).AddComponent<MeshRenderer>();
        renderer.SetMesh(layer.mesh);
        renderer.SetSharedMaterial(material);
    }
}

InGameBGPainter::Sprite& InGameBGPainter::GetSprite(std::string_view inName, int inDepth)
{
    Asset<::Sprite> picture;
    auto layer = std::ranges::find_if(_layers, [&](const Layer& each) {
        return bool(picture = ::Sprite::Load(Text::Format("{0}/{1}", each.sheet, inName)));
    });
    if (!picture) {
        Log::Error(Text::Format("The ground of episode {0} has no '{1}'",
                                ServerStatics::Mission::GetCurrentEpisodeId(), inName));
        layer = _layers.begin();
    }
    _isChanged = true;
    const auto above =
        std::ranges::find_if(layer->sprites, [=](auto& each) { return each.depth >= inDepth; });
    return *layer->sprites.insert(above, {std::move(picture), inDepth});
}

void InGameBGPainter::ReturnToPool(std::vector<Sprite*>& ioSprites)
{
    for (Layer& layer : _layers)
        layer.sprites.remove_if([&](Sprite& each) { return std::ranges::count(ioSprites, &each) > 0; });
    ioSprites.clear();
    _isChanged = true;
}

void InGameBGPainter::OnLateUpdate()
{
    if (std::exchange(_isChanged, false))
        std::ranges::for_each(_layers, UpdateMesh);
}

void InGameBGPainter::UpdateMesh(Layer& ioLayer)
{
    MeshData& mesh = ioLayer.mesh->Change();
    mesh = {};
    auto& quads = mesh.parts.emplace_back(MeshData::Part{{}, MeshData::QUADS}).indices;
    const size_t count = ioLayer.sprites.size();
    auto sprite = std::next(ioLayer.sprites.begin(), count - std::min(count, MOST_SPRITES));
    for (; sprite != ioLayer.sprites.end(); ++sprite)
        for (int corner = 0; sprite->picture && corner < 4; ++corner) {
            quads.push_back(uint32_t(mesh.vertices.size()));
            mesh.vertices.push_back(sprite->pos + sprite->picture->Vertices()[corner] * sprite->scale);
            mesh.textureCoordinates.push_back(sprite->picture->TextureCoordinates()[corner]);
        }
}
