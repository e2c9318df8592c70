#include "standin/server/GameServer.h"
#include "base/DateTime.h"
#include "base/Log.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/request/ServerDatas.h"
#include "server/data/records/Account.h"
#include "server/data/records/Progress.h"
#include "standin/messenger/Bots.h"
#include "standin/messenger/Messenger.h"
#include "standin/server/Leavers.h"
#include "standin/server/Mailbox.h"
#include "standin/store/TestStore.h"

namespace {
/// "/stage/info/set/v1": "stage/info/set"
std::string ApiOf(std::string_view inPath)
{
    inPath = inPath.substr(inPath.starts_with('/') ? 1 : 0);
    return std::string(inPath.substr(0, inPath.rfind("/v")));
}

auto CallOf(std::string_view inApi)
{
    for (const auto& rows :
         {ACCOUNT_CALLS, EVENT_CALLS, FRIEND_CALLS, PAYMENT_CALLS, SETTING_CALLS, STAGE_CALLS, WORLD_CALLS})
        for (const PlayerCallRow& row : rows)
            if (row.path == inApi)
                return row.run;
    throw Refusal{ERefusal::NOT_BUILT, std::string(inApi) + " is not built"};
}

/// The longest batch of the game deletes the requests that have filled a mailbox, each by a call.
constexpr size_t MOST_CALLS = Mailbox::FULL;

/// A list of calls, or an object with a call in each member; "" for none.
std::vector<Json> EntriesOf(const std::string& inBatch)
{
    const Json batch = inBatch.empty() ? Json::Array() : Json::Parse(inBatch, "batch_list");
    if (!batch.IsArray() && !batch.IsObject())
        throw Refusal{ERefusal::UNREADABLE, "the batch can't be read"};
    if (batch.Count() > MOST_CALLS)
        throw Refusal{ERefusal::NOT_ALLOWED, "the batch is too long"};
    std::vector<Json> entries = batch.Items();
    for (const auto& [key, entry] : batch.Members())
        entries.push_back(entry);
    return entries;
}
} // namespace

GameServer::GameServer(const std::string& inFile, std::string_view inAddress)
    : _players(inFile), _tables(inAddress), _chance(Unguessable())
{
    _players.Run("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, platform_id TEXT UNIQUE)");
    _players.Run("CREATE TABLE IF NOT EXISTS records (player TEXT, kind TEXT, id TEXT, value TEXT, "
                 "PRIMARY KEY (player, kind, id)) WITHOUT ROWID");
    _players.Run(
        "CREATE TABLE IF NOT EXISTS answers (player TEXT, number INTEGER, request TEXT, answer TEXT, "
        "PRIMARY KEY (player, number), UNIQUE (player, request))");
    _players.Run(
        "CREATE TABLE IF NOT EXISTS devices (player TEXT, device TEXT, PRIMARY KEY (player, device))");
    _players.Run("CREATE TABLE IF NOT EXISTS letters (time TEXT, form TEXT)");
    _players.Run("CREATE TABLE IF NOT EXISTS coupons (code TEXT, player TEXT, PRIMARY KEY (code, player))");
    Leavers::Prepare(_players, Now());
    SettleBots();
}

// Make-believe friends who play are players like any other, at a device that nobody has.
void GameServer::SettleBots()
{
    Database::Transaction transaction(_players);
    Messenger(_players).Prepare();
    for (const Bot& bot : BOTS) {
        if (bot.stage == 0)
            continue;
        PlayerRecords player(_players, PlayerWith(bot.platformId));
        if (player.Exists())
            continue;
        Run("init", Json().Set("platform_id", bot.platformId).Set("device_id", FreshId()), player);
        player.Write(player.Read("stage_info").Set("current_stage", bot.stage), "stage_info");
    }
    transaction.Confirm();
}

std::string GameServer::AnswerForMessenger(std::string_view inCall, std::string_view inBody)
{
    const Json args = Json::Parse(inBody, "a call of the messenger");
    try {
        std::lock_guard lock(_mutex);
        Database::Transaction transaction(_players);
        Leavers::Forget(_players, Now());
        const Json answer = Messenger(_players).Answer(inCall, args);
        transaction.Confirm();
        return answer.ToText();
    } catch (const std::exception& error) {
        return Messenger::Failure(500, error.what()).ToText();
    }
}

