#include "puzzle/items/LastbloopController.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"

COMPONENT(LastbloopController);

namespace {
BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}

/// So many cells with a colour, drawn at random; fewer when there are no more.
std::vector<int> GetSpecialBlockTargetIndice(int inCount)
{
    std::vector<int> cells;
    for (int index : RandomUtil::GetIntList(0, CELL_COUNT))
        if (int(cells.size()) < inCount && BoardTileManager::It().IsBlockPlaceablePosition(index) &&
            EBlockTypeUtil::IsNormalBlock(Layer().GetBlockTypeAt(index)))
            cells.push_back(index);
    return cells;
}

/// Takes a cell off the list; without one there is a coin in its place. A block that has set out for a drone
/// meanwhile is left alone: the drone waits for it.
void AddBonusBlock(std::vector<int>& ioTargets)
{
    EffectLayer& effects = *LayerManager::It().EffectLayer;
    effects.DisplayLastBloopTurnCountFX();
    const auto target = std::ranges::find_if(ioTargets, [](int index) { return Layer().IsSettledAt(index); });
    if (target == ioTargets.end())
        return effects.DisplayLastBloopGetCoinAnimation(-1);
    Layer().ChangeBlock(*target, EBlockTypeUtil::GetRandomLastBloopSpecialBlock(),
                        Callback<>::Free([] { InGameDataManager::It().AddBonusStripe(); }));
    ioTargets.erase(target);
}

int GetSpecialBlockCountAround(const Block& inBlock)
{
    if (inBlock.Type == EBlockType::SPECIAL_RAINBOW)
        return 0;
    const auto range = BlockRemovalInfoMaker::GetSpecialBlockRange(inBlock.Type, inBlock.PlaceIndex());
    return int(std::ranges::count_if(range, [](int inIndex) {
        return EBlockTypeUtil::IsSpecialBlock(Layer().GetBlockTypeAtOrMovingTo(inIndex));
    }));
}

/// The one that sets off the fewest others, so that the show lasts. None while all are busy.
Ref<Block> GetSpecialBlockToRemove()
{
    Ref<Block> best;
    int fewest = INT_MAX;
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Ref<Block> block = Layer().GetBlockAtOrMovingTo(index);
        if (!block || !block->IsSpecialBlock() || block->IsRemoving || block->IsCreatingSpecial ||
            block->IsAttacking)
            continue;
        if (const int count = GetSpecialBlockCountAround(*block); count < fewest) {
            best = block;
            fewest = count;
        }
    }
    return best;
}

} // namespace

void LastbloopController::Process(Callback<> inCallback)
{
    StartRoutine(Co_Process(std::move(inCallback)));
}

Routine LastbloopController::Co_Process(Callback<> inCallback)
{
    BlockStableJudge::It().Look();
    if (!MissionManager::It().IsFirstStage()) {
        co_await Co_AddBonusBlocks();
        co_await Seconds{1};
        co_await Co_RemoveSpecialBlocks();
    }
    while (!BlockStableJudge::CheckStable(true))
        co_await Seconds{0.2f};
    inCallback();
}

Routine LastbloopController::Co_AddBonusBlocks()
{
    constexpr int SECONDS_PER_BLOCK = 5;
    constexpr float STEP_DELAY = 0.25f;
    MissionManager& mission = MissionManager::It();
    InGameFlowManager::It().CurrentSubStatus = EInGameFlowState::SUB_LASTBLOOP_REMOVE_REMAIN_TURN;

    if (mission.StageMode() == EStageMode::TURN) {
        auto targets = GetSpecialBlockTargetIndice(mission.RemainTurn());
        while (mission.RemainTurn() > 0) {
            mission.SetRemainTurn(mission.RemainTurn() - 1);
            AddBonusBlock(targets);
            co_await Seconds{STEP_DELAY};
        }
        co_return;
    }
    auto targets = GetSpecialBlockTargetIndice(int(mission.RemainTime()) / SECONDS_PER_BLOCK);
    for (int second = 1; mission.RemainTime() > 0; ++second) {
        // A rest below five seconds brings nothing.
        if (second % SECONDS_PER_BLOCK == 0 && mission.RemainTime() >= 1)
            AddBonusBlock(targets);
        mission.SetRemainTime(mission.RemainTime() - 1);
        co_await Seconds{STEP_DELAY};
    }
}

Routine LastbloopController::Co_RemoveSpecialBlocks()
{
    constexpr float STEP_DELAY = 0.4f;
    StartRoutine(Co_CheckTimeToFeelLazy());
    InGameFlowManager::It().CurrentSubStatus = EInGameFlowState::SUB_LASTBLOOP_REMOVE_SPECIAL_BLOCK;
    while (Layer().HasSpecialBlock()) {
        if (const Ref<Block> block = GetSpecialBlockToRemove())
            if (auto blast = BlockRemovalManager::GetSpecialBlockRemovalInfo(*block))
                BlockRemovalManager::It().RemoveMatchedBlockInfo(std::move(*blast));
        co_await Seconds{STEP_DELAY};
    }
}

// More colours match less: a board that goes on and on comes to its end.
Routine LastbloopController::Co_CheckTimeToFeelLazy()
{
    constexpr float TIME_TO_FEEL_LAZY = 5;
    co_await Seconds{TIME_TO_FEEL_LAZY};
    StageData& level = StageDataManager::It().StageData;
    for (int type = EBlockType::NORMAL_BLOCK_START; type <= EBlockType::NORMAL_BLOCK_END; ++type)
        level.AddPossibleBlockType(type);
}
