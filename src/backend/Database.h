#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Velmora::Backend {

class AccountsCopy;

/// Time won't mend it: the file itself is at fault.
struct Unreadable : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The server's memory. Statements are prepared, and values reach them only as such.
///
///     database.Run("DELETE FROM links WHERE user = ?", {userId});
class Database {
public:
    /// Without a file it lives as long as this object. A damaged file is set aside for a new one;
    /// one that can't be used just now throws.
    explicit Database(const std::filesystem::path& file);
    ~Database();

    using Value = std::variant<std::int64_t, double, std::string_view>;
    using Values = std::initializer_list<Value>;
    /// The columns of a row as text.
    using Row = std::vector<std::string>;

    void Run(const char* statement, Values values = {}) { Ask(statement, values); }
    std::vector<Row> Ask(const char* question, Values values = {});
    bool IsInTransaction() const;
    /// Waits until all that was committed is on the disk, where it outlives a loss of power, and what players
    /// own in a second file as well, which goes on where this one is damaged.
    void Flush();

private:
    struct Closer {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    void Open(const std::filesystem::path& file);
    void PrepareTables();
    void CheckTables();
    void Replace(const std::filesystem::path& file, const std::exception& reason);
    void TakeOver(const std::filesystem::path& damaged);
    /// All of the database, as a file would have it.
    std::string Bytes() const;
    sqlite3_stmt* Prepare(const char* statement);
    [[noreturn]] void Fail(const char* deed) const;

    /// None for a database without a file.
    std::unique_ptr<AccountsCopy> _accounts;
    std::unique_ptr<sqlite3, Closer> _database;
    /// Kept by their text: the same few are asked over and over.
    std::map<std::string_view, std::unique_ptr<sqlite3_stmt, Closer>> _statements;
};

/// Changes that all happen or, unless it is committed, none.
class Transaction {
public:
    explicit Transaction(Database& database) : _database(database) { _database.Run("BEGIN IMMEDIATE"); }
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void Commit() { _database.Run("COMMIT"); }

private:
    Database& _database;
};

/// Another database within reach of the first one's statements.
class Attached {
public:
    Attached(Database& database, const char* name, std::string_view file);
    ~Attached();
    Attached(const Attached&) = delete;

private:
    Database& _database;
    const char* _name;
};

/// Ids are the only passwords there are, and the device may have other users. A file that SQLite makes itself
/// can be read by all of them.
void MakePrivate(const std::filesystem::path& file);

} // namespace Velmora::Backend
