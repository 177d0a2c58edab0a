/*
 * Supplies what surrounds a mystery box: which kinds exist, when they come and how likely each is,
 * where a box is put down, what it holds and how that is handed out. A box and its pickup are
 * separate objects joined by the box's id, and FindPickup leads from one to the other.
 * CalculateRewardAmount fixes the content, and Claim later pays out that stored amount, at once or
 * after a video. A box with a worker also occupies a pending place among the workers, which must
 * be released exactly once, either when it is handed out or when it is canceled.
 */
#include <algorithm>
#include <cmath>

#include "data/globals/GlobalsPorts.h"
#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/Enums.h"
#include "monetization/mysteryboxes/MysteryBoxesInstaller.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesSystem.h"
#include "monetization/mysteryboxes/MysteryBoxesUseCases.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/crane/CranesUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::MysteryBoxes {
namespace {

using Kind = GameData::GameMysteryBoxStaticModel;

const std::string unlockLevel = "MYSTERY_BOX_UNLOCK_LEVEL"; // asked for in every frame
const std::string unlockGenerator = "MYSTERY_BOX_UNLOCK_GENERATOR";

/// The pickup that a box is touched as.
Pickups::IPickupController* FindPickup(const Pickups::IPickupsSystem& pickups, const std::string& boxId)
{
    // The match is on RewardId, which PutDown fills with the box's id when it creates the pickup.
    const auto& all = pickups.Pickups();
    const auto found = std::ranges::find_if(
        all, [&](const Pickups::IPickupController* pickup) { return pickup->Model().RewardId == boxId; });
    return found == all.end() ? nullptr : *found;
}

class MysteryBoxesRepository : public IMysteryBoxesRepository {
public:
    void Inject(Container& container) { container.Fill(_gameData); }
    const GameData::GameMysteryBoxGroupStaticModel* GetMysteryBoxesGroupStaticModel() const override
    {
        const auto& groups = _gameData->mysteryBoxGroups;
        // Only the first group of the table counts; further ones are ignored.
        return groups.Size() > 0 ? groups.begin()->second.get() : nullptr;
    }
    // The pointers still belong to the game data, so the list must not be used beyond its
    // lifetime.
    std::vector<const Kind*> GetMysteryBoxesStaticModels() const override
    {
        std::vector<const Kind*> kinds;
        for (const auto& [id, kind] : _gameData->mysteryBoxes) {
            kinds.push_back(kind.get());
        }
        return kinds;
    }

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

/// Says from when on boxes come, and how likely each kind is.
class MysteryBoxesDataService : public IMysteryBoxesDataService {
public:
    // Nothing is computed or cached here, so each question is answered from the current state of
    // these systems.
    void Inject(Container& container)
    {
        container.Fill(_bonusesSystem, _globalsSystem, _levelsSystem, _generatorsSystem);
    }
    bool IsSystemActive() const override;
    float GetProbability(const Kind& kind, int stepIndex) const override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

/// Fixes what a box holds, and hands it out.
class MysteryBoxesRewardsService : public IMysteryBoxesRewardsService {
public:
    void Inject(Container& container);
    double CalculateRewardAmount(const MysteryBoxModel& box) override;
    void Claim(const MysteryBoxModel& box, Callback<void()> onComplete, Callback<void()> onCancel) override;
    bool IsRewardAvailable(eMysteryBoxReward reward) const override;

private:
    bool AreWheelbarrowsUnlocked() const;
    double ReserveWorker(const Kind& kind);
    void HandOut(const MysteryBoxModel& box, SceneObject& source);
    void ClaimAfterVideo(const MysteryBoxModel& box, Callback<void()> onComplete, Callback<void()> onCancel);

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Random* _random = nullptr;
    Save::ISaveService* _saveService = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Wheelbarrows::WheelbarrowsUseCases* _wheelbarrowsUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

// Keeps the box's own position and that of its pickup in step whenever a box is put down.
class MysteryBoxesSpawnService : public IMysteryBoxesSpawnService {
public:
    void Inject(Container& container) { container.Fill(_cranesUseCases, _gridUseCases, _pickupsSystem); }
    bool CanSpawn() const override { return _gridUseCases->CanSpawnElement(); }
    void SpawnMysteryBox(IMysteryBoxController& box) override
    {
        // Without a free place nothing happens: no pickup is created and the box keeps its old
        // position. The caller is not told.
        if (CanSpawn()) {
            // The pickup already exists when the crane starts, as PutDown runs first to supply the
            // argument.
            _cranesUseCases->PlayCraneAnimation(PutDown(box, _gridUseCases->GetSpawnPosition()), true);
        }
    }
    void RestoreMysteryBox(IMysteryBoxController& box) override
    {
        // The box's id decides, not its cell, so a pickup that has been moved is still recognised
        // and no second one is created.
        if (!FindPickup(*_pickupsSystem, box.Model().Id)) {
            const Vec2Int cell = box.Model().GridPosition;
            // If another pickup has taken the saved cell, the box goes to a fresh spawn position
            // instead.
            PutDown(box, _pickupsSystem->Find(cell) ? _gridUseCases->GetSpawnPosition() : cell);
        }
    }

private:
    Pickups::IPickupController& PutDown(IMysteryBoxController& box, Vec2Int cell)
    {
        box.SetGridPosition(cell); // before the pickup is saved
        // The box's id goes in as the reward id, which is what FindPickup searches for.
        auto& pickup = _pickupsSystem->CreatePickup(ePickup::MYSTERY_BOX, box.Model().Id, 1, cell, "");
        // The cell that the pickup reports wins over the one asked for, in case the two differ.
        box.SetGridPosition(pickup.Model().GridPosition);
        return pickup;
    }

    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
};

class MysteryBoxesEventsEmitter : public IMysteryBoxesEventsEmitter {
public:
    void Inject(Container& container) { container.Fill(_gameElementsWidget, _workersSystem); }
    // A worker's pending place needs no care here, since HandOut has already released it.
    void OnMysteryBoxClaimed(const MysteryBoxModel&) override { _gameElementsWidget->Refresh(); }
    void OnMysteryBoxCanceled(const MysteryBoxModel& box) override
    {
        // Undoes the reservation made by ReserveWorker. Without this, each canceled worker box
        // would occupy a place for good.
        if (box.StaticModel->reward == eMysteryBoxReward::WORKER) {
            _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() - 1);
        }
    }

private:
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

// ---- data

bool MysteryBoxesDataService::IsSystemActive() const
{
    const int level = _levelsSystem->Model().CurrentLevel;
    const int firstLevel = _globalsSystem->GetInt(unlockLevel);
    // The generator matters only on the unlock level itself. With an unlock level of 3, level 2 is
    // always too early and level 4 always late enough.
    if (level != firstLevel) {
        return level > firstLevel;
    }
    const std::string id = _globalsSystem->GetString(unlockGenerator);
    const auto& generators = _generatorsSystem->Generators();
    const auto found =
        std::ranges::find_if(generators, [&id](const Generators::IGeneratorController* generator) {
            return generator->Model().StaticModel->Id == id;
        });
    // A generator that is not in the list does not hold the boxes back; one that is there must be
    // unlocked.
    return found == generators.end() || (*found)->Model().State() == Generators::GeneratorState::UNLOCKED;
}

float MysteryBoxesDataService::GetProbability(const Kind& kind, int stepIndex) const
{
    // A kind without weights can never be drawn. The check also keeps the range for the clamp
    // below valid, as last would be -1.
    if (kind.probability.empty()) {
        return 0;
    }
    const int last = static_cast<int>(kind.probability.size()) - 1;
    // Steps past the end keep the last weight: with weights 10, 20 and 30, step 5 gives 30, and a
    // negative step gives 10.
    const float probability = kind.probability[static_cast<std::size_t>(std::clamp(stepIndex, 0, last))];
    // The bonus raises the weight in proportion: a weight of 20 with a bonus of 0.25 becomes 25.
    // It is a weight, so the real chance also depends on the other kinds.
    return kind.reward == eMysteryBoxReward::WHEELBARROW
               ? probability * (1 + _bonusesSystem->GetGlobalBonus("WHEELBARROW_PROBABILITY",
                                                                   Bonuses::eStatType::ADDITIVE))
               : probability;
}

// ---- rewards

void MysteryBoxesRewardsService::Inject(Container& container)
{
    container.Fill(_globalsSystem, _obstaclesSystem, _wheelbarrowsSystem, _wheelbarrowsUseCases);
    container.Fill(_bonusesSystem, _currencies, _generatorsUseCases, _gridUseCases, _gridSystem,
                   _levelsSystem, _pickupsSystem, _random, _saveService, _infoFxUseCases, _uiSystem,
                   _workersSystem);
}

bool MysteryBoxesRewardsService::IsRewardAvailable(eMysteryBoxReward reward) const
{
    // Only workers and wheelbarrows have a cap. The other rewards can be had at any time, except
    // for NONE.
    switch (reward) {
        case eMysteryBoxReward::WORKER:
            return !_workersSystem->MaxWorkersReached();
        case eMysteryBoxReward::WHEELBARROW:
            return AreWheelbarrowsUnlocked() && !_wheelbarrowsSystem->MaxWheelbarrowsReached();
        default:
            return reward != eMysteryBoxReward::NONE;
    }
}

bool MysteryBoxesRewardsService::AreWheelbarrowsUnlocked() const
{
    const int level = _levelsSystem->Model().CurrentLevel;
    const int firstLevel = _globalsSystem->GetInt("WHEELBARROW_UNLOCK_LEVEL");
    // As with the boxes themselves, a further condition applies only on the unlock level.
    if (level != firstLevel) {
        return level > firstLevel;
    }
    const std::string id = _globalsSystem->GetString("WHEELBARROW_UNLOCK_OBSTACLE");
    // An obstacle that is missing from the list means locked here, unlike the missing generator in
    // IsSystemActive. It must be present and destroyed.
    return std::ranges::any_of(
        _obstaclesSystem->Obstacles(), [&id](const Obstacles::IObstacleController* obstacle) {
            return obstacle->Model().StaticModel->Id == id && obstacle->Model().IsDestroyed();
        });
}

// To be called once per box: for a worker it also reserves a place, so a second call would count
// the same box twice. For wheelbarrows the result is a level, as it is for workers.
double MysteryBoxesRewardsService::CalculateRewardAmount(const MysteryBoxModel& box)
{
    const Kind& kind = *box.StaticModel;
    switch (kind.reward) {
        case eMysteryBoxReward::MONEY: {
            const double bonus = _bonusesSystem->GetGlobalBonus("BOX_PROFITS", Bonuses::eStatType::ADDITIVE);
            // The base amount acts as seconds of current profit: 60 seconds at 12.5 per second
            // with a bonus of 0.2 give 900. Later changes in profit do not alter a box that
            // already exists.
            return std::nearbyint(double{kind.max_base_amount} *
                                  _generatorsUseCases->GetGeneratorsProfitsPerSecond() * (1 + bonus));
        }
        case eMysteryBoxReward::BLUEPRINTS:
            // The level is multiplied in before rounding: a draw of 2.4 on level 3 gives 7.2 and
            // so 7.
            return std::nearbyint(_random->Range(kind.min_base_amount, kind.max_base_amount + 1) *
                                  static_cast<float>(_levelsSystem->Model().CurrentLevel));
        case eMysteryBoxReward::WORKER:
            return ReserveWorker(kind);
        case eMysteryBoxReward::WHEELBARROW: {
            int highest = 0;
            for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
                highest = std::max(highest, worker->Model().Level);
            }
            // The wheelbarrow matches the best worker there is. With no workers, the level of the
            // next one stands in.
            return highest > 0 ? highest : _workersSystem->GetNextWorkerLevel();
        }
        default:
            return 0;
    }
}

double MysteryBoxesRewardsService::ReserveWorker(const Kind& kind)
{
    // Reserved as soon as the content is fixed, so the place is already counted while the box
    // waits to be claimed.
    _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() + 1);
    const int next = _workersSystem->GetNextWorkerLevel();
    // Starting from next means that without any workers the test below fails and the level is
    // drawn.
    int lowest = next;
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        lowest = std::min(lowest, worker->Model().Level);
    }
    // Only a worker at least two levels behind counts: with next at 5, a lowest level of 3 is
    // returned as it is, while a lowest level of 4 leads to the draw.
    if (lowest < next - 1) {
        return lowest; // finds somebody to merge with
    }
    const float drawn = _random->Range(kind.min_base_amount, kind.max_base_amount);
    // The drawn value is an offset to the next level: -1.3 with next at 5 gives 3.7 and so level
    // 4. The result never falls below level 1.
    return std::max(1.0f, std::nearbyint(drawn + static_cast<float>(next)));
}

void MysteryBoxesRewardsService::Claim(const MysteryBoxModel& box, Callback<void()> onComplete,
                                       Callback<void()> onCancel)
{
    // Only the way through the video can end in onCancel; a direct claim always completes.
    if (box.StaticModel->require_video) {
        ClaimAfterVideo(box, std::move(onComplete), std::move(onCancel));
        return;
    }
    const Pickups::IPickupController* pickup = FindPickup(*_pickupsSystem, box.Id);
    // The reward appears to come from the pickup. If that has no view, the cell under the box
    // serves as the source.
    HandOut(box, pickup && pickup->View()
                     ? pickup->View()->GetSceneObject()
                     : _gridUseCases->FindCell(box.GridPosition)->View()->GetSceneObject());
    onComplete();
}

void MysteryBoxesRewardsService::ClaimAfterVideo(const MysteryBoxModel& box, Callback<void()> onComplete,
                                                 Callback<void()> onCancel)
{
    auto* menu = _uiSystem->FindController<IMysteryBoxesMenu>("MYSTERY_BOXES");
    // Nothing else shall stand there when it opens.
    _gridSystem->AssignElement(box.Id, box.GridPosition, {1, 1});
    // The box is captured by value, because the original may be gone by the time the video ends.
    const Callback<void()> onWatched([this, box, menu, onComplete] {
        {
            const Save::SaveScope scope(*_saveService);
            // The reward comes out of an object in the menu, so the menu has to stay open until
            // this is done.
            HandOut(box, menu->RewardObject());
            onComplete();
            _saveService->Save(nullptr);
        }
        // Hiding the menu makes it give up whatever is still pending. By now the menu has dropped
        // its cancel action, so onGivenUp does not run as well.
        _uiSystem->HideMenu("MYSTERY_BOXES");
    });
    const Callback<void()> onGivenUp([this, id = box.Id, onCancel] {
        // Frees the cell that was assigned above. After a watched video, HandOut does this
        // instead.
        _gridSystem->ReleaseElement(id, false);
        onCancel();
        _saveService->Save(nullptr);
    });
    // The actions must be in place before the menu shows, so that any way of closing it finds
    // them.
    menu->SetVideoActions(onWatched, onGivenUp);
    _uiSystem->ShowMenu("MYSTERY_BOXES");
}

void MysteryBoxesRewardsService::HandOut(const MysteryBoxModel& box, SceneObject& source)
{
    const std::string reward = EnumText(box.StaticModel->reward);
    // The cell is released before the switch, because a worker or wheelbarrow is about to be
    // created at that very position.
    _gridSystem->ReleaseElement(box.Id, false);
    switch (box.StaticModel->reward) {
        case eMysteryBoxReward::MONEY:
        case eMysteryBoxReward::BLUEPRINTS:
            _currencies->AddCurrency(ToStaticId(ToResource(reward)), box.Amount,
                                     {"MYSTERY_BOX", "", "MYSTERY_BOX_REWARD"}, {.source = &source});
            // The floating amount is shown only for boxes opened directly. With a video, the menu
            // has already shown it.
            if (!box.StaticModel->require_video) {
                _infoFxUseCases->ShowAmount(box.Id, reward, box.Amount, source.Position());
            }
            break;
        case eMysteryBoxReward::WORKER:
            // First its own place under the cap becomes free.
            _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() - 1);
            _workersSystem->CreateWorkerWithLevel(static_cast<int>(box.Amount), box.GridPosition);
            break;
        case eMysteryBoxReward::WHEELBARROW:
            _wheelbarrowsUseCases->SpawnWheelbarrowAtPosition(box.GridPosition, static_cast<int>(box.Amount));
            break;
        // Nothing is granted here, yet the claim still completes and the box counts as used up.
        case eMysteryBoxReward::NONE:
            Log::Error("The mystery box '{}' holds nothing that is known: '{}'", box.StaticModel->id, reward);
    }
}

} // namespace

