#include "../PixelClock.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/RandomUtil.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/testing/AutoPlayManager.h"
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {
/// A level with ground nearly everywhere, opened and ready for the first move.
struct OpenStage {
    explicit OpenStage(int inLevel = 8, void (*inChange)(StageData&) = nullptr)
    {
        Log::SetHandler([](ELogType, std::string_view) {});
        Clock::FixDelta(1 / 60.0f);
        InGameStarter::Start(ResourceName::GetStageID(inLevel));
        // A goal that nobody reaches.
        MissionData& goals = StageDataManager::It().StageData.MissionData.Edit();
        goals.Clear();
        goals.SetCollectItem(EBlockType::NORMAL_7, 1);
        if (inChange)
            inChange(StageDataManager::It().StageData);
        while (!BlockTouchManager::It().IsTouchable)
            FrameLoop::Step();
    }
    ~OpenStage()
    {
        InGameManagerHandler::Clear(false);
        Clock::FixDelta(0);
        Log::SetHandler({});
    }
};

/// A frame while all blocks burst and a whole board falls in, with everything that is shown but the drawing.
void CascadeFrame(benchmark::State& ioState)
{
    const OpenStage stage;
    const std::vector<int> ALL_CELLS = RandomUtil::GetIntList(0, CELL_COUNT);
    for (auto _ : ioState) {
        if (BlockStableJudge::CheckStable(true)) {
            ioState.PauseTiming();
            BlockRemovalManager::It().RemoveAt(ALL_CELLS, EBlockRemovalType::REMOVE_ONLY_AT);
            ioState.ResumeTiming();
        }
        FrameLoop::Step();
    }
}
BENCHMARK(CascadeFrame)->Unit(benchmark::kMicrosecond);

/// A frame with so many effects of every kind at their start, handed over to the graphics card; the pixels
/// are that one's work.
void EveryEffectFrame(benchmark::State& ioState)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    const OpenStage stage;
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    Gpu::Play(Painter::DrawScene(), screen.Get());
    EffectPool& pool = EffectPool::It();
    glEnable(GL_RASTERIZER_DISCARD);
    for (auto _ : ioState) {
        ioState.PauseTiming();
        pool.Clear(true);
        for (int i = 0; i < EInGameEffect::COUNT * int(ioState.range(0)); ++i)
            pool.Play(i % EInGameEffect::COUNT, LayerManager::It().EffectLayer->sceneObject(),
                      Coordinate::ToBlockPosition(i % CELL_COUNT), "");
        FrameLoop::Steps(8);
        ioState.ResumeTiming();
        FrameLoop::Step();
        Gpu::Play(Painter::DrawScene(), screen.Get());
    }
    glDisable(GL_RASTERIZER_DISCARD);
    Screen::Close();
}
BENCHMARK(EveryEffectFrame)->Arg(1)->Arg(4)->Unit(benchmark::kMicrosecond);

/// Without a window, by the automatic player; in real time they last 16.7 seconds.
void ThousandFramesOfPlay(benchmark::State& ioState)
{
    const OpenStage stage(int(ioState.range(0)));
    GameConfig::INGAME_TESTER = true;
    AutoPlayManager::It().Play();
    for (auto _ : ioState) {
        MissionManager::It().SetRemainTurn(1000);
        FrameLoop::Steps(1000);
    }
    GameConfig::INGAME_TESTER = false;
}
BENCHMARK(ThousandFramesOfPlay)->Arg(8)->DenseRange(113, 115)->Unit(benchmark::kMillisecond);

/// Ice on every cell that no channel or warp needs, and pretzels here and there.
void FillUp(StageData& ioLevel)
{
    CellSet gates;
    for (const WarpData& warp : ioLevel.FacilityData->WarpDatas())
        for (int index : {warp.SrcIndex + COLUMN_COUNT, warp.DstIndex})
            if (IsCell(index))
                gates.set(index);
    for (int index = 0; index < CELL_COUNT; ++index) {
        if (ioLevel.BoardDatas[index] > EBoardTileType::NORMAL || gates[index])
            continue;
        ioLevel.BoardDatas[index] = EBoardTileType::ICE_LV_5;
        if (index % 7 == 0)
            ioLevel.ObstacleData.Edit().AddObstacle(index, EObstacleType::PRETZEL_LV_2);
    }
}

/// The level with most things, filled up, in the rain and in play.
class RainyStage {
public:
    RainyStage()
    {
        GameConfig::INGAME_TESTER = true;
        AutoPlayManager::It().Play();
        while (MissionManager::It().RemainTurn() >= RAIN_STARTS)
            FrameLoop::Step();
        Gpu::Play(Painter::DrawScene(), _screen.Get());
    }
    ~RainyStage()
    {
        GameConfig::INGAME_TESTER = false;
        Screen::Close();
    }
    void DrawFrame()
    {
        if (MissionManager::It().RemainTurn() < RAIN_STARTS - 3)
            MissionManager::It().SetRemainTurn(RAIN_STARTS - 1);
        FrameLoop::Step();
        Gpu::Play(Painter::DrawScene(), _screen.Get());
    }

private:
    static constexpr int RAIN_STARTS = 25;
    const bool _isOpen = (Screen::Open({.window = Screen::Options::HIDDEN}), true);
    const OpenStage _stage{115, FillUp};
    const Asset<Texture> _screen = Texture::Target(Screen::Width(), Screen::Height());
};

/// Its frames, handed over to the graphics card.
void RainyFrame(benchmark::State& ioState)
{
    RainyStage stage;
    glEnable(GL_RASTERIZER_DISCARD);
    for (auto _ : ioState)
        stage.DrawFrame();
    glDisable(GL_RASTERIZER_DISCARD);
}
// So long that the pictures which are loaded at their first use don't count.
BENCHMARK(RainyFrame)->MinTime(3)->Unit(benchmark::kMicrosecond);

/// Until their last pixel is there.
void RainyPixels(benchmark::State& ioState)
{
    RainyStage stage;
    for (int i = 0; i < 600; ++i)
        stage.DrawFrame();
    PixelClock clock;
    for (auto _ : ioState)
        clock.TakeFrame([&] { stage.DrawFrame(); });
    clock.Report(ioState, "rain");
}
BENCHMARK(RainyPixels)->Iterations(600)->Unit(benchmark::kMillisecond);
} // namespace
