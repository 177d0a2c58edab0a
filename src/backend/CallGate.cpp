/*
 * Takes the body of a call to the text of its answer. Read unpacks and verifies the form, Work
 * finds the session or an answer given before, and Perform runs the command in a transaction
 * together with keeping its answer. Trouble travels as a thrown Refusal: one from the command is
 * turned into an answer and kept in Perform, one from the steps before it only becomes an answer
 * in Answer. The session must be entered before the parameters are rewritten and before an answer
 * is looked up, since both need what it fills in.
 */
#include "backend/CallGate.h"

#include <fmt/format.h>

#include "backend/Database.h"
#include "backend/ServerContent.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "server/settings/CryptUtils.h"
#include "telemetry/gameevents/BiGameEventModel.h"

namespace Velmora::Backend {
namespace {

using Server::ErrorCodes;
// How many of its newest answers a session can get again. A call repeated after its answer has
// dropped out of these would be carried out anew.
constexpr int keptAnswers = 64;

int HexDigit(char digit)
{
    return digit >= '0' && digit <= '9'   ? digit - '0'
           : digit >= 'a' && digit <= 'f' ? digit - 'a' + 10
           : digit >= 'A' && digit <= 'F' ? digit - 'A' + 10
                                          : -1;
}

// Undoes the encoding of a form value: "%41" becomes 4 * 16 + 1 = 65, an "A", and a plus becomes a
// space. A plus that is meant as such, as in Base64, must therefore arrive as "%2B".
std::string Decoded(std::string_view text)
{
    std::string decoded;
    decoded.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            decoded += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        // Both digits must lie within the text, so "%4" at its end is refused. A bad first digit
        // makes the second one bad too, which leaves a single test for both.
        const int high = i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
        const int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if (low < 0) {
            throw Refusal{ErrorCodes::BadParameters, "the form is broken"};
        }
        decoded += static_cast<char>(high * 16 + low);
        i += 2;
    }
    return decoded;
}

// The equals sign is part of the match: looking for "data" must not stop at "data2=...". Of two
// fields with the same name the first counts.
std::string FormField(std::string_view form, std::string_view name)
{
    while (!form.empty()) {
        const std::string_view field = form.substr(0, form.find('&'));
        if (field.starts_with(name) && field.substr(name.size()).starts_with('=')) {
            return Decoded(field.substr(name.size() + 1));
        }
        // The last field has no "&" behind it, so stepping over one would go past the end without
        // the minimum.
        form.remove_prefix(std::min(field.size() + 1, form.size()));
    }
    throw Refusal{ErrorCodes::BadParameters, "the form lacks a field"};
}

/// Calls bring along what the player did, most of them nothing. Where an answer was lost, the next call
/// brings the same again, and more: only that is new.
void KeepEvents(Work& work)
{
    // A call without events leaves the stored marks alone, so they still hold for the next call
    // that brings some.
    const std::string text = work.parameters.Get<std::string>("analytics_events");
    if (text.empty() || text == "[]") {
        return;
    }
    std::vector<GameEvents::BiGameEventModel> events;
    try {
        ReadJson(text, events);
    } catch (const JsonError&) { // no reason to refuse what the player wants
        work.Report("unreadable events", text);
        return;
    }
    const auto earlier = work.database.Ask("SELECT marks FROM lastEvents WHERE user = ?", {work.user});
    std::string marks;
    // After a call with A and B whose answer was lost, the next one brings A, B and C: the marks
    // of A and B are found and only C is left. The new marks are noted for the repeated events
    // too, as the row is replaced and a third call may bring them once more.
    const std::size_t repeated = std::erase_if(events, [&](const GameEvents::BiGameEventModel& event) {
        // The marks have one length and end in a space, so a search can't match across the border
        // of two neighbours.
        const std::string mark = Md5Hex(WriteJson(event)).substr(0, 16) + ' ';
        marks += mark;
        return !earlier.empty() && earlier[0][0].find(mark) != std::string::npos;
    });
    work.database.Run("INSERT OR REPLACE INTO lastEvents (user, marks) VALUES (?, ?)", {work.user, marks});
    if (!events.empty()) {
        work.Report("events", repeated > 0 ? WriteJson(events) : text);
    }
}

// Decides on more than the entry: only these commands get answers repeated, events kept and
// answers stored.
bool HasSession(const Command& command)
{
    return command.entry == Entry::Session || command.entry == Entry::AmongPlayers;
}

// Goes on behind the inserted text, so a replacement that contains the old text isn't replaced
// again. The old text must not be empty: it would be found at each step and the loop would not
// end.
std::string Replaced(std::string text, const std::string& old, const std::string& with)
{
    for (std::size_t at = text.find(old); at != text.npos; at = text.find(old, at + with.size())) {
        text.replace(at, old.size(), with);
    }
    return text;
}

// The reply's members stand beside the two codes, not in an object of their own. Their values are
// JSON already and go in as they are.
std::string AnswerText(int result, int errorCode, const JsonObject& reply = {})
{
    JsonObject answer;
    answer.Set("result", result);
    answer.Set("errorCode", errorCode);
    for (const auto& [name, value] : reply.Members()) {
        answer.SetJson(name, value);
    }
    return answer.Text();
}

} // namespace

