#include "puzzle/rules/MatchFindAlgorithm.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"

namespace {
using namespace EDirection4;

constexpr int SIDES[] = {TOP, RIGHT, BOTTOM, LEFT};
// The two sides of a line, in the order in which they are tried.
constexpr int UPRIGHT[] = {TOP, BOTTOM};
constexpr int FLAT[] = {LEFT, RIGHT};

/// A block that slides into a cell counts once it has come this near.
constexpr float MATCHABLE_SLIDING_BLOCK_DIFF = GameConfig::BLOCK_HALF_WIDTH;

/// `IndexUtil::GetSideIndex` for this size of board only: searches take such steps by the thousand.
int Step(int inIndex, int inSide, int inDistance = 1)
{
    constexpr int DOWN[] = {-1, 0, 1, 0}, RIGHTWARDS[] = {0, 1, 0, -1};
    const int row = inIndex / COLUMN_COUNT + DOWN[inSide] * inDistance;
    const int column = inIndex % COLUMN_COUNT + RIGHTWARDS[inSide] * inDistance;
    return unsigned(row) < ROW_COUNT && unsigned(column) < COLUMN_COUNT ? row * COLUMN_COUNT + column : -1;
}

// On the board in play a block must stand there, or have all but arrived for good.
bool CanMatchNow(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    BlockState block = board.GetBlockAt(inIndex);
    if (!block) {
        block = board.GetBlockMovingTo(inIndex);
        const Vec2 distance = block.Position - Coordinate::ToBlockPosition(inIndex);
        const int next = GravityManager::It().GetNextIndex(inIndex);
        if (std::abs(distance.x) >= MATCHABLE_SLIDING_BLOCK_DIFF ||
            std::abs(distance.y) >= MATCHABLE_SLIDING_BLOCK_DIFF ||
            (BlockSlidingChecker::CanSlide(inIndex, next) && !board.GetBlockAt(next)))
            return false;
    }
    return !block.IsRemoving && !board.IsSwappingBlock(inIndex);
}
} // namespace

struct MatchFindAlgorithm::MatchInfo {
    int Origin;
    /// Where the special block would be made: the origin, or the crossing beside it.
    int SrcIndex;
    /// How many like blocks follow on each other from the origin to each side, up to two.
    std::array<int, 4> Reach = {};
    /// What completes a square or a crossing, or continues the line beyond the reach.
    std::array<int, 3> More = {};
    int MoreCount = 0;
    bool IsSquare = false;

    int Upright() const { return Reach[TOP] + Reach[BOTTOM]; }
    int Flat() const { return Reach[LEFT] + Reach[RIGHT]; }
    int Score() const { return 1 + Upright() + Flat() + MoreCount; }
    bool IsStraight() const { return Upright() == 0 || Flat() == 0; }
    void Add(int inIndex) { More[MoreCount++] = inIndex; }

    /// A single cell beside a line is no part of the match.
    void DropLoneCell()
    {
        if (Flat() == 1)
            Reach[LEFT] = Reach[RIGHT] = 0;
        else if (Upright() == 1)
            Reach[TOP] = Reach[BOTTOM] = 0;
    }

    std::vector<int> Indice() const
    {
        std::vector<int> indice;
        indice.reserve(Score());
        indice.push_back(Origin);
        for (int side : SIDES)
            for (int distance = Reach[side]; distance > 0; --distance)
                indice.push_back(Step(Origin, side, distance));
        indice.insert(indice.end(), More.begin(), More.begin() + MoreCount);
        return indice;
    }
};

std::optional<BlockRemovalInfo> MatchFindAlgorithm::Find(int inIndex)
{
    _srcType = IsCell(inIndex) ? GetTypeAt(inIndex) : -1;
    if (!EBlockTypeUtil::IsMatchableType(_srcType))
        return std::nullopt;

    MatchInfo center = LookAround(inIndex);
    if (center.Score() < 3)
        return std::nullopt;
    if (center.Score() >= 5)
        center.DropLoneCell();
    else if (!center.IsStraight())
        AddSquare(center);
    else if (center.Score() == 3)
        AddCrossing(center);

    // A line may go on beyond what is seen from here. The larger match counts, one of seven at once.
    MatchInfo best = center;
    for (int side : SIDES) {
        if (center.Reach[side] < 2)
            continue;
        const MatchInfo far = LookAlong(center, side);
        if (far.Score() == 7)
            return CreateRemovalInfo(far);
        if (far.Score() > best.Score())
            best = far;
    }
    // Only now, after the comparison: with its lone cell a line of three has counted as much as a line of
    // four.
    if (best.Score() == 4 && !best.IsSquare)
        best.DropLoneCell();
    // Three around a corner are no match.
    if (best.Score() == 3 && !best.IsStraight())
        return std::nullopt;
    return CreateRemovalInfo(best);
}

