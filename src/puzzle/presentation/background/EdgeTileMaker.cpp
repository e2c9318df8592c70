#include "puzzle/presentation/background/EdgeTileMaker.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "server/data/rows/Mission.h"

namespace {
enum EDeco { NOTHING, AT_EDGE, AT_SIDE, IN_CORNER };

/// What a quarter shows, by the cells of the board that it touches: 4 for the one above or below it, 2 for
/// the one beside it, 1 for the one across the corner.
constexpr struct {
    const char *top, *bottom;
    int depth;
    EDeco deco;
    /// The scale across of the left quarters and of the right ones: pictures are drawn for one side of a
    /// cell.
    int left, right;
} QUARTERS[8] = {
    {"center_normal", "center_normal", 2, NOTHING, 1, 1},
    {"out_curve_top_edge", "out_curve_bottom_edge", 2, NOTHING, 1, -1},
    {"out_curve_side_top", "out_curve_side_bottom", 2, AT_SIDE, 1, -1},
    {"side_normal", "side_normal", 3, AT_SIDE, 1, -1},
    {"out_curve_top", "out_curve_bottom", 2, AT_EDGE, -1, 1},
    {"top_normal", "bottom", 3, AT_EDGE, 1, 1},
    {"in_curve_top", "in_curve_bottom", 2, IN_CORNER, 1, -1},
    {"in_curve_top", "in_curve_bottom", 2, IN_CORNER, 1, -1},
};
constexpr float AWAY_FROM_TURF = 14;

bool HasTile(int inRow, int inColumn)
{
    return inRow >= 0 && inRow < ROW_COUNT && inColumn >= 0 && inColumn < COLUMN_COUNT &&
           StageDataManager::It().StageData.GetBoardDataAt(inRow * COLUMN_COUNT + inColumn) != 0;
}

Vec2 CentreOf(int inRow, int inColumn)
{
    return Coordinate::ToBlockPosition(0) +
           Vec2(float(inColumn * GameConfig::BLOCK_WIDTH), float(-inRow * GameConfig::BLOCK_HEIGHT));
}

/// What grows on a quarter: "" for nothing, as on most of them.
std::string GetDecoName(EDeco inPlace, bool isTop, bool isLeft)
{
    constexpr int PERCENT = 30;
    if (inPlace == NOTHING || Random::Int(0, 100) >= PERCENT)
        return {};
    const auto name = [](const char* inSide, int inKinds) {
        return Text::Format("tile_edge_deco_{0}_0_{1}", inSide, Random::Int(0, inKinds));
    };
    if (inPlace == IN_CORNER)
        return name(isTop ? "curve_top" : "curve_bottom", 2);
    if (inPlace == AT_EDGE)
        return isTop ? name("top", 3) : name("bottom", 2);
    return isLeft ? name("left", 4) : name("right", 3);
}
} // namespace

void EdgeTileMaker::Init(InGameBGPainter& inPainter)
{
    Clear();
    _painter = inPainter;
    for (int row = -1; row <= ROW_COUNT; ++row)
        for (int column = -1; column <= COLUMN_COUNT; ++column)
            if (!HasTile(row, column))
                AddGrass(row, column);
}

void EdgeTileMaker::Clear()
{
    if (_painter)
        _painter->ReturnToPool(_sprites);
}

void EdgeTileMaker::AddGrass(int inRow, int inColumn)
{
    const bool above = HasTile(inRow - 1, inColumn), below = HasTile(inRow + 1, inColumn),
               left = HasTile(inRow, inColumn - 1), right = HasTile(inRow, inColumn + 1);
    const Vec2 centre = CentreOf(inRow, inColumn);
    const bool isUnderButtons = inColumn == COLUMN_COUNT && inRow > ROW_COUNT / 2 && inRow < ROW_COUNT;
    if (!isUnderButtons && !GameConfig::INGAME_MAP_EDITOR)
        AddDeco(centre + Vec2(float(left - right), float(below - above)) * AWAY_FROM_TURF);
    if (above && below && left && right) {
        Add("boardTiles_edge_grass_1_tile", 2, centre);
        return;
    }
    for (int down : {-1, 1})
        for (int beside : {-1, 1})
            AddQuarter(inRow, inColumn, beside, down);
}

void EdgeTileMaker::AddQuarter(int inRow, int inColumn, int inRight, int inDown)
{
    const bool isTop = inDown < 0, isLeft = inRight < 0;
    const auto& quarter =
        QUARTERS[4 * HasTile(inRow + inDown, inColumn) + 2 * HasTile(inRow, inColumn + inRight) +
                 HasTile(inRow + inDown, inColumn + inRight)];
    const Vec2 centre = CentreOf(inRow, inColumn) + Vec2(GameConfig::BLOCK_WIDTH * inRight / 4.0f,
                                                         -GameConfig::BLOCK_HEIGHT * inDown / 4.0f);
    Add(Text::Format("boardTiles_edge_grass_{0}", isTop ? quarter.top : quarter.bottom), quarter.depth,
        centre)
        .scale.x = float(isLeft ? quarter.left : quarter.right);
    // Nothing grows on the upper corners of the board: the screen ends there.
    const int beside = inColumn + inRight;
    if (inRow < 0 && (beside < 0 || beside == COLUMN_COUNT))
        return;
    if (const std::string deco = GetDecoName(quarter.deco, isTop, isLeft); !deco.empty())
        Add(deco, quarter.depth + 1, centre);
}

// A flower, a stone, a turtle: on every tenth cell.
void EdgeTileMaker::AddDeco(Vec2 inCentre)
{
    constexpr int DEPTH = 10, PERCENT = 10;
    constexpr struct {
        int kinds, offset;
    } EPISODES[] = {{13, 20}, {5, 0}};
    const size_t episode = ServerStatics::Mission::GetCurrentEpisodeId() - 1;
    if (episode >= std::size(EPISODES) || Random::Int(0, 100) >= PERCENT)
        return;
    const auto [kinds, offset] = EPISODES[episode];
    const Vec2 place =
        inCentre + Vec2(float(Random::Int(-offset, offset)), float(Random::Int(-offset, offset)));
    Add(Text::Format("tile_deco_{0}", Random::Int(0, kinds)), DEPTH, place).scale = {0.8f, 0.8f};
}

InGameBGPainter::Sprite& EdgeTileMaker::Add(std::string_view inName, int inDepth, Vec2 inCentre)
{
    auto& sprite = _painter->GetSprite(inName, inDepth);
    sprite.pos = inCentre;
    _sprites.push_back(&sprite);
    return sprite;
}
