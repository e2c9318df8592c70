#pragma once
#include "server/data/records/ServerRecord.h"

/// Rows of the server's tables, each for one kind of thing in the game: a stage, an item, a live event.
namespace ServerStatics {
struct StaticRow : ServerRecord {
    /// All its fields, empty ones too.
    Json EncodeAsJson() const override;
};

/// Whether a list like "google, onestore" has the word.
bool HasWord(std::string_view inList, std::string_view inWord);

/// A row for some stores and versions of the game. `chk` says how the game's own version has to stand to
/// `version`: -1 older, 0 the same, 1 newer.
struct VersionedRow : StaticRow {
    std::string market, version;
    int chk = 0;

    bool CheckEnabled() const;

protected:
    void ListVersion(FieldList& f) { f("market", market)("version", version)("chk", chk); }
};

/// One that is also for some kinds of builds: "DEV, STAGE, SERVICE".
struct DeployedRow : VersionedRow {
    std::string deploy;

    bool CheckEnabled() const;

protected:
    void ListVersion(FieldList& f)
    {
        VersionedRow::ListVersion(f);
        f("deploy", deploy);
    }
};
} // namespace ServerStatics
