#include "LongRun.h"
#include "base/Random.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "story/PlayedStory.h"
#include "story/script/BaseScriptEventData.h"
#include "story/talk/PopupTalkBox.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"

class Story : public PlayedStory {
protected:
    int Stars() const { return model.user_attr->star; }
    static bool IsDone(std::string_view inMission)
    {
        return MissionEventManager::IsCompleteMission(inMission);
    }
    static void ExpectNobodyInAWall(const std::string& inWhen)
    {
        for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList()) {
            const TileIndexer cell = ExtensionMethod::ConvertToIndex(who->isoTransform()->Position());
            EXPECT_TRUE(!who->IsEnable() || Things().GetTile(cell.x, cell.y)->walkable)
                << id << " " << inWhen;
        }
    }
};

TEST_F(Story, IsPlayedToItsEndAndARepairGivesTheSameTown)
{
    const HeardLog log;
    for (const char* mission : OPENING)
        Play(mission);
    while (NextMission() != "AREA02_LAST_LETTER" && !HasFailure()) {
        const std::string mission = NextMission();
        Play(mission, [&, isFast = Stars() % 3 != 0] {
            Runner().SetFastFoward(isFast);
            GoOn();
        });
        EXPECT_EQ(Clock::Scale(), 1);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << mission;
        ExpectNobodyInAWall("after " + mission);
    }
    EXPECT_EQ(DifferencesToTheScripts(), "");
    EXPECT_EQ(Things().GetObject("LIGHTHOUSE")->CurrentAniId(), "Idle_1");
    EXPECT_FALSE(Things().GetObject("DRIFTWOOD_1"));
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());

    const std::string played = Records();
    host.Server().SetFlag(Services.UserId(), PlayerCall::REPAIR_FLAG, "AREA02_LAST_LETTER");
    Send({Server::structure_reset(), Server::character_reset(), Server::userflag()});
    Services.GoToTitle();
    RunUntil([&] { return HurryThroughTitle(), model.structure_stat_set.Has("SEAL"); });
    PassTitle();
    EXPECT_EQ(Records(), played);
    EXPECT_FALSE(model.user_flag_set.Has(PlayerCall::REPAIR_FLAG));

    const int cash = model.user_attr->cash;
    Play("AREA02_LAST_LETTER");
    EXPECT_EQ(model.user_attr->cash, cash + 200);
    EXPECT_EQ(NextMission(), "");
}

TEST_F(Story, TheTitleOrTheBackKeyAtAnyMomentLeavesAMissionWholeOrUndone)
{
    JumpTo("AREA01_MAILBOX");
    Random::Seed(5);
    for (int round = 0; round < Rounds(3, 30) && !NextMission().empty() && !HasFailure(); ++round) {
        const std::string mission = NextMission(), before = Records();
        const int stars = Stars();
        Choose(mission);
        for (int frames = Random::Int(1, 100); frames > 0 && Runner().playingEvent(); --frames)
            FrameLoop::Step();
        Runner().SetFastFoward(true);
        Restart();
        EXPECT_EQ(Records(), before) << mission;
        EXPECT_EQ(Stars(), stars);
        EXPECT_EQ(Clock::Scale(), 1);

        Play(mission, [] {
            if (Random::Int(0, 20) == 0) {
                PressBack();
                PopupManager::Instance().OnAndroidBackButton();
            }
            GoOn();
        });
        EXPECT_TRUE(model.mission_stat_set.Has(mission));
        ExpectNobodyInAWall("after " + mission);
    }
}

