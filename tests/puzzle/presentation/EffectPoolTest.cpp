#include "puzzle/presentation/effects/EffectPool.h"
#include "base/HeardLog.h"
#include "engine/draw/ParticleSystem.h"
#include "puzzle/TestStage.h"

namespace {
/// All there are, waiting or at play.
std::set<EffectAnimation*> Effects()
{
    std::set<EffectAnimation*> effects;
    for (const auto& each : Scenes::FindComponents<EffectAnimation>())
        effects.insert(each.Get());
    return effects;
}
} // namespace

// Also those that a restart finds in the middle of a move.
TEST(Effects, OutliveRestarts)
{
    TestStage stage({"12132", "21213", "12132", "33454"});
    const auto before = Effects();
    EXPECT_GT(before.size(), 100u);
    for (int i = 0; i < 10; ++i) {
        stage.Swipe(1, EDirection::BOTTOM);
        stage.Run(0.3f);
        stage.Restart();
    }
    EXPECT_EQ(Effects(), before);
}

// Each has a template, ends by itself, calls back once and then waits for the next time.
TEST(Effects, EndByThemselves)
{
    TestStage stage({"12132", "21213", "12132"});
    const HeardLog log;
    struct : Tracked {
        void OnEnd() { ++count; }
        int count = 0;
    } ended;
    for (int type = 0; type < EInGameEffect::COUNT; ++type) {
        const auto effect = EffectPool::It().Play(type, InGameObjectPool::It().Effects, {}, "", 0,
                                                  {&ended, &decltype(ended)::OnEnd});
        stage.Run(1);
        // The cleaner takes its trail back when it has arrived.
        EXPECT_EQ(effect->IsPlaying(), type == EInGameEffect::CLEANER_SHOOTING_TRAIL) << type;
        effect->EndFrame();
        EXPECT_EQ(ended.count, type + 1);
        const auto there = Effects();
        EffectPool::It().Play(type, InGameObjectPool::It().Effects, {}, "")->EndFrame();
        EXPECT_EQ(Effects(), there);
    }
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

// So that many at once don't make the game stumble; but none is late.
TEST(Effects, OfOneFrameFollowOneAnother)
{
    TestStage stage({"12132", "21213", "12132"});
    std::vector<Ref<EffectAnimation>> effects;
    const auto countBursts = [&] {
        return std::ranges::count_if(effects, [](const auto& each) {
            return each->sceneObject().template GetComponentBelow<ParticleSystem>()->IsPlaying();
        });
    };
    for (int i = 0; i < 50; ++i)
        effects.push_back(
            EffectPool::It().Play(EInGameEffect::BLOCK_EXPLOSION, InGameObjectPool::It().Effects, {}, ""));
    EXPECT_EQ(countBursts(), 1);
    stage.Run(0.12f);
    EXPECT_EQ(countBursts(), 50);
}

TEST(Effects, LoopAsOftenAsAskedButOnlyThisOnce)
{
    TestStage stage({"12132", "21213", "12132"});
    EXPECT_FALSE(EffectPool::It().GetEffect(EInGameEffect::COUNT + 50));
    for (const int cycles : {3, 1}) {
        const auto effect =
            EffectPool::It().Play(EInGameEffect::BLOCK_SETTLE, InGameObjectPool::It().Effects, {}, "");
        if (cycles > 1)
            effect->maxLoopCount = cycles;
        int ends = 0;
        for (; effect->IsPlaying() && ends < 10; ++ends)
            effect->EndFrame();
        EXPECT_EQ(ends, cycles);
        EXPECT_EQ(effect->maxLoopCount, 1);
    }
}

// One that was shown ahead and never ended would strew its sparks behind the ground for a whole stage.
TEST(Effects, RestWhileNothingHappens)
{
    TestStage stage({"12132", "21213", "12132"});
    stage.Run(2);
    for (const EffectAnimation* effect : Effects())
        EXPECT_FALSE(effect->IsPlaying()) << effect->Name();
}
