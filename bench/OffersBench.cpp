/*
 * Times one Tick of the offers system over a table of 30 offers made here, inside a game started
 * by PlayedGame, with the first Tick after Initialize kept out of the measurement.
 */
#include <fmt/format.h>

#include "Allocations.h"
#include "PlayedGame.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "monetization/offers/OffersPorts.h"

namespace Velmora {
namespace {

/// One frame of 30 offers. Half of them run, the others ask for all of their conditions.
void TickOfOffers(benchmark::State& state)
{
    const PlayedGame game;
    auto& tables = game.Building().Get<GameData::OstGameStaticModel>();
    tables.offers.Clear();
    for (int i = 0; i < 30; ++i) {
        GameData::GameOfferStaticModel& offer = tables.offers.Make(fmt::format("OFFER_{}", i));
        offer.duration = 1'000'000'000;
        offer.conditions = "START_DATE=01/01/2025 08:00:00; LEVEL=1; CARD_UNLOCKED=TEACHER";
        // OFFER_0 and the other even ones keep three conditions, while OFFER_1 and the other odd
        // ones get a fourth.
        offer.conditions += i % 2 == 0 ? "" : "; CARD_FOUND=TECHNICIAN";
    }
    auto& offers = game.Building().Get<Offers::IOffersSystem>();
    offers.Initialize();
    offers.Tick(0);
    Measure(state, [&] { offers.Tick(1.0f / 60); });
}
BENCHMARK(TickOfOffers)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
