#include "standin/server/GameServer.h"
#include "LongRun.h"
#include "base/HeardLog.h"
#include "engine/TestPackage.h"
#include "engine/files/Disk.h"
#include "engine/network/HttpRequest.h"
#include "server/data/records/Account.h"
#include "server/data/records/Items.h"
#include "server/data/records/Progress.h"
#include "server/data/records/World.h"
#include "server/data/statics/Statics.h"
#include "standin/server/Mailbox.h"
#include <gtest/gtest.h>
#include <random>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace ServerDatas;

namespace {
constexpr const char *DEVICE = "device-1", *GUEST = "guest_device_id";

struct Answer {
    Json data;
    std::string Error() const { return data["error"]["code"].Text(); }
    bool IsGood() const { return !data.IsNothing() && !data.Has("error"); }
    template <class Record> Record Get(const char* inKind, const char* inId = "") const
    {
        Record record;
        record.DecodeFromJson(*inId ? data[inKind][inId] : data[inKind]);
        return record;
    }
    UserAttr Attr() const { return Get<UserAttr>("user_attr"); }
};

std::string Code(ERefusal inRefusal)
{
    return std::to_string(int(inRefusal));
}

/// A server with small tables, and what players send to it.
class OurServer : public testing::Test {
protected:
    OurServer()
    {
        package.Write("tables/systems.json",
                      R"([{"key":"heart_max","value":"5"},{"key":"heart_time","value":"600"},
            {"key":"mission_time_division","value":"4"},{"key":"cdn_dev_url","value":"{server}/content"}])");
        package.Write("tables/mission.json", R"([
            {"id":"101","prev":"null","star":"1","duration":"0","item_ids":"3:3001:2"},
            {"id":"102","prev":"101","star":"0","duration":"3600","time_complete_price":"1:0:40","item_ids":"1:0:5"}])");
        package.Write("tables/item_package.json", R"([{"id":"7","cash":"60","item_ids":"3:20001:1,5:0:2"}])");
        package.Write("tables/item.json", R"([{"id":"20001","value":"60"}])");
        package.Write("tables/world_structure_skin.json", R"([
            {"id":"s1","target_group_id":"g","price":"1:0:30"},{"id":"s2","target_group_id":"g","price":"1:0:30"}])");
        WriteStages(3);
    }
    void WriteStages(int inCount)
    {
        Json stages;
        for (int number = 1; number <= inCount; ++number)
            stages.Add(Json().Set("number", number));
        package.Write("tables/stage.json", stages.ToText());
        Restart();
    }
    void Restart()
    {
        server = nullptr;
        server = std::make_unique<GameServer>(file, "http://here");
    }

    /// The body of a request, as the game writes it.
    static std::string Body(ServerWire::Parameters inParameters, const std::string& inDevice = DEVICE)
    {
        static int time = 0;
        inParameters.insert(inParameters.begin(),
                            {{"dummy", std::to_string(++time)}, {"device_id", inDevice}});
        return ServerWire::WriteRequest(inParameters);
    }
    Answer Post(const std::string& inApi, const std::string& inBody)
    {
        const std::string answer = server->Answer("/" + inApi + "/v1", inBody);
        const auto text = ServerWire::ReadAnswer(ServerWire::PACKED, answer);
        return {text ? Json::Parse(*text)["data"] : Json()};
    }
    Answer LogIn(const std::string& inPlatformId, const std::string& inDevice = DEVICE,
                 const char* inApi = "init")
    {
        const Answer answer =
            Post(inApi, Body({{"platform_id", inPlatformId}, {"device_id", inDevice}}, inDevice));
        player = answer.data["user_info"]["id"].Text();
        return answer;
    }
    Answer Ask(const std::string& inApi, ServerWire::Parameters inParameters = {})
    {
        inParameters.insert(inParameters.begin(), {"user_id", player});
        return Post(inApi, Body(inParameters));
    }
    std::string Batch(const std::vector<std::pair<std::string, Json>>& inCalls) const
    {
        Json list = Json::Array();
        for (auto [api, args] : inCalls)
            list.Add(Json().Set("args", args.Set("user_id", player)).Set("api", "/" + api + "/v1"));
        return Body({{"user_id", player}, {"batch_list", list.ToText()}});
    }
    std::string StageClear(int inStage) const
    {
        const std::string stage = std::to_string(inStage);
        return Batch(
            {{"stage/attr/set",
              Json().Set("stage", stage).Set("attr_set", R"({"cash":"50","star_cnt":"1"})")},
             {"stage/info/set", Json().Set("stage", inStage + 1).Set("episode", 1).Set("force", false)},
             {"stage/reward/clear", Json().Set("stage", stage).Set("not_offer_heart_reward", false)}});
    }

    const TestPackage package;
    const std::string file = Disk::DataFolder() + "/players.db";
    std::unique_ptr<GameServer> server;
    std::string player;
    const HeardLog log;
};
} // namespace

