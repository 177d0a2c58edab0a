#include "server/calls/HideSecrets.h"

#include <string_view>

#include "server/profile/PublicId.h"

namespace Velmora::Server {
namespace {

// The player's id is all that a login needs.
constexpr std::string_view secretNames[]{"session",   "token",   "email",  "realName",
                                         "real_name", "id_user", "idUser", "user_id"};
constexpr std::string_view hidden = "***";

/// The quote after the position together with the backslashes before it: JSON inside JSON has some.
std::string_view QuoteAt(std::string_view text, std::size_t position)
{
    const std::size_t end = text.find_first_not_of('\\', position);
    return end != text.npos && text[end] == '"' ? text.substr(position, end - position + 1) : "";
}

/// Where a text begins after a key that ends at the position.
std::size_t BeginOfValue(std::string_view text, std::size_t position, std::string_view quote)
{
    position = text.find_first_not_of(" \t\r\n", position);
    if (position == text.npos || text[position] != ':') {
        return text.npos;
    }
    position = text.find_first_not_of(" \t\r\n", position + 1);
    const bool isText = position != text.npos && text.substr(position).starts_with(quote);
    return isText ? position + quote.size() : text.npos;
}

std::size_t EndOfValue(std::string_view text, std::size_t begin, std::string_view quote)
{
    std::size_t end = text.find(quote, begin);
    while (end != text.npos && end > begin && text[end - 1] == '\\') {
        end = text.find(quote, end + 1);
    }
    return end == text.npos ? text.size() : end;
}

void HideMember(std::string& text, std::string_view name)
{
    for (std::size_t found = text.find(name); found != text.npos; found = text.find(name, found + 1)) {
        const std::string quote(QuoteAt(text, found + name.size()));
        if (quote.empty() || found == 0 || text[found - 1] != '"') {
            continue;
        }
        const std::size_t begin = BeginOfValue(text, found + name.size() + quote.size(), quote);
        if (begin != text.npos) {
            text.replace(begin, EndOfValue(text, begin, quote) - begin, hidden);
        }
    }
}

/// Clans are named after their founders.
void HideUserIds(std::string& text)
{
    for (std::size_t found = text.find(USER_ID_PREFIX); found != text.npos;
         found = text.find(USER_ID_PREFIX, found + 1)) {
        if (IsUserId(std::string_view(text).substr(found, USER_ID_SIZE))) {
            text.replace(found, USER_ID_SIZE, hidden);
        }
    }
}

} // namespace

std::string HideSecrets(std::string text, const std::string& session)
{
    for (const std::string_view name : secretNames) {
        HideMember(text, name);
    }
    HideUserIds(text);
    // Records of what players do hold it in a list, without a name.
    for (std::size_t found = session.empty() ? text.npos : text.find(session); found != text.npos;
         found = text.find(session, found + hidden.size())) {
        text.replace(found, session.size(), hidden);
    }
    return text;
}

} // namespace Velmora::Server
