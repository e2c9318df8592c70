#include "server/data/statics/Statics.h"
#include "standin/server/GameWithServer.h"

namespace {
class MainRoad : public GameWithServer {
protected:
    MainRoad()
    {
        package.Write("tables/systems.json",
                      R"([{"key":"heart_max","value":"5"},{"key":"heart_time","value":"600"}])");
        package.Write("tables/stage.json", R"([{"number":"1"}])");
        package.Write("tables/mission.json",
                      R"([{"id":"101","prev":"null","star":"1","item_ids":"3:3001:2"}])");
        package.Write("tables/world_structure_skin.json",
                      R"([{"id":"s1","target_group_id":"g","price":"1:0:30"}])");
        StartServer();
        EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
    }
    const ServerModel& model = ServerModel::Instance();
};
} // namespace

// The first minutes of a new player, as the game's own model sees them.
TEST_F(MainRoad, AStageIsPlayedAndItsStarRestoresTheWorld)
{
    EXPECT_TRUE(
        Send(Server::batch({Server::item_use(1, Json::Object()), Server::userAttr_heart_decr(1, true)})));
    EXPECT_EQ(model.user_attr->heart, 4);

    EXPECT_TRUE(Send(Server::batch({Server::stage_attr_set(1, Json().Set("cash", "50").Set("star_cnt", "1")),
                                    Server::stage_info_set(2, model.stage_info->current_episode, false),
                                    Server::stage_reward_clear(1, "normal", true)})));
    EXPECT_EQ(model.currentStage(), 2);
    EXPECT_EQ(model.user_attr->star, 1);
    EXPECT_EQ(model.user_attr->cash, 150);

    const Json house = Json().Set("house", Json().Set("enable", true).Set("animation", "built"));
    const Json bear = Json().Set("bear", Json().Set("index", "12,7").Set("visible", true));
    EXPECT_TRUE(Send(Server::batch({Server::mission_clear("101", false), Server::structure_set(house),
                                    Server::character_set(bear), Server::skin_buySkin("s1", false)})));
    EXPECT_EQ(model.user_attr->star, 0);
    EXPECT_TRUE(model.mission_stat_set.Find("101")->isClear());
    EXPECT_EQ(model.item_set.Find("3001")->count, 2 + 2);
    EXPECT_TRUE(model.structure_stat_set.Find("house")->enable);
    EXPECT_EQ(model.character_set.Find("bear")->Index().y, 7);
    EXPECT_EQ(model.structure_skins_set.Find("g")->usingSkinId(), "s1");

    // The same after another start.
    ServerModel::Instance().Clear();
    EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
    EXPECT_EQ(model.currentStage(), 2);
    EXPECT_EQ(model.item_set.Find("3001")->count, 2 + 2);
    EXPECT_TRUE(Send(Server::batch({Server::mission(), Server::structure(), Server::skin()})));
    EXPECT_TRUE(model.mission_stat_set.Find("101")->isClear());
    EXPECT_FALSE(model.mission_stat_set.Find("101")->playingTimeMission());
    EXPECT_EQ(model.structure_stat_set.Find("house")->animation, "built");
    EXPECT_EQ(model.structure_skins_set.Find("g")->usingSkinId(), "s1");
}

// The stars of all stages pay for all missions, and nobody has to wait who pays for it.
TEST_F(GameWithServer, TheStoryCanBePlayedToItsEnd)
{
    Statics tables;
    StartServer(tables);
    const ServerModel& model = ServerModel::Instance();
    EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
    tables.stage.Keep([](auto& inRow) { return inRow.id != "FX_TEST"; });
    for (int stage = 1; stage <= int(tables.stage.size()); ++stage)
        EXPECT_TRUE(
            Send(Server::batch({Server::stage_attr_set(stage, Json().Set("cash", "50").Set("star_cnt", "1")),
                                Server::stage_info_set(stage + 1, 1, false)})));
    // An area has twenty stages.
    tables.mission.Keep([&](auto& inMission) { return inMission.area * 20 <= int(tables.stage.size()); });
    for (const auto& [id, mission] : tables.mission) {
        EXPECT_TRUE(!mission.timeMission() || Send(Server::mission_set(id, Json().Set("count", "0")))) << id;
        EXPECT_TRUE(Send(Server::mission_clear(id, mission.timeMission()))) << id;
    }
    EXPECT_EQ(model.mission_stat_set.size(), tables.mission.size());
    EXPECT_EQ(model.user_attr->star, 0);
}
