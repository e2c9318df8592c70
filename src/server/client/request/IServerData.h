#pragma once
#include "server/client/request/ServerDatas.h"

enum class EServerMethod;

/// The user model, as the request manager sees it.
class IServerData : public Tracked {
public:
    virtual std::string user_id() const = 0;
    /// Merges an answer: {"_stm":1715043600000,"data":{…}}. Sets or clears `error`. False when the text is no
    /// such answer.
    virtual bool ParseServerResponse(EServerMethod inApi, const std::string& inText) = 0;
    /// For a model that has more to do after an answer of some kind.
    virtual void PostParseServerResponse(std::string_view /*inCategory*/) {}

    /// What went wrong with the last request, if anything.
    std::optional<ServerDatas::Error> error;
};

/// The store of static tables, as the request manager sees it.
class IServerStatic : public Tracked {
public:
    /// Takes the tables that came with an answer.
    virtual void Parse(const Json& inStatics) = 0;
    /// The row of the table "error_msgs"; none for a code that it doesn't hold.
    virtual std::optional<ServerDatas::ErrorMsgs> GetErrorMsgs(int inCode) const = 0;
    /// May send a batch that begins with this call to another server.
    virtual void GetServerUrl(std::string_view /*inApi*/, std::string& /*outUrl*/) const {}
    virtual void PostParseServerResponse(std::string_view /*inCategory*/) {}
};
