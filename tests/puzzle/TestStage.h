#pragma once
#include "app/scenes/LoadingManager.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "puzzle/Finger.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/rules/TestBoard.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "ui/PopupManager.h"
#include <gtest/gtest.h>

/// A whole stage in its real scene, without a window: 60 frames a second that don't wait for the clock. It is
/// open for the first move when the constructor returns.
///
///     TestStage stage({"12132", "21213", …});           blocks as in `Draw`; the other cells have no ground
///     stage.Swipe(12, EDirection::RIGHT);
///     stage.RunUntilSettled();
///     EXPECT_EQ(stage.Blocks(), …);
class TestStage : public PlainLevel {
public:
    explicit TestStage(const std::vector<std::string_view>& inRows, int inMoves = 20,
                       const std::function<void(StageData&)>& inChange = {})
    {
        Clock::FixDelta(FRAME);
        const TypeMap types = Draw(inRows);
        level.BlockDatas.assign(types.begin(), types.end());
        level.BoardDatas.assign(CELL_COUNT, 0);
        for (int index = 0; index < CELL_COUNT; ++index)
            level.BoardDatas[index] = types[index] >= 0;
        level.TurnCount = inMoves;
        // A goal that nobody reaches.
        level.MissionData.Edit().SetCollectItem(EBlockType::NORMAL_7, 100);
        if (inChange)
            inChange(level);
        MissionManager::It().StageId = "STAGE_0";
        // The player of an earlier test may have chosen some.
        InGameItemManager::It().UnequipAll();
        Restart();
    }
    ~TestStage()
    {
        PopupManager::Instance().Clear();
        InGameManagerHandler::Clear(false);
        Scenes::Unload("GameMain");
        FrameLoop::Step();
        Clock::FixDelta(0);
    }

    /// The same level again, with what was changed in it.
    void Restart()
    {
        InGameStarter::Restart();
        RunUntil([] { return !LoadingManager::Instance().IsShowing() && BlockStableJudge::It().IsStable(); });
    }

    // ---- The player

    void Touch(int inIndex) { Finger::Drag(inIndex, {}); }
    void Swipe(int inIndex, int inDirection)
    {
        Finger::Swipe(inIndex, IndexUtil::GetIndexByDirection(inIndex, inDirection));
    }

    // ---- Time

    void Run(float inSeconds) { FrameLoop::Steps(int(std::ceil(inSeconds / FRAME))); }
    /// Until the board waits for the player again.
    void RunUntilSettled()
    {
        RunUntil([] { return BlockStableJudge::It().IsStable() && BlockStableJudge::CheckStable(true); });
    }

    /// Until no block has moved for two seconds, also where no move is left.
    void RunUntilStill()
    {
        int frames = 0;
        RunUntil([&, before = Blocks()]() mutable {
            frames = std::exchange(before, Blocks()) == Blocks() && BlockStableJudge::CheckStable(true)
                         ? frames + 1
                         : 0;
            return frames > 120;
        });
    }

    // ---- What there is to see

    /// A sign for each cell: 1 to 7 for the colours, letters as in `Draw`, '.' for none.
    std::vector<std::string> Blocks() const
    {
        std::vector<std::string> rows(ROW_COUNT);
        for (int index = 0; index < CELL_COUNT; ++index)
            rows[index / COLUMN_COUNT] += SignOf(LayerManager::It().BlockLayer->GetBlockTypeAt(index));
        return rows;
    }
    int MovesLeft() const { return MissionManager::It().RemainTurn(); }

private:
    static constexpr float FRAME = 1 / 60.0f;
    /// Nothing on the board takes longer.
    static constexpr float LONGEST_WAIT = 20;

    template <class F> void RunUntil(F inIsDone)
    {
        for (float time = 0; time < LONGEST_WAIT; time += FRAME) {
            FrameLoop::Step();
            if (inIsDone())
                return;
        }
        FAIL() << "The stage stands still.";
    }
};
