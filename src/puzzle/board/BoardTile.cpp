#include "puzzle/board/BoardTile.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(BoardTile);

void BoardTile::Init(int inIndex, int inType)
{
    Type = inType;
    transform().SetLocalPosition(BlockFactory::GetPosByIndex(inIndex));
    GetComponent<SpriteRenderer>()->SetSprite(nullptr);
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
    GetComponent<SpriteRenderer>()->SetSprite(
        WITHOUT_PICTURE(Type) ? nullptr
                              : InGameResourceManager::It().GetSprite(Text::Format("boardTiles_{0}", Type)));
}

void BoardTile::GetAttacked()
{
    Type = EBoardTileTypeUtil::GetNextTypeByAttack(Type);
    Draw();
}

void BoardTile::Remove()
{
    InGameObjectPoolManager::It().Tiles.Push(this);
}