std::string GameServer::AnswerForStore(std::string_view inBody)
{
    const Json message = Json::Parse(inBody, "a message to the store");
    try {
        std::lock_guard lock(_mutex);
        Database::Transaction transaction(_players);
        const Json answer = TestStore(_players, _tables).Answer(message, Now());
        transaction.Confirm();
        return answer.ToText();
    } catch (const std::exception& error) {
        return TestStore::Failure(message, "ERROR", error.what()).ToText();
    }
}

std::string GameServer::Answer(std::string_view inPath, std::string_view inBody)
{
    const std::string api = ApiOf(inPath);
    try {
        const auto parameters = ServerWire::ReadRequest(inBody);
        if (!parameters || parameters->size() < 2)
            throw Refusal{ERefusal::UNREADABLE, "the request is damaged"};
        // In this order: an answer is never older than the times that it tells.
        const Json answer = Judge(api, *parameters, inBody);
        return ServerWire::WriteAnswer(Now(), answer);
    } catch (const Refusal& refusal) {
        return Refuse(refusal, inPath);
    } catch (const std::exception& error) {
        return Refuse({ERefusal::BROKEN, error.what()}, inPath);
    }
}

std::string GameServer::Refuse(const Refusal& inRefusal, std::string_view inPath) const
{
    const std::string api = ApiOf(inPath);
    Log::Warning(Text::Format("Game server: {0}: {1}", api, inRefusal.why));
    ServerDatas::Error error;
    error.code = std::to_string(int(inRefusal.code));
    error.data = inRefusal.why;
    error.api = api;
    {
        std::lock_guard lock(_mutex);
        error.msg = _tables.Find("error_msgs", "code", error.code)["msg"].Text();
    }
    return ServerWire::WriteAnswer(Now(), Json().Set("error", ToJson(error)));
}

double GameServer::Now() const
{
    return std::floor(DateTime::UtcNow().UnixMilliseconds() + _skipped);
}

// Every request begins with the time, so that no two are the same, and with the device.
Json GameServer::Judge(const std::string& inApi, const ServerWire::Parameters& inParameters,
                       std::string_view inBody)
{
    Json args = Json::Object();
    for (size_t i = 2; i < inParameters.size(); ++i)
        args.Set(inParameters[i].first, inParameters[i].second);

    // An unknown call is refused as unknown, whoever asks.
    if (inApi != "batch")
        CallOf(inApi);
    // It comes before the log-in, and nothing is kept of it.
    if (inApi == "init/install/referrer")
        return Json::Object();
    // A tester sends these under any name that he has typed.
    if (inApi == "logs/stats") {
        const std::string& numbers = args["vars"].Text();
        Log::Info(Text::Format("Game server: {0} tells {1} {2}", args["user_id"].ToText(),
                               args["msg"].ToText(),
                               numbers.empty() ? "" : Json::Parse(numbers, "the numbers").ToText()));
        return Json::Object();
    }

    std::lock_guard lock(_mutex);
    _tables.Renew(Now());
    // A tool has no account and no rights. It gets the tables, as every player does.
    if ((inApi == "init" || inApi == "init/re") && args["os"].Text() == ServerWire::TOOL_OS &&
        !args.Has("platform_id"))
        return Json().Set("statics", _tables.ChangedSince(Json::Parse(args["v_s"].Text(), "v_s"), ""));
    Database::Transaction transaction(_players);
    Leavers::Forget(_players, Now());
    PlayerRecords player(_players, PlayerOf(inApi, args, inParameters[1].second));
    // A game that missed the answer sends the very same request again.
    const std::string request = ExtensionMethod::MD5(inBody);
    const auto known = _players.Run("SELECT answer FROM answers WHERE player = ? AND request = ?",
                                    {player.Player(), request});
    if (!known.empty()) {
        player.TellAgain(Json::Parse(known[0][0]));
        return std::move(player.answer);
    }

    const int64_t before = _players.Changes();
    Run(inApi, args, player);
    // Answers to a log-in and to a reading of the mail aren't kept: doing these twice does no harm, and a
    // mailbox may hold more than an answer that is kept.
    if (_players.Changes() != before && !inApi.starts_with("init") && inApi != "message/list")
        Remember(request, player);
    transaction.Confirm();
    return std::move(player.answer);
}

