#pragma once
#include "base/Fields.h"
#include "standin/server/Database.h"
#include <map>

/// What the server keeps of one player, for the length of one request: records under the names that the
/// game's user model has for them. Some stand alone ("user_attr"), others in sets by their id ("item_set").
/// Whatever a call keeps goes into its answer as well.
class PlayerRecords {
public:
    PlayerRecords(Database& inDatabase, std::string inPlayer)
        : _database(inDatabase), _player(std::move(inPlayer))
    {
    }
    const std::string& Player() const { return _player; }

    /// Those of another player, within the same request: they are kept or taken back with these. Their
    /// `answer` goes to nobody.
    PlayerRecords Of(std::string inPlayer) const { return {_database, std::move(inPlayer)}; }
    /// The id of who has logged in with this account at the messenger; "" for nobody.
    std::string PlayerWith(std::string_view inPlatformId) const;
    /// False for an id that nobody has.
    bool Exists() const { return !Read("user_info").IsNothing(); }
    /// For the tables that other stand-ins have in the same file.
    Database& File() const { return _database; }

    /// An empty one when there is none.
    template <class Record> Record Get(std::string_view inKind, std::string_view inId = {}) const
    {
        Record record{};
        // Records keep their defaults for what is missing.
        if constexpr (requires { record.DecodeFromJson(Json()); })
            record.DecodeFromJson(Read(inKind, inId));
        else
            FromJson(Read(inKind, inId), record);
        return record;
    }
    Json Read(std::string_view inKind, std::string_view inId = {}) const;
    /// A whole set, by id.
    Json ReadAll(std::string_view inKind) const;

    template <class Record>
    void Keep(const Record& inRecord, std::string_view inKind, std::string_view inId = {})
    {
        Write(ToJson(inRecord), inKind, inId);
    }
    /// Refuses a record with which the player would have too much of a kind. Reading is never refused: a
    /// player whose records can't be read could never log in again.
    void Write(const Json& inRecord, std::string_view inKind, std::string_view inId = {});
    void Remove(std::string_view inKind, std::string_view inId);

    /// Puts records into the answer as they are: one that stands alone, if there is one, or a whole set, also
    /// an empty one.
    void Tell(std::string_view inKind);
    void TellAll(std::string_view inKind);
    /// A set that the game reads as a list.
    void TellList(std::string_view inKind);
    /// The answer as the server keeps it for a game that has missed it. Of a set that was told as a whole it
    /// has only the name, so that a player with thousands of records is answered as well.
    Json ToBeKept() const;
    /// Gives a kept answer again, with its records as they are by now.
    void TellAgain(const Json& inKept);

    /// The "data" of the answer.
    Json answer = Json::Object();

private:
    void CheckLength(size_t inLength, std::string_view inKind, std::string_view inId);

    Database& _database;
    const std::string _player;
    /// The kinds of which the answer has the whole set.
    std::vector<std::string> _toldWhole;
    /// The bytes that all records of a kind have together, for the kinds that this request has written to.
    std::map<std::string, int64_t, std::less<>> _lengths;
};
