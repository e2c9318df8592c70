#include "base/Random.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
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
    EXPECT_EQ(log.lines, std::vector<std::string>());
}

// The land, and the sheets that darken the stage or light it up.
TEST(Ground, FillsAWindowThatBecomesUprightInTheStage)
{
    TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"), 20, [](StageData& outLevel) {
        outLevel.WeatherData.Edit().SetRainyTurn({{18, 2}});
    });
    for (const auto& [width, height] : {std::pair(1136, 640), {720, 1280}, {720, 1600}}) {
        Screen::SetSize(width, height);
        stage.Run(0.1f);
        for (const char* sheet :
             {"Background/background", "InGameUI/DimmedLayer", "Rain/shade", "Lightning/flash"}) {
            const Rect laid = Scenes::FindObject(sheet)->GetComponent<Renderer>()->Bounds();
            EXPECT_LE(laid.y, Camera::Main()->ViewportToWorld({0, 0}).y) << sheet << height;
            EXPECT_GE(laid.y + laid.height, Camera::Main()->ViewportToWorld({0, 1}).y) << sheet << height;
        }
    }
    Screen::SetSize(1136, 640);
}
