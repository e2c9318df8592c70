#include "puzzle/presentation/background/InGameBGController.h"
#include "engine/draw/Camera.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/session/InGameInitiator.h"
#include "server/data/rows/Mission.h"

COMPONENT(InGameBGController);

void InGameBGController::Init()
{
    Painter().ReturnToPool(_sprites);
    InitTiles();
    _edgeTileMaker.Init(Painter());
    LayLand();
}

InGameBGPainter::Sprite& InGameBGController::Lay(std::string_view inName, int inDepth)
{
    return *_sprites.emplace_back(&Painter().GetSprite(inName, inDepth));
}

// A window may change its shape while the stage is played: the land fills it, and what stands at its left
// border stays there.
void InGameBGController::LayLand()
{
    constexpr int LAND = 0;
    const float height = InGameInitiator::CameraSize();
    const Vec2 view{height * Camera::Main()->Aspect(), height};
    if (!_land.empty() && _view == view)
        return;
    _view = view;
    Painter().ReturnToPool(_land);
    auto& land = *_land.emplace_back(&Painter().GetSprite("base_tile", LAND));
    land.pos = Coordinate::ToBlockPosition(CELL_COUNT / 2);
    land.scale = {std::max(160.f, view.x / 4.8f), std::max(130.f, view.y / 3)};
    if (!GameConfig::INGAME_MAP_EDITOR)
        CreateSideGradientLayer();
}

void InGameBGController::OnUpdate()
{
    if (!_land.empty())
        LayLand();
}

void InGameBGController::InitTiles()
{
    constexpr int FLOOR = 1;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (StageDataManager::It().StageData.GetBoardDataAt(index))
            Lay(index % 2 ? "board_tile_odd" : "board_tile", FLOOR).pos = Coordinate::ToBlockPosition(index);
}

// Trees or an islet, half hidden by the left border of the screen. An upright one is higher than the trees,
// so there are more above and below. The lower ones come first: they stand in front.
void InGameBGController::CreateSideGradientLayer()
{
    constexpr int DEPTH = 10, ANCHOR = 90;
    constexpr float HALF_HIGH = 380, APART = 680;
    const bool areTrees = ServerStatics::Mission::GetCurrentEpisodeId() != 2;
    const int more = areTrees ? int(std::ceil(std::max(0.f, _view.y - HALF_HIGH) / APART)) : 0;
    const Vec2 middle{GameConfig::RESOLUTION_WIDTH * 0.5f - _view.x + float(ANCHOR + GetLeftImagePos()),
                      GameConfig::RESOLUTION_HEIGHT * 0.5f};
    for (int place = -more; place <= more; ++place)
        _land.emplace_back(&Painter().GetSprite("boardTiles_bg_left", DEPTH))->pos =
            middle + Vec2{0, float(place) * APART};
}

int InGameBGController::GetLeftImagePos()
{
    if (ServerStatics::Mission::GetCurrentEpisodeId() != 2)
        return -40;
    return Camera::Main()->Aspect() > GameConfig::RESOLUTION_4_3_RATIO ? -60 : -30;
}