std::string CallGate::Answer(std::string_view command, std::string_view form, std::int32_t now)
{
    std::string answer;
    bool isEnciphered = false;
    const Command* known = FindCommand(command);
    const std::string_view name = known ? known->name : "an unknown command";
    try {
        const Request request = Read(form);
        isEnciphered = request.isEnciphered;
        // Refused only after Read, so an unknown command with a wrong signature gets the answer
        // for the signature. By then it is also known whether the answer has to be enciphered; a
        // refusal by Read itself goes out plain.
        if (!known) {
            throw Refusal{ErrorCodes::NotImplemented, "the server does not know it"};
        }
        answer = Work(*known, request, now);
    } catch (const Refusal& refusal) {
        Log::Info("The server refuses {} with code {}: {}", name, refusal.errorCode, refusal.reason);
        answer = AnswerText(refusal.result, refusal.errorCode);
    } catch (const std::exception& exception) {
        // An exception that is no Refusal has passed through Perform without an answer being kept,
        // so the same call sent again is tried afresh.
        Log::Exception(fmt::format("The server's work on {}", name), exception);
        answer = AnswerText(ErrorCodes::ResultCallError, ErrorCodes::UnexpectedException);
    }
    return isEnciphered ? Server::CryptUtils::Encrypt(answer, _keys.cipherKey, _keys.cipherVector) : answer;
}

CallGate::Request CallGate::Read(std::string_view form) const
{
    if (form.size() > static_cast<std::size_t>(_content.limits.requestBytes)) {
        throw Refusal{ErrorCodes::BadParameters, "the request is too large"};
    }
    Request request;
    std::string text = FormField(form, "data");
    request.signature = FormField(form, "data2");
    // Plain JSON objects begin with a brace, which Base64 doesn't use, so the first character
    // tells the two kinds apart. Empty text counts as enciphered.
    request.isEnciphered = !text.starts_with('{');
    if (request.isEnciphered) {
        const std::optional<std::string> cipher = FromBase64(text);
        const auto plain = cipher ? DecryptAes(*cipher, _keys.cipherKey, _keys.cipherVector) : std::nullopt;
        if (!plain) {
            // The same as below: a listener must not learn which of both it was.
            throw Refusal{ErrorCodes::BadSign, "the cipher is broken"};
        }
        text = *plain;
    }
    // Over the text as it came: written anew, it might differ.
    if (!AreSameSecretly(Md5Hex(text + _keys.signing), request.signature)) {
        throw Refusal{ErrorCodes::BadSign, "the signature is wrong"};
    }
    try {
        request.parameters = JsonObject::Parse(text);
    } catch (const JsonError&) {
        throw Refusal{ErrorCodes::BadParameters, "the request is no JSON object"};
    }
    return request;
}

std::string CallGate::Work(const Command& command, Request request, std::int32_t now)
{
    Backend::Work work{.parameters = request.parameters,
                       .content = _content,
                       .database = _database,
                       .now = now,
                       .signature = request.signature,
                       .session = {},
                       .user = {},
                       .account = {},
                       .storedAccount = {},
                       .hasPlayer = _hasPlayer,
                       .storeKey = _storeKey,
                       .reply = {}};
    if (HasSession(command)) {
        EnterSession(work);
        const auto earlier =
            _database.Ask("SELECT answer FROM answers WHERE session = ? AND command = ? AND signature = ?",
                          {work.session, command.name, request.signature});
        // The same signature in the same session and command means the same call sent again. It
        // gets its old answer, and the command doesn't work a second time.
        if (!earlier.empty()) {
            return earlier[0][0];
        }
    } else if (command.entry == Entry::Login && !IsNewEnough(request.parameters)) {
        throw Refusal{ErrorCodes::ClientVersionRequireUpdate, "the game is too old"};
    }
    if (command.entry == Entry::AmongPlayers) {
        // The game names its own player by the private id, while commands among players work with
        // public ones. The id is replaced wherever it occurs in the text, also inside longer
        // values such as a clan's id. The signature in work is still that of the text as it came.
        request.parameters =
            JsonObject::Parse(Replaced(request.parameters.Text(), work.user, work.PublicId()));
    }
    CheckParameters(command, request.parameters);
    return Perform(command, work);
}

