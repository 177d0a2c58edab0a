/*
 * Talks to the server's `CallGate` directly, without a network, over content made up here. `Enter`
 * must come first in a test that uses `With`, since it stores the session that `With` puts into
 * later requests. From there a request goes through `Send`, which signs and encodes it and parses
 * the reply. The helpers that look up gems or statistics also send calls of their own, so they
 * count as requests.
 */
#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "backend/CallGate.h"
#include "backend/Database.h"
#include "backend/ServerContent.h"
#include "engine/base/Crypto.h"

namespace Velmora::Backend {

inline std::string UrlEncoded(const std::string& text)
{
    std::string encoded;
    for (const char byte : text) {
        // `isalnum` is undefined for negative values, which bytes above 127 are where `char` is
        // signed; hence the cast.
        if (std::isalnum(static_cast<unsigned char>(byte))) {
            encoded += byte;
        } else {
            constexpr const char* digits = "0123456789ABCDEF";
            // The mask drops the sign bits that the shift brings in: byte C3 as a signed value is
            // -61, shifted -4, masked 12, and so gives "C".
            encoded += {'%', digits[byte >> 4 & 15], digits[byte & 15]};
        }
    }
    return encoded;
}

/// The server's gate with a memory of its own, and what clients say to it.
class GateTest : public ::testing::Test {
protected:
    GateTest()
    {
        // Just enough content for the tests: a new player is to start with 50 gems, and "BOX"
        // trades in 30.
        ReadJson(R"({ "money": {}, "gems": { "premium": true, "initial": 50 } })", content.resources);
        ReadJson(R"({ "BOX": { "resource": "gems", "amount": 30 } })", content.inGames);
        content.gameData = R"({"gameData":{}})";
        content.limits.storedReports = 10;
    }

    std::string Form(const std::string& json) const
    {
        // The signature is taken over the plain JSON with the key behind it, before the encoding.
        return "data=" + UrlEncoded(json) + "&data2=" + Md5Hex(json + keys.signing);
    }
    JsonObject Send(const char* command, const std::string& json)
    {
        return JsonObject::Parse(gate.Answer(command, Form(json), now));
    }
    int Code(const char* command, const std::string& json)
    {
        return Send(command, json).Get<int>("errorCode");
    }
    /// Registers or logs in, and remembers session and id.
    JsonObject Enter(const std::string& device, const std::string& id = "")
    {
        // The shared end of both requests. It closes the object that the beginnings below open,
        // and `ts` rises with each request.
        const std::string rest =
            fmt::format(R"("lang":"EN","IDFA":"","IDFV":"{}","version":0.1,"ts":{}}})", device, ++calls);
        // Without an id a new player is registered. This beginning isn't formatted, so its brace
        // is single, while the one for the login is doubled.
        const JsonObject reply = id.empty()
                                     ? Send("User/Register", R"({"device":"d","appsflyer_id":"",)" + rest)
                                     : Send("User/Login", fmt::format(R"({{"id_user":"{}",{})", id, rest));
        session = reply.Get<std::string>("session");
        user = JsonObject::Parse(reply.Members().at("player")).Get<std::string>("id_user");
        return reply;
    }
    std::string With(const std::string& parameters)
    {
        // The comma depends on the parameters: with none, the result is just session and `ts`,
        // which is still valid JSON.
        return fmt::format(R"({{"session":"{}","ts":{}{}{}}})", session, ++calls,
                           parameters.empty() ? "" : ",", parameters);
    }
    /// The number of a payment is good once, so each has one of its own.
    static std::string Receipt(const std::string& number, const std::string& sku)
    {
        return fmt::format(R"({{"number":"{}","sku":"{}","time":1,"price":4.99,"currency":"USD"}})", number,
                           sku);
    }
    JsonObject SendReceipt(const std::string& receipt, const std::string& key = "store's key")
    {
        // The receipt is signed as the text it is and then sent as a JSON string. The default key
        // is the one the gate was given, so another key makes a signature that doesn't match.
        return Send("Buy/InApp", With(fmt::format(R"("receipt":{},"signature":"{}","purchaseContext":"Shop")",
                                                  WriteJson(receipt), HmacSha256Hex(receipt, key))));
    }
    /// What the server has counted, as numbers of the player's statistics.
    std::string Counted(const std::vector<std::string>& statistics)
    {
        // Progress is set here for the sake of the reply, which carries the statistics.
        const JsonObject reply = Send("Progress/Set", With(R"("chapter":"A","current_level":1)"));
        const JsonObject data = JsonObject::Parse(reply.Members().at("dynamicData"));
        const JsonObject all = JsonObject::Parse(data.Members().at("statistics"));
        std::string text;
        for (const std::string& id : statistics) {
            const JsonObject one = all.Has(id) ? JsonObject::Parse(all.Members().at(id)) : JsonObject();
            // A statistic may be kept as a whole number or as a fraction, so both fields are added
            // up.
            text += fmt::format("{}={} ", id, one.Get<int>("int_value") + one.Get<float>("float_value"));
        }
        return text;
    }
    int Gems()
    {
        // Uses an amount of 0 because just the player in the reply is wanted.
        const JsonObject reply = Send("User/UsePremiumName", With(R"("currency":"gems","amount":"0")"));
        const JsonObject player = JsonObject::Parse(reply.Members().at("player"));
        return JsonObject::Parse(player.Members().at("resources")).Get<int>("gems");
    }

    Server::ServerKeys keys{.signing = "correct-horse",
                            .cipherKey = "0123456789abcdef0123456789abcdef",
                            .cipherVector = "0123456789abcdef",
                            .geoIp = "geo"};
    ServerContent content;
    Database database{""};
    // Must stay below the database, content and keys that it is built from, as members are made in
    // the order of their declaration.
    CallGate gate{database, content, keys, false, "store's key"};
    // The gate is given this as the present time, so it stands still until a test changes it.
    std::int32_t now = 1'700'000'000;
    int calls = 0;
    std::string session;
    std::string user;
};

} // namespace Velmora::Backend
