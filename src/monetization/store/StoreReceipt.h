#pragma once

#include <cstdint>
#include <string>

#include "engine/files/Fields.h"
#include "engine/files/Secrets.h"

namespace Velmora::Store {

/// What the store says of a payment, and signs.
struct Receipt {
    void Describe(Fields& fields)
    {
        fields("number", number)("sku", sku)("time", time)("price", price)("currency", currency);
    }
    std::string number;
    std::string sku;
    /// In seconds since 1970.
    std::int64_t time = 0;
    double price = 0;
    std::string currency;
};

/// What receipts are signed with. Only the store and the game's server may know it: whoever does can write
/// receipts.
inline std::string KeyOfStore(Secrets& secrets)
{
    return secrets.Get("store_signature", 32);
}

} // namespace Velmora::Store
