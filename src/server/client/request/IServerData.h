#pragma once
#include "server/client/api/EServerMethod.h"
#include "server/client/request/ServerDatas.h"

/// The user model, as the request manager sees it.
class IServerData : public Tracked {
public:
    virtual std::string user_id() const = 0;
    /// Merges an answer: {"_stm":1715043600000,"data":{…}}. Sets or clears `error`. False when the text is no
    /// such answer.
    virtual bool ParseServerResponse(EServerMethod inApi, const std::string& inText) = 0;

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
};
