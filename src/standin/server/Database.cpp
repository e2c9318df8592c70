#include "standin/server/Database.h"
#include <filesystem>
#include <sqlite3.h>

namespace {
/// What one transaction may read, which takes half a second. A player who sends hearts to all his friends
/// reads nearly all of it when their mailboxes are almost full and their devices have the longest names.
constexpr int64_t MOST_BYTES = 160'000'000;
/// Each statement, and each row, takes as long as reading this much text.
constexpr int64_t BYTES_LIKE_A_ROW = 500;
} // namespace

Database::Database(const std::string& inFile) : _file(nullptr, sqlite3_close)
{
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(inFile).parent_path(), ignored);
    sqlite3* file = nullptr;
    const bool isOpen = sqlite3_open(inFile.c_str(), &file) == SQLITE_OK;
    _file.reset(file);
    if (!isOpen)
        throw std::runtime_error("The file of the players can't be opened: " + inFile);
    // The player's other windows have servers of their own, which work on the same file.
    sqlite3_busy_timeout(_file.get(), 5000);
    // The file keeps this mode. Whoever is refused, because another window begins the same file in this
    // moment, needn't wait: that one sets it.
    sqlite3_exec(_file.get(), "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr);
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
    Spend(0);
    sqlite3_stmt*& statement = _statements[inStatement];
    if (!statement && sqlite3_prepare_v2(_file.get(), inStatement, -1, &statement, nullptr) != SQLITE_OK)
        Fail();
    int place = 0;
    for (const std::string_view value : inValues)
        sqlite3_bind_text(statement, ++place, value.empty() ? "" : value.data(), int(value.size()),
                          SQLITE_STATIC);

    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> running(statement, sqlite3_reset);
    std::vector<Row> rows;
    int state;
    while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        size_t bytes = 0;
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            row.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(statement, i)));
            bytes += row.back().size();
        }
        Spend(bytes);
    }
    if (state != SQLITE_DONE)
        Fail();
    return rows;
}

void Database::Spend(size_t inBytes)
{
    if ((_bytesLeft -= BYTES_LIKE_A_ROW + int64_t(inBytes)) < 0)
        throw std::runtime_error("That is too much at once");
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
    _database._bytesLeft = MOST_BYTES;
}

Database::Transaction::~Transaction()
{
    _database._bytesLeft = INT64_MAX;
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
