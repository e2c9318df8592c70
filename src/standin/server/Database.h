#pragma once
#include "base/Common.h"

struct sqlite3;
struct sqlite3_stmt;

/// An SQLite file. What a confirmed transaction holds survives a kill at any moment. One thread at a time.
class Database {
public:
    /// Makes the file, and its folder, when there is none. Throws std::runtime_error, as all that fails here.
    explicit Database(const std::string& inFile);
    ~Database();

    using Row = std::vector<std::string>;
    /// Runs one statement. Values never stand in its text, which has a "?" for each:
    ///
    ///     Run("SELECT value FROM records WHERE player = ? AND kind = ?", {id, "item_set"})
    std::vector<Row> Run(const char* inStatement, std::initializer_list<std::string_view> inValues = {});
    /// Rows that were changed since the file was opened.
    int64_t Changes() const;

    /// Takes everything back that was done in its life, unless it is confirmed. One that never comes to an
    /// end fails: all players wait for it.
    class Transaction {
    public:
        explicit Transaction(Database& inDatabase);
        ~Transaction();
        void Confirm();

    private:
        Database& _database;
        bool _isOpen = true;
    };

private:
    [[noreturn]] void Fail() const;
    /// For a statement, or a row with so much text.
    void Spend(size_t inBytes);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _file;
    /// By the address of their text: the same place in the code runs the same statement.
    std::unordered_map<const char*, sqlite3_stmt*> _statements;
    /// Which the open transaction may still read.
    int64_t _bytesLeft = INT64_MAX;
};
