#pragma once

#include <string>
#include <string_view>

namespace Velmora::Backend {

/// 32 hexadecimal digits that nobody can guess.
std::string NewSecretId();
/// Whoever knows it can play as this player: it is the only password that the protocol has.
std::string NewUserId();
/// Letters, digits, "-" and "_", at most 64.
bool IsPlainName(std::string_view name);

} // namespace Velmora::Backend
