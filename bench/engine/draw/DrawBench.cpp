#include "../../Allocations.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Recording.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {
/// Sprites of three sheets all over the design screen, each drawn so many pixels wide.
class Crowd {
public:
    Crowd(int64_t inCount, int64_t inPixels)
    {
        Screen::Open({.window = Screen::Options::HIDDEN});
        std::vector<Asset<Sprite>> sprites;
        for (int i = 0; i < 3; ++i) {
            const auto sheet = Texture::OfSize(256, 256);
            sheet->SetPixels(std::vector<uint8_t>(256 * 256 * 4, uint8_t(100 + 50 * i)));
            sprites.push_back(Sprite::Of(sheet, Rect{0, 0, 64, 64}));
        }
        auto& camera = SceneObject::Create("Camera", _object).AddComponent<Camera>();
        camera.SetOrthographicSize(Screen::DESIGN.y / 2);
        for (int i = 0; i < inCount; ++i) {
            SceneObject& object = SceneObject::Create("Sprite", _object);
            object.transform().SetLocalScale(float(inPixels) / 64);
            object.AddComponent<SpriteRenderer>().SetSprite(sprites[i % 3]);
            _transforms.push_back(&object.transform());
        }
    }
    ~Crowd()
    {
        _object.DestroyNow();
        // Its memory goes at the end of a frame.
        FrameLoop::Step();
    }

    void Move()
    {
        ++_frame;
        for (size_t i = 0; i < _transforms.size(); ++i) {
            // In the middle of a pixel: between them they would be too small to be seen.
            _transforms[i]->SetLocalPosition(
                {float((i * 37 + _frame) % 1136) - 567.5f, float(i * 11 % 640) - 319.5f, 0});
            _transforms[i]->SetLocalAngle(float(i + _frame));
        }
    }

private:
    SceneObject& _object = SceneObject::Create("Crowd");
    std::vector<Transform*> _transforms;
    size_t _frame = 0;
};

// The small ones are one triangle each, the larger ones two.
void Crowds(benchmark::internal::Benchmark* outBench)
{
    outBench->ArgNames({"count", "pixels"})->Args({10000, 1})->Args({10000, 8});
}

// Moved, turned, sorted, recorded and handed over: all but the pixels, which are a graphics card's work.
void SubmitSprites(benchmark::State& inState)
{
    Crowd crowd(inState.range(0), inState.range(1));
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    Gpu::Play(Painter::DrawScene(), screen.Get());
    glEnable(GL_RASTERIZER_DISCARD);
    for (auto _ : inState) {
        crowd.Move();
        Gpu::Play(Painter::DrawScene(), screen.Get());
    }
    glDisable(GL_RASTERIZER_DISCARD);
}
BENCHMARK(SubmitSprites)->Apply(Crowds)->Unit(benchmark::kMillisecond);

// The same until the picture is done, without a graphics card.
void DrawSprites(benchmark::State& inState)
{
    Crowd crowd(inState.range(0), inState.range(1));
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    Gpu::Play(Painter::DrawScene(), screen.Get());
    for (auto _ : inState) {
        crowd.Move();
        Gpu::Play(Painter::DrawScene(), screen.Get());
        glFinish();
    }
}
BENCHMARK(DrawSprites)->Apply(Crowds)->Unit(benchmark::kMillisecond)->UseRealTime();

// A frame of the sample scene, the busiest there is.
void DrawTown(benchmark::State& inState)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    Clock::FixDelta(1 / 60.0f);
    Scenes::Load("Sample");
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    FrameLoop::Step();
    FrameLoop::Steps(120);
    Gpu::Play(Painter::DrawScene(), screen.Get());
    size_t steps = 0;
    const int64_t allocations = ALLOCATIONS;
    for (auto _ : inState) {
        FrameLoop::Step();
        const Recording& recording = Painter::DrawScene();
        Gpu::Play(recording, screen.Get());
        glFinish();
        steps = recording.steps.size();
    }
    inState.counters["steps"] = double(steps);
    inState.counters["allocations"] = double(ALLOCATIONS - allocations) / double(inState.iterations());
    Scenes::Unload("Sample");
    FrameLoop::Step();
}
BENCHMARK(DrawTown)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
