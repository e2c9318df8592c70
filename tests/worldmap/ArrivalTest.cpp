#include "LongRun.h"
#include "app/popups/settings/PopupNotice.h"
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/interface/CanvasPart.h"
#include "puzzle/session/InGameDataManager.h"
#include "server/client/local/UserDataManager.h"
#include "server/data/statics/Statics.h"
#include "social/PopupHeartShop.h"
#include "standin/server/Database.h"
#include "story/missions/MissionEventManager.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"

using namespace MessageWorldMapUI;

class Arrival : public PlayedTown {
protected:
    static void Leave()
    {
        Begin(ServerModel::Instance().currentStage());
        EXPECT_FALSE(Town().sceneObject().IsActive());
        MissionManager::It().MoveToWorldMap(false);
    }
};

TEST_F(Arrival, TripsToAStageLeaveNothingBehind)
{
    const auto census = [] {
        return std::pair(Scenes::FindComponents<WorldObject>().size(), Things().ObjectList().size());
    };
    Leave();
    GoHome();
    const auto first = census();
    const size_t subscribers = Town().Updater.Count();
    Random::Seed(7);
    constexpr ETrouble TROUBLES[] = {ETrouble::LOST, ETrouble::DECLINED, ETrouble::BROKEN_OFF,
                                     ETrouble::LATE};
    const int every = Rounds(4, 10);
    for (int request = 1; request <= 1000; ++request)
        host.Expect(request % every ? ETrouble::NONE : TROUBLES[request / every % 4]);
    host.lateSeconds = 0.1f;
    for (int trip = 0; trip < Rounds(4, 30) && !HasFailure(); ++trip) {
        Leave();
        GoOnUntil(IsHome);
        GoHome();
        EXPECT_TRUE(Town().worldMapUI().isBottomUIShowing());
        EXPECT_TRUE(WorldTouchController::Instance()->TouchEnable());
    }
    EXPECT_EQ(census(), first);
    EXPECT_LE(Town().Updater.Count(), subscribers);
}

// To open them all would take hours.
TEST_F(Arrival, ARecordMayNameMoreAreasThanAnyTownHas)
{
    const HeardLog log;
    Database(PLAYERS).Run("UPDATE records SET value = json_set(value, '$.current_episode', '20000') "
                          "WHERE kind = 'stage_info'");
    host.Server().SetFlag(Services.UserId(), UserFlagExtension::WORLD_MAP_DATA,
                          R"({"WORLD_MAP_OPENING_AREA_ID":"30000"})");
    Services.GoToTitle();
    PassTitle();
    EXPECT_TRUE(IsHome());
    EXPECT_EQ(log.Troubles(),
              (std::vector<std::string>{"The player's record opens 20000 areas, more than 100",
                                        "The player's record opens 30000 areas, more than 100"}));
}

TEST_F(Arrival, WhoComesHomeBeatenAndWithoutAHeartIsOfferedSome)
{
    Send({Server::userAttr_heart_decr(model.user_attr->heart, true)});
    Leave();
    InGameDataManager::It().LastGameResult = 0;
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupHeartShop>(); });
}

// What the arrival still has to say waits for the next one.
TEST_F(Arrival, WhoPlaysOnAtOnceSeesNothingOverTheStage)
{
    Leave();
    InGameDataManager::It().StageClearInfoUpdated = true;
    RunUntil(HasTheTown);
    Publish(MessageStartPuzzle{});
    InGame::IsInitialized = false;
    Tap("start");
    RunUntil([] {
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupSimple>());
        return HasFailure() || InGame::IsInitialized;
    });
    MissionManager::It().MoveToWorldMap(false);
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupSimple>(); });
}

TEST_F(Arrival, ItsNoticesOpenOneAfterTheOther)
{
    WorldMapManager::isFirstFlow = true;
    for (const int id : {1, 2}) {
        Statics::Instance().notice[id].type = ServerStatics::Notice::worldmap;
        Statics::Instance().notice[id].over_stage = 0;
    }
    Leave();
    for (const int id : {1, 2}) {
        RunUntil([=] {
            const auto notice = PopupManager::Instance().GetPopup<PopupNotice>();
            return notice && notice->GetParam<int>("event_id") == id;
        });
        FrameLoop::Steps(30);
        EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
        Tap("BTN_close");
    }
}

