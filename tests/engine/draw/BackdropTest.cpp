/*
 * Compares pictures whose lowest part may be kept with pictures drawn in full, after random
 * changes and in single hard cases. Shown draws with a given background: BLACK allows the keeping,
 * while NONE, with alpha 0, has everything drawn and so gives the picture to match. The generator
 * starts from a fixed seed.
 */
#include "engine/draw/Backdrop.h"
#include "TestPicture.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Recording.h"
#include <SDL.h>
#include <random>

namespace {
constexpr Color BLACK{0, 0, 0, 1}, NONE{0, 0, 0, 0};
constexpr int LAND = 200;

/// A land of ground and things, larger than the view. What lies lowest in a picture is only kept for a camera
/// that fills in its background; without one, all is drawn each time.
class Backdrops : public TestPicture {
protected:
    Backdrops()
    {
        PutGround(-1);
        for (int i = 0; i < 300; ++i)
            things.push_back(&Put(i % 40 ? red : green, Anywhere()));
    }
    MeshRenderer& PutGround(int inOrder)
    {
        // 400 squares of 20 units make up 400 by 400 units. The colour changes from corner to
        // corner, so a ground shown in the wrong place gives other pixels.
        MeshData ground{.parts = {{.topology = MeshData::QUADS}}};
        for (int x = -LAND; x < LAND; x += 20)
            for (int y = -LAND; y < LAND; y += 20)
                for (const Vec3 corner :
                     {Vec3(x, y), Vec3(x, y + 20), Vec3(x + 20, y + 20), Vec3(x + 20, y)}) {
                    ground.parts[0].indices.push_back(uint32_t(ground.vertices.size()));
                    ground.vertices.push_back(corner);
                    ground.colors.push_back({float(x + LAND) / 500, float(y + LAND) / 500, 0.2f, 1});
                }
        auto& renderer = SceneObject::Create("Ground", object).AddComponent<MeshRenderer>();
        renderer.SetMesh(Asset<Mesh>::Make(ground));
        renderer.SetSortingOrder(inOrder);
        return renderer;
    }
    int Below(int inEnd) { return int(random() % uint32_t(inEnd)); }
    /// On whole pixels, also where two units are one.
    Vec3 Within(int inMost)
    {
        // For an even inMost these are the even numbers from -inMost to inMost: for 4 they are -4,
        // -2, 0, 2 and 4. An odd one would fall between two pixels when a pixel covers two units.
        return Vec3(2 * (Below(inMost + 1) - inMost / 2), 2 * (Below(inMost + 1) - inMost / 2));
    }
    Vec3 Anywhere() { return Within(LAND) + Vec3(0, 0, Below(100)); }
    std::vector<uint8_t> Shown(Color inBackground)
    {
        camera.SetBackground(inBackground);
        return Screen::Pixels();
    }

    std::mt19937 random{1};
    const Asset<Sprite> red = Square({1, 0, 0, 0.5f}), green = Square({0, 1, 0, 0.7f});
    std::vector<SpriteRenderer*> things;
};
} // namespace

TEST_F(Backdrops, ShowWhatIsThereWhereverTheViewGoesAndWhateverChanges)
{
    // Clamped, so that the random steps don't carry the camera's centre off the land.
    const auto move = [&](int inMost) {
        const Vec3 place = camera.transform().LocalPosition() + Within(inMost);
        camera.transform().SetLocalPosition(
            {std::clamp<float>(place.x, -LAND, LAND), std::clamp<float>(place.y, -LAND, LAND), 0});
    };
    MeshRenderer& area = PutGround(-1);
    area.transform().SetLocalPosition({LAND, 30, 0});
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"the ground of an area comes or goes", [&] { area.SetEnabled(Below(2)); }},
        {"far away", [&] { camera.transform().SetLocalPosition(Anywhere()); }},
        {"a colour",
         [&] {
             things[Below(300)]->SetColor({1, 1, float(Below(2)), 1});
         }},
        {"a thing moves", [&] { things[Below(300)]->transform().SetLocalPosition(Anywhere()); }},
        {"a thing comes or goes", [&] { things[Below(300)]->SetEnabled(Below(2)); }},
        {"another picture",
         [&] { red->GetTexture()->SetPixels(std::vector<uint8_t>(1600, uint8_t(Below(256)))); }},
        {"another size", [&] { Resize(150 + 10 * Below(5), 100); }},
        {"a zoom", [&] { camera.SetOrthographicSize(float(50 * (1 + Below(2)))); }},
        {"another graphics card",
         [&] {
             SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
             SDL_PushEvent(&lost);
             Screen::Listen();
         }},
    };
    for (int frame = 0; frame < 600; ++frame) {
        const char* what = "a move";
        // Nine of 32 numbers pick a change. Of the rest, three in four move the camera, by up to 4
        // units in the first half of each hundred frames and up to 60 in the second. Otherwise
        // nothing happens and the picture must hold.
        if (const size_t change = Below(32); change < std::size(changes)) {
            what = changes[change].first;
            changes[change].second();
        } else if (Below(4)) {
            move(frame % 100 < 50 ? 4 : 60);
        }
        const auto kept = Shown(BLACK);
        ASSERT_TRUE(kept == Shown(NONE)) << frame << ": " << what;
    }
}