TEST_F(Story, ASceneThatIsSkippedAnywhereIsStillCommittedWhole)
{
    JumpTo("AREA01_MAILBOX");
    Random::Seed(7);
    const HeardLog log;
    for (int round = 0; round < Rounds(4, 40) && !NextMission().empty() && !HasFailure(); ++round) {
        const std::string mission = NextMission();
        Play(mission, [] {
            if (Runner().playingEvent() && Random::Int(0, 150) == 0)
                Runner().SkipAllEvents();
            GoOn();
        });
        EXPECT_EQ(DifferencesToTheScripts(), "") << mission;
        RunUntil(
            [] { return GoOn(), PopupManager::Instance().hasNoPopup() && !Town().IsSkinSelectionActive(); });
    }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(Story, ARefusedBatchLeadsToTheTitleAndChangesNothing)
{
    JumpTo("AREA01_MAILBOX");
    const std::string before = Records();
    Choose("AREA01_WATER"); // The weeds come first.
    Runner().SetFastFoward(true);
    RunUntil([] { return GoOn(), PopupManager::Instance().GetPopup<PopupSimple>(); });
    EXPECT_EQ(PopupManager::Instance().GetPopup<PopupSimple>()->GetParam<std::string>("text"),
              ProjectExtensions::Locale("E_NO_MISSION"));
    FrameLoop::Steps(60);
    Tap("BTN_confirm"); // He is told once.
    RunUntil([] { return Scenes::ActiveName() == ResourceName::SCENE_TITLE; });
    PassTitle();
    EXPECT_FALSE(isOver);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_EQ(Records(), before);
    EXPECT_EQ(Things().GetObject("FOUNTAIN")->CurrentAniId(), "Asleep_1");
}

// Who says "No" to another try comes back by the title, and finds the mission done or still to do.
TEST_F(Story, WhateverBecomesOfAnAnswerAMissionIsPaidOnceAndLeadsOn)
{
    const auto playOn = [this](const std::string& inMission) {
        const auto isAtTitle = [] { return Scenes::ActiveName() == ResourceName::SCENE_TITLE; };
        Choose(inMission);
        Runner().SetFastFoward(true);
        RunUntil([&] {
            GoOn();
            if (const auto dialog = PopupManager::Instance().GetPopup<PopupSimple>())
                dialog->OnAndroidBackbutton();
            return isOver || isAtTitle();
        });
        if (isAtTitle())
            PassTitle();
    };
    const auto outcome = [&](const std::string& inMission, int inRequest, ETrouble inTrouble) {
        JumpTo(inMission);
        const int stars = Stars(), cash = model.user_attr->cash;
        for (int request = 0; request < inRequest; ++request)
            host.Expect(ETrouble::NONE);
        host.Expect(inTrouble);
        while (!IsDone(inMission) && !HasFailure())
            playOn(inMission);
        EXPECT_EQ(host.ForgetTroubles(), 0);
        return Text::Format("{0} stars, {1} coins\n{2}", Stars() - stars, model.user_attr->cash - cash,
                            Records());
    };
    constexpr ETrouble TROUBLES[] = {ETrouble::BROKEN_OFF, ETrouble::LOST};
    // The carrots are sown, and picked before their time, for coins. The party brings a gift, and ends at the
    // shore.
    for (const auto& [mission, requests] : {std::pair{"AREA01_CARROTS", 2}, {"AREA01_PARTY", 3}}) {
        const std::string undisturbed = outcome(mission, 0, ETrouble::NONE);
        for (int request = 0; request < requests; ++request)
            for (const ETrouble trouble : std::span(TROUBLES, Rounds(1, 2)))
                EXPECT_EQ(outcome(mission, request, trouble), undisturbed) << request;
    }
}

TEST_F(Story, AMissionThatTakesTimeIsFreeOnceThatIsOver)
{
    JumpTo("AREA01_CARROTS");
    Play("AREA01_CARROTS");
    EXPECT_TRUE(model.mission_stat_set.Find("AREA01_CARROTS")->playingTimeMission());
    EXPECT_EQ(Things().GetObject("CARROT_FIELD")->CurrentAniId(), "Grow_1");
    host.Server().SkipTime(901);
    Send({Server::message_stat()});
    Play("AREA01_CARROTS");
    EXPECT_TRUE(IsDone("AREA01_CARROTS"));
    EXPECT_EQ(Stars(), STARS - 1);
    EXPECT_EQ(model.user_attr->cash, 1000);
}

TEST_F(Story, AFaultyScriptNeverLocksTheTown)
{
    JumpTo("AREA01_MAILBOX");
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
    ApiSpec::Instance().ServerUrl() = host.Address() + "/";
    const struct {
        const char *mission, *steps;
        bool isCommitted;
    } CASES[] = {
        {"AREA01_MAILBOX", "event 'CameraFade' { FadeType = 'Sideways' }", false},
        {"AREA01_MAILBOX", "build 'MAILBOX', function() error 'oops' end", false},
        {"AREA01_MAILBOX",
         "look '900,900', event 'ShowCutScene' {}, picture 'nothing', event 'TalkBox' { Motion = "
         "'CHAR_NOBODY:talk1:True:0,CHAR_POKKO:talk1:True:10', Background = 'nothing:LEFT' }, event "
         "'TalkBoxEnd' {}",
         true},
        {"AREA01_WEEDS", "", true},
    };
    for (const auto& [mission, steps, isCommitted] : CASES) {
        const HeardLog log;
        Write(Text::Format("ScriptSet.{0} = nil; scene '{0}' {{ {1} }}", mission, steps));
        Play(mission);
        EXPECT_EQ(IsDone(mission), isCommitted) << steps;
        EXPECT_FALSE(log.Troubles().empty()) << steps;
        RunUntil([] { return PopupManager::Instance().hasNoPopup(); });
    }
}

// The operators have named a mission that there isn't, or one behind a script that can't be read.
TEST_F(Story, ARepairThatCantBeDoneIsReportedAndChangesNothing)
{
    JumpTo("AREA01_TENT");
    const std::string before = Records();
    const std::string flags = WorldMapUserFlagDataManager::Instance().ToJsonString();
    Write("ScriptSet.AREA01_WEEDS = nil; scene 'AREA01_WEEDS' { event 'CameraFade' { FadeType = 'Sideways' } "
          "}");
    for (const char* target : {"NO_SUCH_MISSION", "AREA01_ROOF"}) {
        host.Server().SetFlag(Services.UserId(), PlayerCall::REPAIR_FLAG, target);
        Send({Server::userflag()});
        Begin(model.currentStage());
        MissionManager::It().MoveToWorldMap(false);
        const HeardLog log;
        GoHome();
        EXPECT_FALSE(log.Troubles().empty()) << target;
        EXPECT_EQ(Records(), before);
        EXPECT_EQ(WorldMapUserFlagDataManager::Instance().ToJsonString(), flags);
    }
}

TEST_F(Story, APackageThatFailsIsFetchedAgain)
{
    const std::string file = MRVLuaStateManager::PackagePath(), whole = *Disk::Read(file);
    EXPECT_EQ(whole.find("scene"), whole.npos);
    // It looks like a package until it is run.
    Disk::Write(file, "ScriptSet = error 'damaged'");
    Services.GoToTitle();
    RunUntil([] { return HurryThroughTitle(), PopupManager::Instance().GetPopup<PopupSimple>(); });
    EXPECT_FALSE(Disk::Read(file));
    GoOnUntil([] { return PopupManager::Instance().hasNoPopup(); });
    PassTitle();
    EXPECT_EQ(Disk::Read(file), whole);
}

TEST_F(Story, TundoTalksBeforeTheThirdStage)
{
    SkipTo(3);
    InGame::IsInitialized = false;
    Tap("_btnStartStage");
    Tap("start");
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupTalkBox>() && Awaited(); });
    EXPECT_TRUE(IsHome());
    Save("story-cleaner-talk");
    GoOn();
    RunUntil([] { return InGame::IsInitialized; });
}
