#include "engine/draw/ParticleSystem.h"
#include "TestPicture.h"
#include "engine/draw/Recording.h"

/// A frame lasts a quarter of a second.
class Particles : public TestPicture {
protected:
    /// Sets fields as a template does.
    ParticleSystem& Make(const std::map<std::string, std::string>& inFields)
    {
        SceneObject& child = SceneObject::Create("Swarm", object);
        child.SetActive(false);
        auto& swarm = child.AddComponent<ParticleSystem>();
        ForEachField(swarm, [&](const char* inName, const FieldType& inType, void* inField) {
            if (const auto value = inFields.find(inName); value != inFields.end())
                inType.readText(inField, value->second);
            if (std::string_view(inName) == "sprite")
                *static_cast<Asset<Sprite>*>(inField) = Square({1, 0, 0, 1}, 6);
        });
        child.SetActive(true);
        return swarm;
    }
    /// They are large enough to be quads.
    static int Count() { return int(Painter::DrawScene().cornerCount / 4); }
};

TEST_F(Particles, ComeAndGoWithTheirObject)
{
    auto& swarm = Make({{"burst", "5"}, {"rate", "4"}, {"duration", "1"}, {"life", "0.9,0.9"}});
    const int expected[] = {6, 7, 8, 4, 3, 2, 1, 0};
    EXPECT_EQ(Count(), 5);
    for (const int count : expected) {
        EXPECT_TRUE(swarm.IsPlaying());
        FrameLoop::Step();
        EXPECT_EQ(Count(), count) << Clock::Now();
    }
    EXPECT_FALSE(swarm.IsPlaying());
    swarm.sceneObject().SetActive(false);
    swarm.sceneObject().SetActive(true);
    EXPECT_EQ(Count(), 5);
    swarm.sceneObject().SetActive(false);
    EXPECT_EQ(Count(), 0);
}

TEST_F(Particles, FlyOnTheirWayAndStayBehindWhenTheyShall)
{
    auto& flying = Make({{"burst", "1"}, {"life", "9,9"}, {"speed", "40,40"}, {"direction", "90,90"}});
    flying.transform().SetLocalPosition({-50, -20, 0});
    auto& trail = Make({{"rate", "4"}, {"life", "9,9"}, {"end_color", "#FF0000"}, {"stays_behind", "true"}});
    Draw();
    for (int i = 0; i < 4; ++i) {
        trail.transform().SetLocalPosition({float(i) * 20, 0, 0});
        FrameLoop::Step();
    }
    Draw();
    EXPECT_NE(Pixel({-50, 20}), "#000000FF");
    for (const float x : {0, 20, 40, 60})
        EXPECT_EQ(Pixel({x, 0}), "#FF0000FF") << x;
}
