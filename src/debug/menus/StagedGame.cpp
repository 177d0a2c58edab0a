/*
 * Builds the larger answers that menus ask of the staged systems, out of the plain fields set on
 * them. The main menu gets a model that reads those fields anew at each question, whereas the
 * welcome-back and element menus get texts and amounts put together once, when asked. Paint and
 * Lay turn the game's static tables into wheel rewards and offers, and have to run before those
 * lists are read. What is returned for saving holds nothing of the staged state.
 */
#include "debug/menus/StagedGame.h"

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPersistence.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestsPersistence.h"
#include "monetization/mysteryboxes/MysteryBoxesPersistence.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/timetravels/TimeTravelsPersistence.h"
#include "monetization/videos/VideosPersistence.h"
#include "monetization/wheel/SpinningWheelPersistence.h"

namespace Velmora::MenuStage {
namespace {

class Model : public UI::IMainMenuModel {
public:
    // Keeps a reference, not a copy: a later change of level or state shows in a model already
    // handed out, and the game has to outlive that model.
    explicit Model(const StagedGame& game) : _game(game) {}

    UI::eSpawnWorkerState State() const override { return _game.state; }
    int WorkerSpawnLevel() const override { return _game.level; }
    // Two fifths of the money at hand, so 1234 gives 493.6 and the worker stays affordable.
    double SpawnCost() const override { return _game.amount * 0.4; }
    float LevelProgress() const override { return 0.6f; }
    std::string_view NoRoomText() const override
    {
        return _game.state == UI::eSpawnWorkerState::MAX_REACHED ? "UI_WORKERS_FULL" : "";
    }
    int Level() const override { return _game.level; }
    int WorkersAmountInScene() const override { return _game.workers; }
    int MaxWorkersAmountInScene() const override { return 12; }
    bool HasMenu(std::string_view) const override { return true; }
    bool ShowNoAdsOfferButton() const override { return _game.isUnlocked; }
    bool IsShopButtonUnlocked() const override { return _game.isUnlocked; }
    bool IsCardsButtonUnlocked() const override { return _game.isUnlocked; }
    bool IsBonusX2ButtonUnlocked() const override { return _game.isUnlocked; }
    bool IsSpinningWheelUnlocked() const override { return _game.isUnlocked; }

private:
    const StagedGame& _game;
};

} // namespace

std::string StagedGame::Duration(double seconds) const
{
    return TimeFormatter(*localization)
        .ToShortReadableTime(seconds, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
}

std::unique_ptr<UI::IMainMenuModel> StagedGame::GetMainMenuModel()
{
    return std::make_unique<Model>(*this);
}

Away::WelcomeBackMenuModel StagedGame::GetMenuModel(std::int32_t, double) const
{
    // 86340 seconds are 23 hours and 59 minutes, one minute short of a day. The texts need
    // localization to be set.
    return {.Level = localization->Format("UI_FLOOR_X", "UI", {std::to_string(level)}),
            .TimeSimulated = localization->Format("UI_TIME_OFFLINE_WELCOME_BACK", "UI", {Duration(86340)}),
            .RewardAmount = amount,
            .HasTenantWithoutKeys = true};
}

std::unique_ptr<ElementMenus::ElementMenuModel> StagedGame::GetMenuModel(const std::string& menu)
{
    const std::string floor = localization->Format("UI_FLOOR_X", "UI", {std::to_string(level)});
    const bool isClaimable = element == ElementMenus::ElementMenuModel::eState::CLAIMABLE;
    std::string title = isClaimable ? localization->Format("UI_COMPLETE_FORMAT", "UI", {floor}) : floor;
    // The floor title serves END_LEVEL alone, wrapped in the completion text if the element is
    // claimable. Other menus replace it with a fixed text, whatever the level.
    if (menu != "END_LEVEL") {
        title = localization->Text(menu == "APARTMENT" ? "UI_APARTMENT_TEACHER" : "UI_CHECKPOINT");
    }
    return std::make_unique<ElementMenus::ElementMenuModel>(ElementMenus::ElementMenuModel{
        menu, title, element, FormatUtils::ToXValue("2"), FormatUtils::ToXValue("1.5"), '-' + Duration(5),
        "+1", chestsUI->GetChestInfoWidgetModel("APARTMENT_1_CHEST")});
}

double StagedGame::GetAmount(const std::string& currency) const
{
    // Other currencies get a tenth of the money, cut to a whole number: 1234 gives 123. The cap
    // comes before the cast and keeps large amounts within an int, so 5000000 gives 123456.
    return currency == "money" ? amount
                               : static_cast<double>(static_cast<int>(std::min(amount, 1234567.0) / 10));
}

std::vector<Currencies::PremiumChangeSaveModel> StagedAccounts::GeneratePersistentData()
{
    return {};
}

Currencies::CurrencySaveModel StagedGame::GetAmounts(const std::string& currency) const
{
    return {currency, GetAmount(currency)};
}

Currencies::CurrenciesSystemPersistentData StagedGame::GeneratePersistentData() const
{
    return {};
}

std::optional<OrderedMap<GachaChests::RewardRange>> StagedChests::GetGachaChestRewardsAmounts(
    const std::string&) const
{
    OrderedMap<GachaChests::RewardRange> ranges;
    ranges["BLUEPRINTS"] = {5, 9};
    ranges["CARDS"] = {8, 12};
    return ranges;
}

std::optional<GachaChests::FreeGachaChestsPersistentModel> StagedFreeChests::GeneratePersistentData() const
{
    // An empty optional: there is no model at all, whereas the wheel, for one, returns a default
    // model.
    return {};
}

MysteryBoxes::MysteryBoxesSystemPersistentData StagedBox::GeneratePersistentData() const
{
    return {};
}

SpinningWheel::SpinningWheelPersistentModel StagedWheel::GeneratePersistentData() const
{
    return {};
}

void StagedWheel::Paint(const GameData::OstGameStaticModel& tables)
{
    // DEFAULT and the reward ids it lists must exist in the tables, as the results of both lookups
    // are used directly. Entries are appended, so a second call would repeat the fields. A worker
    // prize gets 5 on top: 1 becomes 6.
    for (const std::string& id : tables.spinningWheelTables.Find("DEFAULT")->rewards) {
        const auto* reward = tables.spinningWheelRewards.Find(id);
        rewards.push_back({reward, reward->amount + (reward->reward == "WORKER" ? 5.0 : 0.0)});
    }
}

void StagedStore::PurchaseInApp(const std::string& inAppId, const Callback<void()>& onPurchaseSuccess,
                                const Callback<void()>& onPurchaseError)
{
    // Stored before buying, so that an answer given while Buy still runs finds them. There is room
    // for one pair, hence for one purchase at a time.
    onSuccess = onPurchaseSuccess;
    onError = onPurchaseError;
    Purchase(tables->GetInApp(inAppId)->sku, {});
}

TimeTravels::TimeTravelsSystemPersistentModel StagedLeaps::GeneratePersistentData() const
{
    return {};
}

void StagedOffers::Lay(const GameData::OstGameStaticModel& tables)
{
    for (const auto& [id, record] : tables.offers) {
        // offers owns the controller and shown lists its plain address. That address stays good
        // when offers grows, since the vector moves the owning pointers and not the controllers.
        shown.push_back(offers.emplace_back(std::make_unique<Offer>(*record)).get());
    }
}

Offers::IOfferController* StagedOffers::Find(const std::string& offerId) const
{
    const auto found = std::ranges::find_if(
        shown, [&](const Offers::IOfferController* offer) { return offer->Model().Id() == offerId; });
    return found == shown.end() ? nullptr : *found;
}

Offers::OffersSystemPersistentData StagedOffers::GeneratePersistentData() const
{
    return {};
}

Videos::VideoPersistentModel StagedVideos::GeneratePersistenceData() const
{
    return {};
}

} // namespace Velmora::MenuStage
