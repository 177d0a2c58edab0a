#pragma once

#include "economy/currencies/CurrenciesPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Currencies {

/// Every row of the table of resources is a currency.
class CurrencyRepository : public ICurrencyRepository {
public:
    void Inject(Container& container);
    std::vector<CurrencyStaticModel> GetCurrenciesStaticModel() override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Currencies
