/*
 * Puts together what calls begin with from a base address and the entry point, and supplies the
 * server names by which that base is looked up.
 */
#include "server/settings/CoreServerSettings.h"

#include <stdexcept>

namespace Velmora::Server {

EnumNames NamesOf(eSelectedServer)
{
    // These texts double as the keys of serverList, so both must be spelled alike.
    static constexpr EnumName names[]{
        {"local", 0}, {"development", 1}, {"production", 2}, {"localhost", 3}, {"localhost2", 4}};
    return names;
}

void CoreServerSettings::Describe(Fields& fields)
{
    fields("serverList", serverList)("_selectedServer", _selectedServer);
    fields("_productionServer", _productionServer)("_S3BucketURL", _S3BucketURL)("_entryPoint", _entryPoint);
    fields("_encryptedBundle", _encryptedBundle)("_encryptedCalls", _encryptedCalls);
    fields("_avoidSocialLinking", _avoidSocialLinking);
}

std::string CoreServerSettings::ServerURL() const
{
    std::string base = _address;
    // An address set for this run wins, and the list is then not searched.
    if (base.empty()) {
        const std::string selected = EnumText(_isDebugBuild ? _selectedServer : _productionServer);
        const auto found = serverList.find(selected);
        if (found == serverList.end()) {
            throw std::logic_error("the server settings have no address for the server " + selected);
        }
        base = found->second;
    }
    // Nothing is put between base and entry point: "index" adds "index.php/".
    return base + _entryPoint + ".php/";
}

} // namespace Velmora::Server