// ---- Who asks

// Whoever logs in names his account at the messenger, and hears the id that he goes by from then on. It holds
// for the device where he logged in.
std::string GameServer::PlayerOf(const std::string& inApi, const Json& inArgs, const std::string& inDevice)
{
    if (inApi == "init" || inApi == "init/re")
        return AccountOf(inArgs, inApi == "init/re");
    if (inApi == "register/un" && inArgs["access_token"].Text().empty())
        throw Refusal{ERefusal::NOT_ALLOWED, "no account ends without its token"};
    if (inApi == "register/un")
        return AccountOf(inArgs, false);
    std::string player = inArgs["user_id"].Text();
    if (inApi == "init/session")
        player = PlayerRecords(_players, "").PlayerWith(inArgs["platform_id"].Text());
    const auto info = PlayerRecords(_players, player).Get<ServerDatas::UserInfo>("user_info");
    if (info.id.empty())
        throw Refusal{ERefusal::UNKNOWN_PLAYER, "nobody has logged in by this id"};
    // A guest may be at any device: only his user id guards him. Once he has an account his friends know his
    // other ids, which open nothing before he has logged in.
    const auto member = Messenger(_players).Find(info.platform_id);
    const bool isGuest = !member || member->accountId.empty();
    if (info.device_id == ServerWire::GUEST_DEVICE_ID && !isGuest && inArgs["user_id"].Text() != player)
        throw Refusal{ERefusal::UNKNOWN_PLAYER, "a former guest has to log in first"};
    // A guest's "init/session" names his device, but no user id.
    if (inApi == "init/session" && isGuest && member && !HasLoggedInAt(player, inArgs["device_id"].Text()))
        throw Refusal{ERefusal::UNKNOWN_PLAYER, "the guest hasn't logged in at this device"};
    if (info.device_id != ServerWire::GUEST_DEVICE_ID && info.device_id != inDevice)
        throw Refusal{ERefusal::OTHER_DEVICE, "the player has logged in at another device"};
    if (info.status == std::to_string(EUserStatus::BLOCKED))
        throw Refusal{ERefusal::BLOCKED, "the player is blocked"};
    return player;
}

// The messenger vouches for whoever shows a token. Moving to a device takes none, but then that device has
// shown one before.
std::string GameServer::AccountOf(const Json& inArgs, bool inIsMoving)
{
    const std::string &id = inArgs["platform_id"].Text(), &token = inArgs["access_token"].Text();
    if (id.empty())
        throw Refusal{ERefusal::UNREADABLE, "nobody logs in without an account"};
    const Messenger messenger(_players);
    std::string device = inArgs["device_id"].Text();
    if (token.empty()) {
        const std::string known = PlayerRecords(_players, "").PlayerWith(id);
        if (inIsMoving && HasLoggedInAt(known, device))
            return known;
        if (!MrvBuildSettings::IsDev() || messenger.Find(id))
            throw Refusal{ERefusal::UNKNOWN_PLAYER, "nobody logs in without a token"};
        return PlayerWith(id);
    }

    const auto member = messenger.WithToken(token);
    if (!member || member->PlatformId() != id)
        throw Refusal{ERefusal::UNKNOWN_PLAYER, "the token is not of this account"};
    // For a guest who got an account, and couldn't tell us.
    _players.Run("UPDATE OR IGNORE players SET platform_id = ? WHERE platform_id = ?",
                 {id, member->GuestId()});
    const std::string player = PlayerWith(id);
    if (device == ServerWire::GUEST_DEVICE_ID)
        device = inArgs["uuid"].Text();
    if (!device.empty())
        _players.Run("INSERT OR IGNORE INTO devices VALUES (?, ?)", {player, device});
    return player;
}

bool GameServer::HasLoggedInAt(const std::string& inPlayer, const std::string& inDevice)
{
    return !_players.Run("SELECT 1 FROM devices WHERE player = ? AND device = ?", {inPlayer, inDevice})
                .empty();
}

