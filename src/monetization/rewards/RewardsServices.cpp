/*
 * Turns a reward id and an amount into the model that widgets show, and binds the reward services
 * in the container. `GetRewardUIModel` fills in what all kinds share, asks `RewardsUseCases` for
 * the kind and lets one describing method finish the model. Those methods build on the amount
 * label that is already there, so it has to be set before them. The service keeps no state between
 * calls besides the pointers that `Inject` fills.
 */
#include "data/looks/VisualSettings.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardWidgetModel.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/rewards/RewardsInstaller.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "ui/framework/NumberFormatPorts.h"

namespace Velmora::Rewards {
namespace {

/// Says what a reward is called, how much it is and what it looks like.
class RewardsUIService : public IRewardsUIService {
public:
    void Inject(Container& container)
    {
        // Kept for `DescribeCard`, which makes its card models through it, so the container must
        // outlive this service.
        _container = &container;
        container.Fill(_rewardsUseCases, _assets, _cardsSystem, _cultures, _gameStaticModel, _localization);
        container.Fill(_numberFormatService, _times, _timeTravelsUIService);
    }
    RewardUIModel GetRewardUIModel(const std::string& reward, double amount) override;

private:
    void DescribeResource(RewardUIModel& model) const;
    void DescribeCard(RewardUIModel& model) const;
    void DescribeTimeTravel(RewardUIModel& model) const;
    void DescribeChest(RewardUIModel& model) const;
    void DescribeWorker(RewardUIModel& model) const;
    void DescribeUnknown(RewardUIModel& model) const;

    Container* _container = nullptr;
    RewardsUseCases* _rewardsUseCases = nullptr;
    Assets* _assets = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Cultures* _cultures = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    UI::INumberFormatService* _numberFormatService = nullptr;
    TimeFormatter* _times = nullptr;
    TimeTravels::ITimeTravelsUIService* _timeTravelsUIService = nullptr;
};

RewardUIModel RewardsUIService::GetRewardUIModel(const std::string& reward, double amount)
{
    RewardUIModel model;
    model.Id = reward;
    model.Amount = amount;
    // A whole number for a start: 1500 becomes "1,500" in a culture that groups with commas. The
    // cases below put a sign before it, reshape it, replace it or clear it.
    model.AmountLabel = _cultures->Current().Format(amount, "N0");
    switch (_rewardsUseCases->GetRewardType(reward)) {
        case eReward::CARD:
            DescribeCard(model);
            break;
        case eReward::RESOURCE:
            DescribeResource(model);
            break;
        case eReward::TIME_TRAVEL:
            DescribeTimeTravel(model);
            break;
        case eReward::NO_ADS:
            model.Type = eRewardType::NO_ADS;
            // Here an amount would mean nothing to the player. Name and icon stay empty as well.
            model.AmountLabel.clear();
            break;
        case eReward::CHEST:
            DescribeChest(model);
            break;
        case eReward::WORKER:
            DescribeWorker(model);
            break;
        case eReward::NONE:
            DescribeUnknown(model);
            break;
    }
    return model;
}

void RewardsUIService::DescribeResource(RewardUIModel& model) const
{
    model.Type = eRewardType::RESOURCE;
    model.AmountLabel = '+' + model.AmountLabel;
    // The text key is in capitals whatever the id looks like: "money" gives "UI_MONEY". The looks
    // below are searched by the id as it came.
    model.Name = _localization->Text("UI_" + ToUpper(model.Id));
    const auto settings = CurrencyUISettings::GetSettings(*_assets);
    // Without settings or an entry for this currency the icon stays null, while name and label are
    // still set.
    if (const auto* looks = settings ? settings->GetUISettings(model.Id) : nullptr) {
        model.Icon = looks->rewardIcon;
    }
}

void RewardsUIService::DescribeCard(RewardUIModel& model) const
{
    model.Type = eRewardType::CARD;
    model.AmountLabel = FormatUtils::ToXValue(model.AmountLabel);
    // `Card` stays null if the system doesn't find the id, so readers have to check it. Name and
    // icon are not filled for cards.
    if (const Cards::ICardController* card = _cardsSystem->Find(model.Id)) {
        model.Card = _container->Make<Cards::CardWidgetModel>(*card);
    }
}

void RewardsUIService::DescribeTimeTravel(RewardUIModel& model) const
{
    model.Type = eRewardType::TIME_TRAVEL;
    model.AmountLabel = '+' + model.AmountLabel;
    const std::string time = _times->ToShortReadableTime(
        _timeTravelsUIService->GetTimeTravelSkipTime(model.Id), 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
    // The name tells how much time is skipped, while the label tells how many leaps there are.
    model.Name = _localization->Format("UI_TIME_TRAVEL_REWARD_NAME", "UI", {time});
    model.Icon = _timeTravelsUIService->GetTimeTravelIcon(model.Id);
    // Worked out at this moment and stored as text, so a model that is kept doesn't follow later
    // earnings. `ShowMoneyEarned` stays false here; whoever wants this in place of the amount has
    // to set it.
    model.MoneyEarned = _numberFormatService->ToResourceValue(
        _timeTravelsUIService->GetTimeTravelMoneyEarned(model.Id), "money");
}

void RewardsUIService::DescribeChest(RewardUIModel& model) const
{
    model.Type = eRewardType::CHEST;
    // The row is sure to exist, because `GetRewardType` answers `CHEST` only for ids that this
    // same table has.
    model.Icon = _assets->Load<Sprite>(_gameStaticModel->gachaChests.Find(model.Id)->icon);
}

// For a worker the amount is a level, not a count: 3 puts "3" into the name and picks the portrait
// for 3. The label is cleared last, since the name is made from it.
void RewardsUIService::DescribeWorker(RewardUIModel& model) const
{
    model.Type = eRewardType::WORKER;
    model.Name = _localization->Format("UI_LVL_X", "UI", {model.AmountLabel});
    if (const auto settings = WorkersSettings::GetSettings(*_assets)) {
        model.Icon = settings->GetPortrait(*_assets, static_cast<int>(model.Amount));
    }
    model.AmountLabel.clear();
}

// The model is still usable: it shows the raw id as its name and the amount with two decimals, as
// in "2.50", since nothing says that it is counted in whole pieces.
void RewardsUIService::DescribeUnknown(RewardUIModel& model) const
{
    model.Name = model.Id;
    model.Type = eRewardType::NONE;
    model.AmountLabel = _cultures->Current().Format(model.Amount, "N2");
    Log::Error("#REWARDS# Trying to show reward but dont have type implementation > json: {} - type: NONE",
               model.Id);
}

} // namespace

void RewardsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<RewardsUseCases>();
    // The UI service fills a pointer to `RewardsUseCases`, so a container that runs just the UI
    // installer needs that binding from elsewhere.
    RewardsUIInstaller::InstallBindings(container);
}

void RewardsUIInstaller::InstallBindings(Container& container)
{
    // The class is local to this file, so others can reach it only through the interface.
    container.Single<RewardsUIService, IRewardsUIService>();
}

} // namespace Velmora::Rewards
