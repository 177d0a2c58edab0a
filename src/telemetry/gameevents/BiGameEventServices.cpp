/*
 * Connects the queue of records with the game: providers say how the game stands, and boot tasks
 * hand a provider to the queue, switch on its timed sending and start the session.
 * `CreateEventModelBase` fills a record through virtual getters, so the same code describes the
 * bare kernel or, with the derived provider, this building. The queue holds a plain pointer to the
 * provider, while the task that made it owns the object.
 */
#include <algorithm>
#include <memory>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "monetization/videos/VideosPorts.h"
#include "server/profile/UserModel.h"
#include "telemetry/gameevents/BiGameEventGameSystem.h"
#include "telemetry/gameevents/BiGameEventInstaller.h"
#include "telemetry/gameevents/BiGameEventSystem.h"
#include "telemetry/gameevents/BiGameEventUseCases.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::GameEvents {
namespace {

/// What a game on this kernel can say of itself before it has anything of its own to tell.
class CoreBiGameEventProvider : public IBiGameEventModelProvider {
public:
    virtual void Inject(Container& container) { container.Fill(_userModel); }

    std::string GetCurrentGoal() override { return "CORE_GOAL"; }
    std::vector<std::string> GetCurrentSubGoals() override { return {"CORE_SUB_GOAL"}; }
    bool GetNoAds() override { return false; }
    std::int32_t GetAdsViewed() override { return 0; }
    std::vector<std::string> GetPlayerTags() override { return {_userModel->player_tag_1()}; }
    std::int32_t GetVariant() override { return 0; }
    OrderedMap<double> GetCurrentResources() override;
    BiGameEventModel CreateEventModelBase() override;
    bool ShouldStoreUniqueEvent(const std::string&) override { return false; }

private:
    Server::UserModel* _userModel = nullptr;
};

/// How this game stands: the building, its homes, and what the player owns.
class OstBiGameEventProvider : public CoreBiGameEventProvider {
public:
    void Inject(Container& container) override;

    std::string GetCurrentGoal() override;
    std::vector<std::string> GetCurrentSubGoals() override;
    bool GetNoAds() override { return _videoSystem->HasNoAds(); }
    std::int32_t GetAdsViewed() override { return _videoSystem->TotalVideosWatched(); }
    OrderedMap<double> GetCurrentResources() override;
    bool ShouldStoreUniqueEvent(const std::string&) override { return true; }

private:
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
};

/// Hands the queue a provider that lives as long as the task's scene.
template <class Provider>
class DataProviderTask : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_biGameEventSystem);
        _container = &container;
    }
    void OnDestroyed() override
    {
        // The queue does not own the provider, so its pointer has to go before `_provider` is
        // destroyed with the task. If another task has handed over its own provider since then,
        // that one stays.
        if (_provider && _biGameEventSystem->DataProvider() == _provider.get()) {
            _biGameEventSystem->SetDataProvider(nullptr);
        }
    }

private:
    void DoStart() override
    {
        auto provider = _container->Make<Provider>();
        // The queue gets the new address before the assignment below destroys a provider from an
        // earlier start. Moving the pointer leaves the object where it is, so the address stays
        // good. `SetDataProvider` also makes the queue read the server's variables again.
        _biGameEventSystem->SetDataProvider(provider.get());
        _provider = std::move(provider);
        Complete();
    }

    Container* _container = nullptr;
    IBiGameEventSystem* _biGameEventSystem = nullptr;
    std::unique_ptr<Provider> _provider;
};

class TaskSetBiGameEventDataProvider : public DataProviderTask<CoreBiGameEventProvider> {};
class TaskOstSetBiGameEventDataProvider : public DataProviderTask<OstBiGameEventProvider> {};

/// From now on the queue sends itself from time to time.
class TaskEnableBiGameEventAutoSend : public Task {
public:
    void Inject(Container& container) override { container.Fill(_biGameEventSystem); }

private:
    void DoStart() override
    {
        // `Initialize` switches timed sending off, so this has to come after it to last. Nothing
        // is sent here: the first timed call waits until a full interval has been ticked.
        _biGameEventSystem->EnableAutoSend();
        Complete();
    }