TEST_F(OurServer, NewPlayersGetTheirAccountAndTheTablesTheyLack)
{
    const Answer first =
        Post("init", Body({{"v_s", R"({"0":0})"}, {"platform_id", "p"}, {"device_id", DEVICE}}));
    EXPECT_EQ(first.Get<UserInfo>("user_info").device_id, DEVICE);
    EXPECT_EQ(first.Attr().heart, 5);
    EXPECT_EQ(first.Get<StageInfo>("stage_info").current_stage, 1);
    const Json& statics = first.data["statics"];
    EXPECT_EQ(statics.Count(), 6u);
    EXPECT_EQ(statics["systems"]["data"][3]["value"].Text(), "http://here/content");

    Json versions;
    for (const auto& [name, table] : statics.Members())
        versions.Set(name, name == "item" ? Json("1") : table["version"]);
    versions.Set("maintenance", "3").Set("long_gone", "0");
    const Answer second =
        Post("init", Body({{"v_s", versions.ToText()}, {"platform_id", "p"}, {"device_id", DEVICE}}));
    EXPECT_EQ(second.data["user_info"], first.data["user_info"]);
    ASSERT_EQ(second.data["statics"].Count(), 2u);
    EXPECT_TRUE(second.data["statics"].Has("item"));
    Statics& game = Statics::Instance();
    game.maintenance.Fill(Json::Array().Add(Json().Set("id", 1)));
    game.Parse(Json().Set("maintenance", second.data["statics"]["maintenance"]));
    EXPECT_TRUE(game.maintenance.empty()) << "the server has opened";
}

// Else the game's players would be the first to be told, at the title.
TEST_F(OurServer, TablesThatNoGameCouldReadEndItsStart)
{
    const std::string half(HttpRequest::LONGEST / 2, 'x');
    package.Write("tables/stage.json", Json::Array().Add(Json().Set("data", half)).ToText());
    try {
        Restart();
        FAIL() << "It has started.";
    } catch (const std::length_error& error) {
        EXPECT_STREQ(error.what(),
                     "The tables take 101 % of what the game can read; the largest is \"stage\"");
    }
}

// What the game asks for when it starts, and when it comes back to the map. A member that a new player has
// nothing for is there all the same, or not at all.
TEST_F(OurServer, TheGameFindsEverythingItAsksForAtItsStart)
{
    const struct {
        const char *api, *member;
    } CALLS[] = {{"userflag/update", "user_flag_set"},
                 {"userflag", "user_flag_set"},
                 {"stage/info", "stage_info"},
                 {"mission", "mission_stat_set"},
                 {"structure", "structure_stat_set"},
                 {"character", "character_set"},
                 {"skin", "structure_skins_set"},
                 {"message/stat", "message_stat"},
                 {"event/campaign", "event_campaign_list"},
                 {"roulette/interval", "roulette_interval"},
                 {"wpayment/cashtree/info", nullptr},
                 {"userprofile/update", nullptr}};
    LogIn("p");
    std::vector<std::pair<std::string, Json>> calls;
    for (const auto& each : CALLS)
        calls.emplace_back(each.api, Json().Set("key", "updated_by_admin").Set("value", "0"));
    const Answer answer = Post("batch", Batch(calls));
    ASSERT_EQ(answer.Error(), "");
    for (const auto& each : CALLS)
        EXPECT_TRUE(!each.member || answer.data.Has(each.member)) << each.api;
    for (const char* api : {"register/pushtoken", "register/pushtoken/disable", "init/install/referrer",
                            "logs/stats", "monitor/report"})
        EXPECT_EQ(Ask(api).Error(), "") << api;
}

// Everybody knows the platform ids of his friends, and guests all send the same device id.
TEST_F(OurServer, NobodyReachesAnothersAccount)
{
    LogIn("victim");
    const std::string victim = player;
    const auto askAs = [&](const std::string& inDevice) {
        return Post("userflag", Body({{"user_id", victim}}, inDevice)).Error();
    };
    EXPECT_EQ(askAs(DEVICE), "");
    EXPECT_EQ(askAs("device-2"), Code(ERefusal::OTHER_DEVICE));
    EXPECT_EQ(askAs(GUEST), Code(ERefusal::OTHER_DEVICE));
    EXPECT_EQ(Post("userflag", Body({{"platform_id", "victim"}})).Error(), Code(ERefusal::UNKNOWN_PLAYER));

    LogIn("guest", GUEST);
    EXPECT_GT(player.size(), 8u) << "nobody may guess a guest's id";
    const std::string guest = std::exchange(player, victim);
    EXPECT_EQ(Post("batch", Body({{"user_id", guest},
                                  {"batch_list",
                                   R"([{"api":"/userflag/v1","args":{"user_id":")" + victim + R"("}}])"}}))
                  .Error(),
              Code(ERefusal::NOT_ALLOWED));

    // The player goes on at another device: the old one is out.
    EXPECT_EQ(LogIn("victim", "device-2").data["user_info"]["device_id"].Text(), DEVICE);
    LogIn("victim", "device-2", "init/re");
    EXPECT_EQ(askAs("device-2"), "");
    EXPECT_EQ(askAs(DEVICE), Code(ERefusal::OTHER_DEVICE));
}

