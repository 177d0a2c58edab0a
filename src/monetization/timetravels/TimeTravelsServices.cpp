/*
 * Works out what a leap through time pays, carries it out and shows it to menus.
 * TimeTravelUseService adds up the cycles that generators would finish within the span, hands the
 * money to the currency animation and ticks mystery boxes and workers by that span.
 * TimeTravelsUIService answers menus from the table and the system, and sends a wish to leap to
 * the asking menu instead of spending one itself. The use service asks ITimeTravelsSystem for the
 * span, while that system asks it for the payout, so each needs the other bound.
 */
#include <cmath>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "kernel/texts/FormatUtils.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/timetravels/TimeTravelsInstaller.h"
#include "monetization/timetravels/TimeTravelsSystem.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::TimeTravels {
namespace {

/// Pays what the house would earn in that time and lets the workers work it off. Homes, boosts and whatever
/// else waits stay where they are.
class TimeTravelUseService : public ITimeTravelUseService {
public:
    void Inject(Container& container)
    {
        container.Fill(_currenciesParticleAnimationUseCases, _workersSystem, _generatorsSystem);
        container.Fill(_mysteryBoxesSystem, _soundService, _timeTravelsSystem);
    }
    double GetAmountEarned(const std::string& timeTravelId) const override;
    void Use(const GameData::GameTimeTravelStaticModel& timeTravel, SceneObject* origin) override;

private:
    Currencies::CurrenciesParticleAnimationUseCases* _currenciesParticleAnimationUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    ITimeTravelsSystem* _timeTravelsSystem = nullptr;
};

// Counts whole cycles, including the progress a generator already has. With 7 seconds elapsed, a
// span of 65 and a duration of 10, floor(72 / 10) gives 7 cycles, and at 5 per cycle that adds 35.
// No generator is changed here, so the same sum serves as a preview and as the payout.
double TimeTravelUseService::GetAmountEarned(const std::string& timeTravelId) const
{
    const double span = _timeTravelsSystem->GetTimeAmount(timeTravelId);
    double total = 0;
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        const Generators::GeneratorModel& model = generator->Model();
        const double duration = generator->GetGenerationDurationWithBonuses();
        // An unknown leap has a span of 0 and pays nothing, and the test of the duration keeps the
        // division below away from zero. Generators that are locked or not automated add nothing.
        if (span > 0 && duration > 0 && model.IsAutomated &&
            model.State() == Generators::GeneratorState::UNLOCKED) {
            total +=
                std::floor((model.TimeElapsed + span) / duration) * generator->GetGenerationWithBonuses();
        }
    }
    return total;
}

// TimeTravelsSystem::Use calls this after it has lowered the count, so ownership isn't checked
// again here. The generators are not ticked: the money stands in for their cycles, and their
// progress stays as it was.
void TimeTravelUseService::Use(const GameData::GameTimeTravelStaticModel& timeTravel, SceneObject* origin)
{
    _soundService->PlaySound(Music::OstSounds::UseTimeSkip);
    // Before the workers change what the house earns.
    const double amount = GetAmountEarned(timeTravel.id);
    if (amount > 0) {
        // Whoever names a place shows the amount there, and the counter waits for it.
        _currenciesParticleAnimationUseCases->AddCurrency(
            "money", amount, {}, {.source = origin, .showsAmount = !origin, .withCache = origin != nullptr});
    }
    const auto time = static_cast<float>(timeTravel.time_amount);
    // Each of the two gets the whole span in a single tick, however long the leap is.
    _mysteryBoxesSystem->Tick(time, true);
    _workersSystem->Tick(time);
}

