#pragma once
#include "base/Json.h"
#include "standin/server/Database.h"

/// Our own small messenger, in the game server's file. A home folder has one guest and one account here, made
/// at first use, and all accounts are each other's friends. It judges what is sent, and shows it to nobody.
/// Whoever uses it holds the file, and a transaction.
class Messenger {
public:
    explicit Messenger(Database& inFile) : _file(inFile) {}
    /// Makes the tables and the make-believe friends, unless they are there.
    void Prepare();

    /// What was posted to "/messenger/CALL". The answer has a "code", 200 for success, and a "message".
    Json Answer(std::string_view inCall, const Json& inArgs);
    static Json Failure(int inCode, std::string_view inWhy);

    // ---- What the game server asks

    struct Member {
        /// `accountId` is "" for a guest.
        std::string playerId, accountId, uuid, nickname;
        bool allowsMessages;

        std::string GuestId() const { return "g_" + playerId; }
        std::string PlatformId() const { return accountId.empty() ? GuestId() : accountId; }
    };
    /// None for an id that was never issued. Who was a guest is also found by the id that he had then.
    std::optional<Member> Find(std::string_view inPlatformId) const;
    std::optional<Member> WithToken(std::string_view inToken) const;
    /// None unless both have accounts, and are two.
    std::optional<Member> FriendOf(std::string_view inOwnId, std::string_view inFriendId) const;
    /// He is logged out, and nobody's friend any more. His home gets another account when he comes back.
    void Forget(const Member& inMember);

private:
    Json Start(const Json& inArgs);
    Json LogIn(const Json& inArgs);
    Json Connect(const Json& inArgs);
    Json LogOut(const Json& inArgs);
    Json Allow(const Json& inArgs);
    Json ListFriends(const Json& inArgs) { return List(inArgs, true); }
    Json ListInvitable(const Json& inArgs) { return List(inArgs, false); }
    Json List(const Json& inArgs, bool inWhoPlay) const;
    Json Send(const Json& inArgs);

    Member Caller(const Json& inArgs) const;
    Member Account(const Json& inArgs) const;
    std::string PlayerAt(std::string_view inHome, bool inHasAccount) const;
    void GiveAccount(std::string_view inPlayerId);
    Json Session(std::string_view inToken) const;

    Database& _file;
};
