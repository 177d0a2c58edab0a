#include "backend/Ids.h"

#include <algorithm>

#include "engine/base/Crypto.h"

namespace Velmora::Backend {
namespace {

constexpr std::string_view userPrefix = "index";
constexpr std::size_t digits = 32;

} // namespace

std::string NewSecretId()
{
    return ToHex(UnguessableBytes(digits / 2));
}

std::string NewUserId()
{
    return std::string(userPrefix) + NewSecretId();
}

bool IsUserId(std::string_view id)
{
    return id.starts_with(userPrefix) && id.size() == userPrefix.size() + digits &&
           id.find_first_not_of("0123456789abcdef", userPrefix.size()) == id.npos;
}

bool IsPlainName(std::string_view name)
{
    constexpr std::string_view allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    return !name.empty() && name.size() <= 64 && name.find_first_not_of(allowed) == name.npos;
}

} // namespace Velmora::Backend
