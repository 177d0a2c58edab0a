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

    bool CanBeConverted(const std::string& sinkResourceId, const std::string& earnResourceId) const override;
    ConversionInterval GetLowestIntervals(const std::string& sinkResourceId,
                                          const std::string& earnResourceId) const override;
    ConversionInterval GetHighestIntervals(const std::string& sinkResourceId,
                                           const std::string& earnResourceId) const override;
    float GetAmountConverted(const std::string& sinkResourceId, const std::string& earnResourceId,
                             int amountToPay) const override;
    int GetAmountNeededToConvert(const std::string& sinkResourceId, const std::string& earnResourceId,
                                 float amountToConvert) const override;

private:
    const GameData::ConversorStaticModel* Find(const std::string& sinkResourceId,
                                               const std::string& earnResourceId) const;
    /// For a conversion that needs it: a missing one is logged.
    const GameData::ConversorStaticModel* Need(const std::string& sinkResourceId,
                                               const std::string& earnResourceId) const;

    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Conversors
