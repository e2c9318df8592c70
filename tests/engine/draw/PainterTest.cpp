/*
 * Draws small scenes and reads single pixels back, to check covering, blending, clips and masks,
 * meshes, and pictures made by other cameras. Most tests put sprites or meshes into the world,
 * call Draw and compare Pixel at some places; Brush instead lets a test call the Painter directly.
 */
#include "../TestPackage.h"
#include "TestPicture.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Recording.h"
#include "engine/files/Worker.h"
#include <SDL.h>
#include <future>

namespace {
constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

/// Draws whatever the test says.
class Brush : public Renderer {
public:
    Rect Bounds() const override { return {}; }
    void Draw(Painter& inPainter) override { draw(inPainter); }
    // Has to be set before the next picture, since calling an empty function throws.
    std::function<void(Painter&)> draw;
};
} // namespace

using Pictures = TestPicture;

TEST_F(Pictures, NearerAndHigherSortedSpritesCoverOthers)
{
    const auto red = Square(RED), green = Square(GREEN);
    struct {
        const char* what;
        std::function<void(SpriteRenderer&)> raise;
    } const cases[] = {
        {"younger", [](auto&) {}},
        {"nearer",
         [](auto& r) { r.transform().SetLocalPosition(r.transform().LocalPosition() + Vec3(0, 0, -1)); }},
        {"higher order", [](auto& r) { r.SetSortingOrder(-3); }},
        {"higher layer", [](auto& r) { r.SetSortingLayer("Popup"); }},
    };
    // Each case beats the one before, wherever the others stand.
    for (size_t i = 1; i < std::size(cases); ++i) {
        // Red is the younger of the two, so it would win without the raise. With i = 2 red is
        // nearer and green has the higher order, and green must cover it. The x of -50, -20 and 10
        // keep the pairs apart.
        const Vec3 place{-80 + 30 * float(i), 0, 10};
        auto& upper = Put(green, place);
        auto& lower = Put(red, place);
        lower.SetSortingOrder(-4);
        upper.SetSortingOrder(-4);
        cases[i].raise(upper);
        if (i > 1)
            cases[i - 1].raise(lower);
        Draw();
        EXPECT_EQ(Pixel(place.XY()), "#00FF00FF") << cases[i].what;
        EXPECT_TRUE(upper.Covers(lower)) << cases[i].what;
    }
}

TEST_F(Pictures, TransparentColoursMixWithWhatLiesBelow)
{
    camera.SetBackground(BLUE);
    Put(Square({1, 0, 0, 0.5f}), {-50, 0, 0});
    Put(Square(RED), {0, 0, 0}).SetAlpha(0.5f);
    auto& glow = Put(Square(RED), {50, 0, 0});
    glow.SetSharedMaterial(Asset<Material>::Make("Particles/Additive"));
    Draw();
    // Half of 255 is 127.5: red comes out as 80 and the blue below as 7F. The additive square
    // leaves the blue whole and yields FF00FF.
    EXPECT_EQ(Pixel({-50, 0}), "#80007FFF");
    EXPECT_EQ(Pixel({0, 0}), "#80007FFF");
    EXPECT_EQ(Pixel({50, 0}), "#FF00FFFF");
    EXPECT_EQ(Pixel({80, 0}), "#0000FFFF");
}

TEST_F(Pictures, OfALargeSheetAreSeenOnceItIsDecodedBesideTheGame)
{
    const TestPackage package;
    package.Write("Sheet.png", Square(GREEN, 1400)->GetTexture()->ToPng());
    Clock::FixDelta(0);
    std::promise<void> otherWork;
    // This job holds the worker back until the promise is kept, so the sheet isn't decoded before
    // the first Draw. The promise has to be kept before Finish, which would otherwise wait for
    // ever.
    Worker::Run([&] { otherWork.get_future().wait(); });
    Put(Sprite::Of(Texture::Load("Sheet")), {});
    Draw();
    EXPECT_EQ(Pixel({}), "#000000FF") << "the game doesn't wait for it";
    otherWork.set_value();
    Worker::Finish();
    Draw();
    EXPECT_EQ(Pixel({}), "#00FF00FF");
}