TEST_F(OurServer, TheFirstClearOfAStageCountsOnce)
{
    LogIn("p");
    Ask("userattr/heart/decr", {{"count", "1"}, {"change_heart_last", "True"}});
    const std::string clear = StageClear(1);
    const Answer first = Post("batch", clear);
    EXPECT_EQ(first.Attr().cash, 150);
    EXPECT_EQ(first.Attr().star, 1);
    EXPECT_EQ(first.Attr().heart, 5);
    EXPECT_EQ(first.Get<StageInfo>("stage_info").current_stage, 2);

    // The same bytes again, and the same clear with another time, also after the server was started anew.
    EXPECT_EQ(Post("batch", clear).data, first.data);
    Restart();
    EXPECT_EQ(Post("batch", clear).data, first.data);
    const Answer again = Post("batch", StageClear(1));
    EXPECT_TRUE(again.IsGood());
    EXPECT_EQ(again.Attr().cash, 150);
    EXPECT_EQ(again.Attr().star, 1);
    EXPECT_EQ(again.Attr().heart, 5);
    EXPECT_EQ(again.Get<StageInfo>("stage_info").current_stage, 2);
    EXPECT_EQ(Post("batch", StageClear(2)).Attr().star, 2);
    // A request that was held up on its way brings back nothing outdated.
    EXPECT_EQ(Post("batch", clear).Attr().star, 2);
}

TEST_F(OurServer, NobodyGivesHimselfStagesOrCoins)
{
    LogIn("p");
    EXPECT_EQ(Post("batch", StageClear(2)).Error(), Code(ERefusal::NOT_ALLOWED));
    for (const char* coins : {R"({"cash":"-1"})", R"({"cash":"4294967296"})"})
        EXPECT_EQ(Ask("stage/attr/set", {{"stage", "1"}, {"attr_set", coins}}).Error(),
                  Code(ERefusal::NOT_ALLOWED));
    EXPECT_EQ(Ask("stage/attr/set", {{"stage", "2"}}).Error(), Code(ERefusal::NOT_ALLOWED));
    EXPECT_EQ(Ask("stage/info/set", {{"stage", "2"}, {"episode", "1"}}).Error(), Code(ERefusal::NOT_ALLOWED))
        << "it has no star";
    EXPECT_EQ(LogIn("p").Attr().cash, 100);
    const Answer far = Ask("stage/info/set", {{"stage", "1"}, {"episode", "2147483647"}});
    EXPECT_EQ(far.Get<StageInfo>("stage_info").current_episode, 1);

    // Who wins with so many moves left isn't stuck in the stage.
    const Answer rich =
        Ask("stage/attr/set", {{"stage", "1"}, {"attr_set", R"({"cash":"300","star_cnt":"1"})"}});
    EXPECT_EQ(rich.Attr().cash, 100 + 250);
    EXPECT_EQ(rich.Attr().star, 1);

    for (const int stage : {1, 2, 3})
        EXPECT_TRUE(Post("batch", StageClear(stage)).IsGood());
    EXPECT_EQ(Post("batch", StageClear(4)).Error(), Code(ERefusal::NOT_ALLOWED)) << "there is no such stage";
}

// A game that missed the answer may ask again much later, after much else and a new start of the server.
TEST_F(OurServer, WhatIsAskedTwiceIsDoneOnceHoweverMuchCameBetween)
{
    LogIn("p");
    const std::string him = player;
    const std::pair<std::string, std::string> requests[] = {
        {"userattr/heart/decr", Body({{"user_id", him}, {"count", "1"}})},
        {"payment/package", Body({{"user_id", him}, {"package_id", "7"}, {"count", "1"}})},
        {"batch", Batch({{"userattr/heart/decr", Json().Set("count", 1)},
                         {"item/use", Json().Set("stage", 1).Set("items_count_set", R"({"3001":"1"})")}})}};
    for (const auto& [api, body] : requests)
        EXPECT_TRUE(Post(api, body).IsGood()) << api;
    const auto owned = [&] {
        const Json data = LogIn("p").data;
        return data["user_attr"].ToText() + data["item_set"].ToText();
    };
    const auto before = owned();
    for (const char* who : {"other", "p"}) {
        LogIn(who);
        for (int i = 0; i < Rounds(500, 1900); ++i)
            Ask("userflag/update", {{"key", "k"}, {"value", "1"}});
    }
    server->SkipTime(60);
    Restart();
    for (const auto& [api, body] : requests) {
        EXPECT_EQ(Post(api, body).Attr().cash, 40) << api;
        EXPECT_EQ(owned(), before) << api;
    }
}

