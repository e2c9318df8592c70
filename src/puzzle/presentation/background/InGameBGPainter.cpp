#include "puzzle/presentation/background/InGameBGPainter.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/rules/TypeMap.h"

COMPONENT(InGameBGPainter);

void InGameBGPainter::Init()
{
    const auto tile = Sprite::Load("TexturePack/Ingame/BoardTiles/Episode_1/boardTile/board_tile");
    for (int index = 0; index < CELL_COUNT; ++index)
        if (BoardTileManager::It().GetTypeAt(index)) {
            SceneObject& cell = SceneObject::Create("Tile", sceneObject());
            cell.transform().SetLocalPosition(Coordinate::ToBlockPosition(index));
            auto& picture = cell.AddComponent<SpriteRenderer>();
            picture.SetSprite(tile);
            if (index % 2)
                picture.SetColor({0.97f, 0.95f, 0.92f, 1});
        }
}
