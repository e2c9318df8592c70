#include "draw/TestPicture.h"
#include "engine/Scenes.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Recording.h"

/// The scene "Sample", which has a bit of everything that the engine shows, and what only code can add to it.
class Sample : public TestPicture {
protected:
    Sample()
    {
        camera.SetEnabled(false);
        Clock::FixDelta(1 / 60.0f);
        Scenes::LoadOnTop("Sample");
        FrameLoop::Step();
    }
    ~Sample() override { Scenes::Unload("Sample"); }

    // A paved square in the pattern of the world's ground.
    void Pave()
    {
        constexpr float WIDTH = 68, HEIGHT = 34;
        constexpr Color STONES[] = {{0.95f, 0.86f, 0.71f, 1}, {0.91f, 0.80f, 0.64f, 1}};
        MeshData ground;
        ground.parts = {{.topology = MeshData::QUADS}};
        for (int row = -3; row <= 3; ++row)
            for (int column = -3; column <= 3; ++column) {
                const Vec2 at{float(column - row) * WIDTH / 2, float(column + row) * HEIGHT / 2};
                for (const Vec2 corner : {Vec2{-WIDTH, 0}, {0, HEIGHT}, {WIDTH, 0}, {0, -HEIGHT}}) {
                    ground.parts[0].indices.push_back(uint32_t(ground.vertices.size()));
                    ground.vertices.push_back(at + corner / 2);
                    ground.colors.push_back(STONES[(row + column) & 1]);
                }
            }
        auto& square = SceneObject::Create("Paving", object);
        square.transform().SetLocalPosition({0, -80, 900});
        square.AddComponent<MeshRenderer>().SetMesh(Asset<Mesh>::Make(std::move(ground)));
    }

    // Lamps of a second camera's picture, laid over the world: only what they shine on keeps its colours.
    void FallDusk()
    {
        auto& dusk = SceneObject::Create("Dusk", object).AddComponent<Camera>();
        dusk.SetOnlyLayer("Light");
        dusk.SetBackground({0.35f, 0.38f, 0.62f, 1});
        dusk.SetOrthographicSize(320);
        dusk.SetTarget(Texture::Target(Screen::Width() / 16, Screen::Height() / 16));
        for (const Vec2 lamp : {Vec2{-180, 90}, {190, 110}, {400, 110}, {0, -20}, {-420, 60}}) {
            auto& light = Put(Sprite::Load("Sprites/Effects/glow"), lamp);
            light.SetSortingLayer("Light");
            light.transform().SetLocalScale(6);
            light.SetColor({1, 0.9f, 0.7f, 1});
        }
        auto& shade =
            Put(Sprite::Of(dusk.Target(), {0.5f, 0.5f}, Screen::Height() / 16 / 640.0f), {0, 0, -1000});
        shade.SetSharedMaterial(Asset<Material>::Make("Unlit/SimpleLight"));
    }
};

TEST_F(Sample, IsDrawnInFewStepsAtEveryShapeOfScreen)
{
    Pave();
    const HeardLog log;
    const struct {
        const char* name;
        int width, height;
    } screens[] = {{"sample-4x3", 1024, 768}, {"sample-16x9", 1136, 640}, {"sample-20x9", 1600, 720}};
    for (const auto& screen : screens) {
        Resize(screen.width, screen.height);
        FrameLoop::Steps(120);
        Save(screen.name);
        EXPECT_LT(Painter::DrawScene().steps.size(), 50u) << screen.name;
    }
    FallDusk();
    Save("sample-dusk");
    EXPECT_EQ(log.lines, std::vector<std::string>());
}
