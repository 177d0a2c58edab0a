#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "backend/Account.h"
#include "engine/files/JsonObject.h"
#include "server/profile/PublicId.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Backend {

class Database;
struct ServerContent;

/// Thrown by a command that the rules forbid: nothing it did stays.
struct Refusal {
    int errorCode;
    std::string reason;
    int result = Server::ErrorCodes::ResultCallError;
};

/// What a command works with. The gate has checked the parameters and knows the player.
struct Work {
    const JsonObject& parameters;
    const ServerContent& content;
    Database& database;
    std::int32_t now;
    std::string signature;
    /// Both empty for a command without a session.
    std::string session;
    std::string user;
    /// The user's own account; changes are kept when the command succeeds.
    Account account;
    /// The account as it is stored; empty for a new one.
    std::string storedAccount;
    /// Whoever registers is the one player there is.
    bool hasPlayer = false;
    /// What the store signs its receipts with; without one none is good.
    std::string storeKey = {};
    /// Somebody has paid, or may be about to leave: the answer waits until what was done is on the disk.
    bool mustLast = false;
    /// What the answer says besides that all went well.
    JsonObject reply;

    /// Of a stored text that makes no sense an account is made anew, and the text stays among the reports:
    /// the player goes on from his own save.
    void ReadAccount(const std::string& stored);
    void ReplyPlayer();
    /// What the game knows of the player: all at a login, afterwards what has changed. Lists of friends and
    /// messages are always whole, since they replace those of the game.
    enum class Part {
        GameVariables,
        Statistics,
        Progress,
        InBox,
        Friends,
        SuggestedFriends,
        Clan,
        Quests,
        Belongings
    };
    void ReplyDynamicData(std::initializer_list<Part> parts = {Part::Statistics, Part::Progress});
    /// As others know him.
    std::string PublicId() const { return Server::PublicId(user); }
    /// The id of a player or of a clan, which is named after its founder, as the answer has to say it.
    std::string AsKnownToPlayer(std::string id) const;
    /// Keeps what a player or a device told, the newest of them.
    void Report(const char* kind, const std::string& text);
};

/// Who may send a command: a player with a session, a game that is about to get one, or anybody. In a command
/// among players everyone goes by his public id. Of himself the game knows only the secret one: what it sends
/// is translated, and so is each id that it gets, by `AsKnownToPlayer`. Texts of others stay as they are:
/// they may name him.
enum class Entry { Session, AmongPlayers, Login, Open };

/// A command that the game may send: its name, what it takes and what it does. Parameters read "name type",
/// with commas between them and optional ones in brackets. The types:
///
///     (none)     text                  int, float, bool
///     long       text of any length    list, object: of texts
///     number     digits as text
///     id         text of letters, digits, "-" and "_"
struct Command {
    const char* name;
    const char* parameters;
    /// None when its feature is not here: the game gets an error that says so.
    void (*work)(Work& work) = nullptr;
    Entry entry = Entry::Session;
};

std::span<const Command> AllCommands();
/// None for commands that the server does not know. Their names begin without "/".
const Command* FindCommand(std::string_view name);

/// Throws a Refusal where a parameter is missing or of another type.
void CheckParameters(const Command& command, const JsonObject& parameters);

} // namespace Velmora::Backend
