/*
 * Describes the request that evolves a character: it sends a character id and a time written as
 * text, reads back a message and an id, and declares that dynamic data changes.
 */
#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server::Characters {

/// Turns a character into his next form.
class CallCharacterEvolve : public CallBase {
public:
    CallCharacterEvolve()
        : CallBase("/CharacterService/EvolveCharacter", Session::First, Changes::DynamicData)
    {}
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};
    Parameter<std::string> Id{this, "id"};

    std::string message;
    std::string id;

private:
    void DescribeReply(Fields& reply) override { reply("message", message)("id", id); }
};

} // namespace Velmora::Server::Characters
