/*
 * Pins down how calls to the server are written, without sending one. Written turns a call into
 * one line, its path first and then its arguments, so that a changed name, order or format shows
 * in a plain comparison of texts. The first test goes through the whole table of calls, the second
 * through samples with awkward values. The last two look at the login calls, and replace functions
 * of the global Services for it, which the fixture puts back.
 */
#include "server/client/api/Server.h"
#include "base/Kept.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include <gtest/gtest.h>
#include <set>

namespace {
/// "/stage/info/set/v1 user_id=42 stage=5"
std::string Written(const ServerCall& inCall)
{
    const Json entry = inCall.PublishToJsonClass();
    std::string result = entry["api"].Text();
    for (const auto& [name, value] : entry["args"].Members())
        result += " " + name + "=" + value.Text();
    return result;
}

std::string Written(const ServerCall& inCall, std::string_view inName)
{
    const Json args = inCall.PublishToJsonClass()["args"];
    // Tells an argument that is sent as an empty text from one that isn't sent at all.
    return args.Has(inName) ? args[inName].Text() : "(none)";
}

/// Puts everything back that a test tells about the player.
class ServerLogin : public testing::Test {
protected:
    const Kept<GameServices> _services{Services};
};
} // namespace

// A slip in the table would call another API, or send a value that the server doesn't look at.
TEST(ServerCalls, TheTableOfCallsIsSound)
{
    // The included list consists of API lines, and the macro turns each into a row of this array.
    // Its third part is pasted as it stands, so it has to be a text already.
    const struct {
        std::string_view method, name, parameters;
    } ROWS[] = {
#define API(METHOD, name, parameters) {#METHOD, #name, parameters},
#include "server/client/api/ServerApis.inc"
#undef API
    };
    EXPECT_EQ(std::size(ROWS), 193u);
    std::set<std::string_view> names;
    // Taken by value, since TakeFrom shortens the text it is given and ROWS is const. The loop
    // below ends when nothing is left of it.
    for (auto [method, name, parameters] : ROWS) {
        EXPECT_TRUE(Text::EqualsIgnoringCase(method, name) || method == "REGISTER") << name;
        while (!parameters.empty()) {
            const auto parameter = ServerParameter::TakeFrom(parameters);
            names.insert(parameter.name);
            EXPECT_TRUE(
                (std::set<std::string_view>{"text", "int", "flag", "list", "json"}.contains(parameter.form)))
                << name << ": " << parameter.form;
        }
    }
    // A name that several calls share counts once, so a slip in one of its uses would give 171.
    EXPECT_EQ(names.size(), 170u);
}

