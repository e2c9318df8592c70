#pragma once
#include "base/Json.h"

/// The tables that every player gets, "tables/NAME.json" in the package: each a list of rows. A table has
/// another version as soon as anything in it changes.
class ServerTables {
public:
    /// "{server}" in a table stands for this address. Throws std::length_error for tables that no game could
    /// read.
    explicit ServerTables(std::string_view inAddress);
    /// "{monday}" and "{sunday}" stand for the first and the last second of a week: from now on of the one
    /// with this time in it, in milliseconds since 1970. Games get tables only when they log in, so what
    /// has to go on without one has a second row, from "{next monday}" to "{next sunday}".
    void Renew(double inNow);
    /// With the next renewal the table holds these rows, whatever the package says.
    void Replace(const std::string& inTable, const std::string& inRows);

    /// Those that a game lacks which has these versions: {"systems":{"version":"81", "data":[…]}, …}. The
    /// language, "Korean", is the player's.
    Json ChangedSince(const Json& inVersions, std::string_view inLanguage) const;

    const Json& Rows(std::string_view inTable) const { return _tables[inTable]["data"]; }
    /// By the row's "id"; nothing when there is none.
    const Json& Row(std::string_view inTable, std::string_view inId) const;
    /// By any other column: the first such row, and all of them.
    const Json& Find(std::string_view inTable, const char* inColumn, std::string_view inValue) const;
    std::vector<const Json*> FindAll(std::string_view inTable, const char* inColumn,
                                     std::string_view inValue) const;
    /// A number of the table "systems".
    double Setting(std::string_view inKey) const;

private:
    void CheckSize() const;

    std::string _address, _monday;
    /// Texts in place of the package's, by path.
    Json _replaced = Json::Object();
    /// By name, as they travel.
    Json _tables = Json::Object();
};