TEST_F(OurServer, TheHeartClockStartsWithTheFirstHeartThatIsMissing)
{
    LogIn("p");
    server->SkipTime(5000);
    Ask("userattr/heart/decr", {{"count", "1"}, {"change_heart_last", "False"}});
    EXPECT_EQ(Ask("userattr/heart/sync", {{"heart_new", "5"}}).Attr().heart, 4);
}

TEST_F(OurServer, AProfileKeepsWhatAnUpdateLeavesOut)
{
    LogIn("p");
    Ask("userprofile/update", {{"name", "Mina"}, {"img_visible", "1"}});
    const Answer answer = Ask("userprofile/update", {{"img_visible", "0"}});
    EXPECT_EQ(answer.Get<UserProfile>("user_profile_set", player.c_str()).name, "Mina");
    EXPECT_EQ(answer.Get<UserProfile>("user_profile_set", player.c_str()).img_visible, "0");
}

TEST_F(OurServer, WhatACallDoesToOthersIsTakenBackWithIt)
{
    LogIn("friend");
    LogIn("p");
    const auto give = [&](int inPrice) {
        server->Administer(player, [&](const PlayerCall& inCall) {
            PlayerRecords other = inCall.player.Of(inCall.player.PlayerWith("friend"));
            inCall.For(other).Give("5:0:1");
            inCall.Pay(inPrice);
        });
    };
    give(60);
    EXPECT_THROW(give(60), Refusal);
    EXPECT_EQ(LogIn("p").Attr().heart, 5);
    EXPECT_EQ(LogIn("friend").Attr().heart, 6);
}

TEST_F(OurServer, WhoRunsItSetsFlagsAndBans)
{
    LogIn("p");
    server->SetFlag(player, PlayerCall::REPAIR_FLAG, "1");
    EXPECT_EQ(Ask("userflag").Get<UserFlag>("user_flag_set", PlayerCall::REPAIR_FLAG).value, "1");
    server->Ban(player);
    EXPECT_EQ(Ask("userflag").Error(), Code(ERefusal::BLOCKED));
    EXPECT_EQ(LogIn("p", DEVICE, "init/re").Get<UserInfo>("user_info").status, "9");
}

TEST(Chance, DrawsRowsByTheirWeight)
{
    const Json rare = Json().Set("rate", 1), never = Json().Set("rate", 0), often = Json().Set("rate", 3);
    Chance chance(7);
    int rares = 0;
    for (int i = 0; i < 4000; ++i) {
        const Json* drawn = chance.Draw(std::array{&rare, &never, &often}, "rate");
        ASSERT_NE(drawn, &never);
        rares += drawn == &rare;
    }
    EXPECT_NEAR(rares, 1000, 100);
    EXPECT_EQ(chance.Draw(std::array{&never}, "rate"), nullptr);
}

TEST_F(OurServer, ABatchIsDoneAsAWholeOrNotAtAll)
{
    LogIn("p");
    const Answer refused = Post(
        "batch", Batch({{"userattr/heart/decr", Json().Set("count", 1)},
                        {"item/use", Json().Set("stage", 1).Set("items_count_set", R"({"3001":"3"})")}}));
    EXPECT_EQ(refused.Error(), Code(ERefusal::NOT_ENOUGH));
    EXPECT_EQ(refused.data.Count(), 1u);
    EXPECT_EQ(LogIn("p").Attr().heart, 5);
    EXPECT_TRUE(Post("batch", Batch({})).IsGood());
    EXPECT_EQ(Ask("batch", {{"batch_list", "[1"}}).Error(), Code(ERefusal::UNREADABLE));
    EXPECT_EQ(Ask("album/reset").Error(), Code(ERefusal::NOT_BUILT));
    EXPECT_EQ(Post("no/such/call", Body({})).Error(), Code(ERefusal::NOT_BUILT));
}

