/*
 * Declares the price service that answers conversion queries straight from the game's static
 * tables. It keeps no prices of its own, just a pointer to the tables, which Inject must set
 * before any query.
 */
#pragma once

#include "economy/conversors/ConversorsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
struct ConversorStaticModel;
} // namespace Velmora::GameData

namespace Velmora::Conversors {

/// Reads prices off the lists of the game's tables.
class ConversorsService : public IConversorsService {
public:
    void Inject(Container& container);

    /// A price list by its id, or by what it converts. A missing one is logged.
    const GameData::ConversorStaticModel* GetStaticModel(const std::string& id) const;
    // The arguments go sink first, then earn; swapping them asks for the opposite conversion.
    const GameData::ConversorStaticModel* GetStaticModel(const std::string& sinkResourceId,
                                                         const std::string& earnResourceId) const;

    bool CanBeConverted(const std::string& sinkResourceId, const std::string& earnResourceId) const override;
    ConversionInterval GetLowestIntervals(const std::string& sinkResourceId,
                                          const std::string& earnResourceId) const override;
    ConversionInterval GetHighestIntervals(const std::string& sinkResourceId,
                                           const std::string& earnResourceId) const override;
    // The inverse direction of GetAmountNeededToConvert, without its rounding, so the result may
    // be a fraction.
    float GetAmountConverted(const std::string& sinkResourceId, const std::string& earnResourceId,
                             int amountToPay) const override;
    int GetAmountNeededToConvert(const std::string& sinkResourceId, const std::string& earnResourceId,
                                 float amountToConvert) const override;

private:
    // The lookup behind the pair queries. It returns null without logging, which CanBeConverted
    // relies on; the other pair queries go through GetStaticModel to have the miss logged.
    const GameData::ConversorStaticModel* Find(const std::string& sinkResourceId,
                                               const std::string& earnResourceId) const;

    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Conversors
