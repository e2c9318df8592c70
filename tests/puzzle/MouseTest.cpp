/*
 * Plays stages from start to end through SDL's event queue, so the way from a mouse event to a
 * finished move is run as well. The hint finder picks a move, MakeMove turns it into pointer
 * events, and Send steps a frame after each of them. Between gestures the test steps frames until
 * the board takes a touch or the stage is over. A stage is cleared and its scene unloaded before
 * the next one starts.
 */
#include "LongRun.h"
#include "base/Random.h"
#include "engine/draw/Screen.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/LessonSkipper.h"
#include "puzzle/TestStage.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "ui/PopupManager.h"
#include <SDL.h>

namespace {
/// What the window hears of the left button: a point of the board, a frame each.
void Send(uint32_t inEvent, Vec2 inPoint)
{
    const Vec2 pixel = Camera::Main()->WorldToScreen(inPoint).XY();
    // SDL counts y down from the top, the camera up from the bottom: at height 160, a pixel 40 up
    // is sent as y 120.
    const int x = int(pixel.x), y = Screen::Height() - int(pixel.y);
    SDL_Event event = {.type = inEvent};
    if (inEvent == SDL_MOUSEMOTION) {
        event.motion.x = x;
        event.motion.y = y;
    } else {
        event.button = {.type = inEvent, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
        event.button.state = inEvent == SDL_MOUSEBUTTONDOWN ? SDL_PRESSED : SDL_RELEASED;
    }
    SDL_PushEvent(&event);
    FrameLoop::Step();
}

/// Half the way to the neighbour, or a click on a special block.
void MakeMove(const HintInfo& inHint)
{
    const Vec2 start = Coordinate::ToBlockPosition(inHint.TargetIndex);
    // A zero way keeps the later motions on the start point, which makes the gesture a click.
    const Vec2 way = inHint.IsSpecialBlock ? Vec2() : Coordinate::ToBlockPosition(inHint.IndexToSwap) - start;
    Send(SDL_MOUSEMOTION, start);
    Send(SDL_MOUSEBUTTONDOWN, start);
    for (float part : {0.1f, 0.3f, 0.5f})
        Send(SDL_MOUSEMOTION, start + way * part);
    Send(SDL_MOUSEBUTTONUP, start + way * 0.5f);
}

bool IsReady()
{
    return BlockTouchManager::It().IsTouchable && BlockStableJudge::It().IsStable() &&
           BlockStableJudge::CheckStable(true);
}

/// Won, or lost: then a popup is open.
bool IsOver()
{
    return InGameFlowManager::It().IsLastbloop() || MissionManager::It().PopupOpened;
}
} // namespace

// Each gesture counts as one move, from the first to the last of a stage.
TEST(Mouse, PlaysEveryLevel)
{
    const LessonSkipper lessons;
    Clock::FixDelta(1 / 60.0f);
    Screen::Open({.width = 284, .height = 160, .window = Screen::Options::HIDDEN});
    const MissionManager& mission = MissionManager::It();
    HintFinder& hints = BlockBoardManager::It().HintFinder;
    for (int level = 1; InGameStarter::Start(ResourceName::GetStageID(level)); level += Rounds(4, 1)) {
        SCOPED_TRACE("level " + std::to_string(level));
        Random::Seed(level);
        for (int move = 0;; ++move) {
            // 1200 frames are 20 seconds at the fixed step, so a board that stays busy can't hang
            // the test.
            for (int frame = 0; frame < 1200 && !IsReady() && !IsOver(); ++frame)
                FrameLoop::Step();
            if (IsOver())
                break;
            // Before gesture number `move`, counted from 0, just as many turns must be used; a
            // gesture that was not taken shows up here.
            EXPECT_EQ(mission.UsedTurn, move);
            EXPECT_TRUE(hints.FindHintBlocks(LiveBoard::It().GetCurrentBlockTypeStatus()));
            if (HasFailure())
                break;
            MakeMove(hints.HintInfo());
        }
        PopupManager::Instance().Clear();
        InGameManagerHandler::Clear(false);
        Scenes::Unload(ResourceName::SCENE_GAMEMAIN);
        FrameLoop::Step();
    }
    Screen::Close();
    Clock::FixDelta(0);
}
