#include "standin/promotion/PromotionServer.h"
#include "engine/files/Package.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/request/ServerWire.h"
#include "storage/CRC32.h"

namespace {
/// Records are written in the server's own zone, tables in UTC.
DateTime LocalNow()
{
    return DateTime::UtcNow() + 9h;
}

/// The calls that change records which the player has. Each value of the list goes with one of his records.
constexpr struct {
    std::string_view api;
    const char *list, *statement;
} CHANGES[] = {
    {"requestCompleteUserPromos", "xpromo_ids",
     "UPDATE records SET status = 2, modified = ? WHERE promo_id = ? AND id = ? AND platform_id = ? AND "
     "status = 1"},
    {"updateUserPromoVals", "vals",
     "UPDATE records SET modified = ?, val = ? WHERE id = ? AND platform_id = ?"},
    {"updateUserPromoTypes", "types",
     "UPDATE records SET modified = ?, type = ? WHERE id = ? AND platform_id = ?"},
};

/// The entries of two lists of a call, side by side.
std::vector<std::pair<std::string, std::string>> Pairs(const Json& inFirst, const Json& inSecond)
{
    const auto first = Text::Split(inFirst.Text(), ','), second = Text::Split(inSecond.Text(), ',');
    if (first.size() != second.size())
        throw std::invalid_argument("the lists differ in length");
    std::vector<std::pair<std::string, std::string>> pairs;
    for (size_t i = 0; i < first.size(); ++i)
        pairs.emplace_back(first[i], second[i]);
    return pairs;
}

const Json& RowOf(const Json& inRows, std::string_view inId)
{
    static const Json NONE;
    for (const Json& row : inRows.Items())
        if (row["id"].Text() == inId)
            return row;
    return NONE;
}
} // namespace

PromotionServer::PromotionServer(const std::string& inFile, std::string inAddress, std::string inLanguage)
    : _file(inFile), _address(std::move(inAddress)), _language(std::move(inLanguage)),
      _scrambler(Json::Parse(Package::Read("CrossPromotion", ".json").value())["scrambler"].Text()),
      _promotions(Tables("")["xpromo"])
{
    _file.Run(
        "CREATE TABLE IF NOT EXISTS records (id INTEGER PRIMARY KEY, platform_id TEXT, device TEXT, "
        "promo_id TEXT, val TEXT, type TEXT, status INTEGER, expired TEXT, created TEXT, modified TEXT)");
}

std::string PromotionServer::Answer(std::string_view inApi, std::string_view inBody)
{
    Json answer;
    answer.Set("_stm", std::floor(DateTime::UtcNow().UnixMilliseconds()));
    try {
        const auto parameters = ServerWire::ReadRequest(inBody, _scrambler);
        if (!parameters)
            throw std::invalid_argument("the request is damaged");
        Json call;
        for (const auto& [name, value] : *parameters)
            call.Set(name, value);
        answer.Set("data", inApi == "getStatics" ? GetStatics(call) : ChangeRecords(inApi, call));
    } catch (const std::invalid_argument& error) {
        answer.Set("error", Json().Set("code", 400).Set("msg", error.what()).Set("api", inApi));
    } catch (const std::runtime_error& error) {
        answer.Set("error", Json().Set("code", 500).Set("msg", error.what()).Set("api", inApi));
    }
    return answer.ToText();
}

// ---- Tables

// A file holds "rows", and under "all" what they share. A column may hold a text for each language.
Json PromotionServer::Tables(const std::string& inDevice) const
{
    // The first day of the year 1 was a Monday.
    const DateTime now = DateTime::UtcNow(), sunday = now - now.SinceYearOne() % (7 * 24h) + 7 * 24h - 1s;
    Json tables;
    for (const std::string& path : Package::List("promotion", ".json")) {
        std::string text = Text::Replace(*Package::Read(path, ".json"), "{server}", _address);
        text = Text::Replace(Text::Replace(text, "{sunday}", sunday.ToText()), "{device}",
                             ExtensionMethod::Escape(inDevice));
        const Json file = Json::Parse(text, path);
        for (const Json& own : file["rows"].Items()) {
            Json row = file["all"];
            for (const auto& [column, value] : own.Members())
                row.Set(column, value.IsObject() ? value[_language] : value);
            tables.At(path.substr(path.find('/') + 1)).Add(row);
        }
    }
    return tables;
}

Json PromotionServer::GetStatics(const Json& inCall) const
{
    const Json known = inCall.Has("static_versions") ? Json::Parse(inCall["static_versions"].Text()) : Json();
    const Json tables = Tables(inCall["device_id"].Text());
    Json changed = Json::Object();
    for (const auto& [name, rows] : tables.Members()) {
        const std::string text = rows.ToText();
        const int version = int(CRC32::Encrypt(std::as_bytes(std::span(text))) >> 1) | 1;
        if (known[name].Int() != version)
            changed.At(name).Set("version", version).Set("data", rows);
    }
    return changed;
}

