/*
 * Starts the game with pickup templates that lack what a pickup view needs, and checks that a
 * pickup can still be created and collected for its full amount.
 */
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "engine/files/Files.h"
#include "support/GameTest.h"

namespace Velmora::Pickups {
namespace {

class PickupsTest : public GameTest {};

TEST_F(PickupsTest, WhateverTheirTemplateLacksTheyCanBeCollected)
{
    // The content folder and the template have to be in place before Start.
    program.content = folder.Path() / "content";
    // In the first case its place is taken by something that is no template.
    for (const char* file : {R"({ "MusicSettings": {} })", R"({ "name": "Empty" })"}) {
        SCOPED_TRACE(file);
        WriteFile(program.content / "Pickups/PickupView.jsonc", file);
        Start();
        Get<IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "blueprints", 2, {4, 5}, "");
        const auto blueprints = [&] { return Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"); };
        // Only the difference is compared, so whatever the player already owns does not matter.
        const double before = blueprints();
        Get<PickupsUseCases>().TryCollectPickupAtPosition({4, 5});
        EXPECT_EQ(blueprints(), before + 2);
    }
}

} // namespace
} // namespace Velmora::Pickups
