/*
 * Joins a text with the signing key, digests the whole, and checks a signature by making it anew.
 */
#include "server/settings/CallSecuritySigner.h"

#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {

// Must run before Sign or Check, which read the key through this pointer; Md5 does without it.
void CallSecuritySigner::Inject(Container& container)
{
    container.Fill(serverSettings);
}

std::string CallSecuritySigner::Sign(const std::string& sourceString) const
{
    return Md5(sourceString + serverSettings->Keys().signing);
}

bool CallSecuritySigner::Check(const std::string& sourceString, const std::string& sign) const
{
    return Sign(sourceString) == sign;
}

std::string CallSecuritySigner::Md5(const std::string& sourceString) const
{
    return Md5Hex(sourceString);
}

} // namespace Velmora::Server