// ---- Records

// Each of these calls answers with all records of the player.
Json PromotionServer::ChangeRecords(std::string_view inApi, const Json& inCall)
{
    const std::string& player = inCall["platform_id"].Text();
    if (player.empty())
        throw std::invalid_argument("the request names no player");
    std::lock_guard lock(_mutex);
    Database::Transaction transaction(_file);
    const auto change = std::ranges::find(CHANGES, inApi, [](auto& inEach) { return inEach.api; });
    if (change != std::end(CHANGES))
        for (const auto& [id, value] : Pairs(inCall["user_promo_ids"], inCall[change->list]))
            _file.Run(change->statement, {LocalNow().ToText(), value, id, player});
    else if (inApi == "requestUserPromos")
        for (const auto& [id, type] : Pairs(inCall["xpromo_ids"], inCall["types"]))
            Begin(inCall, id, type);
    else if (inApi != "getAllUserPromo")
        throw std::invalid_argument("there is no such call");
    transaction.Confirm();
    return Json().Set("xpromo_set", Json().Set("user_promo_set", RecordsOf(player)));
}

// Not a second time, unless the first has expired.
void PromotionServer::Begin(const Json& inCall, const std::string& inPromoId, const std::string& inType)
{
    const Json& promotion = RowOf(_promotions, inPromoId);
    if (promotion.IsNothing())
        throw std::invalid_argument("there is no such promotion");
    const int days = promotion["expire_day"].Int();
    const std::string expired = days > 0 ? (LocalNow().Midnight() + days * 24h).ToText() : "null";
    _file.Run("INSERT INTO records SELECT NULL, ?1, ?2, ?3, '0', ?4, 1, ?5, ?6, ?6 WHERE NOT EXISTS (SELECT "
              "1 FROM records "
              "WHERE platform_id = ?1 AND promo_id = ?3 AND (expired = 'null' OR expired >= ?6))",
              {inCall["platform_id"].Text(), inCall["device_id"].Text(), inPromoId, inType, expired,
               LocalNow().ToText()});
}

Json PromotionServer::RecordsOf(const std::string& inPlayer)
{
    constexpr const char* COLUMNS[] = {"id",     "platform_id", "promo_id", "val",     "type",
                                       "status", "expired",     "created",  "modified"};
    Json records = Json::Object();
    for (const Database::Row& row :
         _file.Run("SELECT id, platform_id, promo_id, val, type, status, expired, created, modified "
                   "FROM records WHERE platform_id = ? ORDER BY id",
                   {inPlayer}))
        for (size_t i = 0; i < row.size(); ++i)
            records.At(row[0]).Set(COLUMNS[i], row[i]);
    return records;
}

// ---- The other games

std::string PromotionServer::StorePage(const std::string& inAppId, const std::string& inDevice)
{
    const Json tables = Tables("");
    const std::string name = RowOf(tables["app"], inAppId)["name"].Text();
    if (name.empty())
        return "";
    const auto textOf = [&](const std::string& inKey) {
        return RowOf(tables["ui_text"], inKey)["text"].Text();
    };
    std::lock_guard lock(_mutex);
    const auto next = NextToPlay(inAppId, inDevice);
    const std::string link = next
                                 ? Text::Format(R"(<a href="/play?app={0}&amp;device={1}">{2}</a>)", inAppId,
                                                ExtensionMethod::Escape(inDevice),
                                                Text::Replace(next->second["banner_text"].Text(), "\\n", " "))
                                 : textOf("STORE_NOTHING_TO_DO");
    return Text::Format(Package::Read("promotion/store", ".html").value(),
                        textOf("XP_APPNAME_" + Text::ToUpper(name)), name,
                        textOf("APP_" + inAppId + "_DEFAULT"), link);
}

void PromotionServer::Play(const std::string& inAppId, const std::string& inDevice)
{
    std::lock_guard lock(_mutex);
    if (const auto next = NextToPlay(inAppId, inDevice))
        _file.Run("UPDATE records SET status = 2, modified = ? WHERE id = ?",
                  {LocalNow().ToText(), next->first});
}

// The table has a game's promotions in the order in which a player would get to them.
std::optional<std::pair<std::string, Json>> PromotionServer::NextToPlay(const std::string& inAppId,
                                                                        const std::string& inDevice)
{
    for (const Json& promotion : _promotions.Items())
        if (promotion["dest_app_id"].Text() == inAppId)
            for (const auto& row : _file.Run("SELECT id FROM records WHERE device = ? AND promo_id = ? AND "
                                             "status = 1 ORDER BY id DESC",
                                             {inDevice, promotion["id"].Text()}))
                return std::pair(row[0], promotion);
    return std::nullopt;
}
