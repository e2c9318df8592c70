#pragma once
#include "standin/server/Database.h"
#include "standin/server/ServerTables.h"

/// Our own small store, in the game server's file. No money moves. An order stays until it is consumed, and
/// its product can't be bought again meanwhile. Whoever uses it holds the file, and a transaction.
class TestStore {
public:
    TestStore(Database& inFile, const ServerTables& inTables);

    /// Answers a message of the game's, to which the plug-in has added the buyer's "account": the id of his
    /// device, which other players never learn.
    Json Answer(const Json& inMessage, double inNow);
    static Json Failure(const Json& inMessage, std::string_view inStatus, std::string_view inWhy);

    // ---- What the game server asks

    bool HasSigned(std::string_view inData, std::string_view inSignature) const;
    /// "coins_1.dev": "coins_1"
    static std::string PlainId(std::string_view inProductId);

private:
    Json Products(const Json& inIds) const;
    Json Purchase(const Json& inMessage, double inNow);
    Json OpenOrders(const std::string& inAccount) const;
    /// Made at its first use.
    std::string SecretKey() const;

    Database& _file;
    const ServerTables& _tables;
};