    IBiGameEventSystem* _biGameEventSystem = nullptr;
};

class TaskSendBiGameEventSessionStart : public Task {
public:
    void Inject(Container& container) override { container.Fill(_biGameEventUseCases); }

private:
    void DoStart() override
    {
        _biGameEventUseCases->StartSession();
        Complete();
    }

    // Asked for by its own class, because `IBiGameEvents` has no `StartSession`.
    BiGameEventUseCases* _biGameEventUseCases = nullptr;
};

/// Binds the queue where the calls to the server find it.
class BiGameEventModuleInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<BiGameEventSystem, IBiGameEventSystem>();
        container.Single<BiGameEventUseCases, IBiGameEvents>();
    }
};

} // namespace

OrderedMap<double> CoreBiGameEventProvider::GetCurrentResources()
{
    OrderedMap<double> resources;
    for (const auto& [currency, amount] : _userModel->resources) {
        resources[currency] = amount.Get();
    }
    return resources;
}

// The getters are virtual, so a derived provider need not override this method. The time stays 0
// here: the queue stamps a record when it takes it.
BiGameEventModel CoreBiGameEventProvider::CreateEventModelBase()
{
    BiGameEventModel event;
    event.ads_viewed = GetAdsViewed();
    event.noads = GetNoAds();
    event.player_tags = GetPlayerTags();
    event.current_resources = GetCurrentResources();
    event.current_subgoals = GetCurrentSubGoals();
    event.current_goal = GetCurrentGoal();
    return event;
}

void OstBiGameEventProvider::Inject(Container& container)
{
    // The base needs its user model here too: `GetPlayerTags` is not overridden and reads it.
    CoreBiGameEventProvider::Inject(container);
    container.Fill(_levelsSystem, _generatorsSystem, _videoSystem, _currenciesSystem);
}

std::string OstBiGameEventProvider::GetCurrentGoal()
{
    // On level 4 this gives `FLOOR_4`. Records are merged only while their goals are equal, so a
    // change of level starts a new record.
    return "FLOOR_" + std::to_string(_levelsSystem->Model().CurrentLevel);
}

// Gives a list with a single entry, which counts unlocked apartments alone: three of them and two
// unlocked generators of another type give `APARTMENTS_UNLOCKED_3`. Like the goal, it keeps
// records from before and after such an unlock apart.
std::vector<std::string> OstBiGameEventProvider::GetCurrentSubGoals()
{
    const auto& generators = _generatorsSystem->Generators();
    const auto homes =
        std::ranges::count_if(generators, [](const Generators::IGeneratorController* generator) {
            return generator->Model().State() == Generators::GeneratorState::UNLOCKED &&
                   generator->Model().StaticModel->Type == eGeneratorType::APARTMENT;
        });
    return {"APARTMENTS_UNLOCKED_" + std::to_string(homes)};
}

OrderedMap<double> OstBiGameEventProvider::GetCurrentResources()
{
    OrderedMap<double> resources;
    const std::vector<std::string> currencies = _currenciesSystem->CurrencyTypes();
    // Two passes over the same list insert the ordinary currencies first and the premium ones
    // after them, each group in the order of `CurrencyTypes`. If A is premium and B and C are not,
    // the list A, B, C is inserted as B, C, A.
    for (const bool isPremium : {false, true}) {
        for (const std::string& currency : currencies) {
            if (_currenciesSystem->IsPremium(currency) == isPremium) {
                resources[currency] = _currenciesSystem->GetAmount(currency);
            }
        }
    }
    return resources;
}

void AddGameEventsTypes(Types& types)
{
    // Both provider tasks are registered here. If both run, the queue keeps the provider that was
    // handed over last.
    types.Add<BiGameEventGameSystem, BiGameEventModuleInstaller, TaskEnableBiGameEventAutoSend,
              TaskOstSetBiGameEventDataProvider, TaskSendBiGameEventSessionStart,
              TaskSetBiGameEventDataProvider>();
}

} // namespace Velmora::GameEvents
