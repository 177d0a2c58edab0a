#pragma once

#include <string>

#include "engine/files/Asset.h"
#include "engine/files/OrderedMap.h"
#include "server/settings/ServerKeys.h"

namespace Velmora::Server {

enum class eSelectedServer { local, development, production, localhost, localhost2 };
EnumNames NamesOf(eSelectedServer);

/// The server that this run of the game speaks to, when it is known only at its start.
struct ServerAddress {
    /// Ends with "/".
    std::string base;
};

/// Which server the game talks to and how, and the session that it is logged in with.
class CoreServerSettings : public Asset {
public:
    static constexpr const char* ENCRYPTED_BUNDLE_URL_SUFFIX = "-v2";

    void Describe(Fields& fields) override;

    /// What calls begin with.
    std::string ServerURL() const;
    /// What the names of game data, saves and pictures are appended to.
    std::string S3URL() const { return _address.empty() ? _S3BucketURL : _address + "bucket/"; }
    const std::string& EntryPoint() const { return _entryPoint; }
    bool EncryptedBundle() const { return _encryptedBundle; }
    bool EncryptedCalls() const { return _encryptedCalls; }

    /// Developers may play without an account of their device.
    bool AvoidSocialLinking() const { return _isDebugBuild && _avoidSocialLinking; }

    /// Empty until the player is logged in.
    const std::string& Session() const { return _session; }
    void SetSession(std::string session) { _session = std::move(session); }
    const ServerKeys& Keys() const { return _keys; }
    void SetKeys(ServerKeys keys) { _keys = std::move(keys); }
    /// Goes before the addresses of the settings file.
    void SetAddress(const ServerAddress& address) { _address = address.base; }
    void SetDebugBuild(bool isDebugBuild) { _isDebugBuild = isDebugBuild; }

private:
    /// By the names of `eSelectedServer`; each ends with "/".
    OrderedMap<std::string> serverList;
    /// For debug builds; the others use the production server.
    eSelectedServer _selectedServer = eSelectedServer::local;
    eSelectedServer _productionServer = eSelectedServer::local;
    std::string _S3BucketURL;
    std::string _entryPoint = "index";
    bool _encryptedBundle = false;
    bool _encryptedCalls = false;
    bool _avoidSocialLinking = false;

    std::string _session;
    ServerKeys _keys;
    std::string _address;
    bool _isDebugBuild = true;
};

} // namespace Velmora::Server