TEST(ServerCalls, ValuesTravelAsTexts)
{
    const Json items = Json().Set("3001", 1);
    const std::vector<std::string> friends = {"a", "b", "c"};
    // 1 << 40 is more than 32 bits hold, so a number cut short would show. Further down, a stage
    // of 0 is left out where 12 is sent, and an empty gift target leads to another path than a
    // missing one. A text given to reward_sleepuser becomes the user_id itself, a number goes
    // beside it as reward_user_id.
    const std::pair<ServerCall, std::string> CASES[] = {
        {Server::stage_info_set(5, 1, true), "/stage/info/set/v1 user_id= stage=5 episode=1 force=True"},
        {Server::userAttr_sync(-3, int64_t(1) << 40, "now"),
         "/userattr/sync/v1 user_id= coin=-3 heart=1099511627776 heart_tm=now"},
        {Server::friend_list_set(friends), "/friend/list/set/v1 user_id= friend_list=a,b,c"},
        {Server::friend_list_update(friends, std::nullopt, "all"),
         "/friend/list/update/v1 user_id= friend_added=a,b,c friend_removed= result_type=all"},
        {Server::item_use(12, items), "/item/use/v1 user_id= stage=12 items_count_set={\"3001\":\"1\"}"},
        {Server::message_statByPlatformID("g_7"), "/message/statbyplatformid/v1 platform_id=g_7"},
        {Server::etc_maintenance(), "/etc/maintenance/v1"},
        {Server::monitor_report("1.0.0", "phone", "log", "trace"),
         "/monitor/report/v1 version=1.0.0 dev_name=phone user_id= log_name=log message=trace"},
        // An absent list or object is an empty text, an absent text is not sent.
        {Server::mission(), "/mission/v1 user_id= ids="},
        {Server::logs_stats("session"), "/logs/stats/v1 user_id= msg=session vars="},
        {Server::skin(), "/skin/v1 user_id="},
        {Server::userProfile_update("bear", "", std::nullopt, 1, 0, "", 0),
         "/userprofile/update/v1 user_id= name=bear img_url= img_visible=1 gender=0 etc= flag=0"},
        // What the game does in its own way.
        {Server::stage_reset(0), "/stage/reset/v1 user_id="},
        {Server::stage_reset(12), "/stage/reset/v1 user_id= stage=12"},
        {Server::mission_reset(), "/mission/reset/v1 user_id="},
        {Server::roulette(8), "/roulette/v1 user_id= event_id=8 condition=99"},
        {Server::roulette(8, 1, 2), "/roulette/v1 user_id= event_id=8 condition=1 stage=2"},
        {Server::payment_cash_ticket(3, ""),
         "/wpayment/cash/ticket/v1 user_id= payment_id=3 gift_target_id="},
        {Server::payment_cash_ticket(3), "/payment/cash/ticket/v1 user_id= payment_id=3"},
        {Server::reward_sleepuser("7"), "/reward/sleepuser/v1 user_id=7"},
        {Server::reward_sleepuser(7), "/reward/sleepuser/v1 reward_user_id=7 user_id="},
        {Server::batch({}), "/batch/v1 user_id= batch_list=[  ]"},
        {Server::batch({Server::attend()}),
         "/batch/v1 user_id= batch_list=[ {\"args\":{\"user_id\":\"\"}, \"api\":\"/attend/v1\"} ]"},
    };
    for (const auto& [call, written] : CASES)
        EXPECT_EQ(Written(call), written);
}

TEST_F(ServerLogin, InitTellsWhoPlaysOnWhat)
{
    Services.IsGuest = [] { return false; };
    Services.CountryCode = [] { return "KR"; };
    // Five different values, so that a mix-up shows: they come out as platform_id, player_id,
    // uuid, access_token and ca, in this order.
    Services.SignedInUser = [] {
        return GameServices::SocialUser{"g_7", "none", "uuid", "token", "carrier"};
    };
    // rest is built from device, which stands before it in the same declaration and so is ready by
    // then.
    const std::string device = Device::UniqueId(),
                      rest = " os=a device_id=" + device + " device_name=" + Device::Model() + "_" +
                             Device::OperatingSystem() +
                             " ca=carrier lang=" + std::string(Device::Language()) + " push_agree=True",
                      version = " v_a=" + MRVCommon::CLIENT_VERSION();
    // An absent first argument is sent as {"0":0}, while a text such as {} further down goes out
    // as it is.
    EXPECT_EQ(Written(Server::init(std::nullopt, false)),
              "/init/v1 v_s={\"0\":0}" + version + " platform_id=g_7 country=KR" + rest);
    EXPECT_EQ(Written(Server::init_re()),
              "/init/re/v1 platform_id=g_7 device_id=" + device + " os=a player_id=none");
    EXPECT_EQ(Written(Server::init_session()),
              "/init/session/v1" + version + " platform_id=g_7 os=a device_id=" + device);

    // Now init takes the path that init_re has, yet keeps arguments of its own: uuid and
    // access_token are added, and the player_id that init_re sends isn't there.
    Services.SocialPlatform = [] { return "KAKAO"; };
    EXPECT_EQ(Written(Server::init("{}", true)),
              "/init/re/v1 v_s={}" + version + " platform_id=g_7 uuid=uuid access_token=token country=KR" +
                  rest);
}

TEST_F(ServerLogin, GuestsHideTheirDeviceOnlyAtInit)
{
    Services.IsGuest = [] { return true; };
    EXPECT_EQ(Written(Server::init("{}", false), "device_id"), "guest_device_id");
    EXPECT_EQ(Written(Server::init_re(), "device_id"), Device::UniqueId());
    // The third answer, neither yes nor no, counts as no guest, so the real id is sent.
    Services.IsGuest = [] { return std::nullopt; };
    EXPECT_EQ(Written(Server::init("{}", false), "device_id"), Device::UniqueId());
}
