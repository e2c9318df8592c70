/*
 * Loads the scene "Sample", lays a picture of dusk over it and draws it on three shapes of screen,
 * once with the lesson and once with the book, so six pictures are saved. The constructor brings
 * the scene in before the test body runs. The test then switches between the two objects, lets one
 * second of game time pass and counts the drawing steps.
 */
#include "draw/TestPicture.h"
#include "engine/Scenes.h"
#include "engine/draw/Recording.h"

namespace {
/// The scene "Sample", which has everything at once that the engine shows, and what only code can add to it.
class Sample : public TestPicture {
protected:
    Sample()
    {
        camera.SetEnabled(false);
        Clock::FixDelta(1 / 60.0f);
        Scenes::LoadOnTop("Sample");
        // Gives the load a frame to take effect before a test looks for the scene's objects.
        FrameLoop::Step();
    }
    ~Sample() override { Scenes::Unload("Sample"); }

    // Lamps of a second camera's picture, laid over the world: only what they shine on keeps its colours.
    void FallDusk()
    {
        auto& dusk = SceneObject::Create("Dusk", object).AddComponent<Camera>();
        dusk.SetOnlyLayer("Light");
        dusk.SetBackground({0.35f, 0.38f, 0.62f, 1});
        dusk.SetOrthographicSize(320);
        dusk.SetTarget(Texture::Target(90, 40));
        for (const Vec2 lamp : {Vec2{-180, 90}, {190, 110}, {400, 110}, {0, -20}, {-420, 60}}) {
            auto& light = Put(Sprite::Load("Sprites/Effects/glow"), lamp);
            light.SetSortingLayer("Light");
            light.transform().SetLocalScale(6);
            light.SetColor({1, 0.9f, 0.7f, 1});
        }
        // One pixel of the target covers 16 units, so 90 by 40 pixels become 1440 by 640 units.
        // That is just what dusk sees with a half height of 320 and the target's shape of 9 to 4,
        // and so the lamps light the places where they were put.
        auto& shade = Put(Sprite::Of(dusk.Target(), {0.5f, 0.5f}, 1 / 16.0f), {0, 0, -1000});
        shade.SetSharedMaterial(Asset<Material>::Make("Unlit/SimpleLight"));
    }
};
} // namespace

TEST_F(Sample, IsDrawnInFewStepsAtEveryShapeOfScreen)
{
    const HeardLog log;
    FallDusk();
    const struct {
        const char* name;
        int width, height;
    } screens[] = {{"4x3", 1024, 768}, {"16x9", 1136, 640}, {"20x9", 1600, 720}};
    SceneObject &lesson = *Scenes::FindObject("Lesson"), &book = *Scenes::FindObject("Book");
    for (const auto& screen : screens)
        for (const bool hasLesson : {false, true}) {
            lesson.SetActive(hasLesson);
            book.SetActive(!hasLesson);
            Resize(screen.width, screen.height);
            FrameLoop::Steps(60);
            Save(Text::Format("sample-{0}-{1}", hasLesson ? "lesson" : "book", screen.name));
            EXPECT_LT(Painter::DrawScene().steps.size(), 100u) << screen.name << " " << hasLesson;
        }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}
