#include "standin/messenger/Messenger.h"
#include "base/Log.h"
#include "base/Text.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "standin/messenger/Bots.h"
#include "standin/server/Chance.h"
#include <openssl/sha.h>

using Member = Messenger::Member;

namespace {
enum ECode {
    SUCCESS = 200,
    ACCOUNT_IN_USE = 406,
    NOT_FRIEND = -502,
    NOT_AUTHORIZED = 3002,
    UNREADABLE = 4000,
    MESSAGES_OFF = 7101,
    NO_ACCOUNT = 7202
};
struct Failed {
    ECode code;
    const char* why;
};
/// A limit, because the game server looks at each friend of a player, and anybody can make accounts by the
/// thousand.
constexpr size_t MOST_FRIENDS = 500;
/// Nothing is ever refused for a quota.
constexpr int QUOTA = 100;

/// Secrets are not kept, only what recognises them.
std::string Digest(std::string_view inSecret)
{
    std::string digest(SHA256_DIGEST_LENGTH, 0);
    SHA256(reinterpret_cast<const uint8_t*>(inSecret.data()), inSecret.size(),
           reinterpret_cast<uint8_t*>(digest.data()));
    return Text::ToBase64(digest);
}

Member MemberOf(const Database::Row& inRow)
{
    return {inRow[0], inRow[1], inRow[2], inRow[3], inRow[4] == "1"};
}

std::optional<Member> First(const std::vector<Database::Row>& inRows)
{
    return inRows.empty() ? std::nullopt : std::optional(MemberOf(inRows[0]));
}

Json ProfileOf(const Member& inMember)
{
    const Bot* bot = FindBot(inMember.accountId);
    Json profile = Json().Set("serviceUserId", inMember.accountId).Set("userId", inMember.playerId);
    profile.Set("uuid", inMember.uuid).Set("nickname", inMember.nickname).Set("kakaoTalkOS", "Android");
    profile.Set("thumbnailImageUrl", bot ? std::string("Sprites/Portraits/") + bot->portrait : "");
    return profile.Set("isAllowedMessage", inMember.allowsMessages);
}
} // namespace

void Messenger::Prepare()
{
    _file.Run("CREATE TABLE IF NOT EXISTS members (player_id TEXT PRIMARY KEY, account_id TEXT DEFAULT '', "
              "uuid TEXT DEFAULT '', nickname TEXT DEFAULT '', allows_messages TEXT DEFAULT '1', home TEXT)");
    _file.Run("CREATE INDEX IF NOT EXISTS members_by_account ON members (account_id)");
    _file.Run("CREATE INDEX IF NOT EXISTS members_by_home ON members (home)");
    _file.Run("CREATE TABLE IF NOT EXISTS tokens (digest TEXT PRIMARY KEY, player_id TEXT) WITHOUT ROWID");
    for (const Bot& bot : BOTS)
        if (!Find(bot.platformId))
            _file.Run("INSERT INTO members VALUES (?, ?, ?, ?, ?, '')",
                      {FreshId(), bot.platformId, FreshId(), bot.name, bot.allowsMessages ? "1" : "0"});
}

Json Messenger::Answer(std::string_view inCall, const Json& inArgs)
{
    constexpr struct {
        std::string_view name;
        Json (Messenger::*run)(const Json&);
    } CALLS[] = {
        {"start", &Messenger::Start},
        {"login", &Messenger::LogIn},
        {"connect", &Messenger::Connect},
        {"logout", &Messenger::LogOut},
        {"allow", &Messenger::Allow},
        {"friends", &Messenger::ListFriends},
        {"invitable", &Messenger::ListInvitable},
        {"recommended", &Messenger::ListInvitable},
        {"invite", &Messenger::Send},
        {"message", &Messenger::Send},
    };
    const MrvBuildSettings& build = MrvBuildSettings::Instance();
    if (inArgs["app_id"].Text() != build.kakao_app_id ||
        inArgs["app_secret"].Text() != build.kakao_app_secret)
        return Failure(UNREADABLE, "there is no such game");
    try {
        for (const auto& call : CALLS)
            if (call.name == inCall)
                return (this->*call.run)(inArgs).Set("code", SUCCESS).Set("message", "done");
        return Failure(UNREADABLE, "there is no such call");
    } catch (const Failed& failed) {
        return Failure(failed.code, failed.why);
    }
}

Json Messenger::Failure(int inCode, std::string_view inWhy)
{
    return Json().Set("code", inCode).Set("message", inWhy);
}

// ---- The session

Json Messenger::Start(const Json& inArgs)
{
    return Session(inArgs["token"].Text());
}

Json Messenger::LogIn(const Json& inArgs)
{
    if (inArgs["home"].Text().empty())
        throw Failed{UNREADABLE, "nobody logs in without a home"};
    const std::string home = Digest(inArgs["home"].Text());
    const bool hasAccount = inArgs["provider"].Text() != "guest";
    std::string player = PlayerAt(home, hasAccount);
    if (player.empty()) {
        _file.Run("INSERT INTO members (player_id, home) VALUES (?, ?)", {player = FreshId(), home});
        if (hasAccount)
            GiveAccount(player);
    }
    LogOut(inArgs);
    const std::string token = FreshId() + FreshId() + FreshId();
    _file.Run("INSERT INTO tokens VALUES (?, ?)", {Digest(token), player});
    return Session(token);
}

