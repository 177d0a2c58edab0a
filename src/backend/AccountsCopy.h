#pragma once

#include <filesystem>
#include <utility>

namespace Velmora::Backend {

class Database;

/// The second copy of what players own, in a file of its own. What the database has lost comes back from
/// here.
class AccountsCopy {
public:
    explicit AccountsCopy(std::filesystem::path file) : _file(std::move(file)) {}
    /// Gives the database what it lacks. Where players may be missing the copy is needed: then this throws
    /// while it can't be used.
    void TakeBack(Database& database, bool isNeeded);
    /// Brings the copy up to date.
    void Keep(Database& database);

private:
    void Open(Database& database, bool isNeeded);
    void Prepare(Database& database);

    /// Empty once it has turned out that it can't be used.
    std::filesystem::path _file;
};

} // namespace Velmora::Backend
