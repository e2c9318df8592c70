#include "base/Random.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Screen.h"
#include "puzzle/TestStage.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/presentation/background/InGameBGController.h"

// Whatever the board looks like, the episode has a picture for every way in which ground and turf meet, and
// for all that may grow there.
TEST(Ground, HasAPictureForEveryShapeOfBoard)
{
    const HeardLog log;
    PlainLevel plain;
    for (int run = 0; run < 60; ++run) {
        GameConfig::TEST_EPISODE = 1 + run % 2;
        for (int& cell : plain.level.BoardDatas)
            cell = Random::Int(0, 3) > 0;
        SceneObject& ground = *Template::Instantiate("Prefabs/Ingame/Background");
        ground.AddComponent<Camera>();
        ground.GetComponent<InGameBGPainter>()->Init();
        ground.GetComponent<InGameBGController>()->Init();
        FrameLoop::Step();
        ground.DestroyNow();
    }
    GameConfig::TEST_EPISODE = 0;
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

// The land, and the sheets that darken the stage or light it up.
TEST(Ground, FillsAWindowThatChangesItsShapeInTheStage)
{
    TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"), 20, [](StageData& outLevel) {
        outLevel.WeatherData.Edit().SetRainyTurn({{18, 2}});
    });
    for (const auto& [width, height] : {std::pair(1136, 640), {720, 1280}, {720, 1600}, {2000, 640}}) {
        Screen::SetSize(width, height);
        stage.Run(0.1f);
        for (const char* sheet :
             {"Background/background", "InGameUI/DimmedLayer", "Rain/shade", "Lightning/flash"}) {
            const Rect laid = Scenes::FindObject(sheet)->GetComponent<Renderer>()->Bounds();
            const Vec3 low = Camera::Main()->ViewportToWorld({0, 0}),
                       high = Camera::Main()->ViewportToWorld({1, 1});
            EXPECT_LE(laid.x, low.x) << sheet << height;
            EXPECT_LE(laid.y, low.y) << sheet << height;
            EXPECT_GE(laid.x + laid.width, high.x) << sheet << height;
            EXPECT_GE(laid.y + laid.height, high.y) << sheet << height;
        }
    }
}

TEST(Ground, KeepsItsTreesAtTheLeftBorderOfAWindowThatChangesItsShape)
{
    TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"));
    const auto ground = Scenes::FindObject("Background/background")->GetComponent<MeshRenderer>();
    const auto before = ground->GetMesh()->Data().vertices;
    for (const auto& [width, height] : {std::pair(1024, 768), {720, 1600}, {2000, 640}, {1136, 640}}) {
        Screen::SetSize(width, height);
        stage.Run(0.1f);
        const Rect view = Camera::Main()->View();
        const auto& corners = ground->GetMesh()->Data().vertices;
        float low = view.Center().y, high = low;
        for (size_t i = 0; i < corners.size(); i += 4)
            if (std::abs((corners[i].x + corners[i + 2].x) / 2 - view.x - 50) < 1) {
                low = std::min({low, corners[i].y, corners[i + 2].y});
                high = std::max({high, corners[i].y, corners[i + 2].y});
            }
        EXPECT_LE(low, view.y) << width;
        EXPECT_GE(high, view.y + view.height) << width;
    }
    // What grows beside them still lies over them.
    EXPECT_TRUE(ground->GetMesh()->Data().vertices == before);
}
