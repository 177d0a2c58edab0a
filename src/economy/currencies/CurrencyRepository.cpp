/*
 * Builds a fresh list of currency descriptions on each call, from the id, initial amount and
 * premium flag of the resources in the game data, which Inject must have filled in before.
 */
#include "economy/currencies/CurrencyRepository.h"

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"

namespace Velmora::Currencies {

void CurrencyRepository::Inject(Container& container)
{
    container.Fill(_gameData);
}

std::vector<CurrencyStaticModel> CurrencyRepository::GetCurrenciesStaticModel()
{
    std::vector<CurrencyStaticModel> currencies;
    for (const auto& [id, resource] : _gameData->resources) {
        currencies.push_back({id, resource->initial, resource->premium});
    }
    return currencies;
}

} // namespace Velmora::Currencies