// All players wait while one looks through his mailbox again and again.
TEST_F(OurServer, MailboxesAndBatchesAreLimited)
{
    LogIn("p");
    const auto lettersAfter = [&](EMessageType inType, size_t inCount) {
        server->Administer(player, [&](const PlayerCall& inCall) {
            Message letter;
            letter.m_type = int(inType);
            for (size_t i = 0; i < inCount; ++i)
                Mailbox(inCall).Deliver(letter);
        });
        return Ask("message/stat").Get<MessageStat>("message_stat").total_cnt;
    };
    EXPECT_EQ(lettersAfter(EMessageType::HEART_SEND, Mailbox::FULL + 1), int(Mailbox::FULL));
    EXPECT_EQ(lettersAfter(EMessageType::EVENT_WIN, 1), int(Mailbox::FULL + 1)) << "no prize is lost";

    std::vector<std::pair<std::string, Json>> calls(Mailbox::FULL, {"message/stat", Json()});
    EXPECT_TRUE(Post("batch", Batch(calls)).IsGood());
    calls.push_back(calls[0]);
    EXPECT_EQ(Post("batch", Batch(calls)).Error(), Code(ERefusal::NOT_ALLOWED));

    std::string receivers;
    for (int i = 0; i < 100'000; ++i)
        receivers += "7,";
    const std::string type = std::to_string(int(EMessageType::HEART_SEND));
    EXPECT_FALSE(Ask("message/send", {{"m_type", type}, {"receiver_id", receivers}}).IsGood());
    Json things;
    for (int i = 0; i < 1100; ++i)
        things.At(std::to_string(i)).Set("enable", "True");
    EXPECT_TRUE(Ask("structure/set", {{"attr_set", things.ToText()}}).IsGood());
    EXPECT_FALSE(Post("batch", Batch({Mailbox::FULL, {"structure", Json()}})).IsGood());
    EXPECT_TRUE(Ask("message/stat").IsGood());
}

TEST_F(OurServer, AFullMailboxIsReadAndEmptied)
{
    LogIn("p");
    server->Administer(player, [&](const PlayerCall& inCall) {
        Message request;
        request.m_type = int(EMessageType::HEART_REQUEST);
        request.sender = "1234567890123456";
        for (size_t i = 0; i < Mailbox::FULL; ++i)
            Mailbox(inCall).Deliver(request);
    });
    const Json letters = Ask("message/list", {{"reset_stat", "True"}}).data["message_set"];
    ASSERT_EQ(letters.Count(), Mailbox::FULL);
    std::vector<std::pair<std::string, Json>> deletions;
    for (const auto& [id, letter] : letters.Members())
        deletions.emplace_back("message/delete", Json().Set("msg_id", id));
    EXPECT_EQ(Post("batch", Batch(deletions)).Get<MessageStat>("message_stat").total_cnt, 0);
}

// An event may mail so many at once.
TEST_F(OurServer, AThousandTicketsCanBeRead)
{
    LogIn("p");
    server->Administer(player, [](const PlayerCall& inCall) {
        Message ticket;
        ticket.m_type = EEventMessageType::GIFT_TICKET;
        ticket.campaign = "butterflies";
        ticket.gift_code = "COINS_200";
        ticket.item_ids = "1:0:200";
        for (int i = 0; i < 1000; ++i)
            Mailbox(inCall).Deliver(ticket);
    });
    EXPECT_GE(Ask("message/list", {{"reset_stat", "True"}}).data["message_set"].Count(), 1000u);
    EXPECT_EQ(Ask("message/stat").Get<MessageStat>("message_stat").unread_cnt, 0);
}

// Nobody has so many prizes. He can still read and take them, and who writes to him comes to no harm.
TEST_F(OurServer, AMailboxWithoutAnyRoomRefusesOnlyPrizes)
{
    LogIn("p");
    Message ticket;
    ticket.m_type = EEventMessageType::GIFT_TICKET;
    ticket.data = std::string(1000, 'x');
    const auto deliver = [&](const Message& inMessage) {
        server->Administer(player, [&](const PlayerCall& inCall) { Mailbox(inCall).Deliver(inMessage); });
    };
    server->Administer(player, [&](const PlayerCall& inCall) {
        for (int i = 0; i < 1100; ++i)
            Mailbox(inCall).Deliver(ticket);
    });
    int more = 0;
    EXPECT_THROW(for (; more < 1000; ++more) deliver(ticket), Refusal);
    Message heart;
    heart.m_type = int(EMessageType::HEART_SEND);
    deliver(heart);
    const Json letters = Ask("message/list", {{"reset_stat", "True"}}).data["message_set"];
    EXPECT_EQ(letters.Count(), size_t(2 + 1100 + more));
    Ask("message/accept", {{"msg_id", letters.Members().back().key}});
    deliver(ticket);
}

// All players wait while the server goes through them.
TEST_F(OurServer, TheTextsThatAPlayerKeepsAreLimited)
{
    const std::string tooLong(500'000, 'x');
    EXPECT_FALSE(LogIn("q", tooLong).IsGood());
    LogIn("p");
    const std::string things = Json().Set("b", Json().Set("animation", tooLong)).ToText();
    EXPECT_FALSE(Ask("structure/set", {{"attr_set", things}}).IsGood());
    EXPECT_FALSE(Ask("character/set", {{"attr_set", things}}).IsGood());
    const auto setFlag = [&](const std::string& inKey, const std::string& inValue) {
        return Ask("userflag/update", {{"key", inKey}, {"value", inValue}}).IsGood();
    };
    EXPECT_FALSE(setFlag("k", tooLong));
    for (int i = 0; i < 100; ++i)
        EXPECT_TRUE(setFlag(std::to_string(i), std::string(10'000, 'x')));

    // A small request that looks at all of them again and again.
    EXPECT_FALSE(Post("batch", Batch({Mailbox::FULL, {"userflag", Json()}})).IsGood());
    EXPECT_EQ(Ask("userflag").data["user_flag_set"].Count(), 100u);

    // Together they are limited as well, but never what a log-in needs: it writes a flag that is there, and
    // reads all.
    int more = 0;
    while (more < 10 && setFlag("more" + std::to_string(more), std::string(90'000, 'x')))
        ++more;
    EXPECT_EQ(more, 5);
    EXPECT_FALSE(setFlag("0", std::string(90'000, 'x')));
    const auto pull = [&] {
        return Post("batch", Batch({{"userflag/update", Json().Set("key", "0").Set("value", "0")},
                                    {"userflag", Json()}}));
    };
    EXPECT_EQ(pull().data["user_flag_set"].Count(), 105u);
    Ask("userflag/del", {{"key_list", "more0"}});
    EXPECT_TRUE(setFlag("0", std::string(90'000, 'x')));

    // The server's own books hold the purchases of all players.
    EXPECT_NO_THROW(server->Administer("", [&](const PlayerCall& inCall) {
        for (int i = 0; i < 20; ++i)
            inCall.player.Write(Json(std::string(90'000, 'x')), "payment_orders", std::to_string(i));
    }));
}

// The game reads all that he has done in one batch with what it writes, and perhaps misses the answer.
TEST_F(OurServer, WhoHasDoneThousandsOfMissionsStillGetsIn)
{
    LogIn("p");
    server->Administer(player, [](const PlayerCall& inCall) {
        for (int number = 1; number <= 4000; ++number) {
            MissionStat mission;
            mission.id = "AREA99_MISSION_OF_NUMBER_" + std::to_string(number);
            mission.tm = inCall.now;
            mission.clear = 1;
            inCall.player.Keep(mission, "mission_stat_set", mission.id);
        }
    });
    const std::string pull =
        Batch({{"userflag/update", Json().Set("key", "k").Set("value", "0")}, {"mission", Json()}});
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(Post("batch", pull).data["mission_stat_set"].Count(), 4000u);
}

TEST_F(OurServer, HeartsComeBackWithTimeAndNoFaster)
{
    LogIn("p");
    Ask("userattr/heart/decr", {{"count", "4"}, {"change_heart_last", "True"}});
    const auto sync = [&](const char* inHearts) {
        return Ask("userattr/heart/sync", {{"heart_new", inHearts}}).Attr();
    };
    EXPECT_EQ(sync("5").heart, 1);
    server->SkipTime(1500);
    const UserAttr attr = sync("5");
    EXPECT_EQ(attr.heart, 3);
    server->SkipTime(250);
    EXPECT_EQ(sync("5").heart, 3) << "the rest of the time counts, but not twice";
    server->SkipTime(60);
    EXPECT_EQ(sync("5").heart, 4);
    server->SkipTime(1e6);
    EXPECT_EQ(sync("99").heart, 5);
    EXPECT_EQ(Ask("userattr/heart/decr", {{"count", "6"}}).Error(), Code(ERefusal::NOT_ENOUGH));
    EXPECT_EQ(Ask("userattr/heart/decr", {{"count", "-6"}}).Error(), Code(ERefusal::NOT_ENOUGH));
}

TEST_F(OurServer, MissionsCostStarsAndTimeOrCash)
{
    LogIn("p");
    const auto clear = [&](const char* inId, const char* inByPay = "False") {
        return Ask("mission/clear", {{"ids", inId}, {"clear_by_pay", inByPay}});
    };
    EXPECT_EQ(clear("101").Error(), Code(ERefusal::NO_MISSION));
    Post("batch", StageClear(1));
    EXPECT_EQ(clear("102").Error(), Code(ERefusal::NO_MISSION)) << "101 comes first";
    const Answer first = clear("101");
    EXPECT_TRUE(first.Get<MissionStat>("mission_stat_set", "101").isClear());
    EXPECT_FALSE(first.Get<MissionStat>("mission_stat_set", "101").playingTimeMission());
    EXPECT_FALSE(first.data["mission_stat_set"]["101"].Has("complete_tm"));
    EXPECT_EQ(first.Attr().star, 0);
    EXPECT_EQ(first.Get<Item>("item_set", "3001").count, 2 + 2) << "he began with two";
    EXPECT_TRUE(clear("101").IsGood()) << "cleared twice by a game that missed the answer";

    EXPECT_EQ(clear("102").Error(), Code(ERefusal::NO_MISSION)) << "has not been started";
    const Answer started = Ask("mission/set", {{"id", "102"}, {"attr_set", R"({"count":"0"})"}});
    EXPECT_TRUE(started.Get<MissionStat>("mission_stat_set", "102").playingTimeMission());
    server->SkipTime(1300);
    EXPECT_EQ(clear("102").Error(), Code(ERefusal::NO_MISSION)) << "takes longer";
    const Answer paid = clear("102", "True");
    EXPECT_EQ(paid.Attr().cash, 150 - 30 + 5)
        << "three quarters of the price for less than three quarters of the time";
    EXPECT_FALSE(paid.Get<MissionStat>("mission_stat_set", "102").playingTimeMission());
}

TEST_F(OurServer, TheShopTakesCashAndGivesGoods)
{
    LogIn("p");
    const Answer bought = Ask("payment/package", {{"package_id", "7"}, {"shop_type", "1"}, {"count", "1"}});
    EXPECT_EQ(bought.Attr().cash, 40);
    EXPECT_EQ(bought.Attr().heart, 7);
    EXPECT_GT(bought.Get<Item>("item_set", "20001").expiredTime, 1.7e12);
    EXPECT_EQ(bought.data["package_status_list"][0]["cnt"].Text(), "1");
    for (const char* count : {"1", "0", "-1", "2147483647"})
        EXPECT_FALSE(Ask("payment/package", {{"package_id", "7"}, {"count", count}}).IsGood()) << count;

    EXPECT_EQ(Ask("skin/buyskin", {{"world_structure_skin_ids", "s1"}}).Attr().cash, 10);
    EXPECT_FALSE(Ask("skin/buyskin", {{"world_structure_skin_ids", "s2"}}).IsGood());
    // In a batch it is the story that gives it.
    const Answer given =
        Post("batch", Batch({{"skin/buyskin", Json().Set("world_structure_skin_ids", "s2")}}));
    EXPECT_EQ(given.Get<StructureSkins>("structure_skins_set", "g").usingSkinId(), "s2");
    const Answer changed = Ask("skin/changeskin", {{"world_structure_skin_id", "s1"}});
    EXPECT_EQ(changed.Get<StructureSkins>("structure_skins_set", "g").usingSkinId(), "s1");
}

TEST_F(OurServer, VeskoGivesEachRewardOnce)
{
    package.Write("tables/vesko_mrv.json", R"([{"id":"1","item_ids":"1:0:20"}])");
    Restart();
    LogIn("p");
    for (const char* found : {"1,1", "1", "0"}) {
        EXPECT_TRUE(Ask("vesko/receive/reward", {{"reward_ids", found}}).IsGood());
        EXPECT_EQ(LogIn("p").Attr().cash, 120);
    }
}

TEST_F(OurServer, TheWorldIsAsTheGameLeftIt)
{
    LogIn("p");
    Ask("structure/set", {{"attr_set", R"({"b1":{"enable":"True"},"b2":{"enable":"False"}})"}});
    const Answer changed = Ask("structure/set", {{"attr_set", R"({"b1":{"animation":"open"}})"}});
    EXPECT_TRUE(changed.Get<StructureStat>("structure_stat_set", "b1").enable);
    EXPECT_EQ(Ask("structure", {{"ids", ""}}).data["structure_stat_set"].Count(), 2u);
    Ask("userflag/update", {{"key", "k"}, {"value", "a b&c\u00e9"}});
    EXPECT_EQ(Ask("userflag").data["user_flag_set"]["k"]["value"].Text(), "a b&c\u00e9");
    Ask("userflag/del", {{"key_list", "k"}});
    EXPECT_EQ(Ask("userflag").data["user_flag_set"].Count(), 0u);
}

// Whatever comes over the wire, the server answers, and nobody but the sender can lose or win by it.
TEST_F(OurServer, HostileRequestsAreAnsweredAndHarmNobody)
{
    LogIn("victim");
    const std::string victim = player;
    const Json before = Ask("userflag").data;
    const auto attr = [&] {
        return Post("init/session", Body({{"platform_id", "victim"}})).data["user_attr"];
    };
    const Json cash = attr();
    LogIn("guest", GUEST);

    std::mt19937 random(7);
    const char* APIS[] = {"init",
                          "init/re",
                          "init/session",
                          "batch",
                          "userflag",
                          "userflag/update",
                          "userflag/del",
                          "item/use",
                          "stage/attr/set",
                          "stage/info/set",
                          "stage/reward/clear",
                          "mission/set",
                          "mission/clear",
                          "structure/set",
                          "character/set",
                          "skin/buyskin",
                          "skin/changeskin",
                          "payment/package",
                          "userattr/heart/decr",
                          "userattr/heart/sync",
                          "roulette/interval",
                          "",
                          "/v"};
    const char* NAMES[] = {"user_id",
                           "platform_id",
                           "device_id",
                           "v_s",
                           "batch_list",
                           "key",
                           "value",
                           "key_list",
                           "stage",
                           "items_count_set",
                           "attr_set",
                           "id",
                           "ids",
                           "package_id",
                           "count",
                           "heart_new",
                           "force",
                           "",
                           "world_structure_skin_ids",
                           "reset",
                           "episode",
                           "clear_by_pay"};
    const std::string VALUES[] = {"",
                                  "1",
                                  "-1",
                                  "2147483647",
                                  "-9223372036854775808",
                                  "1e999",
                                  "True",
                                  "null",
                                  "7",
                                  "101",
                                  "102",
                                  "s1",
                                  ",,,",
                                  "' OR 1=1; DROP TABLE players; --",
                                  std::string("\0x", 2),
                                  "\xff\xfe",
                                  "{}",
                                  "[]",
                                  "{\"\":{}}",
                                  "[[[[",
                                  R"({"3001":"-1"})",
                                  R"({"3001":{"a":1}})",
                                  R"({"a":{"enable":"True"}})",
                                  R"({"cash":"2147483647"})",
                                  R"([{"api":"/init/v1","args":{"platform_id":"victim"}}])",
                                  R"([{"api":"batch"},1,null])",
                                  R"([{"api":"/payment/package/v1","args":{"package_id":"7","count":"1"}}])",
                                  std::string(5000, '[')};
    const auto any = [&](const auto& inList) { return inList[random() % std::size(inList)]; };
    for (int round = 0; round < Rounds(1000, 4000); ++round) {
        ServerWire::Parameters parameters{{"user_id", random() % 2 ? player : any(VALUES)}};
        for (size_t count = random() % 6; count > 0; --count)
            parameters.emplace_back(any(NAMES), any(VALUES));
        std::string body = Body(parameters, random() % 4 ? GUEST : any(VALUES));
        if (round % 4 == 0)
            body.resize(random() % body.size());
        else if (round % 4 == 1)
            body[random() % body.size()] = char(random());
        EXPECT_FALSE(Post(any(APIS), body).data.IsNothing());
    }
    player = victim;
    EXPECT_EQ(attr(), cash);
    EXPECT_EQ(Ask("userflag").data, before);
}

// Each window of a player has a server of its own.
TEST_F(OurServer, AnotherOneWorksOnTheSameFile)
{
    LogIn("p");
    GameServer other(file, "http://there");
    const auto earn = [&](GameServer* inServer) {
        for (int i = 0; i < 200; ++i)
            inServer->Administer(player, [](const PlayerCall& inCall) { inCall.Give("1:0:1"); });
    };
    std::thread window(earn, &other);
    earn(server.get());
    window.join();
    EXPECT_EQ(LogIn("p").Attr().cash, 100 + 400);
}

// On a new device each window makes the file, and one may be the first to write.
TEST_F(OurServer, AnotherOneMayBeginTheFileAtTheSameMoment)
{
    const std::string fresh = file + ".fresh";
    sqlite3* window;
    sqlite3_open(fresh.c_str(), &window);
    sqlite3_exec(window, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
    EXPECT_NO_THROW(Database{fresh});
    sqlite3_close(window);
}

// The server ends at any moment. The game sends its last request once more, or was killed as well and does
// the same anew: either way what was confirmed holds, and nothing counts twice.
TEST_F(OurServer, AKillLosesNothingAndCountsNothingTwice)
{
    const int rounds = Rounds(8, 40);
    WriteStages(rounds * 101);
    LogIn("p");
    std::mt19937 random(7);
    int cleared = 0;
    for (int round = 0; round < rounds; ++round) {
        std::vector<std::string> clears;
        for (int i = 1; i <= 100; ++i)
            clears.push_back(StageClear(cleared + i));
        server = nullptr;
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        const pid_t process = fork();
        if (process == 0) {
            Restart();
            for (const std::string& clear : clears)
                if (!Post("batch", clear).IsGood() || write(pipes[1], "x", 1) != 1)
                    _exit(1);
            pause();
        }
        close(pipes[1]);
        char confirmed[100];
        EXPECT_EQ(read(pipes[0], confirmed, 1), 1);
        usleep(random() % 20'000);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        const auto count = 1 + size_t(std::max<ssize_t>(read(pipes[0], confirmed, sizeof confirmed), 0));
        close(pipes[0]);

        Restart();
        cleared += int(count);
        if (count < clears.size()) {
            ++cleared;
            EXPECT_TRUE(Post("batch", round % 2 ? clears[count] : StageClear(cleared)).IsGood());
        }
        const Answer answer = LogIn("p");
        EXPECT_EQ(answer.Attr().star, cleared);
        EXPECT_EQ(answer.Attr().cash, 100 + cleared * 50);
        EXPECT_EQ(answer.Get<StageInfo>("stage_info").current_stage, cleared + 1);
    }
}
