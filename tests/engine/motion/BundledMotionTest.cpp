#include "base/HeardLog.h"
#include "engine/TestFrames.h"
#include "engine/files/Bundle.h"
#include "engine/files/Package.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/sound/AudioClip.h"

// A downloaded bear walks and growls without anything of the package.
TEST(BundledMotions, LieInTheFiguresMachinesAndSoundsOfTheirBundle)
{
    const HeardLog log;
    const std::pair<std::string, std::string> files[] = {
        {"bear.xml", R"(<object><Figure figure="Bear" animation="nod"/><Animator machine="Walk"/></object>)"},
        {"Bear.figure", R"(<figure from="Body"><skin pictures="bear_"/></figure>)"},
        {"Body.figure", R"(<figure><bone name="neck"/><slot name="head" bone="neck" picture="head"/>
            <animation name="nod" length="1"/></figure>)"},
        {"Bear.sheet", R"(<sheet texture="Bear.png"><sprite name="bear_head" rect="1,1,6,4"/></sheet>)"},
        {"Bear.png", Texture::OfSize(8, 8)->ToPng()},
        {"Walk.machine", R"(<machine start="Go"><state name="Go" clip="Steps"/></machine>)"},
        {"Steps.clip", R"(<clip><object x="0:5"/></clip>)"},
        {"growl.ogg", Package::Read("Sounds/button", ".ogg").value()},
    };
    const auto bundle = Bundle::OfBytes(Bundle::Pack(files), "world.bundle");
    const auto bear = bundle->Get<SceneObject>("bear");
    ASSERT_TRUE(bear);
    SceneObject& copy = bear->Copy();
    EXPECT_EQ(copy.GetComponent<Figure>()->AnimationName(), "nod");
    EXPECT_EQ(copy.GetComponent<Figure>()->Bounds().width, 6);
    EXPECT_EQ(copy.transform().LocalPosition().x, 5);
    EXPECT_GT(bundle->Get<AudioClip>("growl")->Seconds(), 0);
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
    copy.DestroyNow();
}
