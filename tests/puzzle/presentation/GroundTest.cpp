#include "base/Random.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/draw/Camera.h"
#include "puzzle/presentation/background/InGameBGController.h"
#include "puzzle/rules/TestBoard.h"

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