// Looks the count up on each call, so whoever keeps this model sees leaps being gained or used. It
// refers to the system and the cultures and must not outlive them, while the id is its own copy.
class TimeTravelInGameWidgetModel : public ITimeTravelInGameWidgetModel {
public:
    TimeTravelInGameWidgetModel(std::string id, const ITimeTravelsSystem& timeTravelsSystem,
                                const Cultures& cultures)
        : _id(std::move(id)), _timeTravelsSystem(timeTravelsSystem), _cultures(cultures)
    {}
    bool HasInventory() const override { return _timeTravelsSystem.CanUse(_id); }
    const std::string& Id() const override { return _id; }
    std::string Amount() const override
    {
        return FormatUtils::ToXValue(_cultures.Current().Format(_timeTravelsSystem.GetAmount(_id), "N0"));
    }

private:
    std::string _id;
    const ITimeTravelsSystem& _timeTravelsSystem;
    const Cultures& _cultures;
};

class TimeTravelsUIService : public ITimeTravelsUIService {
public:
    void Inject(Container& container)
    {
        container.Fill(_uiSystem, _gameStaticModel, _assets, _cultures, _numberFormatService,
                       _timeTravelsSystem);
    }
    std::shared_ptr<Sprite> GetTimeTravelIcon(const std::string& timeTravelId) const override
    {
        const auto* timeTravel = _gameStaticModel->timeTravels.Find(timeTravelId);
        return timeTravel ? _assets->Load<Sprite>(timeTravel->icon) : nullptr;
    }
    std::unique_ptr<ITimeTravelInGameWidgetModel> GetTimeTravelInGameWidgetModel(
        const std::string& timeTravelId) override
    {
        return std::make_unique<TimeTravelInGameWidgetModel>(timeTravelId, *_timeTravelsSystem, *_cultures);
    }
    double GetTimeTravelMoneyEarned(const std::string& timeTravelId) const override
    {
        return _timeTravelsSystem->GetAmountEarned(timeTravelId);
    }
    std::string GetTimeTravelMoneyText(const std::string& timeTravelId) const override;
    int GetTimeTravelSkipTime(const std::string& timeTravelId) const override
    {
        return _timeTravelsSystem->GetTimeAmount(timeTravelId);
    }
    void UseTimeTravel(const std::string& id) override;

private:
    UI::OstUISystem* _uiSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    UI::INumberFormatService* _numberFormatService = nullptr;
    ITimeTravelsSystem* _timeTravelsSystem = nullptr;
};

// The text is empty for an unknown leap, without an automated and unlocked generator, and also
// when the span is too short to finish a single cycle.
std::string TimeTravelsUIService::GetTimeTravelMoneyText(const std::string& timeTravelId) const
{
    const double money = GetTimeTravelMoneyEarned(timeTravelId);
    return money > 0 ? "<sprite name=icon_money> +" + _numberFormatService->ToResourceValue(money, "money")
                     : "";
}

// Spends nothing itself. Ownership isn't checked here either: TimeTravelsSystem::Use refuses when
// the count is 0.
void TimeTravelsUIService::UseTimeTravel(const std::string& id)
{
    auto* menu = _uiSystem->FindController<ITimeTravelUseMenu>("TIME_TRAVEL_USE");
    // Both tests come before SetData, so an unknown id leaves the menu with whatever it was told
    // before.
    if (!menu || !_gameStaticModel->timeTravels.Has(id)) {
        Log::Error("#TimeTravels# There is nothing to ask about {}", id);
        return;
    }
    menu->SetData(id);
    _uiSystem->ShowMenu("TIME_TRAVEL_USE");
}

} // namespace

void TimeTravelsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<TimeTravelsSystem, ITimeTravelsSystem>();
    container.Single<TimeTravelUseService, ITimeTravelUseService>();
    TimeTravelsUIInstaller::InstallBindings(container);
}

// Binds the menu side alone. TimeTravelsUIService still needs an ITimeTravelsSystem that the
// container can provide.
void TimeTravelsUIInstaller::InstallBindings(Container& container)
{
    container.Single<TimeTravelsUIService, ITimeTravelsUIService>();
}

} // namespace Velmora::TimeTravels
