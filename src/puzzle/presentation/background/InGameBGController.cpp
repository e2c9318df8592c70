#include "puzzle/presentation/background/InGameBGController.h"
#include "engine/draw/Camera.h"
#include "foundation/GameConfig.h"
#include "foundation/GameServices.h"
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
        CreateSideGradientLayer();
}

void InGameBGController::InitTiles()
{
    constexpr int LAND = 0, FLOOR = 1;
    constexpr Color DARKER{0.97f, 0.95f, 0.92f, 1};
    auto& land = Painter().GetSprite("base_tile", LAND);
    land.pos = Coordinate::ToBlockPosition(CELL_COUNT / 2);
    land.scale = {16, 13};
    for (int index = 0; index < CELL_COUNT; ++index)
        if (StageDataManager::It().StageData.GetBoardDataAt(index)) {
            auto& tile = Painter().GetSprite("board_tile", FLOOR);
            tile.pos = Coordinate::ToBlockPosition(index);
            if (index % 2)
                tile.color = DARKER;
        }
}

// Half hidden by the left border of the screen.
void InGameBGController::CreateSideGradientLayer()
{
    constexpr int DEPTH = 10;
    const float border =
        GameConfig::RESOLUTION_WIDTH * 0.5f - InGameInitiator::CameraSize() * Camera::Main()->Aspect();
    Painter().GetSprite("boardTiles_bg_left", DEPTH).pos = {border + 50,
                                                            GameConfig::RESOLUTION_HEIGHT * 0.5f};
}
