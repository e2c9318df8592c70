#include "puzzle/presentation/background/InGameBGPainter.h"
#include "base/Log.h"
#include "engine/draw/MeshRenderer.h"
#include "puzzle/presentation/background/InGameBGSpriteImporter.h"
#include "server/data/rows/Mission.h"

COMPONENT(InGameBGPainter);

namespace {

/// Of one sheet; beyond that the lowest are left out.
constexpr size_t MOST_SPRITES = 1000;
void AddQuad(MeshData& ioMesh, const InGameBGPainter::Sprite& inPiece, Vec2 inSheetScale)
{
    const Vec2 scale = inPiece.scale * inSheetScale,
               shown = {std::min(inPiece.progress_left, 1.0f), std::min(inPiece.progress_up, 1.0f)};
    const Matrix place = Matrix::Of(inPiece.pos + inPiece.offset, {0, 0, -inPiece.rotation}, {scale, 1});
    const auto corners = inPiece.picture->Vertices(), onSheet = inPiece.picture->TextureCoordinates();
    for (size_t corner = 0; corner < corners.size(); ++corner) {
        ioMesh.parts[0].indices.push_back(uint32_t(ioMesh.vertices.size()));
        ioMesh.vertices.push_back(place.Point(corners[corner]));
        ioMesh.textureCoordinates.push_back(onSheet[0] + (onSheet[corner] - onSheet[0]) * shown);
        ioMesh.colors.push_back(inPiece.color32);
    }
}

} // namespace

void InGameBGPainter::Init()
{
    if (!_layers.empty())
        return;
    for (const auto& importer : sceneObject().GetComponentsBelow<InGameBGSpriteImporter>()) {
        importer->InitData(ServerStatics::Mission::GetCurrentEpisodeId());
        _layers.push_back({importer, Asset<Mesh>::Make()});
        importer->GetComponent<MeshRenderer>()->SetMesh(_layers.back().mesh);
    }
}

InGameBGPainter::Sprite& InGameBGPainter::GetSprite(std::string_view inName, int inDepth)
{
    Asset<::Sprite> picture;
    auto layer = std::ranges::find_if(
        _layers, [&](const Layer& each) { return bool(picture = each.importer->GetSprite(inName)); });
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
    mesh.parts.push_back({{}, MeshData::QUADS});
    const size_t count = ioLayer.sprites.size();
    auto sprite = std::next(ioLayer.sprites.begin(), count - std::min(count, MOST_SPRITES));
    for (; sprite != ioLayer.sprites.end(); ++sprite)
        if (sprite->picture && sprite->enable)
            AddQuad(mesh, *sprite, ioLayer.importer->GetScale(sprite->picture->Name()));
}