// ---- use cases

void MysteryBoxesUseCases::Inject(Container& container)
{
    container.Fill(_mysteryBoxesSystem, _pickupsSystem);
}

// Copies the position from the pickup to the box after pickups have been moved; the box does not
// follow by itself. Without a box, or while it has no pickup, nothing changes.
void MysteryBoxesUseCases::MoveMysteryBoxes()
{
    if (IMysteryBoxController* box = _mysteryBoxesSystem->MysteryBox()) {
        if (const auto* pickup = FindPickup(*_pickupsSystem, box->Model().Id)) {
            box->SetGridPosition(pickup->Model().GridPosition);
        }
    }
}

// Apart from the system and the use cases, these classes are local to this file, so the rest of
// the program can reach them only through the interfaces bound here.
void MysteryBoxesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<MysteryBoxesSystem, IMysteryBoxesSystem>();
    container.Single<MysteryBoxesRewardsService, IMysteryBoxesRewardsService>();
    container.Single<MysteryBoxesRepository, IMysteryBoxesRepository>();
    container.Single<MysteryBoxesSpawnService, IMysteryBoxesSpawnService>();
    container.Single<MysteryBoxesEventsEmitter, IMysteryBoxesEventsEmitter>();
    container.Single<MysteryBoxesDataService, IMysteryBoxesDataService>();
    container.Single<MysteryBoxesUseCases>();
    MysteryBoxesMenuInstaller::InstallBindings(container);
}

} // namespace Velmora::MysteryBoxes
