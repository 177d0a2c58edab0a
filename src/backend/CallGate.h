#pragma once

#include <string>
#include <string_view>

#include "backend/Commands.h"
#include "server/settings/ServerKeys.h"

namespace Velmora::Backend {

/// Every call passes here: form, cipher, signature, session, repetition and parameters are checked before the
/// command works, and what it did is kept whole or not at all.
class CallGate {
public:
    CallGate(Database& database, const ServerContent& content, const Server::ServerKeys& keys,
             bool hasPlayer = false, std::string storeKey = "")
        : _database(database),
          _content(content),
          _keys(keys),
          _hasPlayer(hasPlayer),
          _storeKey(std::move(storeKey))
    {}

    /// The body of the answer to a call whose form came as this body.
    std::string Answer(std::string_view command, std::string_view form, std::int32_t now);

private:
    struct Request {
        std::string signature;
        JsonObject parameters;
        bool isEnciphered = false;
    };

    Request Read(std::string_view form) const;
    std::string Work(const Command& command, Request request, std::int32_t now);
    bool IsNewEnough(const JsonObject& parameters) const;
    void EnterSession(Backend::Work& work) const;
    std::string Perform(const Command& command, Backend::Work& work);
    void KeepAnswer(const Command& command, const Backend::Work& work, const std::string& answer);

    Database& _database;
    const ServerContent& _content;
    const Server::ServerKeys& _keys;
    const bool _hasPlayer;
    const std::string _storeKey;
};

} // namespace Velmora::Backend
