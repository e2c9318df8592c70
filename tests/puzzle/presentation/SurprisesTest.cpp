#include "engine/motion/Figure.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/presentation/background/InGameBGMotion.h"
#include "puzzle/presentation/effects/EnvironmentLayer.h"

namespace {
struct Surprises : ThingStage {
    InGameBGMotion& motion = *Scenes::FindComponent<InGameBGMotion>();

    void Tap(const char* inThing, int inTimes = 1, float inPause = 0)
    {
        for (int i = 0; i < inTimes; ++i) {
            Run(inPause);
            Input::Press(Camera::Main()
                             ->WorldToScreen(motion.sceneObject().Find(inThing)->transform().Position())
                             .XY());
            FrameLoop::Step();
            Input::Release();
            FrameLoop::Step();
        }
    }
    std::string Playing() const { return motion.sceneObject().GetComponentBelow<Figure>()->AnimationName(); }
};
} // namespace

TEST(Surprises, ComeWithTheFifthTapInARow)
{
    Surprises stage;
    stage.Tap("can_1", 5, 1.1f);
    EXPECT_EQ(stage.Playing(), "touch_1");
    stage.Run(1.1f);
    EXPECT_EQ(stage.Playing(), "idle_1");
    // These count although the first one's motion still plays.
    stage.Tap("ball_0", 4);
    EXPECT_EQ(stage.Playing(), "touch_0");
    stage.Tap("ball_0");
    EXPECT_EQ(stage.Playing(), "multiple_touch_0");
}

TEST(Surprises, AndShakesDontInterruptEachOther)
{
    Surprises stage;
    EnvironmentLayer& layer = *LayerManager::It().EnvironmentLayer;
    layer.Shake(EBlockType::SPECIAL_MATCH_4_V);
    EXPECT_EQ(stage.Playing(), "idle_1");
    layer.Shake(EBlockType::SPECIAL_MATCH_LT);
    stage.Tap("ball_0");
    EXPECT_EQ(stage.Playing(), "shake_0");
    stage.Run(1.1f);
    stage.Tap("ball_0");
    layer.Shake(EBlockType::SPECIAL_CLEANER);
    EXPECT_EQ(stage.Playing(), "touch_0");
}
