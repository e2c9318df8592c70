/*
 * Looks at the board once, values the possible moves and plays the best with a simulated finger. A
 * Glance copies the block types and gives each cell a worth; Swaps and Blasts then turn these into
 * moves. MakeMove weighs all the blasts, but only up to five of the swaps, and hands the winner to
 * Drag, which steps the frames itself. It doesn't check that the board is ready, so IsAsked has to
 * be asked first.
 */
#include "tools/test/OrdinaryPlayer.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/objects/goals/HiddenObjectLayer.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MatchFinder.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/MissionBlockManager.h"

using namespace EBlockTypeUtil;

namespace {
/// How many of the possible swaps come to his mind.
constexpr size_t IN_MIND = 5;

// One touch of the board. Candidates compete by worth alone, so swaps, blasts and cleaner runs
// have to be valued on the same scale.
struct Move {
    int from = -1;
    /// Of the finger, in board units; none for a tap.
    Vec2 way;
    float worth = -1;
};

bool IsWanted(int inGoal)
{
    return MissionManager::It().GetRemainItemCount(inGoal) > 0;
}

Vec2 Way(int inFrom, int inTo)
{
    return Coordinate::ToBlockPosition(inTo) - Coordinate::ToBlockPosition(inFrom);
}

/// What he makes of the board. A block of a goal's colour is worth 1.
class Glance {
public:
    Glance()
    {
        for (int index = 0; index < CELL_COUNT; ++index) {
            // Added, not assigned: WantWayOfBear may already have put worth on this cell from an
            // earlier index.
            _cellWorth[index] += WorthOfGround(index);
            if (IsTriggerBlock(_types[index]))
                WantWayOfBear(index);
        }
    }

    std::vector<Move> Swaps() const
    {
        std::vector<Move> swaps;
        // Only the right and lower neighbours are tried, so each pair comes up once. A swap
        // without a match has no worth and is left out.
        for (int from = 0; from < CELL_COUNT; ++from)
            for (int direction : {EDirection::RIGHT, EDirection::BOTTOM})
                if (const int to = IndexUtil::GetIndexByDirection(from, direction); CanSwap(from, to))
                    if (const float worth = WorthOfSwap(from, to); worth > 0)
                        swaps.push_back({from, Way(from, to), worth});
        return swaps;
    }

    std::vector<Move> Blasts() const
    {
        std::vector<Move> blasts;
        // Unlike swaps, blasts of no worth stay in the list, so there can be a move even when no
        // swap is possible.
        for (int index = 0; index < CELL_COUNT; ++index) {
            const int type = _types[index];
            if (!IsSpecialBlock(type) || LiveBoard::It().HasPretzelAt(index))
                continue;
            // A cleaner needs a direction and a rainbow a partner, so each of them can yield
            // several moves. The rest need only a tap, which is a move without a way.
            if (type == SPECIAL_CLEANER)
                AddCleanerRuns(index, blasts);
            else if (type == SPECIAL_RAINBOW)
                AddRainbowSwaps(index, blasts);
            else
                blasts.push_back({index, {}, WorthOfBlast(index)});
        }
        return blasts;
    }

private:
    // ---- Cells

    float WorthOfGround(int inIndex) const
    {
        const int ground = BoardTileManager::It().GetTypeAt(inIndex);
        if (LiveBoard::It().HasPretzelAt(inIndex))
            return 1;
        if (EBoardTileTypeUtil::IsIceTile(ground))
            return LayerManager::It().HiddenObjectLayer->GetObjectAt(inIndex)                ? 3
                   : IsWanted(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::ICE_LV_1) ? 2
                                                                                             : 0;
        // The nearer to a seal, the better the shore.
        float worth = 0;
        // The ground is tested in the loop's condition, so any other ground leaves at once with 0.
        // A seal two steps away gives 4 / 2 = 2, and the nearest one counts; the inner max keeps
        // the divisor from being 0.
        for (int seal = 0; seal < CELL_COUNT && ground == EBoardTileType::SEAL_SHORELINE; ++seal)
            if (_types[seal] == SEAL)
                worth = std::max(worth, 4.f / float(std::max(1, Steps(inIndex, seal))));
        return worth;
    }