// Who missed the answer may ask again.
Json Messenger::Connect(const Json& inArgs)
{
    const Member caller = Caller(inArgs);
    if (caller.accountId.empty()) {
        const auto home = _file.Run("SELECT home FROM members WHERE player_id = ?", {caller.playerId});
        if (!PlayerAt(home[0][0], true).empty())
            throw Failed{ACCOUNT_IN_USE, "the account has a player already"};
        GiveAccount(caller.playerId);
    }
    return Start(inArgs);
}

Json Messenger::LogOut(const Json& inArgs)
{
    _file.Run("DELETE FROM tokens WHERE digest = ?", {Digest(inArgs["token"].Text())});
    return Start(inArgs);
}

Json Messenger::Allow(const Json& inArgs)
{
    _file.Run("UPDATE members SET allows_messages = ? WHERE player_id = ?",
              {inArgs["allowed"].Bool() ? "1" : "0", Account(inArgs).playerId});
    return Start(inArgs);
}

std::string Messenger::PlayerAt(std::string_view inHome, bool inHasAccount) const
{
    for (const auto& row : _file.Run("SELECT player_id, account_id FROM members WHERE home = ?", {inHome}))
        if (row[1].empty() != inHasAccount)
            return row[0];
    return "";
}

void Messenger::GiveAccount(std::string_view inPlayerId)
{
    const std::string id = FreshId();
    _file.Run("UPDATE members SET account_id = ?, uuid = ?, nickname = ? WHERE player_id = ?",
              {id, FreshId(), "Cub " + id.substr(id.size() - 3), inPlayerId});
}

// An empty one for a token that is worth nothing.
Json Messenger::Session(std::string_view inToken) const
{
    Json session = Json::Object();
    if (const auto member = WithToken(inToken)) {
        session.Set("playerId", member->playerId).Set("token", inToken);
        if (!member->accountId.empty())
            session.Set(
                "profile",
                ProfileOf(*member).Set("remainingInviteCount", QUOTA).Set("remainingGroupMsgCount", QUOTA));
    }
    return Json().Set("session", session);
}

// ---- Friends

// The oldest accounts come first, and so the make-believe friends before all others.
Json Messenger::List(const Json& inArgs, bool inWhoPlay) const
{
    const int from = inArgs["offset"].Int(), limit = inArgs.Has("limit") ? inArgs["limit"].Int() : INT32_MAX;
    const auto rows =
        _file.Run("SELECT * FROM members WHERE account_id NOT IN ('', ?) ORDER BY rowid LIMIT ?",
                  {Account(inArgs).accountId, std::to_string(MOST_FRIENDS)});
    if (rows.size() == MOST_FRIENDS)
        Log::Warning(Text::Format("The messenger names only the {0} oldest accounts", MOST_FRIENDS));
    Json profiles = Json::Array();
    int total = 0;
    for (const auto& row : rows) {
        const Bot* bot = FindBot(row[1]);
        if ((!bot || bot->stage > 0) == inWhoPlay && total++ >= from && int(profiles.Count()) < limit)
            profiles.Add(ProfileOf(MemberOf(row)));
    }
    return Json().Set("total", total).Set("profiles", profiles);
}

Json Messenger::Send(const Json& inArgs)
{
    const auto receiver = FriendOf(Account(inArgs).accountId, inArgs["to"].Text());
    if (!receiver)
        throw Failed{NOT_FRIEND, "that is no friend"};
    if (!receiver->allowsMessages)
        throw Failed{MESSAGES_OFF, "the friend takes no messages"};
    return {};
}

// ---- Who is who

Member Messenger::Caller(const Json& inArgs) const
{
    const auto member = WithToken(inArgs["token"].Text());
    return member ? *member : throw Failed{NOT_AUTHORIZED, "nobody is logged in"};
}

Member Messenger::Account(const Json& inArgs) const
{
    const Member member = Caller(inArgs);
    return !member.accountId.empty() ? member : throw Failed{NO_ACCOUNT, "a guest has no friends"};
}

std::optional<Member> Messenger::Find(std::string_view inPlatformId) const
{
    if (inPlatformId.starts_with("g_"))
        return First(_file.Run("SELECT * FROM members WHERE player_id = ?", {inPlatformId.substr(2)}));
    return First(_file.Run("SELECT * FROM members WHERE account_id = ?1 AND ?1 != ''", {inPlatformId}));
}

std::optional<Member> Messenger::WithToken(std::string_view inToken) const
{
    return First(_file.Run("SELECT members.* FROM members JOIN tokens USING (player_id) WHERE digest = ?",
                           {Digest(inToken)}));
}

std::optional<Member> Messenger::FriendOf(std::string_view inOwnId, std::string_view inFriendId) const
{
    const auto own = Find(inOwnId), other = Find(inFriendId);
    const bool areFriends =
        own && other && own->accountId == inOwnId && other->accountId == inFriendId && inOwnId != inFriendId;
    return areFriends ? other : std::nullopt;
}

void Messenger::Forget(const Member& inMember)
{
    _file.Run("DELETE FROM tokens WHERE player_id = ?", {inMember.playerId});
    _file.Run("DELETE FROM members WHERE player_id = ?", {inMember.playerId});
}
