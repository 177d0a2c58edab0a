/*
 * Buys offers, opens chests, spins the wheel and hands out time travels through the game's own
 * systems. Ids are picked from the static tables by ChoicesFor, and the actions pass them on to
 * the system in question. Most results come back at once, but a spin answers through callbacks,
 * after which the reward is shown in the rewards menu. The printing actions only read state, which
 * makes them useful for checking what the others did. AddRewardCheats registers the four classes.
 */
#include <fmt/format.h>

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "debug/cheats/Cheat.h"
#include "debug/cheats/CheatTypes.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Types.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/rewards/RewardsPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Tools {
namespace {

/// Buys offers as players do, and lists those that are there.
class OffersHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("offerId", offerId); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_gameStaticModel, _offersSystem);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        // Lists the offers of the static table, active or not, and nothing while the model is
        // still null.
        return field == "offerId" && _gameStaticModel ? KeysOf(_gameStaticModel->offers) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("PurchaseOffer", this, &OffersHacks::PurchaseOffer);
        actions("PrintActiveOffers", this, &OffersHacks::PrintActiveOffers);
    }
    void PurchaseOffer()
    {
        // An empty id is caught before Purchase, so the log tells "nothing chosen" apart from a
        // refused purchase.
        if (offerId.empty()) {
            Log::Warning("Offer id is empty");
        } else if (!_offersSystem->Purchase(offerId)) {
            Log::Warning("Cannot purchase offer with id: {}", offerId);
        }
    }
    void PrintActiveOffers()
    {
        const auto& offers = _offersSystem->Offers();
        // none_of is also true for an empty list, so having no offers and having only inactive
        // ones give the same message.
        if (std::ranges::none_of(offers, [](const auto* offer) { return offer->Model().IsActive; })) {
            Tell("There is none.");
        }
        for (const Offers::IOfferController* offer : offers) {
            const Offers::OfferModel& model = offer->Model();
            if (model.IsActive) {
                // Both branches of the limit end up as text: a limit of 3 prints "3", and an offer
                // without one prints "Unlimited". The static model's limit is read only in the
                // first case.
                Say(fmt::format(
                    "Offer {} is active. RemainingDuration: {}, PurchasesCount: {}, PurchaseLimit: {}",
                    model.Id(), static_cast<float>(model.RemainingDuration), model.PurchasesCount,
                    model.HasUnlimitedPurchases() ? "Unlimited"
                                                  : fmt::to_string(model.StaticModel->purchase_limit)));
            }
        }
    }

    std::string offerId;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
};

/// Opens chests, any of them without a price.
class GachaChestHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("gachaId", gachaId); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        // The two chest services differ: one opens chests, the other keeps count of the free ones
        // and their cooldown.
        container.Fill(_gameStaticModel, _gachaChestUseCases, _freeGachaChestsSystem);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        // The ids come from the same table that LaunchGachaChest checks, so a chosen one passes
        // its test.
        return field == "gachaId" && _gameStaticModel ? KeysOf(_gameStaticModel->gachaChests) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("LaunchGachaChest", this, &GachaChestHacks::LaunchGachaChest);
        actions("LaunchFreeGachaChest", this, &GachaChestHacks::LaunchFreeGachaChest);
        actions("SkipCooldown", this, &GachaChestHacks::SkipCooldown);
    }
    void LaunchGachaChest()
    {
        if (!_gameStaticModel->gachaChests.Has(gachaId)) {
            Tell(fmt::format("There is no chest \"{}\".", gachaId));
        }
        _gachaChestUseCases->LaunchGachaChest({.gachaChestId = gachaId}, {});
    }
    void LaunchFreeGachaChest()
    {
        if (!_freeGachaChestsSystem->HasAvailableFreeGachaChests()) {
            Tell("The next one has yet to come.");
        }
        // Takes no id, so gachaId matters only to LaunchGachaChest.
        _gachaChestUseCases->LaunchFreeGachaChest();
    }
    void SkipCooldown()
    {
        // SkipCooldown is called only when the system allows it; otherwise the state stays as it
        // is and a message is said.
        if (_freeGachaChestsSystem->CanBeSkipped()) {
            _freeGachaChestsSystem->SkipCooldown();
        } else {
            Say("Cannot be skipped again until next coodlown");
        }
    }

    std::string gachaId;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChestUseCases = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
};