TEST_F(Pictures, ClipsAndMasksCutWhatIsDrawn)
{
    const auto dot = Square(GREEN);
    auto& brush = object.AddComponent<Brush>();
    brush.draw = [dot](Painter& inPainter) {
        const auto fill = [&] { inPainter.Quad({}, {-100, -50, 200, 100}, RED); };
        // A turned clip within another.
        inPainter.BeginClip({}, {-90, -40, 40, 80});
        // Turned by 45 degrees, the square of 20 reaches 14.1 upwards. A point 12 above its centre
        // is inside and one 8 to the right and 9 up is outside; for an unturned square it would be
        // the other way round.
        inPainter.BeginClip(Matrix::Of({-70, 0, 0}, {0, 0, 45}, {1, 1, 1}), {-10, -10, 20, 20});
        fill();
        inPainter.EndClip();
        inPainter.EndClip();
        // A hole within a shape, more often than there are bits in the stencil.
        for (int i = 0; i < 10; ++i) {
            // A mask's shape is drawn between BeginMask and UseMask and then holds until its
            // EndMask. The outer shape reaches to 20 and the hole to 10, which leaves a ring: red
            // at 15, black at 0 and 25.
            inPainter.BeginMask(Painter::INSIDE);
            inPainter.Quad({}, {-20, -20, 40, 40}, RED);
            inPainter.UseMask();
            inPainter.BeginMask(Painter::OUTSIDE);
            inPainter.Draw(*dot, {});
            inPainter.UseMask();
            fill();
            inPainter.EndMask();
            inPainter.EndMask();
        }
    };
    Draw();
    const std::pair<Vec2, const char*> expected[] = {
        {{-70, 0}, "#FF0000FF"}, {{-70, 12}, "#FF0000FF"}, {{-62, 9}, "#000000FF"}, // the turned clip
        {{0, 0}, "#000000FF"},   {{15, 0}, "#FF0000FF"},   {{25, 0}, "#000000FF"},  // the hole in the shape
    };
    for (const auto& [point, color] : expected)
        EXPECT_EQ(Pixel(point), color) << point.x << " " << point.y;
}

TEST_F(Pictures, MissNoneOfThousandsOfSpritesAndShowNoneTwice)
{
    const auto dot = Square({1, 0, 0, 0.5f}, 1);
    object.AddComponent<Brush>().draw = [dot](Painter& inPainter) {
        // One dot for each pixel, at its centre: x from -99.5 to 99.5, y from -49.5 to 49.5. At
        // half alpha a dot drawn once gives 80; a missing one would give 00 and a double one about
        // C0.
        for (int i = 0; i < 200 * 100; ++i)
            inPainter.Draw(*dot, {.at = {i % 200 - 99.5f, i / 200 - 49.5f}});
    };
    Draw();
    for (int i = 0; i < 200 * 100; ++i)
        ASSERT_EQ(Pixel({i % 200 - 99.5f, i / 200 - 49.5f}), "#800000FF") << i;
}

TEST_F(Pictures, OfATurnedCameraKeepToItsPartOfTheScreen)
{
    camera.SetOnlyLayer("Nothing");
    auto& side = SceneObject::Create("Side", object).AddComponent<Camera>();
    side.SetOrthographicSize(50);
    // On a screen of 200 by 100 this is the middle 100 by 100. Turned by 90 degrees, the camera
    // has the world's up on its right, so the square at y 50 sits on the right border and shows
    // from 40 to 50.
    side.SetViewport({0.25f, 0, 0.5f, 1});
    side.transform().SetLocalPosition({1000, 0, 0});
    side.transform().SetLocalAngle(90);
    // Half of it lies beyond the right border of what the camera sees.
    Put(Square(RED), {1000, 50, 0});
    Draw();
    const std::pair<Vec2, const char*> expected[] = {
        {{39, 0}, "#000000FF"}, {{40, 0}, "#FF0000FF"}, {{49, 0}, "#FF0000FF"},
        {{50, 0}, "#000000FF"}, {{45, 9}, "#FF0000FF"}, {{45, 10}, "#000000FF"},
    };
    for (const auto& [point, color] : expected)
        EXPECT_EQ(Pixel(point + Vec2{0.5f, 0.5f}), color) << point.x << " " << point.y;
}

TEST_F(Pictures, AreTheSameAfterTheGraphicsCardWasLost)
{
    Put(Square(RED), {});
    Draw();
    ASSERT_EQ(Pixel({}), "#FF0000FF");
    SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&lost);
    Screen::Listen();
    Draw();
    EXPECT_EQ(Pixel({}), "#FF0000FF");
}

