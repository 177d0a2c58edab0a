#include "backend/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <algorithm>
#include <fstream>
#include <span>
#include <stdexcept>

#include "backend/AccountsCopy.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "server/profile/PublicId.h"

namespace Velmora::Backend {
namespace {

constexpr int tablesVersion = 6;

constexpr const char* createSaves =
    "CREATE TABLE saves (user TEXT NOT NULL, name TEXT NOT NULL, session TEXT NOT NULL, ts REAL NOT NULL,"
    " body TEXT NOT NULL, PRIMARY KEY (user, name))";

/// What was given and taken under which number. It is never pruned: an old save may ask again.
constexpr const char* createChanges =
    "CREATE TABLE changes (user TEXT NOT NULL, number TEXT NOT NULL, time INTEGER NOT NULL,"
    " currency TEXT NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (user, number)) WITHOUT ROWID";

/// What the store has signed and the server has counted. Never pruned either: a receipt is good once, for
/// ever.
constexpr const char* createReceipts =
    "CREATE TABLE receipts (number TEXT PRIMARY KEY, user TEXT NOT NULL, time INTEGER NOT NULL,"
    " content TEXT NOT NULL) WITHOUT ROWID";

/// As the third version had them; the steps below lead on.
constexpr const char* tables[]{
    // The signature of the registration stays until the first call of the new player.
    "CREATE TABLE players (id TEXT PRIMARY KEY, account TEXT NOT NULL, registration TEXT UNIQUE) WITHOUT "
    "ROWID",
    "CREATE TABLE sessions (id TEXT PRIMARY KEY, user TEXT NOT NULL, device TEXT NOT NULL,"
    " isReplaced INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID",
    "CREATE INDEX sessionsOfUsers ON sessions (user)",
    "CREATE TABLE answers (number INTEGER PRIMARY KEY, session TEXT NOT NULL, command TEXT NOT NULL,"
    " signature TEXT NOT NULL, answer TEXT NOT NULL)",
    "CREATE INDEX answersOfSessions ON answers (session, number)",
    "CREATE TABLE links (identity TEXT PRIMARY KEY, user TEXT NOT NULL) WITHOUT ROWID",
    "CREATE TABLE nicks (nick TEXT PRIMARY KEY) WITHOUT ROWID",
    createSaves,
    createChanges,
    "CREATE TABLE reports (number INTEGER PRIMARY KEY, user TEXT NOT NULL, time INTEGER NOT NULL,"
    " kind TEXT NOT NULL, content TEXT NOT NULL)",
};

/// The first version kept one copy a player.
constexpr const char* fromVersion1[]{
    "ALTER TABLE saves RENAME TO namelessSaves",
    createSaves,
    "INSERT INTO saves SELECT user, 'Save', session, ts, body FROM namelessSaves",
    "DROP TABLE namelessSaves",
};
constexpr const char* fromVersion2[]{createChanges};
constexpr const char* fromVersion3[]{createReceipts};

/// Players meet. What others read knows them by their public ids alone.
constexpr const char* fromVersion4[]{
    "CREATE TABLE profiles (player TEXT PRIMARY KEY, nick TEXT UNIQUE, avatar TEXT NOT NULL DEFAULT '',"
    " building INTEGER NOT NULL DEFAULT 1, country TEXT NOT NULL DEFAULT '',"
    " lastLogin INTEGER NOT NULL DEFAULT 0, floors INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID",
    "INSERT OR IGNORE INTO profiles (player, nick, avatar, lastLogin)"
    " SELECT publicId(id), nullif(json_extract(account, '$.player.nick'), ''),"
    " ifnull(json_extract(account, '$.player.data'), ''), ifnull(json_extract(account, '$.lastLogin'), 0)"
    " FROM players WHERE json_valid(account)",
    "DROP TABLE nicks",
    "CREATE INDEX profilesByLogin ON profiles (lastLogin)",
    "CREATE INDEX profilesByFloors ON profiles (floors)",
    "CREATE TABLE friends (player TEXT NOT NULL, friend TEXT NOT NULL, PRIMARY KEY (player, friend))"
    " WITHOUT ROWID",
    // Apart from the friends: who ends a friendship and begins it anew has given his gift all the same.
    "CREATE TABLE gifts (player TEXT NOT NULL, friend TEXT NOT NULL, day INTEGER NOT NULL,"
    " PRIMARY KEY (player, friend)) WITHOUT ROWID",
    "CREATE TABLE messages (number INTEGER PRIMARY KEY, player TEXT NOT NULL, id TEXT NOT NULL,"
    " type TEXT NOT NULL, sender TEXT NOT NULL, expiration INTEGER NOT NULL, content TEXT NOT NULL,"
    " UNIQUE (player, id))",
    "CREATE INDEX messagesOfSenders ON messages (sender)",
    "CREATE TABLE clans (id TEXT PRIMARY KEY, name TEXT NOT NULL, foldedName TEXT NOT NULL UNIQUE,"
    " description TEXT NOT NULL, visuals TEXT NOT NULL, leader TEXT NOT NULL, country TEXT NOT NULL)"
    " WITHOUT ROWID",
    // The row stays when he leaves, for its dates. Who came first leads on.
    "CREATE TABLE memberships (player TEXT PRIMARY KEY, clan TEXT, joined INTEGER NOT NULL DEFAULT 0,"
    " leaveDate INTEGER NOT NULL DEFAULT 0, expelDate INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID",
    "CREATE INDEX membersOfClans ON memberships (clan, joined)",
    "CREATE VIEW seenClans AS SELECT id, name, description, visuals, leader, country,"
    " (SELECT count(*) FROM memberships WHERE clan = clans.id) AS members,"
    " (SELECT ifnull(sum(floors), 0) FROM memberships JOIN profiles USING (player) WHERE clan = clans.id)"
    " AS score, foldedName FROM clans",
};

/// Marks of the events that the last call of a player brought: it may bring them again.
constexpr const char* fromVersion5[]{
    "CREATE TABLE lastEvents (user TEXT PRIMARY KEY, marks TEXT NOT NULL) WITHOUT ROWID"};

void PublicIdOf(sqlite3_context* context, int, sqlite3_value** values)
{
    const auto* user = reinterpret_cast<const char*>(sqlite3_value_text(values[0]));
    const std::string id = Server::PublicId(user ? user : "");
    sqlite3_result_text(context, id.c_str(), static_cast<int>(id.size()), SQLITE_TRANSIENT);
}

/// What takes the place of a damaged file.
std::filesystem::path WholeOf(const std::filesystem::path& file)
{
    return file.string() + ".whole";
}

void PutWholeInPlace(const std::filesystem::path& file)
{
    // The file goes first: without it, the next start goes on here. The new one would take over what its
    // companions hold.
    for (const char* part : {"", "-wal", "-shm"}) {
        if (std::filesystem::exists(file.string() + part)) {
            Log::Error("The server's damaged database is kept as {}",
                       SetAside(file.string() + part).string());
        }
    }
    std::filesystem::rename(WholeOf(file), file);
}

} // namespace

void MakePrivate(const std::filesystem::path& file)
{
    if (std::filesystem::exists(file) && !std::filesystem::is_regular_file(file)) {
        throw Unreadable("it is no file");
    }
    std::ofstream(file, std::ios::app).close();
    using std::filesystem::perms;
    std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
}

Attached::Attached(Database& database, const char* name, std::string_view file)
    : _database(database), _name(name)
{
    _database.Run(fmt::format("ATTACH ? AS {}", name).c_str(), {file});
}

Attached::~Attached()
{
    try {
        _database.Run(fmt::format("DETACH {}", _name).c_str());
    } catch (const std::exception& exception) {
        Log::Exception("Closing a second database", exception);
    }
}

void Database::Closer::operator()(sqlite3* database) const
{
    sqlite3_close(database);
}

void Database::Closer::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

Database::Database(const std::filesystem::path& file)
{
    if (file.empty()) {
        Open(":memory:");
        return;
    }
    MakeFolder(file.parent_path());
    std::filesystem::permissions(file.parent_path(), std::filesystem::perms::owner_all);
    _accounts = std::make_unique<AccountsCopy>(file.parent_path() / "accounts.db");
    // Another server that starts might put the new file aside together with the damaged one.
    const FolderLock lock(file.parent_path(), FolderLock::WhenTaken::Wait);
    try {
        // The server may have ended before it was there.
        if (!std::filesystem::exists(file) && std::filesystem::exists(WholeOf(file))) {
            PutWholeInPlace(file);
        }
        try {
            Open(file);
            CheckTables();
            // It would take the place of this one, should that ever be missing, and bring spent gems back.
            std::filesystem::remove_all(WholeOf(file));
            const bool hasPlayers = !Ask("SELECT 1 FROM players LIMIT 1").empty();
            _accounts->TakeBack(*this, !hasPlayers);
        } catch (const Unreadable& reason) {
            Replace(file, reason);
        }
    } catch (const std::exception& reason) {
        throw std::runtime_error(
            fmt::format("The server's database {} can't be used now: {}", file.string(), reason.what()));
    }
}

Database::~Database() = default;

void Database::Open(const std::filesystem::path& file)
{
    if (file != ":memory:") {
        MakePrivate(file);
    }
    sqlite3* database = nullptr;
    const int result = sqlite3_open(file.c_str(), &database);
    _statements.clear(); // they belong to the one before
    _database.reset(database);
    if (result != SQLITE_OK) {
        Fail("opening");
    }
    sqlite3_busy_timeout(database, 2000);
    sqlite3_create_function(database, "publicId", 1, SQLITE_UTF8, nullptr, &PublicIdOf, nullptr, nullptr);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    PrepareTables();
}

void Database::PrepareTables()
{
    Transaction transaction(*this); // another server may have the same in mind
    int version = std::stoi(Ask("PRAGMA user_version").at(0).at(0));
    if (version > tablesVersion) {
        // Whoever starts the newer game again wants to find everything there.
        throw std::runtime_error("it belongs to a newer version of the game");
    }
    if (version < 0) {
        throw Unreadable("its version is damaged");
    }
    const std::span<const char* const> steps[]{tables,       fromVersion1, fromVersion2,
                                               fromVersion3, fromVersion4, fromVersion5};
    if (version < tablesVersion) {
        while (version < tablesVersion) {
            for (const char* change : steps[version]) {
                Run(change);
            }
            version = version == 0 ? 3 : version + 1;
        }
        Run("PRAGMA user_version = 6");
    }
    transaction.Commit();
}

/// Over a damaged page nobody could log in, or whatever is given would be lost without a word. The same holds
/// for a wrong letter in the name of a column, which SQLite finds nothing wrong with.
void Database::CheckTables()
{
    constexpr const char* allTables = "SELECT name, sql FROM sqlite_schema ORDER BY name, sql";
    // Whoever looks after it may add some: an index, or what ANALYZE finds.
    if (Ask("PRAGMA integrity_check(1)").at(0).at(0) != "ok" ||
        !std::ranges::includes(Ask(allTables), Database("").Ask(allTables))) {
        throw Unreadable("it is damaged");
    }
}

/// The new file is complete, with all that the second copy gives back, before the damaged one goes: on a full
/// disk, or killed in between, the next start begins here again.
void Database::Replace(const std::filesystem::path& file, const std::exception& reason)
{
    Log::Error("The server's database can't be read and a new one begins: {}", reason.what());
    Open(":memory:");
    TakeOver(file);
    _accounts->TakeBack(*this, true);
    WriteFile(WholeOf(file), Bytes());
    PutWholeInPlace(file);
    Open(file);
}

/// Every table that is whole goes on.
void Database::TakeOver(const std::filesystem::path& damaged)
{
    const auto attempt = [](const std::string& deed, const auto& work) {
        try {
            work();
        } catch (const std::exception& exception) {
            Log::Exception(deed, exception);
        }
    };
    const auto copy = [&](const std::string& table) {
        if (Ask(fmt::format("PRAGMA damaged.quick_check({})", table).c_str()).at(0).at(0) == "ok") {
            // Without a condition SQLite would copy the pages as they are, a wrong index among them.
            Run(fmt::format("INSERT INTO main.{0} SELECT * FROM damaged.{0} WHERE true", table).c_str());
        }
    };
    attempt("Reading a damaged database", [&] {
        Run("PRAGMA writable_schema = ON"); // otherwise one that was cut short can't be opened at all
        const Attached attached(*this, "damaged", damaged.native());
        if (Ask("PRAGMA damaged.user_version") == Ask("PRAGMA main.user_version")) {
            for (const auto& table : Ask("SELECT name FROM main.sqlite_schema WHERE type = 'table'")) {
                attempt("Taking over " + table[0], [&] { copy(table[0]); });
            }
        }
    });
    Run("PRAGMA writable_schema = OFF");
}

std::string Database::Bytes() const
{
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, void (*)(void*)> bytes(
        sqlite3_serialize(_database.get(), "main", &size, 0), &sqlite3_free);
    if (!bytes) {
        Fail("reading all of it");
    }
    return {reinterpret_cast<const char*>(bytes.get()), static_cast<std::size_t>(size)};
}

void Database::Fail(const char* deed) const
{
    const std::string text = fmt::format("{}: {}", deed, sqlite3_errmsg(_database.get()));
    const int reason = sqlite3_errcode(_database.get()) & 0xff;
    if (reason == SQLITE_NOTADB || reason == SQLITE_CORRUPT) {
        throw Unreadable(text);
    }
    throw std::runtime_error(text);
}

sqlite3_stmt* Database::Prepare(const char* statement)
{
    auto prepared = _statements.find(statement);
    if (prepared == _statements.end()) {
        sqlite3_stmt* made = nullptr;
        if (sqlite3_prepare_v2(_database.get(), statement, -1, &made, nullptr) != SQLITE_OK) {
            Fail(statement);
        }
        prepared = _statements.emplace(sqlite3_sql(made), made).first; // the text that it keeps itself
    }
    return prepared->second.get();
}

std::vector<Database::Row> Database::Ask(const char* question, Values values)
{
    sqlite3_stmt* statement = Prepare(question);
    int position = 0;
    for (const Value& value : values) {
        ++position;
        if (const auto* number = std::get_if<std::int64_t>(&value)) {
            sqlite3_bind_int64(statement, position, *number);
        } else if (const auto* fraction = std::get_if<double>(&value)) {
            sqlite3_bind_double(statement, position, *fraction);
        } else {
            const auto text = std::get<std::string_view>(value);
            sqlite3_bind_text64(statement, position, text.data() ? text.data() : "", text.size(),
                                SQLITE_TRANSIENT, SQLITE_UTF8);
        }
    }
    // Whatever happens, the next question begins anew.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> asked(statement, sqlite3_reset);
    std::vector<Row> rows;
    int result = 0;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            row.emplace_back(text ? text : "",
                             static_cast<std::size_t>(sqlite3_column_bytes(statement, column)));
        }
    }
    if (result != SQLITE_DONE) {
        Fail(question);
    }
    return rows;
}

bool Database::IsInTransaction() const
{
    return !sqlite3_get_autocommit(_database.get());
}

void Database::Flush()
{
    Run("PRAGMA wal_checkpoint");
    if (_accounts) {
        _accounts->Keep(*this);
    }
}

Transaction::~Transaction()
{
    if (_database.IsInTransaction()) { // a full disk ends it by itself
        try {
            _database.Run("ROLLBACK");
        } catch (const std::exception& exception) {
            Log::Exception("Taking back what the server has changed", exception);
        }
    }
}

} // namespace Velmora::Backend
