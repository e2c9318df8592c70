#include "standin/server/PlayerRecords.h"
#include "base/Lists.h"
#include "base/Text.h"
#include "standin/server/PlayerCall.h"

namespace {
/// The longest holds the dates of the latest purchases of a package, twenty bytes each. One call may have to
/// read records of 500 friends.
constexpr size_t LONGEST_RECORD = 100'000;
/// Of all records that a player has of one kind. 10,000 cleared stages take 600,000 bytes, and as many
/// missions a million.
constexpr int64_t LONGEST_SET = 1'500'000;
/// Stands in a kept answer for a set that was told as a whole.
constexpr const char* WHOLE = "*";
} // namespace

std::string PlayerRecords::PlayerWith(std::string_view inPlatformId) const
{
    const auto rows = _database.Run("SELECT id FROM players WHERE platform_id = ?", {inPlatformId});
    return rows.empty() ? "" : rows[0][0];
}

Json PlayerRecords::Read(std::string_view inKind, std::string_view inId) const
{
    const auto rows = _database.Run("SELECT value FROM records WHERE player = ? AND kind = ? AND id = ?",
                                    {_player, inKind, inId});
    return rows.empty() ? Json() : Json::Parse(rows[0][0], inKind);
}

void PlayerRecords::Write(const Json& inRecord, std::string_view inKind, std::string_view inId)
{
    const std::string text = inRecord.ToText();
    CheckLength(text.size(), inKind, inId);
    _database.Run("REPLACE INTO records (player, kind, id, value) VALUES (?, ?, ?, ?)",
                  {_player, inKind, inId, text});
    Json& place = answer.At(inKind);
    (inId.empty() ? place : place.At(inId)) = inRecord;
}

// The server's own books, which belong to no player, may grow without end. A record that gets no longer is
// always taken: each log-in writes some.
void PlayerRecords::CheckLength(size_t inLength, std::string_view inKind, std::string_view inId)
{
    if (inLength > LONGEST_RECORD)
        throw Refusal{ERefusal::NOT_ALLOWED, Text::Format("a record of {0} is too long", inKind)};
    if (_player.empty())
        return;
    const auto sum = [](const std::vector<Database::Row>& inRows) {
        return Text::ToLong(inRows[0][0]).value_or(0);
    };
    const auto [whole, isNew] = _lengths.try_emplace(std::string(inKind));
    if (isNew)
        whole->second = sum(_database.Run(
            "SELECT SUM(LENGTH(CAST(value AS BLOB))) FROM records WHERE player = ? AND kind = ?",
            {_player, inKind}));
    const int64_t more =
        int64_t(inLength) -
        sum(_database.Run(
            "SELECT SUM(LENGTH(CAST(value AS BLOB))) FROM records WHERE player = ? AND kind = ? AND id = ?",
            {_player, inKind, inId}));
    if (more > 0 && whole->second + more > LONGEST_SET)
        throw Refusal{ERefusal::NOT_ALLOWED, Text::Format("there is too much of {0}", inKind)};
    whole->second += more;
}

void PlayerRecords::Remove(std::string_view inKind, std::string_view inId)
{
    _database.Run("DELETE FROM records WHERE player = ? AND kind = ? AND id = ?", {_player, inKind, inId});
    _lengths.erase(std::string(inKind));
    answer.At(inKind).Remove(inId);
}

void PlayerRecords::Tell(std::string_view inKind)
{
    if (Json record = Read(inKind); !record.IsNothing())
        answer.Set(inKind, std::move(record));
}

Json PlayerRecords::ReadAll(std::string_view inKind) const
{
    Json set = Json::Object();
    for (const auto& row :
         _database.Run("SELECT id, value FROM records WHERE player = ? AND kind = ?", {_player, inKind}))
        set.Set(row[0], Json::Parse(row[1], inKind));
    return set;
}

Json PlayerRecords::ToBeKept() const
{
    Json kept = Json::Object();
    for (const auto& [kind, records] : answer.Members())
        kept.Set(kind, Lists::Has(_toldWhole, kind) ? Json(WHOLE) : records);
    return kept;
}

void PlayerRecords::TellAgain(const Json& inKept)
{
    answer = inKept;
    for (const auto& [kind, records] : inKept.Members())
        if (records.Text() == WHOLE)
            TellAll(kind);
        else if (Json alone = Read(kind); !alone.IsNothing())
            answer.Set(kind, std::move(alone));
        else
            for (const auto& [id, record] : records.Members())
                if (Json one = Read(kind, id); !one.IsNothing())
                    answer.At(kind).Set(id, std::move(one));
}

void PlayerRecords::TellAll(std::string_view inKind)
{
    answer.Set(inKind, ReadAll(inKind));
    Lists::AddOnce(_toldWhole, std::string(inKind));
}

void PlayerRecords::TellList(std::string_view inKind)
{
    Json list = Json::Array();
    const Json set = ReadAll(inKind);
    for (const auto& [id, record] : set.Members())
        list.Add(record);
    answer.Set(inKind, std::move(list));
}