/// Turns the wheel of fortune by its ordinary rules, without its menu.
class SpinningWheelHacks : public Cheat {
public:
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_spinningWheelSystem, _uiSystem);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("Spin", this, &SpinningWheelHacks::Spin);
        actions("PrintRewards", this, &SpinningWheelHacks::PrintRewards);
    }
    void Spin()
    {
        // The outcome arrives through one of two callbacks: the first gets the reward, the second
        // reports that no turn is left. Both lambdas capture this, so the cheat has to exist for
        // as long as they may be called.
        _spinningWheelSystem->LaunchSpinningWheel(
            {this,
             [this](const SpinningWheel::SpinningWheelRewardModel& reward) { OnSpinCompleted(reward); }},
            {this, [this] { Tell("There is no turn left."); }});
    }
    /// The wheel has granted it already.
    void OnSpinCompleted(const SpinningWheel::SpinningWheelRewardModel& reward)
    {
        // This only displays the reward. Without a rewards menu the step is skipped, and the
        // player keeps what the wheel gave.
        if (auto* menu = _uiSystem->FindController<Rewards::IRewardsMenu>("REWARDS")) {
            Rewards::RewardSet rewards;
            // The menu takes a whole set, so the single reward is wrapped in one: its id is the
            // key and its amount the value.
            rewards[reward.StaticModel->reward] = reward.Amount;
            menu->ShowRewards(rewards, Rewards::eRewardsMenuType::BASIC, "", {});
        }
    }
    void PrintRewards()
    {
        // Reads the rewards on the wheel without turning it, so no turn is spent.
        for (const SpinningWheel::SpinningWheelRewardModel& reward : _spinningWheelSystem->Rewards()) {
            Say(fmt::format("#SPINNING_WHEEL# Reward {} amount {}.", reward.StaticModel->reward,
                            reward.Amount));
        }
    }

    SpinningWheel::ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Gives leaps through time, and makes them.
class TimeTravelsHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("timeTravelId", timeTravelId)("amount", amount); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_timeTravelsSystem, _gameStaticModel);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        return field == "timeTravelId" ? GetTimeTravelIds() : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddTimeTravel", this, &TimeTravelsHacks::AddTimeTravel);
        actions("UseTimeTravel", this, &TimeTravelsHacks::UseTimeTravel);
        actions("PrintTimeTRavels", this, &TimeTravelsHacks::PrintTimeTRavels);
    }
    Choices GetTimeTravelIds() const
    {
        // Shared by the picker and PrintTimeTRavels, so both go by the same table. A null model
        // gives an empty list.
        return _gameStaticModel ? KeysOf(_gameStaticModel->timeTravels) : Choices();
    }
    void AddTimeTravel()
    {
        if (timeTravelId.empty()) {
            Log::Warning("#TimeTravels# Select a valid time travel id before adding");
        } else {
            // At least one is added: an amount of 0 or -5 becomes 1, while 3 stays 3.
            _timeTravelsSystem->Add(timeTravelId, std::max(amount, 1));
        }
    }
    void UseTimeTravel()
    {
        if (timeTravelId.empty()) {
            Log::Warning("#TimeTravels# Select a valid time travel id before using it");
        } else {
            // One press makes one use; the amount field counts only when adding.
            _timeTravelsSystem->Use(timeTravelId, nullptr);
        }
    }
    void PrintTimeTRavels()
    {
        // Walks the ids of the table and not those the player owns, so kinds that were never added
        // are listed too.
        for (const Choice& id : GetTimeTravelIds()) {
            Say(fmt::format("Time travel: {}. Amount: {}", id.value,
                            _timeTravelsSystem->GetAmount(id.value)));
        }
    }

    std::string timeTravelId;
    int amount = 1;
    TimeTravels::ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
};

} // namespace

void AddRewardCheats(Types& types)
{
    // The classes are local to this source file, so a new reward cheat can be registered only from
    // here.
    types.Add<GachaChestHacks, OffersHacks, SpinningWheelHacks, TimeTravelsHacks>();
}

} // namespace Velmora::Tools
