#include "base/HeardLog.h"
#include "engine/files/Disk.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "standin/messenger/Bots.h"
#include "standin/server/GameServer.h"
#include <deque>
#include <gtest/gtest.h>

namespace {
constexpr const char* GUEST = "guest_device_id";

struct Player {
    std::string device, token, playerId, platformId, userId;
    bool IsGuest() const { return platformId.starts_with("g_"); }
};

/// The server and its messenger with the game's own tables, and players at devices of their own.
class FriendsAtServer : public testing::Test {
protected:
    Json Messenger(Player& ioPlayer, const char* inCall, Json inArgs = {})
    {
        const MrvBuildSettings& build = MrvBuildSettings::Instance();
        inArgs.Set("app_id", build.kakao_app_id).Set("app_secret", build.kakao_app_secret);
        inArgs.Set("home", "home of " + ioPlayer.device).Set("token", ioPlayer.token);
        const Json answer = Json::Parse(server->AnswerForMessenger(inCall, inArgs.ToText()));
        if (const Json& session = answer["session"]; session.Count() > 0) {
            ioPlayer.token = session["token"].Text();
            ioPlayer.playerId = session["playerId"].Text();
            ioPlayer.platformId = session.Has("profile") ? session["profile"]["serviceUserId"].Text()
                                                         : "g_" + ioPlayer.playerId;
        }
        return answer;
    }
    Json Post(const std::string& inApi, const std::string& inDevice, ServerWire::Parameters inParameters)
    {
        inParameters.insert(inParameters.begin(),
                            {{"dummy", std::to_string(++_time)}, {"device_id", inDevice}});
        const std::string answer =
            server->Answer("/" + inApi + "/v1", ServerWire::WriteRequest(inParameters));
        return Json::Parse(*ServerWire::ReadAnswer(ServerWire::PACKED, answer))["data"];
    }
    Json Ask(const Player& inPlayer, const char* inApi, ServerWire::Parameters inParameters = {})
    {
        inParameters.emplace_back("user_id", inPlayer.userId);
        return Post(inApi, inPlayer.IsGuest() ? GUEST : inPlayer.device, inParameters);
    }
    void LogIn(Player& ioPlayer)
    {
        const std::string device = ioPlayer.IsGuest() ? GUEST : ioPlayer.device;
        ioPlayer.userId = Post("init", device,
                               {{"platform_id", ioPlayer.platformId},
                                {"access_token", ioPlayer.token},
                                {"uuid", ioPlayer.device},
                                {"device_id", device}})["user_info"]["id"]
                              .Text();
        EXPECT_NE(ioPlayer.userId, "");
    }
    Player Join(const char* inDevice, const char* inProvider = "account")
    {
        Player player{inDevice};
        Messenger(player, "login", Json().Set("provider", inProvider));
        LogIn(player);
        return player;
    }
    Json Befriend(const Player& inPlayer, const std::string& inIds)
    {
        return Ask(inPlayer, "friend/list/update",
                   {{"friend_added", inIds}, {"result_type", "all"}})["friend_set"];
    }
    void SendHeart(const Player& inFrom, const std::string& inTo)
    {
        EXPECT_FALSE(Ask(inFrom, "message/send", {{"receiver_id", inTo}, {"m_type", "1"}}).Has("error"));
    }
    /// Beside the welcome gift and its letter.
    int Mail(const Player& inPlayer)
    {
        return Ask(inPlayer, "message/stat")["message_stat"]["total_cnt"].Int() - 2;
    }

    const std::string FILE = Disk::DataFolder() + "/friends.db";
    std::optional<GameServer> server{std::in_place, FILE, "http://here"};

private:
    const HeardLog _log;
    int _time = 0;
};
} // namespace

