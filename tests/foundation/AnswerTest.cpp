#include "foundation/lifetimes/Answer.h"
#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "foundation/GameServices.h"

namespace {
/// A step that asks, and notes what it hears.
class Answers : public TestFrames {
protected:
    struct Asker : Component {
        Routine Co_Ask()
        {
            Answer answer;
            for (;;) {
                yes = answer.Yes();
                no = answer.No();
                heard += co_await answer ? "yes " : "no ";
            }
        }
        Callback<> yes, no;
        std::string heard;
    };
    Answers() { asker->StartRoutine(asker->Co_Ask()); }

    const Ref<Asker> asker = object.GetOrAddComponent<Asker>();
    const Kept<GameServices> _services{Services};
};
} // namespace

TEST_F(Answers, ComeAlsoWhenAllWhoCouldSpeakAreGone)
{
    const auto hears = [&](const char* inHeard) {
        asker->heard.clear();
        FrameLoop::Steps(2);
        EXPECT_EQ(asker->heard, inHeard);
    };
    asker->yes();
    hears("yes ");
    asker->no();
    hears("no ");
    const Callback<> late = asker->no;
    asker->yes = asker->no = nullptr;
    hears("");
    late();
    hears("no ");
    late();
    hears("");
    asker->yes = nullptr;
    hears("");
    asker->no = nullptr;
    hears("no ");
}

// The popups of a scene go before its steps do, and the steps would take that for a no.
TEST_F(Answers, ASceneThatIsLeftHearsNothing)
{
    bool isLeft = true;
    Services.IsSceneBeingLeft = [&] { return isLeft; };
    asker->yes = asker->no = nullptr;
    FrameLoop::Steps(3);
    EXPECT_EQ(asker->heard, "");
    isLeft = false;
    FrameLoop::Steps(1);
    EXPECT_EQ(asker->heard, "no ");
}