TEST_F(Arrival, MidnightComesByTheServersClock)
{
    host.Server().SkipTime(24 * 3600);
    Send({Server::message_stat()});
    RunUntil([] { return Services.IsLoading(); });
    RunUntil([] { return !Services.IsLoading(); });
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

TEST_F(Arrival, ADamagedMapIsReportedAndFetchedAgain)
{
    const std::string file = DataUrlExtension::GetFullPath(
        *DataUrlExtension::Get(Statics::Instance().data_url, DataUrlExtension::TILED));
    const std::string whole = *Disk::Read(file);
    const std::string bytes = *Text::FromBase64(whole);
    Random::Seed(3);
    for (int round = 0; round < Rounds(6, 200); ++round) {
        std::string spoiled = bytes;
        if (round % 2)
            spoiled.resize(Random::Int(0, int(bytes.size())));
        else
            std::ranges::generate(spoiled, [] { return char(Random::Int(0, 256)); });
        Disk::Write(file, round == 0 ? "no Base64!" : Text::ToBase64(spoiled));
        const HeardLog log;
        EXPECT_FALSE(MapData().Initialize());
        EXPECT_FALSE(log.Troubles().empty());
        EXPECT_FALSE(Disk::Read(file));
    }
    Start();
    EXPECT_EQ(Disk::Read(file), whole);
}

TEST_F(Arrival, WhatTheStoryChangedOfTheTownHoldsAfterARestart)
{
    WorldMapUserFlagDataManager& flags = WorldMapUserFlagDataManager::Instance();
    flags.SetOpeningAreaId(2);
    flags.SetCameraIndex({60, 42.5f});
    flags.SetActionPointData({60, 42}, "ON_THE_PIER", true);
    flags.SetActionPointData({61, 42}, "SWITCHED_OFF", false);
    flags.SetActionPointData({5, 5}, "FAR_AWAY", true);
    Send({Server::userflag_update("WORLD_MAP_DATA", flags.ToJsonString())});
    EXPECT_FALSE(flags.Isdirty());

    Start();
    EXPECT_TRUE(Things().CheckArea(60, 42));
    EXPECT_NEAR(ViewCentre().x, 17.5f * 34, 0.1);
    EXPECT_EQ(flags.GetEnableActionPointScriptNames(View().CameraRect(1)),
              std::vector<std::string>{"ON_THE_PIER"});
}

TEST_F(Arrival, AMissionIsOfferedWhenThoseBeforeItAreDone)
{
    MissionEventManager& missions = MissionEventManager::Instance();
    const auto offered = [&](EMissionType inType) {
        std::vector<std::string> ids;
        for (const auto* mission : missions.GetMissionList(1, inType))
            ids.push_back(mission->id);
        return Text::Join(ids, ",");
    };
    auto& stats = ServerModel::Instance().mission_stat_set;
    stats.clear();
    EXPECT_EQ(offered(EMissionType::CONNECTION), "AREA01_ARRIVAL");
    stats["AREA01_ARRIVAL"].clear = 1;
    EXPECT_EQ(offered(EMissionType::CONNECTION), "");
    stats["AREA01_ABORTWORK_BROKENWOOD"].clear = 0;
    EXPECT_EQ(offered(EMissionType::NORMAL), "AREA01_ABORTWORK_BROKENWOOD") << "begun, but not done";
    stats["AREA01_ABORTWORK_BROKENWOOD"].clear = 1;
    EXPECT_EQ(offered(EMissionType::NORMAL), "AREA01_MAILBOX");
    EXPECT_EQ(missions.GetCompleteMissionCount(1, EMissionType::NORMAL, "AREA01"), 1);

    for (const char* id : {"AREA01_ARRIVAL", "AREA01_TENT", "AREA01_TENT"})
        missions.AddPrevCompleteMissionIds(id);
    missions.Initialize();
    EXPECT_EQ(missions.PrevCompleteMissionIds(), std::vector<std::string>{"AREA01_TENT"});
}

TEST_F(Arrival, FadesAndWaitsCallBackOnce)
{
    int calls = 0;
    const auto counted = Callback<>::Free([&] { ++calls; });
    const auto cover = Town().worldMapUI().sceneObject().Find("Fade");
    Publish(MessageFadeInOut{false, {0, 0, 0, 1}, 1, "Later", EEase::LINEAR, counted});
    FrameLoop::Steps(10);
    Publish(MessageFadeInOut{false, {0, 0, 0, 1}, 0, "Later", EEase::LINEAR, counted});
    EXPECT_EQ(calls, 2) << "the one that it replaces is over too";
    EXPECT_EQ(cover->GetComponent<CanvasGroup>()->Alpha(), 1);
    Publish(MessageFadeInOut{true, {0, 0, 0, 1}, 0.5f, "", EEase::LINEAR, counted});
    FrameLoop::Steps(90);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(cover->IsActive());

    Publish(MessagePlayToWaitAMinute{counted});
    FrameLoop::Steps(70);
    Save("town-wait");
    FrameLoop::Steps(200);
    EXPECT_EQ(calls, 4);
}