    static int Steps(int lhs, int rhs)
    {
        // The remainder is the column and the quotient the row. Diagonals count as two steps: one
        // down and two across make 3.
        return std::abs(lhs % COLUMN_COUNT - rhs % COLUMN_COUNT) +
               std::abs(lhs / COLUMN_COUNT - rhs / COLUMN_COUNT);
    }

    void WantWayOfBear(int inIndex)
    {
        // Follows gravity from the trigger block, through warps where there are any, and adds 2 to
        // each cell reached, but not to the start. The walk ends where there is no tile; the limit
        // of CELL_COUNT ends it even if gravity leads round in a circle.
        for (int steps = 0; steps < CELL_COUNT; ++steps) {
            const GravityManager& gravity = GravityManager::It();
            const int side = EDirection4Util::ConvertEDirectionToEDirection4(gravity.GetGravityAt(inIndex));
            const int exit = LiveBoard::It().GetWarpExit(inIndex, side);
            inIndex = exit >= 0 ? exit : gravity.GetNextIndex(inIndex, ERelativeDirection::STRAIGHT);
            if (!BoardTileManager::It().HasTileAt(inIndex))
                return;
            _cellWorth[inIndex] += 2;
        }
    }

    /// Of a hit on the cell, while a block of that kind stands there.
    float WorthOfHit(int inIndex, int inType) const
    {
        const bool isWanted = IsWanted(GoalOfHit(inType));
        // Wood, bushes and popcorn are settled before the test for removable blocks, so they have
        // a fixed worth whatever that test says, and nothing is added for their ground.
        if (IsWoodTile(inType))
            return isWanted ? 2.5f : 1;
        if (IsBushBlock(inType))
            return MissionBlockManager::It().HasBunnyAt(inIndex) ? 4 : 1.5f;
        if (inType == POPCORN || inType == POPCORN_MACHINE)
            return isWanted ? 2 : 0.2f;
        if (inType == NOT_DEFINED || !IsRemovableBySpecialBlock(inType))
            return 0;
        // On ground worth 2, a wanted block yields 2 + 1 = 3 and any other 2.2, so clearing the
        // ground pays even with the wrong colour.
        return _cellWorth[inIndex] + (isWanted ? 1 : 0.2f);
    }

    float WorthOfHits(const std::vector<int>& inIndice) const
    {
        float worth = 0;
        // Indices off the board add nothing. One that is listed twice counts twice, unlike in
        // WorthOfSwap.
        for (int index : inIndice)
            worth += IsCell(index) ? WorthOfHit(index, _types[index]) : 0;
        return worth;
    }

    // ---- Moves

    bool CanSwap(int inFrom, int inTo) const
    {
        // IsCell has to come first, since it guards the reads of _types; callers hand in
        // neighbours that may be off the board. The cleaner is left out because AddCleanerRuns
        // handles it.
        const auto isLoose = [&](int index) {
            return IsCell(index) && _types[index] != NOT_DEFINED && IsSwappableType(_types[index]) &&
                   _types[index] != SPECIAL_CLEANER;
        };
        return isLoose(inFrom) && isLoose(inTo) && LiveBoard::It().CanMoveBetween(inFrom, inTo);
    }

