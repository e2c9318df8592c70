#include "standin/server/Database.h"
#include <filesystem>
#include <sqlite3.h>

namespace {
/// With the rows that they bring, a third of a second. Who empties a full mailbox takes a quarter of it.
constexpr int MOST_STATEMENTS = 200'000;
} // namespace

Database::Database(const std::string& inFile) : _file(nullptr, sqlite3_close)
{
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(inFile).parent_path(), ignored);
    sqlite3* file = nullptr;
    const bool isOpen = sqlite3_open(inFile.c_str(), &file) == SQLITE_OK;
    _file.reset(file);
    if (!isOpen)
        Fail();
    // Another server may still have the file open.
    sqlite3_busy_timeout(_file.get(), 5000);
    Run("PRAGMA journal_mode = WAL");
    // Only a machine without power could lose something that was confirmed, never a killed program.
    Run("PRAGMA synchronous = NORMAL");
}

Database::~Database()
{
    for (const auto& [text, statement] : _statements)
        sqlite3_finalize(statement);
}

std::vector<Database::Row> Database::Run(const char* inStatement,
                                         std::initializer_list<std::string_view> inValues)
{
    if (--_statementsLeft < 0)
        throw std::runtime_error("That is too much at once");
    sqlite3_stmt*& statement = _statements[inStatement];
    if (!statement && sqlite3_prepare_v2(_file.get(), inStatement, -1, &statement, nullptr) != SQLITE_OK)
        Fail();
    int place = 0;
    for (const std::string_view value : inValues)
        sqlite3_bind_text(statement, ++place, value.empty() ? "" : value.data(), int(value.size()),
                          SQLITE_STATIC);

    std::vector<Row> rows;
    int state;
    while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            row.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(statement, i)));
        }
    }
    sqlite3_reset(statement);
    _statementsLeft -= int(rows.size());
    if (state != SQLITE_DONE)
        Fail();
    return rows;
}

int64_t Database::Changes() const
{
    return sqlite3_total_changes64(_file.get());
}

void Database::Fail() const
{
    throw std::runtime_error("The file of the players: " + std::string(sqlite3_errmsg(_file.get())));
}

Database::Transaction::Transaction(Database& inDatabase) : _database(inDatabase)
{
    _database.Run("BEGIN IMMEDIATE");
    _database._statementsLeft = MOST_STATEMENTS;
}

Database::Transaction::~Transaction()
{
    _database._statementsLeft = INT_MAX;
    try {
        if (_isOpen)
            _database.Run("ROLLBACK");
    } catch (const std::runtime_error&) {
        // A full disk has ended it already.
    }
}

void Database::Transaction::Confirm()
{
    _database.Run("COMMIT");
    _isOpen = false;
}