bool CallGate::IsNewEnough(const JsonObject& parameters) const
{
    try {
        return parameters.Get<float>("version") >= _content.config.required_version;
    } catch (const JsonError&) {
        throw Refusal{ErrorCodes::BadParameters, "the version is no number"};
    }
}

void CallGate::EnterSession(Backend::Work& work) const
{
    // Fills in the user and the stored account, which stay empty for commands without a session.
    try {
        work.session = work.parameters.Get<std::string>("session");
    } catch (const JsonError&) {
        throw Refusal{ErrorCodes::BadParameters, "the session is no text"};
    }
    const auto rows = _database.Ask(
        "SELECT user, isReplaced, account FROM sessions JOIN players"
        " ON players.id = sessions.user WHERE sessions.id = ?",
        {work.session});
    if (rows.empty()) {
        throw Refusal{ErrorCodes::ResultSessionNotFound, "there is no such session"};
    }
    if (rows[0][1] != "0") {
        throw Refusal{ErrorCodes::ResultSessionAnotherDevice, "the player plays on another device"};
    }
    work.user = rows[0][0];
    work.storedAccount = rows[0][2];
}

std::string CallGate::Perform(const Command& command, Backend::Work& work)
{
    std::string answer;
    try {
        // Declared inside the try block, so it has ended before the handler runs, and the refusal
        // can be kept in a transaction of its own.
        Transaction transaction(_database);
        if (!command.work) {
            throw Refusal{ErrorCodes::NotImplemented, "it has no feature here"};
        }
        if (!work.storedAccount.empty()) {
            work.ReadAccount(work.storedAccount);
        }
        command.work(work);
        if (HasSession(command)) {
            KeepEvents(work);
        }
        // Compared as text, so a command that changed nothing in the account costs no write.
        // Without a user the text is empty.
        const std::string account = work.user.empty() ? "" : WriteJson(work.account);
        if (account != work.storedAccount) {
            _database.Run("UPDATE players SET account = ? WHERE id = ?", {account, work.user});
        }
        answer = AnswerText(ErrorCodes::ResultOK, ErrorCodes::None, work.reply);
        // In the same transaction as the command's work: if only one of them lasted, a repeated
        // call would work twice or get an answer for work that is lost.
        KeepAnswer(command, work, answer);
        transaction.Commit();
        // Comes after the commit, which it is to make last, and before the answer goes out.
        if (work.mustLast) {
            _database.Flush();
        }
        return answer;
    } catch (const Refusal& refusal) {
        // Nothing of it stays but the answer: sent again, the call is refused again.
        answer = AnswerText(refusal.result, refusal.errorCode);
        Log::Info("The server refuses {} with code {}: {}", command.name, refusal.errorCode, refusal.reason);
    }
    Transaction transaction(_database);
    KeepAnswer(command, work, answer);
    transaction.Commit();
    return answer;
}

void CallGate::KeepAnswer(const Command& command, const Backend::Work& work, const std::string& answer)
{
    if (!HasSession(command)) {
        return;
    }
    // Done for refused commands as well. The second condition spares the write once the
    // registration is cleared.
    _database.Run("UPDATE players SET registration = NULL WHERE id = ? AND registration IS NOT NULL",
                  {work.user});
    _database.Run("INSERT INTO answers (session, command, signature, answer) VALUES (?, ?, ?, ?)",
                  {work.session, command.name, work.signature, answer});
    // Counted from the newest, offset 64 is the 65th answer: with numbers 1 to 65 it finds 1,
    // deletes it and keeps 2 to 65. With 64 or fewer the inner query gives NULL, the comparison
    // isn't true and nothing goes.
    _database.Run(
        "DELETE FROM answers WHERE session = ?1 AND number <="
        " (SELECT number FROM answers WHERE session = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)",
        {work.session, std::int64_t(keptAnswers)});
}

} // namespace Velmora::Backend
