#pragma once

#include <string>

namespace Velmora::Server {

/// The text of a request or reply as reports may show it: sessions, tokens and who the player is read "***".
/// Everything else stays as it is, whether it is JSON or not.
std::string HideSecrets(std::string text, const std::string& session);

} // namespace Velmora::Server
