#include "TrialGame.h"
#include "base/Random.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/UnslidableBlockManager.h"

namespace {
/// How many of the possible moves come to mind.
constexpr int IN_MIND = 5;
/// Finding a move and making it, and each round of falling blocks that follows.
constexpr float SECONDS_PER_MOVE = 2.6f, SECONDS_PER_ROUND = 0.8f;
/// Shuffling no longer helps.
constexpr int MOST_SHUFFLES = 20;

const StageData& Level()
{
    return StageDataManager::It().StageData;
}

int Sum(const OrderedMap<int, int>& inCounts)
{
    int sum = 0;
    for (const auto& [type, count] : inCounts)
        sum += count;
    return sum;
}
} // namespace

TrialGame::Result TrialGame::Play()
{
    BoardTileManager::It().Init();
    BlockBoardManager::It().Init();
    UnslidableBlockManager::It().Init();
    BlockPlantManager::It().Init();
    GravityManager::It().Init();
    _types = BlockBoardManager::It().InitialBlockMap;
    _left = Level().MissionData->GetItems();

    const bool isTimed = Level().StageMode == EStageMode::TIME;
    const float most = isTimed ? Level().TimeSec : float(Level().TurnCount);
    Result result;
    for (float rest = most; !_left.empty() && rest > 0 && result.shuffles < MOST_SHUFFLES;) {
        const auto move = ChooseMove();
        if (!move) {
            Shuffle();
            ++result.shuffles;
            continue;
        }
        std::swap(_types[move->from], _types[move->to]);
        for (const BlockRemovalInfo& removal : MatchFinder().GetMatchedBlockInfo(move->from, move->to))
            Remove(removal);
        const int rounds = Settle();
        rest -= isTimed ? SECONDS_PER_MOVE + SECONDS_PER_ROUND * float(rounds) : 1;
        result.spare = std::max(rest, 0.f) / most;
    }

    result.isCleared = _left.empty();
    result.missing = float(Sum(_left)) / float(Sum(Level().MissionData->GetItems()));
    for (int index = 0; index < CELL_COUNT; ++index)
        result.empty += _types[index] == -1 && BoardTileManager::It().IsBlockPlaceablePosition(index);
    return result;
}

BlockState TrialGame::GetBlockAt(int inIndex) const
{
    return IsCell(inIndex) ? BlockState{.Type = _types[inIndex], .Index = inIndex} : BlockState();
}

// ---- Moves

std::optional<TrialGame::Move> TrialGame::ChooseMove()
{
    std::vector<Move> moves;
    for (int from = 0; from < CELL_COUNT; ++from)
        for (const int direction : {EDirection::RIGHT, EDirection::BOTTOM}) {
            const int to = IndexUtil::GetIndexByDirection(from, direction);
            if (to < 0 || _types[from] < 1 || _types[to] < 1 || !CanMoveBetween(from, to))
                continue;
            std::swap(_types[from], _types[to]);
            if (const auto removals = MatchFinder().GetMatchedBlockInfo(from, to); !removals.empty())
                moves.push_back({from, to, GetWorth(removals)});
            std::swap(_types[from], _types[to]);
        }
    if (moves.empty())
        return std::nullopt;
    Move best = moves[Random::Int(0, int(moves.size()))];
    for (int i = 1; i < IN_MIND; ++i)
        if (const Move& move = moves[Random::Int(0, int(moves.size()))]; move.worth > best.worth)
            best = move;
    return best;
}

float TrialGame::GetWorth(const std::vector<BlockRemovalInfo>& inRemovals) const
{
    float worth = 0;
    for (const BlockRemovalInfo& removal : inRemovals) {
        // Special blocks are worth more than what they cost, and all like to see things burst.
        worth += removal.IsCreatingSpecialBlock() ? 2 + float(removal.Type) : 0;
        for (const int index : removal.Indice)
            worth += _left.Has(_types[index]) ? 1 : 0.2f;
    }
    return worth;
}

void TrialGame::Shuffle()
{
    std::vector<int> colours;
    for (const int type : _types)
        if (EBlockTypeUtil::IsShufflableType(type))
            colours.push_back(type);
    for (int& type : _types)
        if (EBlockTypeUtil::IsShufflableType(type)) {
            std::swap(colours[Random::Int(0, int(colours.size()))], colours.back());
            type = colours.back();
            colours.pop_back();
        }
    Settle();
}

// ---- What follows

int TrialGame::Settle()
{
    for (int rounds = 1;; ++rounds) {
        Fall();
        const auto matches = MatchFinder().GetMatchedBlockInfo(-1, -1);
        if (matches.empty())
            return rounds;
        for (const BlockRemovalInfo& match : matches)
            Remove(match);
    }
}

void TrialGame::Fall()
{
    for (bool isMoving = true; isMoving;) {
        isMoving = false;
        for (int index = CELL_COUNT - 1; index >= 0; --index) {
            if (_types[index] == -1)
                continue;
            const auto slide = BlockSlidingChecker::Check(index);
            if (slide.status != ESlidingCheckerResult::SLIDABLE || !IsCell(slide.dstIndex))
                continue;
            _types[slide.dstIndex] = std::exchange(_types[index], -1);
            isMoving = true;
        }
        for (int index = 0; index < CELL_COUNT; ++index)
            if (_types[index] == -1 && BoardTileManager::It().IsBlockPlaceablePosition(index))
                isMoving |= Spawn(index);
    }
}

bool TrialGame::Spawn(int inIndex)
{
    BlockPlantManager& spawners = BlockPlantManager::It();
    const auto& feeders = GravityManager::It().GetAdjacentSlidableIndice(inIndex);
    for (const int feeder : feeders) {
        // Where blocks come from other cells as well, nothing comes from outside the board.
        if (!spawners.HasBlockPlantAt(feeder) ||
            (spawners.IsExternalPlantIndex(feeder) && feeders.size() > 1))
            continue;
        const int type = spawners.GetNewBlockTypeAtPlant(feeder, inIndex);
        _types[inIndex] =
            type ? type : BlockBoardManager::GetBlockTypeByRandom(Level().GetPossibleBlockTypes());
        return true;
    }
    return false;
}

void TrialGame::Remove(const BlockRemovalInfo& inRemoval)
{
    const int made = EBlockRemovalTypeUtil::GetSpecialBlockType(inRemoval);
    for (const int index : inRemoval.Indice)
        if (index != inRemoval.SrcIndex)
            RemoveAt(index);
    if (made == -1 && inRemoval.IsSpecialMatch()) {
        // It fires only once.
        _types[inRemoval.SrcIndex] = -1;
        if (inRemoval.Type != EBlockRemovalType::SPECIAL_CROSS)
            return;
        // The butterfly flies on to something that is still needed.
        std::vector<int> targets;
        for (int index = 0; index < CELL_COUNT; ++index)
            if (_left.Has(_types[index]))
                targets.push_back(index);
        if (!targets.empty())
            RemoveAt(targets[Random::Int(0, int(targets.size()))]);
        return;
    }
    Collect(std::exchange(_types[inRemoval.SrcIndex], made));
}

void TrialGame::RemoveAt(int inIndex)
{
    const int type = _types[inIndex];
    if (EBlockTypeUtil::IsSpecialBlock(type)) {
        if (const auto blast = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(inIndex, type)) {
            _types[inIndex] = -1;
            Remove(*blast);
        }
        return;
    }
    _types[inIndex] = -1;
    Collect(type);
}

void TrialGame::Collect(int inType)
{
    if (int* left = _left.Find(inType); left && --*left == 0)
        _left.Remove(inType);
}