TEST_F(Pictures, OfOneCameraCanBeShownByAnother)
{
    auto& light = SceneObject::Create("Light", object).AddComponent<Camera>();
    light.SetOrthographicSize(50);
    light.SetOnlyLayer("Light");
    light.SetBackground({0, 0, 0.5f, 1});
    const auto target = Texture::Target(20, 10);
    light.SetTarget(target);
    Put(Square(RED), {-50, 0, 0}).SetSortingLayer("Light");
    // One pixel of the target covers 10 units, so its 20 by 10 pixels become 200 by 100 units, as
    // large as the view of the light camera.
    auto& shown = Put(Sprite::Of(target, {0.5f, 0.5f}, 0.1f), {});
    Draw();
    EXPECT_EQ(Pixel({-50, 0}), "#FF0000FF");
    EXPECT_EQ(Pixel({50, 0}), "#000080FF");
    target->Free();
    // With this tint a freed texture must still draw nothing, rather than a plain red area.
    shown.SetColor(RED);
    Draw();
    EXPECT_EQ(Pixel({50, 0}), "#000000FF") << "a texture that is gone";
}

TEST_F(Pictures, ShowMeshesWithAMaterialForEachPart)
{
    MeshData data;
    data.vertices = {{-40, -10}, {-40, 10}, {-20, 10}, {-20, -10}, {20, -10}, {20, 10}, {40, 10}, {40, -10}};
    data.colors = {RED, RED, RED, RED, GREEN, GREEN, GREEN, GREEN};
    data.parts = {{{0, 1, 2, 0, 2, 3}, MeshData::TRIANGLES}, {{4, 5, 6, 7}, MeshData::QUADS}};
    // Enough for the graphics card to keep it once it stays as it is.
    for (int i = 0; i < 1000; ++i)
        data.parts[0].indices.insert(data.parts[0].indices.end(), {0, 1, 2});
    const auto mesh = Asset<Mesh>::Make(data);
    auto& renderer = object.AddComponent<MeshRenderer>();
    renderer.SetMesh(mesh);
    const auto blue = Asset<Material>::Make();
    // The texture is yellow in spite of the variable's name; times the green of the corners it
    // stays green.
    blue->SetMainTexture(Square({1, 1, 0, 1})->GetTexture());
    renderer.SetMaterials({nullptr, blue});
    object.transform().SetLocalPosition({10, 0, 0});
    for (const char* pass : {"fresh", "settled", "kept"}) {
        Draw();
        EXPECT_EQ(Pixel({-20, 5}), "#FF0000FF") << pass;
        EXPECT_EQ(Pixel({40, 5}), "#00FF00FF") << pass;
    }
    mesh->Change().colors[0] = mesh->Change().colors[1] = mesh->Change().colors[2] = BLUE;
    Draw();
    // The point is (-38, 5) in the mesh, within the triangle of corners 0, 1 and 2, which are now
    // all blue.
    EXPECT_EQ(Pixel({-28, 5}), "#0000FFFF") << "changed";
    EXPECT_EQ(renderer.Bounds(), (Rect{-30, -10, 80, 20}));
}

// A mesh that has just changed is drawn whole.
TEST_F(Pictures, OfALargeMeshNothingInViewIsLeftOut)
{
    MeshData data{.parts = {{{0, 1, 2}}, {.topology = MeshData::QUADS}}};
    for (float x = -300; x < 300; x += 10)
        for (float y = -300; y < 300; y += 10)
            for (const Vec2 corner : {Vec2{x, y}, Vec2{x, y + 10}, Vec2{x + 10, y + 10}, Vec2{x + 10, y}}) {
                data.parts[1].indices.push_back(uint32_t(data.vertices.size()));
                data.vertices.push_back(corner);
                data.colors.push_back(RED);
            }
    SceneObject& ground = SceneObject::Create("Ground", object);
    ground.AddComponent<MeshRenderer>().SetMesh(Asset<Mesh>::Make(data));
    ground.transform().SetLocalPosition({33, -21, 0});
    ground.transform().SetLocalScale({1, 0.5f, 1});
    ground.transform().SetLocalAngle(20);
    // 60 by 60 squares have 14,400 corners. The first picture draws them whole and must equal the
    // second, where parts may be left out; in the end fewer than 7,200 indices may remain.
    const auto whole = Screen::Pixels();
    EXPECT_TRUE(Screen::Pixels() == whole);
    EXPECT_LT(Painter::DrawScene().indexCount, data.vertices.size() / 2);
}
