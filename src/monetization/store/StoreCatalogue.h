#pragma once

#include <string>

#include "engine/files/OrderedMap.h"

namespace Velmora::Store {

/// A product as `store.json` describes it.
struct ProductOnSale {
    void Describe(Fields& fields)
    {
        fields("title", title)("description", description)("price", price)("value", value);
        fields("currency", currency);
    }
    /// Keys of texts in the sheet "STORE".
    std::string title;
    std::string description;
    /// As it is shown, and as a number.
    std::string price;
    float value = 0;
    std::string currency;
};

/// By sku.
using StoreCatalogue = OrderedMap<ProductOnSale>;

inline constexpr const char* storeCatalogueFile = "store.json";

} // namespace Velmora::Store
