#include "KillableTest.h"
#include "LongRun.h"
#include "PlayedRoad.h"
#include "base/HeardLog.h"
#include "engine/Device.h"
#include "puzzle/session/InGameFlowManager.h"
#include "server/data/statics/Statics.h"
#include <set>

class Road : public PlayedRoad {
protected:
    void ExpectAllDone() const
    {
        for (const char* errand : {"bought", "gave up", "got a heart", "spun", "rewarded launch",
                                   "rewarded stage_clear_1st", "rewarded stage_clear_2nd"})
            EXPECT_TRUE(traveller.diary.Has(errand)) << errand;
        for (const auto& [id, mission] : Statics::Instance().mission)
            EXPECT_TRUE(traveller.diary.Has("finished " + id)) << id;
        EXPECT_EQ(traveller.diary.stars, 0);
        EXPECT_EQ(model.structure_skins_set.size(), 4u);
    }

    /// To look at: every popup on the road, and each board and scene of it. `LANG=ko` gives them in Korean.
    void SaveWhatIsNew()
    {
        // The stage that is won is still on the screen, but `currentStage` is the next one already.
        if (Scenes::ActiveName() == ResourceName::SCENE_GAMEMAIN && InGameFlowManager::It().IsLastbloop())
            return;
        const auto popup = PopupManager::Instance().topPopup();
        const std::string sight =
            popup ? popup->Name() : Text::Format("{0}-{1}", Scenes::ActiveName(), model.currentStage());
        _steadySteps = sight == std::exchange(_sight, sight) ? _steadySteps + 1 : 0;
        if (LoadingManager::Instance().IsShowing() || (!popup && _steadySteps < 25) ||
            !_seen.insert(sight).second)
            return;
        FrameLoop::Steps(popup ? 60 : 0);
        Save(Text::Format("road-{0}-{1}", Device::Language(), sight));
    }

private:
    std::set<std::string> _seen;
    std::string _sight;
    int _steadySteps = 0;
};

TEST_F(Road, LeadsFromTheAgreementsToTheLastSceneWithoutAWarning)
{
    const HeardLog log;
    TravelUntil([&] {
        if (Rounds(false, true))
            SaveWhatIsNew();
        return traveller.HasArrived();
    });
    ExpectAllDone();
    EXPECT_EQ(Complaints(log), std::vector<std::string>());
}

// ---- With a bad line and a device that kills

namespace {
class RoughRoad : public Road {
protected:
    /// To the test that has started this process.
    static void Report(const std::string& inLine)
    {
        EXPECT_EQ(write(KillableTest::REPORTS, inLine.data(), inLine.size()), ssize_t(inLine.size()));
    }
};
} // namespace

// Only for the test below. It reports how it has ended.
TEST_F(RoughRoad, DISABLED_OneLife)
{
    const int from = std::max(traveller.diary.stage, 1), goal = Rounds(12, INT32_MAX);
    constexpr ETrouble TROUBLES[] = {ETrouble::DECLINED, ETrouble::LATE, ETrouble::BROKEN_OFF,
                                     ETrouble::LOST};
    for (int count = from; count < from + 2000; ++count) {
        const ETrouble trouble = count % 10 ? ETrouble::NONE : TROUBLES[count / 10 % 4];
        host.Expect(trouble);
        host.ExpectDownload(trouble);
    }
    host.lateSeconds = 0.1f;

    const auto fatal = Traveller::EMoment(traveller.diary.kills++ % 3);
    traveller.onMoment = [&](Traveller::EMoment inMoment) {
        if (inMoment != fatal || traveller.diary.stage < from + 2)
            return;
        Report("killed");
        raise(SIGKILL);
    };
    try {
        traveller.TravelUntil([&] {
            return traveller.HasArrived() || (traveller.diary.stage >= goal && traveller.IsAtHome());
        });
        if (traveller.HasArrived())
            ExpectAllDone();
        Report(HasFailure() ? "Something was left undone." : "arrived");
    } catch (const std::runtime_error& error) {
        Save("rough-road-lost");
        Report(error.what());
    }
}

TEST(RoughRoadTest, NothingIsLostOrGotTwice)
{
    const std::filesystem::path home = Disk::DataFolder() + "/rough-road";
    std::filesystem::create_directories(home);
    std::string end = "killed";
    int lives = 0;
    for (; end == "killed"; ++lives) {
        const KillableTest game("RoughRoad.DISABLED_OneLife", home);
        end.resize(4096);
        end.resize(read(game.reports, end.data(), end.size()));
        game.Kill();
    }
    EXPECT_EQ(end, "arrived") << "in life " << lives;
    EXPECT_GT(lives, 3);
}
