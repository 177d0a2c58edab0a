#pragma once

#include <string>

namespace Velmora::Conversors {

/// One point of a price list: so much of one resource costs so much of the other.
struct ConversionInterval {
    float SinkValue = 0;
    float EarnValue = 0;
};

/// Prices one resource in another. The one that is bought may also be the fragments of cards: then its id is
/// their rarity. Between two points of its list a price is interpolated, beyond them it stays the same. What
/// has no list costs nothing.
struct IConversorsService {
    virtual ~IConversorsService() = default;
    virtual bool CanBeConverted(const std::string& sinkResourceId,
                                const std::string& earnResourceId) const = 0;
    virtual ConversionInterval GetLowestIntervals(const std::string& sinkResourceId,
                                                  const std::string& earnResourceId) const = 0;
    virtual ConversionInterval GetHighestIntervals(const std::string& sinkResourceId,
                                                   const std::string& earnResourceId) const = 0;
    /// How much the player gets for it.
    virtual float GetAmountConverted(const std::string& sinkResourceId, const std::string& earnResourceId,
                                     int amountToPay) const = 0;
    /// What the player pays for it, rounded up.
    virtual int GetAmountNeededToConvert(const std::string& sinkResourceId, const std::string& earnResourceId,
                                         float amountToConvert) const = 0;
};

} // namespace Velmora::Conversors
