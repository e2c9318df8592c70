#include "puzzle/presentation/background/InGameBGController.h"
#include "engine/draw/Camera.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/StageData.h"
#include "puzzle/rules/TypeMap.h"
#include "puzzle/session/InGameInitiator.h"

COMPONENT(InGameBGController);

void InGameBGController::Init()
{
    InitTiles();
    _edgeTileMaker.Init(Painter());
    if (!GameConfig::INGAME_MAP_EDITOR)
        CreateSideLayer();
}

void InGameBGController::InitTiles()
{
    constexpr int LAND = 0, FLOOR = 1;
    auto& land = Painter().GetSprite("base_tile", LAND);
    land.pos = Coordinate::ToBlockPosition(CELL_COUNT / 2);
    land.scale = {16, 13};
    for (int index = 0; index < CELL_COUNT; ++index)
        if (StageDataManager::It().StageData.GetBoardDataAt(index))
            Painter().GetSprite(index % 2 ? "board_tile_odd" : "board_tile", FLOOR).pos =
                Coordinate::ToBlockPosition(index);
}

// Trees or an islet, half hidden by the left border of the screen.
void InGameBGController::CreateSideLayer()
{
    constexpr int DEPTH = 10;
    const float aspect = Camera::Main()->Aspect();
    const float border = GameConfig::RESOLUTION_WIDTH * 0.5f - InGameInitiator::CameraSize() * aspect;
    const float offset = aspect > GameConfig::RESOLUTION_4_3_RATIO ? 50 : 10;
    Painter().GetSprite("boardTiles_bg_left", DEPTH).pos = {border + offset,
                                                            GameConfig::RESOLUTION_HEIGHT * 0.5f};
}
