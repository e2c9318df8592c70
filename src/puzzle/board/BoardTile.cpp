/*
 * Shows the ground of one cell as a sprite and carries its kind through hits until the tile
 * returns to its pool. Init places and draws it, GetAttacked moves it to the next kind and draws
 * again, and Remove clears it and gives it back. Draw decides whether there is a picture, and
 * BoardTilePainter finds the sprite for the kind.
 */
#include "puzzle/board/BoardTile.h"
#include "base/Text.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(BoardTile);

void BoardTile::Init(int inIndex, int inType)
{
    Index = inIndex;
    Type = inType;
    transform().SetLocalPosition(BlockFactory::GetPosByIndex(inIndex));
    // A reused tile may still show its last picture, and Draw returns early for channels without
    // touching the sprite, so it is emptied here.
    Renderer()->SetSprite(nullptr);
    Draw();
}

void BoardTile::Draw()
{
    using namespace EBoardTileType;
    constexpr KindSet WITHOUT_PICTURE = {NOT_EXIST, NORMAL, {WATER_GULLY_START, WATER_GULLY_END}};
    // In play they are painted as a whole, and painters may give a tile a picture of their own.
    constexpr KindSet CHANNELS = {{WATER_WAY_START, WATER_WAY_END}, {GULLY_START, GULLY_END}};
    if (CHANNELS(Type) && !GameConfig::INGAME_MAP_EDITOR)
        return;
    if (WITHOUT_PICTURE(Type))
        Renderer()->SetSprite(nullptr);
    else
        BoardTilePainter::SetSprite(*this);
}

Ref<SpriteRenderer> BoardTile::Renderer() const
{
    return GetComponent<SpriteRenderer>();
}

void BoardTile::GetAttacked()
{
    // The kind changes before the redraw, which reads it. BoardLayer::RemoveAt copies the new Type
    // into the record afterwards.
    Type = EBoardTileTypeUtil::GetNextTypeByAttack(Type);
    Draw();
}

void BoardTile::Remove()
{
    // Cleared first, so that the tile enters the pool inactive and with Type -1. A subclass with a
    // pool of its own has to override this, as the tile goes to the plain pool here.
    Clear();
    InGameObjectPoolManager::It().Tiles.Push(this);
}

void BoardTile::Clear()
{
    Type = -1;
    sceneObject().SetActive(false);
}

void BoardTilePainter::SetSprite(BoardTile& outTile)
{
    SetSprite(*outTile.Renderer(), outTile.Type);
}

void BoardTilePainter::SetSprite(SpriteRenderer& outRenderer, int inType)
{
    // The sprite name is built from the number of the kind: 12, if above NORMAL, asks for
    // boardTiles_12.
    outRenderer.SetSprite(inType > EBoardTileType::NORMAL
                              ? InGameResourceManager::It().GetSprite(Text::Format("boardTiles_{0}", inType))
                              : nullptr);
}
