#pragma once
#include "base/DateTime.h"
#include "standin/server/Database.h"
#include <mutex>

/// Our own small promotion server. Its tables are "promotion/NAME.json" in the package. No other game of ours
/// exists, so it also plays their stores, where a link does what the player would do in that game.
/// Any thread may call it.
class PromotionServer {
public:
    /// The calls name no language, so all players get one: "en" or "ko".
    PromotionServer(const std::string& inFile, std::string inAddress, std::string inLanguage);

    /// {"_stm":…, "data":{…}}, or "error" in place of "data".
    std::string Answer(std::string_view inApi, std::string_view inBody);
    /// "" for a game that there is not.
    std::string StorePage(const std::string& inAppId, const std::string& inDevice);
    /// Completes the first promotion toward that game which was begun on that device.
    void Play(const std::string& inAppId, const std::string& inDevice);

private:
    Json Tables(const std::string& inDevice) const;
    Json GetStatics(const Json& inCall) const;
    Json ChangeRecords(std::string_view inApi, const Json& inCall);
    void Begin(const Json& inCall, const std::string& inPromoId, const std::string& inType);
    Json RecordsOf(const std::string& inPlayer);
    /// The id of the record, and its promotion.
    std::optional<std::pair<std::string, Json>> NextToPlay(const std::string& inAppId,
                                                           const std::string& inDevice);

    std::mutex _mutex;
    Database _file;
    const std::string _address, _language, _scrambler;
    const Json _promotions;
};
