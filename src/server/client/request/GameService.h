#pragma once
#include "base/DateTime.h"
#include "base/Json.h"
#include "storage/FileManager.h"

// What the library of the game server offers to tools beside the game.

/// The kinds of servers, as they call themselves.
namespace EDeploy {
constexpr const char *DEV = "dev", *STAGE = "stage", *SERVICE = "service";
}

namespace GameService::Misc {
/// From milliseconds, in UTC.
inline DateTime GetTimeFromUnixTimeStamp(double inStamp)
{
    return DateTime::FromUnixMilliseconds(inStamp);
}
/// The device's time: "2019-03-07 05:00:00"
inline std::string Now()
{
    return DateTime::Now().ToText("yyyy-MM-dd HH:mm:ss");
}
using MRVFramework::FileManager::FileReadAllText, MRVFramework::FileManager::FileWriteAllText;
} // namespace GameService::Misc

namespace ServerDatas {
/// For a record that reads and writes itself by hand; the game's own are `ServerRecord`s.
struct ServerData {
    virtual ~ServerData() = default;
    virtual void DecodeAddtional(const Json&) {}
    virtual void EncodeAddtional(Json&) const {}
};
} // namespace ServerDatas

/// Keeps nothing: requests are the business of `ServerRequestManager`.
struct ServerManager {
    static ServerManager& it()
    {
        static ServerManager instance;
        return instance;
    }
};