    float WorthOfSwap(int inFrom, int inTo) const
    {
        constexpr float NEW_SPECIAL_BLOCK = 4;
        // The swap is made in a copy, so matches and hits are judged as the board would be
        // afterwards, while _types stays as it is for the next candidate.
        TypeMap types = _types;
        std::swap(types[inFrom], types[inTo]);
        // As a set, it counts a cell once even if it lies in both matches or beside several
        // matched blocks. Three wanted blocks on plain ground give 3; four that also create a
        // special block give 4 + 4 = 8.
        CellSet hit;
        float worth = 0;
        for (int end : {inFrom, inTo}) {
            auto match = MatchFinder().Find(end, &types);
            if (!match)
                continue;
            worth += match->IsCreatingSpecialBlock() ? NEW_SPECIAL_BLOCK : 0;
            match->Indice.push_back(match->SrcIndex);
            for (int index : match->Indice) {
                hit.set(index);
                for (int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
                    if (const int next = IndexUtil::GetIndexByDirection(index, side);
                        IsCell(next) && IsRemovableByAroundMatch(types[next]))
                        hit.set(next);
            }
        }
        for (int index = 0; index < CELL_COUNT; ++index)
            worth += hit[index] ? WorthOfHit(index, types[index]) : 0;
        return worth;
    }

    float WorthOfBlast(int inIndex) const
    {
        // A butterfly goes on to something that is needed.
        return WorthOfHits(BlockRemovalInfoMaker::GetSpecialBlockRange(_types[inIndex], inIndex)) +
               (_types[inIndex] == SPECIAL_CROSS ? 2 : 0);
    }

    void AddRainbowSwaps(int inIndex, std::vector<Move>& ioMoves) const
    {
        // Each partner makes a move of its own, worth all the blocks of the partner's type on the
        // board. CanSwap comes first, as it turns away partners off the board before _types is
        // read.
        for (int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT}) {
            const int partner = IndexUtil::GetIndexByDirection(inIndex, side);
            if (!CanSwap(inIndex, partner) || !IsMatchableWithRainbow(_types[partner]))
                continue;
            // The reference stays valid because nothing more is appended while the worth is summed
            // up.
            Move& move = ioMoves.emplace_back(Move{inIndex, Way(inIndex, partner), 0});
            for (int index = 0; index < CELL_COUNT; ++index)
                move.worth += _types[index] == _types[partner] ? WorthOfHit(index, _types[index]) : 0;
        }
    }

    void AddCleanerRuns(int inIndex, std::vector<Move>& ioMoves) const
    {
        constexpr float FAR = 99;
        const Vec2 start = Coordinate::ToBlockPosition(inIndex);
        // Nine pairs less the one that stands still leave eight directions. Drag moves the finger
        // by the same way, so the run that is valued and the one that is played point in the same
        // direction.
        for (float x : {-FAR, 0.f, FAR})
            for (float y : {-FAR, 0.f, FAR})
                if (const Vec2 way{x, y}; way != Vec2{})
                    ioMoves.push_back({inIndex, way,
                                       WorthOfHits(RobotCleanerManager::It().GetRemovableBlocks(
                                           inIndex, start + way,
                                           RobotCleanerManager::GetAngle(start, start + way), nullptr))});
    }

    // Taken once, when the Glance is made, and before the constructor's body needs it. After a
    // move a new Glance is needed.
    const TypeMap _types = LiveBoard::It().GetCurrentBlockTypeStatus();
    /// Of taking whichever block stands there.
    std::array<float, CELL_COUNT> _cellWorth = {};
};

void Drag(const Move& inMove)
{
    const auto onScreen = [](Vec2 inPoint) { return Camera::Main()->WorldToScreen(inPoint).XY(); };
    const Vec2 start = Coordinate::ToBlockPosition(inMove.from);
    // Press, move and release each get a frame of their own, so that the game meets them one after
    // the other. A tap keeps the middle frame too, which makes every move three frames long.
    Input::Press(onScreen(start));
    FrameLoop::Step();
    if (inMove.way != Vec2{})
        Input::Move(onScreen(start + inMove.way));
    FrameLoop::Step();
    Input::Release();
    FrameLoop::Step();
}
} // namespace

bool OrdinaryPlayer::IsAsked()
{
    return BlockStableJudge::It().IsStable() && BlockStableJudge::CheckStable(true) &&
           BlockTouchManager::It().CheckTouchable();
}

int OrdinaryPlayer::MakeMove()
{
    // All candidates are gathered before Drag, which runs frames and so changes the board.
    const Glance glance;
    const std::vector<Move> swaps = glance.Swaps();
    std::vector<Move> seen = glance.Blasts();
    const std::vector<int> order = RandomUtil::GetIntList(0, int(swaps.size()));
    // Of 20 swaps five are considered, of 3 all three.
    for (size_t i = 0; i < std::min(IN_MIND, order.size()); ++i)
        seen.push_back(swaps[order[i]]);
    // Without a candidate no frame is run. Among equals the first wins, so a blast goes before a
    // swap of the same worth.
    if (!seen.empty())
        Drag(std::ranges::max(seen, {}, &Move::worth));
    // Counts the swaps only: 0 can also come back after a blast was played.
    return int(swaps.size());
}
