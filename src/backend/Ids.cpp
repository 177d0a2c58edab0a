/*
 * Makes the random ids of players and checks names against a fixed set of characters.
 */
#include "backend/Ids.h"

#include "engine/base/Crypto.h"
#include "server/profile/PublicId.h"

namespace Velmora::Backend {
namespace {

// Two hexadecimal digits show one byte, so NewSecretId draws 32 / 2 = 16 bytes.
constexpr std::size_t digits = 32;

} // namespace

std::string NewSecretId()
{
    return ToHex(UnguessableBytes(digits / 2));
}

std::string NewUserId()
{
    return std::string(Server::USER_ID_PREFIX) + NewSecretId();
}

bool IsPlainName(std::string_view name)
{
    constexpr std::string_view allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    return !name.empty() && name.size() <= 64 && name.find_first_not_of(allowed) == name.npos;
}

} // namespace Velmora::Backend