MatchFindAlgorithm::MatchInfo MatchFindAlgorithm::LookAround(int inIndex) const
{
    MatchInfo info{inIndex, inIndex};
    for (int side : SIDES)
        while (info.Reach[side] < 2 && IsLike(Step(inIndex, side, info.Reach[side] + 1)))
            ++info.Reach[side];
    return info;
}

// The cell across the corner of two like neighbours makes a square.
void MatchFindAlgorithm::AddSquare(MatchInfo& ioCenter) const
{
    for (int upright : UPRIGHT)
        for (int flat : FLAT) {
            const int corner = Step(Step(ioCenter.Origin, upright), flat);
            if (ioCenter.Reach[upright] > 0 && ioCenter.Reach[flat] > 0 && IsLike(corner)) {
                ioCenter.Add(corner);
                ioCenter.IsSquare = true;
                return;
            }
        }
}

// A line of three may cross another one at a neighbour of the cell, which then becomes the source.
void MatchFindAlgorithm::AddCrossing(MatchInfo& ioCenter) const
{
    const bool isUpright = ioCenter.Upright() > 0;
    const auto& across = isUpright ? FLAT : UPRIGHT;
    for (int side : isUpright ? UPRIGHT : FLAT) {
        const int crossing = Step(ioCenter.Origin, side);
        if (ioCenter.Reach[side] == 0 || !IsLike(Step(crossing, across[0])) ||
            !IsLike(Step(crossing, across[1])))
            continue;
        ioCenter.SrcIndex = crossing;
        ioCenter.Add(Step(crossing, across[0]));
        ioCenter.Add(Step(crossing, across[1]));
        const int third = Step(ioCenter.Origin, side, 3);
        if (ioCenter.Reach[side] == 2 && IsLike(third))
            ioCenter.Add(third);
        return;
    }
}

// The view from the far end of a line, with what lies on the other side of its origin, up to a match of
// seven.
MatchFindAlgorithm::MatchInfo MatchFindAlgorithm::LookAlong(const MatchInfo& inCenter, int inSide) const
{
    MatchInfo far = LookAround(Step(inCenter.Origin, inSide, 2));
    if (far.Score() < 5) {
        far.DropLoneCell();
        return far;
    }
    const int behind = EDirection4Util::GetOppositeDirection(inSide);
    for (int distance = 1; distance <= inCenter.Reach[behind] && far.Score() < 7; ++distance)
        far.Add(Step(inCenter.Origin, behind, distance));
    return far;
}

BlockRemovalInfo MatchFindAlgorithm::CreateRemovalInfo(const MatchInfo& inMatch)
{
    using namespace EBlockRemovalType;
    constexpr int KINDS[] = {NORMAL_3, NORMAL_4, NORMAL_5, NORMAL_6, NORMAL_7};
    const int kind = inMatch.IsSquare ? NORMAL_4_RECT : KINDS[std::min(inMatch.Score(), 7) - 3];

    BlockRemovalInfo info{kind, inMatch.SrcIndex, inMatch.Indice()};
    if (info.IsCreatingSpecialBlock())
        std::erase(info.Indice, info.SrcIndex);
    return info;
}

bool MatchFindAlgorithm::IsLike(int inIndex) const
{
    return IsCell(inIndex) && GetTypeAt(inIndex) == _srcType && !_taken[inIndex] &&
           (_blockTypes || CanMatchNow(inIndex));
}

int MatchFindAlgorithm::GetTypeAt(int inIndex) const
{
    return _blockTypes ? (*_blockTypes)[inIndex] : LiveBoard::It().GetBlockAtOrMovingTo(inIndex).Type;
}
