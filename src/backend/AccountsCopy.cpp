#include "backend/AccountsCopy.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "backend/Account.h"
#include "backend/Database.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

namespace Velmora::Backend {
namespace {

/// A table of what players own. Its rows stay for ever: where the second copy knows one that the database
/// lacks, the database has lost it.
struct OwnedTable {
    const char* name;
    /// Whose a row is, and what tells it from others.
    const char *user, *key;
    /// For ever: a copy with others is set aside. What a later version adds gets a table of its own.
    const char* columns;
};
constexpr OwnedTable ownedTables[]{
    {"players", "id", "id", "id, account"},
    {"saves", "user", "user, name", "user, name, session, ts, body"},
    {"changes", "user", "user, number", "user, number, time, currency, amount"},
    {"receipts", "user", "number", "number, user, time, content"},
};

std::optional<Account> ReadAccount(const std::string& text)
{
    try {
        Account account;
        ReadJson(text, account);
        return account;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

void CountAgain(Database& database, const std::string& user, const std::string& currency, std::int64_t amount)
{
    for (const Database::Row& player :
         database.Ask("SELECT account FROM main.players WHERE id = ?", {user})) {
        std::optional<Account> account = ReadAccount(player[0]);
        if (account && account->player.resources.contains(currency)) {
            // He may have paid with what the copy knows nothing of.
            const std::int64_t held = account->player.resources[currency].Get();
            account->AddPremium(currency, std::max(amount, -held));
            database.Run("UPDATE main.players SET account = ? WHERE id = ?", {WriteJson(*account), user});
        }
    }
}

} // namespace

void AccountsCopy::Keep(Database& database)
{
    if (_file.empty()) {
        return;
    }
    try {
        const Attached copy(database, "copy", _file.native());
        Transaction transaction(database);
        // Whatever a player gets or saves, his account changes as well.
        for (const Database::Row& player : database.Ask("SELECT id, players.account FROM main.players"
                                                        " LEFT JOIN copy.players AS kept USING (id)"
                                                        " WHERE players.account IS NOT kept.account")) {
            if (!ReadAccount(player[1])) {
                continue;
            }
            for (const OwnedTable& table : ownedTables) {
                database.Run(
                    fmt::format("INSERT OR REPLACE INTO copy.{0} SELECT {1} FROM main.{0} WHERE {2} = ?1"
                                " EXCEPT SELECT {1} FROM copy.{0} WHERE {2} = ?1",
                                table.name, table.columns, table.user)
                        .c_str(),
                    {player[0]});
            }
        }
        transaction.Commit();
    } catch (const std::exception& exception) { // it stays as it was
        Log::Exception("Keeping a second copy of the accounts", exception);
    }
}

/// A damaged copy is set aside for a new one. One that can't be used just now stays as it is, and the server
/// goes on without it. Not where players may be missing: they would begin anew, and the copy would learn
/// that.
void AccountsCopy::Open(Database& database, bool isNeeded)
{
    try {
        try {
            Prepare(database);
        } catch (const Unreadable& reason) {
            Log::Warning(
                "The second copy of the accounts can't be read and a new one begins: {}. It is kept as {}",
                reason.what(), SetAside(_file).string());
            Prepare(database);
        }
    } catch (const std::exception& exception) {
        if (isNeeded) {
            throw;
        }
        Log::Exception("The server goes on without a second copy of the accounts", exception);
        _file.clear();
    }
}

void AccountsCopy::Prepare(Database& database)
{
    MakePrivate(_file);
    const Attached copy(database, "copy", _file.native());
    if (database.Ask("PRAGMA copy.integrity_check(1)").at(0).at(0) != "ok") {
        throw Unreadable("it is damaged");
    }
    Transaction transaction(database);
    for (const OwnedTable& table : ownedTables) {
        database.Run(fmt::format("CREATE TABLE IF NOT EXISTS copy.{0} AS SELECT {1} FROM main.{0} WHERE 0",
                                 table.name, table.columns)
                         .c_str());
        if (database.Ask("SELECT group_concat(name, ', ') FROM pragma_table_info(?, 'copy')",
                         {table.name})[0][0] != table.columns) {
            throw Unreadable(fmt::format("its table {} has other columns", table.name));
        }
        database.Run(
            fmt::format("CREATE UNIQUE INDEX IF NOT EXISTS copy.{0}Key ON {0} ({1})", table.name, table.key)
                .c_str());
    }
    transaction.Commit();
}

/// What was lost comes back. Whose account it was is again as when the copy was made, with the gems that were
/// counted since then. Of what else followed counts only what the game tells again.
void AccountsCopy::TakeBack(Database& database, bool isNeeded)
{
    Open(database, isNeeded);
    if (_file.empty()) {
        return;
    }
    const Attached copy(database, "copy", _file.native());
    Transaction transaction(database);
    const auto countChanges = [&database] { return std::stoi(database.Ask("SELECT total_changes()")[0][0]); };
    const int changesBefore = countChanges();
    for (const Database::Row& player :
         database.Ask("SELECT id, account FROM main.players WHERE id IN (SELECT id FROM copy.players)")) {
        if (!ReadAccount(player[1])) {
            database.Run("DELETE FROM main.players WHERE id = ?", {player[0]});
        }
    }
    const std::string ofTheLost =
        " WHERE user IN (SELECT id FROM copy.players EXCEPT SELECT id FROM main.players)";
    const std::vector<Database::Row> countedSince = database.Ask(
        ("SELECT user, currency, sum(amount) FROM main.changes" + ofTheLost +
         " AND (user, number) NOT IN (SELECT user, number FROM copy.changes) GROUP BY user, currency")
            .c_str());
    database.Run(("DELETE FROM main.saves" + ofTheLost).c_str());
    database.Run(("DELETE FROM main.receipts" + ofTheLost).c_str());
    for (const OwnedTable& table : ownedTables) {
        database.Run(fmt::format("INSERT OR IGNORE INTO main.{0} ({1}) SELECT {1} FROM copy.{0}", table.name,
                                 table.columns)
                         .c_str());
    }
    for (const Database::Row& change : countedSince) {
        CountAgain(database, change[0], change[1], std::stoll(change[2]));
    }
    const bool hasLost = countChanges() != changesBefore;
    transaction.Commit();
    if (hasLost) {
        Log::Error("The server's database had lost what players own: the second copy of it goes on");
    }
}

} // namespace Velmora::Backend
