#include "puzzle/rules/BlockBoardManager.h"
#include "base/Log.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"

namespace {
constexpr int INIT_TRY_COUNT = 500;

StageData& Level()
{
    return StageDataManager::It().StageData;
}

/// A block can stand there, and the level doesn't say which.
bool IsFree(int inIndex)
{
    return BoardTileManager::It().IsBlockPlaceablePosition(inIndex) &&
           Level().GetBlockDataAt(inIndex) == EBlockType::RANDOM;
}

/// X X _ X: one swap away from a match. Nothing when the level sets blocks of its own that match or fire.
std::vector<std::pair<int, int>> SetOutMove()
{
    constexpr KindSet OWN_MOVES = {EBlockTypeUtil::NORMALS, EBlockTypeUtil::SPECIALS};
    if (std::ranges::any_of(Level().BlockDatas, OWN_MOVES))
        return {};
    for (int index = 0; index < CELL_COUNT; ++index)
        if (IndexUtil::IsSameRow(index, index + 3) && IsFree(index) && IsFree(index + 1) &&
            IsFree(index + 3)) {
            const int type = BlockBoardManager::GetBlockTypeByRandom(Level().GetPossibleBlockTypes());
            return {{index, type}, {index + 1, type}, {index + 3, type}};
        }
    return {};
}

std::vector<std::pair<int, int>> SetOutSpecialBlock()
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (IsFree(index))
            return {{index, EBlockType::SPECIAL_CROSS}};
    return {};
}
} // namespace

BlockBoardManager& BlockBoardManager::It()
{
    static BlockBoardManager manager;
    return manager;
}

void BlockBoardManager::Init()
{
    TypeMap types;
    if (!TryToFill(types, 1, {})) {
        if (!GameConfig::INGAME_MAP_EDITOR) {
            FillWithHelp(types);
        } else {
            Publish(MessageEditorLog{"There's no matchable blocks.", true});
            // The editor goes on with the board that it had.
            if (InitialBlockMap != NO_BLOCKS)
                return;
        }
    }
    InitialBlockMap = types;
}

void BlockBoardManager::SetStep3Process(TypeMap& outTypes)
{
    Fill(outTypes, SetOutSpecialBlock());
    InitialBlockMap = outTypes;
}

// Chance alone has failed.
void BlockBoardManager::FillWithHelp(TypeMap& outTypes)
{
    const Exceptions move = SetOutMove();
    if (TryToFill(outTypes, move.empty() ? 3 : 2, move))
        return;
    const Exceptions specialBlock = SetOutSpecialBlock();
    if (!move.empty() && TryToFill(outTypes, 3, specialBlock))
        return;
    // A board without a ready match at least. If it has no move, it is shuffled before the first one.
    Log::Info("try to init block board - step : " + std::to_string(specialBlock.empty() ? 5 : 4));
    Fill(outTypes, specialBlock);
    BreakUpMatches(outTypes);
}

bool BlockBoardManager::TryToFill(TypeMap& outTypes, int inStep, const Exceptions& inExceptions)
{
    // In the last row alone no move would come up.
    constexpr int MOST_KEPT = CELL_COUNT - COLUMN_COUNT;
    const bool isPlayable = MakePlayable(
        outTypes, [&] { Fill(outTypes, inExceptions); }, MOST_KEPT);
    if (!isPlayable)
        Log::Info("Fail to init block board - step : " + std::to_string(inStep));
    return isPlayable;
}

bool BlockBoardManager::MakePlayable(const TypeMap& inTypes, const std::function<void()>& inFill,
                                     int inMostKept)
{
    bool isPlayable = false;
    for (int i = 0; i < INIT_TRY_COUNT && !isPlayable; ++i) {
        inFill();
        if (MatchFinder.HasMatchedBlockWithTypes(inTypes))
            continue;
        isPlayable = HintFinder.FindHintBlocks(inTypes);
        if (MatchFinder.LastSuccessInitIndex >= inMostKept)
            MatchFinder.LastSuccessInitIndex = -1;
    }
    MatchFinder.LastSuccessInitIndex = -1;
    return isPlayable;
}

// What lies before the last match found is good and stays.
void BlockBoardManager::Fill(TypeMap& ioTypes, const Exceptions& inExceptions) const
{
    const StageData& level = Level();
    for (int index = MatchFinder.LastSuccessInitIndex + 1; index < CELL_COUNT; ++index) {
        if (!BoardTileManager::It().IsBlockPlaceablePosition(index))
            ioTypes[index] = EBlockType::NOT_DEFINED;
        else if (const int preset = level.GetBlockDataAt(index); preset != EBlockType::RANDOM)
            ioTypes[index] = preset;
        else
            ioTypes[index] = GetBlockTypeByRandom(level.GetPossibleBlockTypes());
    }
    for (auto [index, type] : inExceptions)
        ioTypes[index] = type;
}

void BlockBoardManager::BreakUpMatches(TypeMap& ioTypes)
{
    for (int index = 0; index < CELL_COUNT; ++index) {
        MatchFinder.ClearMatchedIndice();
        if (!MatchFinder.Find(index, &ioTypes))
            continue;
        const int foreignColor = Level().GetImpossibleBlockTypeByRandom();
        ioTypes[index] = foreignColor < 1 ? int(EBlockType::SPECIAL_CROSS) : foreignColor;
    }
}

int BlockBoardManager::GetBlockTypeByRandom(const std::vector<int>& inTypes)
{
    return inTypes.empty() ? int(EBlockType::NOT_DEFINED) : inTypes[Random::Int(0, int(inTypes.size()))];
}

void BlockBoardManager::Clear()
{
    MatchFinder.ClearMatchedIndice();
    HintFinder.Clear();
    InitialBlockMap = NO_BLOCKS;
}

bool BlockBoardManager::HasWoodBlockOnInitial() const
{
    return std::ranges::any_of(InitialBlockMap, EBlockTypeUtil::IsWoodTile);
}

bool BlockBoardManager::IsInitialEmptyPosition(int inIndex) const
{
    return MissionManager::It().UsedTurn < 1 && BoardTileManager::It().IsBlockPlaceablePosition(inIndex) &&
           InitialBlockMap[inIndex] == EBlockType::NOT_DEFINED;
}

bool BlockBoardManager::CheckMatchingBlockExist()
{
    return HintFinder.FindHintBlocks(LiveBoard::It().GetCurrentBlockTypeStatus());
}

void BlockBoardManager::FillEmptyPosition()
{
    if (EmptyPositionExist())
        BlockPlantManager::It().FillEmptyTile();
}

bool BlockBoardManager::EmptyPositionExist() const
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (InitialBlockMap[index] == EBlockType::NOT_DEFINED &&
            BoardTileManager::It().IsBlockPlaceablePosition(index) && !LiveBoard::It().GetBlockAt(index))
            return true;
    return false;
}
