#include "puzzle/sliding/BlockShuffler.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

static bool IsShufflableBlock(int inIndex, int inType)
{
    return EBlockTypeUtil::IsShufflableType(inType) && !LiveBoard::It().HasPretzelAt(inIndex) &&
           BoardTileManager::It().IsBlockPlaceablePosition(inIndex);
}

void BlockShuffler::Shuffle(Callback<bool> onShuffled)
{
    EffectLayer& effects = *LayerManager::It().EffectLayer;
    effects.StopHint();
    SoundManager::Instance().Play("SE_Shuffle", "sfx_ingame");
    // Where no other colours help either, there may be a special block to fire.
    if (!FindNewBoard())
        return onShuffled(BlockBoardManager::It().CheckMatchingBlockExist());
    _onShuffled = std::move(onShuffled);
    effects.IsShuffling = true;
    effects.DisplayShuffle({this, &BlockShuffler::HideOriginBlocks});
}

// It only looks ahead: the stage goes on as if nobody had asked.
bool BlockShuffler::CanGoOn() const
{
    const Random::LookAhead lookAhead;
    return BlockBoardManager::It().CheckMatchingBlockExist() || BlockShuffler(*this).FindNewBoard();
}

// ---- The new board

bool BlockShuffler::FindNewBoard()
{
    _shuffleMap = LiveBoard::It().GetCurrentBlockTypeStatus();
    _shuffleRequiredIndice.clear();
    for (int index = 0; index < CELL_COUNT; ++index)
        if (IsShufflableBlock(index, _shuffleMap[index]))
            _shuffleRequiredIndice.push_back(index);
    return !_shuffleRequiredIndice.empty() && (ShuffleBlocks() || ReinitBlockBoardOnShuffle());
}

bool BlockShuffler::ShuffleBlocks()
{
    constexpr int MAX_FAIL_COUNT = 101;
    for (int failCount = 0; failCount < MAX_FAIL_COUNT;) {
        const EResult result = ShuffleBlockMap();
        if (result == EResult::SUCCESS)
            return true;
        failCount += result == EResult::FAIL;
    }
    Log::Warning(Text::Format("[NoMoreMove] noMoreMoveCount count : {0}", MAX_FAIL_COUNT));
    return false;
}

BlockShuffler::EResult BlockShuffler::ShuffleBlockMap()
{
    constexpr int MAX_MATCH_COUNT = 101;
    BlockBoardManager& board = BlockBoardManager::It();
    int& keptPrefix = board.MatchFinder.LastSuccessInitIndex;
    const auto end = _shuffleRequiredIndice.end();
    for (auto cell = std::ranges::upper_bound(_shuffleRequiredIndice, keptPrefix); cell != end; ++cell)
        std::swap(_shuffleMap[*cell], _shuffleMap[cell[Random::Int(0, int(end - cell))]]);

    if (board.MatchFinder.HasMatchedBlockWithTypes(_shuffleMap)) {
        if (_lastSuccessInitIndex == keptPrefix)
            ++_shuffleResultInMatchCount;
        _lastSuccessInitIndex = keptPrefix;
        if (_shuffleResultInMatchCount < MAX_MATCH_COUNT)
            return EResult::MATCHED;
        _lastSuccessInitIndex = -999;
        _shuffleResultInMatchCount = 0;
        keptPrefix = -1;
        return EResult::FAIL;
    }
    keptPrefix = -1;
    return board.HintFinder.FindHintBlocks(_shuffleMap) ? EResult::SUCCESS : EResult::FAIL;
}

bool BlockShuffler::ReinitBlockBoardOnShuffle()
{
    BlockBoardManager& board = BlockBoardManager::It();
    const auto draw = [&] {
        for (int index : _shuffleRequiredIndice)
            if (index > board.MatchFinder.LastSuccessInitIndex)
                _shuffleMap[index] = BlockBoardManager::GetBlockTypeByRandom(
                    StageDataManager::It().StageData.GetPossibleBlockTypes());
    };
    // The first blocks that stay may be what bars every move, so none does.
    return board.MakePlayable(_shuffleMap, draw, 0);
}

// ---- The display

static void ShakeAndScale(Block& inBlock, float inScale, EEase inEase)
{
    constexpr float SECONDS = 0.5f, ANGLE = 45;
    constexpr int VIBRATO = 5;
    Tween::ShakeRotation(inBlock.transform(), SECONDS, ANGLE, VIBRATO);
    Tween::Scale(inBlock.transform(), inScale, SECONDS).SetEase(inEase);
}

void BlockShuffler::HideOriginBlocks()
{
    for (int index : _shuffleRequiredIndice)
        ShakeAndScale(*LayerManager::It().BlockLayer->GetBlockAt(index), 0, EEase::IN_BACK);
    StageRun::Later(0.6f, {this, &BlockShuffler::ResetBlocks});
}

// Each block stays on its cell and changes its colour while nobody sees it.
void BlockShuffler::ResetBlocks()
{
    for (int index : _shuffleRequiredIndice) {
        Block& block = *LayerManager::It().BlockLayer->GetBlockAt(index);
        block.Type = _shuffleMap[index];
        block.Draw();
        ShakeAndScale(block, 1, EEase::OUT_BACK);
    }
    StageRun::Later(0.7f, {this, &BlockShuffler::OnDisplayed});
}

void BlockShuffler::OnDisplayed()
{
    LayerManager::It().EffectLayer->IsShuffling = false;
    _onShuffled(true);
}