// Else the ground would have to be drawn again for each part of a pixel.
TEST_F(Backdrops, MoveByWholePixels)
{
    Shown(BLACK);
    // A camera at 0.6 has to show the picture of one at 1, and a camera at -7.4 that of one at -7.
    for (const float x : {0.3f, 0.6f, 1.2f, -7.4f, -7.6f}) {
        camera.transform().SetLocalPosition({x, 0, 0});
        const auto kept = Shown(BLACK);
        camera.transform().SetLocalPosition({std::round(x), 0, 0});
        EXPECT_TRUE(kept == Shown(NONE)) << x;
    }
}

TEST_F(Backdrops, TakeOnAnotherColourWhereNothingLies)
{
    // The point read at y 250 lies above the land, which ends at 200, so it shows bare background.
    // Five black pictures come first, so that the blue one meets a settled state.
    camera.transform().SetLocalPosition({0, LAND + 20, 0});
    for (const Color background : {BLACK, BLACK, BLACK, BLACK, BLACK, Color{0, 0, 1, 1}}) {
        camera.SetBackground(background);
        Draw();
        EXPECT_EQ(Pixel({0, LAND + 50}), TextForm<Color>::Write(background));
    }
}

// What is too much to watch may change at any time.
TEST_F(Backdrops, EndBelowWhatIsNotWatched)
{
    for (int i = 0; i < 900; ++i)
        things.push_back(&Put(red, Within(90)));
    // This ground lies over the things but begins at x 0, so the last thing, moved to -80, stays
    // uncovered and its move has to show.
    PutGround(1).transform().SetLocalPosition({LAND, 0, 0});
    for (int frame = 0; frame < 5; ++frame)
        Shown(BLACK);
    things.back()->transform().SetLocalPosition({-80, 0, 0});
    const auto kept = Shown(BLACK);
    EXPECT_TRUE(kept == Shown(NONE));
}

// Each popup that closes takes its pictures along, and nothing behind it may tremble.
TEST_F(Backdrops, StayInPlaceWhenOtherPicturesGo)
{
    // Stripes one pixel wide: a shift by a single pixel between the two pictures compared below
    // would swap red and black.
    std::vector<uint8_t> stripes;
    for (int i = 0; i < 400; ++i)
        stripes.insert(stripes.end(), {uint8_t(i % 2 * 255), 0, 0, 255});
    red->GetTexture()->SetPixels(stripes);
    camera.transform().SetLocalPosition({0.4f, 0, 0});
    const auto other = Square({0, 0, 1, 1});
    Put(other, {}).SetSortingOrder(1);
    Shown(BLACK);
    other->GetTexture()->Free();
    const auto kept = Shown(BLACK);
    EXPECT_TRUE(kept == Shown(BLACK));
}

// The town takes out the ground of areas that are not in view. What lies above it is far more.
TEST_F(Backdrops, KeepWhatLiesAboveAGroundThatComesOrGoes)
{
    PutGround(-3);
    MeshRenderer& area = PutGround(-2);
    Backdrop backdrop;
    for (int frame = 0; frame < 20; ++frame) {
        // The middle ground goes in frame 5 and is back in frame 13. From frame 5 on the kept part
        // must reach to the end of the recording, also in those two frames.
        area.SetEnabled(frame < 5 || frame > 12);
        Shown(BLACK);
        const Recording& recording = Painter::DrawScene();
        backdrop.Follow(recording, 0);
        EXPECT_TRUE(frame < 5 || backdrop.End() == recording.indexCount) << frame;
    }
}
