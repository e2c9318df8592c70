#include "puzzle/sliding/GravityEffector.h"
#include "engine/TestFrames.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/level/GravityEffectData.h"
#include "puzzle/rules/TestBoard.h"

class GravityArrows : public TestFrames {
protected:
    struct Arrows : GravityEffector {
        using GravityEffector::GravityEffector;
        void ShowArrow(int inIndex, float /*inDegrees*/) override { shown.push_back(inIndex); }
        bool IsHeldBack() const override { return false; }
        std::vector<int> shown;
    };
    PlainLevel level;
    MRVBehaviour& layer = object.AddComponent<MRVBehaviour>();
};

TEST_F(GravityArrows, FollowTheStreamAndItsLinksOnce)
{
    for (int index = 33; index < CELL_COUNT; ++index)
        level.level.GravityDatas[index] = EDirection::RIGHT;
    level.Begin();
    GravityEffectData paths;
    paths.AddStartingIndex(0);
    paths.AddAtoBIndex(11, 40);
    paths.AddAtoBIndex(40, 0);
    Arrows arrows(layer, paths);
    arrows.ShowEffect();
    FrameLoop::Steps(20);
    EXPECT_EQ(arrows.shown, (std::vector<int>{0, 11, 22, 40, 41, 42}));
}