// A new one when there is none.
std::string GameServer::PlayerWith(const std::string& inPlatformId)
{
    _players.Run("INSERT OR IGNORE INTO players (id, platform_id) VALUES (?, ?)", {FreshId(), inPlatformId});
    return PlayerRecords(_players, "").PlayerWith(inPlatformId);
}

// ---- What is asked

void GameServer::Run(const std::string& inApi, const Json& inArgs, PlayerRecords& ioPlayer)
{
    const double now = Now();
    const int stage = ioPlayer.Get<ServerDatas::StageInfo>("stage_info").current_stage;
    if (inApi != "batch")
        return CallOf(inApi)({inArgs, ioPlayer, _tables, now, false, stage, _chance});
    for (const Json& entry : EntriesOf(inArgs["batch_list"].Text())) {
        const std::string api = ApiOf(entry["api"].Text());
        const Json& args = entry["args"];
        if (api.starts_with("init") || (args.Has("user_id") && args["user_id"].Text() != ioPlayer.Player()))
            throw Refusal{ERefusal::NOT_ALLOWED, "a batch is the business of one player who has logged in"};
        CallOf(api)({args, ioPlayer, _tables, now, true, stage, _chance});
    }
}

void GameServer::Remember(const std::string& inRequest, const PlayerRecords& inPlayer)
{
    // All friends that a player can have take 130,000.
    constexpr size_t LONGEST_ANSWER = 200'000;
    const std::string answer = inPlayer.ToBeKept().ToText();
    if (answer.size() > LONGEST_ANSWER)
        throw Refusal{ERefusal::NOT_ALLOWED, "the answer would be too long to be kept"};
    _players.Run(
        "INSERT INTO answers SELECT ?1, IFNULL(MAX(number), 0) + 1, ?2, ?3 FROM answers WHERE player = ?1",
        {inPlayer.Player(), inRequest, answer});
    // The game may keep a call whose answer it missed for as long as it runs. The road through all stages
    // takes two hundred that change something, with 600 bytes each.
    _players.Run("DELETE FROM answers WHERE player = ?1 AND "
                 "number <= (SELECT MAX(number) FROM answers WHERE player = ?1) - 2000",
                 {inPlayer.Player()});
}

// ---- Whoever runs the server

void GameServer::Administer(const std::string& inPlayer,
                            const std::function<void(const PlayerCall&)>& inChange)
{
    std::lock_guard lock(_mutex);
    Database::Transaction transaction(_players);
    PlayerRecords player(_players, inPlayer);
    const int stage = player.Get<ServerDatas::StageInfo>("stage_info").current_stage;
    inChange({Json::Object(), player, _tables, Now(), false, stage, _chance});
    transaction.Confirm();
}

void GameServer::KeepLetter(std::string_view inForm)
{
    // The end says who has written it, and each Korean character takes nine bytes.
    constexpr size_t LONGEST = 100'000;
    std::lock_guard lock(_mutex);
    _players.Run("INSERT INTO letters VALUES (?, ?)", {Text::FromNumber(Now()), inForm.substr(0, LONGEST)});
}

std::vector<std::string> GameServer::Letters()
{
    std::lock_guard lock(_mutex);
    std::vector<std::string> forms;
    for (const Database::Row& row : _players.Run("SELECT form FROM letters"))
        forms.push_back(row[0]);
    return forms;
}

void GameServer::Ban(const std::string& inPlayer)
{
    Administer(inPlayer, [](const PlayerCall& inCall) {
        inCall.player.Write(inCall.player.Read("user_info").Set("status", EUserStatus::BLOCKED), "user_info");
        // He would come back as somebody new.
        Leavers::Remove(inCall);
    });
}

void GameServer::SetFlag(const std::string& inPlayer, const std::string& inKey, const std::string& inValue)
{
    Administer(inPlayer, [&](const PlayerCall& inCall) { inCall.SetFlag(inKey, inValue); });
}

void GameServer::SeedChance(uint64_t inSeed)
{
    std::lock_guard lock(_mutex);
    _chance = Chance(inSeed);
}

void GameServer::SetTable(const std::string& inName, const std::string& inRows)
{
    std::lock_guard lock(_mutex);
    _tables.Replace(inName, inRows);
}