TEST_F(FriendsAtServer, AHeartReachesAFriendOnceAnIntervalAndIsClaimedOnce)
{
    Player amy = Join("amy"), ben = Join("ben"), guest = Join("gus", "guest");
    EXPECT_EQ(Befriend(amy, ben.platformId + ",777," + guest.platformId).Count(), 1u);
    for (int twice = 0; twice < 2; ++twice)
        SendHeart(amy, guest.userId + ",nobody," + amy.userId + "," + ben.userId);
    EXPECT_EQ(std::tuple(Mail(amy), Mail(ben), Mail(guest)), std::tuple(0, 1, 0));

    const Json list = Ask(ben, "message/list", {{"reset_stat", "True"}});
    EXPECT_EQ(list["message_stat"]["unread_cnt"].Int(), 0);
    const auto& [id, heart] = list["message_set"].Members().back();
    EXPECT_EQ(heart["sender"].Text(), amy.userId);
    EXPECT_EQ(Ask(ben, "message/accept", {{"msg_id", id + "," + id + ",99"}})["user_attr"]["heart"].Int(), 6);

    server->SkipTime(3601);
    Messenger(ben, "allow", Json().Set("allowed", false));
    EXPECT_EQ(Messenger(amy, "message", Json().Set("to", ben.platformId))["code"].Int(), 7101);
    SendHeart(amy, ben.userId);
    EXPECT_EQ(Mail(ben), 0);
    Messenger(ben, "allow", Json().Set("allowed", true));
    SendHeart(amy, ben.userId);
    EXPECT_EQ(Mail(ben), 1);
    server->SkipTime(30 * 86'400);
    EXPECT_EQ(Ask(ben, "message/list")["message_set"].Count(), 0u);
}

// Anybody can make accounts by the thousand, each is a friend of all who play, and some have devices with the
// longest names, and mailboxes with room for a last letter beside all that they have read.
TEST_F(FriendsAtServer, NewAccountsTakeNobodysFriendsAway)
{
    Player amy = Join("amy");
    const Player ben = Join("ben");
    Database file(FILE);
    file.Run("WITH RECURSIVE fresh(id) AS (SELECT 1000000000000000 UNION ALL SELECT id + 1 FROM fresh LIMIT "
             "20000) INSERT INTO members (player_id, account_id) SELECT id, id FROM fresh");
    file.Run("INSERT INTO players SELECT player_id, account_id FROM members WHERE home IS NULL LIMIT 500");
    file.Run("INSERT INTO records SELECT players.id, kind, '', json_set(value, '$.id', players.id, "
             "'$.platform_id', players.id, '$.device_name', hex(zeroblob(49000))) FROM players JOIN records "
             "ON player = ? AND kind = 'user_info' "
             "WHERE players.id = platform_id",
             {ben.userId});
    file.Run("WITH RECURSIVE letter(id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM letter LIMIT 299) "
             "INSERT INTO records SELECT players.id, kind, letter.id, replace(value, '\"sender\":\"\"', "
             "'\"sender\":\"' || players.id || '\", \"read\":\"True\"') FROM players JOIN letter JOIN "
             "records ON player = ? AND kind = 'message_set' AND records.id = '1' "
             "WHERE players.id = platform_id",
             {ben.userId});
    const Json known = Messenger(amy, "friends");
    std::string ids;
    for (const Json& profile : known["profiles"].Items())
        ids += profile["serviceUserId"].Text() + ",";
    const Json friends = Befriend(amy, ids);
    EXPECT_TRUE(friends.Has(ben.platformId));
    for (const Bot& bot : BOTS)
        EXPECT_EQ(friends.Has(bot.platformId), bot.stage > 0) << bot.name;
    std::string receivers;
    for (const auto& [id, who] : friends.Members())
        receivers += who["user_id"].Text() + ",";
    SendHeart(amy, receivers);
    EXPECT_EQ(Mail(ben), 1);
}

TEST_F(FriendsAtServer, AStepOfInvitationsIsGivenOnceAndInItsTurn)
{
    const Player amy = Join("amy");
    const auto invite = [&](const char* inIds) {
        return Ask(amy, "friend/invite", {{"friend_platform_id_list", inIds}})["user_data"]["invite_count"]
            .Int();
    };
    const auto claim = [&](const char* inStep) {
        return Ask(amy, "reward/invite/campaign", {{"invite_reward_id", inStep}});
    };
    EXPECT_EQ(invite("111,111,112,101,777"), 2);
    EXPECT_TRUE(claim("1").Has("error"));
    EXPECT_EQ(invite("111,113,114,115,116,117"), 7);
    EXPECT_TRUE(claim("2").Has("error"));
    const int cash = claim("1")["user_attr"]["cash"].Int();
    EXPECT_EQ(claim("1")["user_attr"]["cash"].Int(), cash);
    EXPECT_EQ(claim("2")["invite_reward_id_list"].Count(), 2u);
    EXPECT_TRUE(claim("3").Has("error"));
}

// At each step of a guest's way to an account, his friend tries all that he has heard of him.
TEST_F(FriendsAtServer, AFriendsIdsOpenNothing)
{
    Player amy = Join("amy", "guest"), eve = Join("eve");
    const std::string guestId = amy.platformId;
    const auto attack = [&](const char* inWhen) {
        const std::string userId = Befriend(eve, amy.platformId)[amy.platformId]["user_id"].Text();
        for (const char* device : {"eve", GUEST, ""}) {
            for (const char* api : {"init", "init/re", "init/session", "register/un"})
                for (const std::string& id : {guestId, amy.platformId})
                    for (const std::string& token : {std::string(), eve.token})
                        EXPECT_TRUE(Post(api, device,
                                         {{"platform_id", id},
                                          {"player_id", amy.playerId},
                                          {"access_token", token},
                                          {"device_id", device}})
                                        .Has("error"))
                            << inWhen << ": " << api << " " << id << " " << device;
            EXPECT_TRUE(Post("userdata", device, {{"user_id", userId}}).Has("error")) << inWhen;
        }
        EXPECT_TRUE(Ask(eve, "register/updateplatformid",
                        {{"old_platform_id", eve.platformId},
                         {"platform_id", amy.platformId},
                         {"player_id", amy.playerId}})
                        .Has("error"));
        return userId;
    };
    Messenger(amy, "connect");
    attack("connected");
    EXPECT_FALSE(
        Ask(amy, "register/updateplatformid",
            {{"old_platform_id", guestId}, {"platform_id", amy.platformId}, {"player_id", amy.playerId}})
            .Has("error"));
    attack("moved");
    // A heart from her would tell her user id.
    Befriend(amy, eve.platformId);
    EXPECT_TRUE(Ask(amy, "message/send", {{"receiver_id", eve.userId}, {"m_type", "1"}}).Has("error"));
    EXPECT_EQ(Mail(eve), 0);
    LogIn(amy);
    EXPECT_EQ(attack("logged in"), amy.userId);
    SendHeart(amy, eve.userId);
    EXPECT_EQ(Mail(eve), 1);
}

TEST_F(FriendsAtServer, AGuestWhoComesBackStaysAtEveryDevice)
{
    const Player gus = Join("gus", "guest");
    const auto comeBack = [&](const char* inDevice) {
        return Post("init/re", GUEST, {{"platform_id", gus.platformId}, {"device_id", inDevice}});
    };
    const auto goOn = [&](const char* inDevice) {
        return Post("init/session", GUEST, {{"platform_id", gus.platformId}, {"device_id", inDevice}});
    };
    EXPECT_TRUE(comeBack("other").Has("error"));
    EXPECT_TRUE(goOn("other").Has("error"));
    EXPECT_FALSE(goOn("gus").Has("error"));
    EXPECT_EQ(comeBack("gus")["user_info"]["device_id"].Text(), GUEST);
    EXPECT_FALSE(Ask(gus, "userdata").Has("error"));
}

// ---- Who leaves for good

TEST_F(FriendsAtServer, ThirtyDaysAfterHeAskedNothingTellsOfAPlayer)
{
    Player amy = Join("amy"), ben = Join("ben");
    const Player before = amy;
    Befriend(amy, ben.platformId);
    Befriend(ben, amy.platformId);
    SendHeart(amy, ben.userId);
    SendHeart(ben, amy.userId);
    Ask(amy, "coupon/use", {{"coupon_code", "WELCOMEHOME"}});
    EXPECT_NE(Ask(amy, "wpayment/cash/ticket", {{"payment_id", "1"}})["payment_ticket"].Text(), "");
    server->KeepLetter("message=" + std::string(20'000, '.') + "&player=" + amy.playerId + "&device=amy");
    server->KeepLetter("message=Hello&player=" + ben.playerId);

    const auto leave = [&] {
        EXPECT_FALSE(
            Post("register/un", "amy", {{"platform_id", amy.platformId}, {"access_token", amy.token}})
                .Has("error"));
    };
    const auto statusAt = [&](const char* inApi, const char* inDevice, ServerWire::Parameters inMore = {}) {
        inMore.insert(inMore.end(), {{"platform_id", amy.platformId},
                                     {"player_id", amy.playerId},
                                     {"access_token", amy.token},
                                     {"device_id", inDevice}});
        return Post(inApi, inDevice, inMore)["user_info"]["status"].Text();
    };
    constexpr double DAY = 86'400;
    leave();
    for (const char* answer : {"that he misses", "after which he is asked whether he stays"})
        EXPECT_EQ(statusAt("init/re", "tablet"), "6") << answer;
    EXPECT_EQ(statusAt("init/re", "tablet", {{"v_s", "{}"}}), "1");
    server->SkipTime(31 * DAY);
    EXPECT_EQ(statusAt("init", "tablet"), "1");
    leave();
    server->SkipTime(20 * DAY);
    leave();
    server->SkipTime(9 * DAY);
    EXPECT_EQ(statusAt("init", "tablet"), "6");
    EXPECT_TRUE(Befriend(ben, "").Has(amy.platformId));

    // A clock that is wrong for a while takes nobody his time to return.
    server.emplace(FILE, "http://here");
    server->SkipTime(60 * DAY);
    EXPECT_TRUE(Befriend(ben, "").Has(amy.platformId));
    server->SkipTime(DAY);
    EXPECT_FALSE(Befriend(ben, "").Has(amy.platformId));
    Database file(FILE);
    std::deque<std::string> statements;
    for (const auto& table : file.Run("SELECT name FROM sqlite_master WHERE type = 'table'"))
        for (const auto& row : file.Run(statements.emplace_back("SELECT * FROM " + table[0]).c_str()))
            for (const std::string& text : row)
                for (const std::string& id : {before.userId, before.platformId, before.playerId})
                    EXPECT_EQ(text.find(id), text.npos) << table[0] << ": " << text;
    EXPECT_EQ(server->Letters().size(), 1u);
    EXPECT_EQ(file.Run("SELECT * FROM coupons").size(), 1u);

    EXPECT_EQ(Messenger(amy, "start")["session"].Count(), 0u);
    amy = Join("amy");
    EXPECT_NE(amy.userId, before.userId);
    EXPECT_EQ(Mail(amy), 0);
}

TEST_F(FriendsAtServer, WhoIsBlockedOrWasMarkedWithoutATimeDoesNotEscapeThat)
{
    Player amy = Join("amy"), ben = Join("ben"), cal = Join("cal");
    const auto mark = [&](const Player& inPlayer, const char* inStatus) {
        server->Administer(inPlayer.userId, [&](const PlayerCall& inCall) {
            inCall.player.Write(inCall.player.Read("user_info").Set("status", inStatus), "user_info");
        });
    };
    Post("register/un", "cal", {{"platform_id", cal.platformId}, {"access_token", cal.token}});
    mark(cal, "1");
    mark(amy, "6");
    mark(ben, "6");
    server.emplace(FILE, "http://here");
    server->Ban(ben.userId);
    server->SkipTime(31 * 86'400);
    EXPECT_NE(Join("amy").userId, amy.userId);
    EXPECT_EQ(Join("ben").userId, ben.userId);
    EXPECT_EQ(Join("cal").userId, cal.userId) << "an older program has let him stay";
}

// Anybody can make accounts by the thousand.
TEST_F(FriendsAtServer, ThousandsWhoLeaveAtOnceKeepNobodyFromPlaying)
{
    const Player amy = Join("amy");
    Database file(FILE);
    file.Run("WITH RECURSIVE fresh(id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM fresh LIMIT 30000) "
             "INSERT INTO players SELECT id, 'p' || id FROM fresh");
    file.Run("INSERT INTO leavers SELECT id, 0 FROM players WHERE platform_id LIKE 'p%'");
    EXPECT_FALSE(Ask(amy, "userdata").Has("error"));
}
