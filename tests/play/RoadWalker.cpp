#include "play/RoadWalker.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "economy/cards/CardsUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/world/Camera.h"
#include "support/WatchVideo.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora {

RoadWalker::RoadWalker(Engine& engine, Container& container, const WalkerHabits& habits)
    : _engine(engine), _player(engine), _habits(habits)
{
    container.FillNamed("World", _camera);
    container.Fill(_cards, _cardsUseCases, _entrances, _menus, _overlay);
    container.Fill(_checkpoints, _currencies, _generators, _upgrades, _gridUseCases, _grid, _levels,
                   _obstacles, _pickups, _transition, _workersUseCases, _workers);
}

void RoadWalker::PlayUntil(const std::function<bool()>& condition, double seconds, std::string_view what)
{
    const double end = _engine.GetClock().PreciseGameTime() + seconds;
    while (!condition()) {
        if (_engine.GetClock().PreciseGameTime() >= end) {
            throw std::runtime_error(fmt::format("{} did not happen within {} seconds", what, seconds));
        }
        if (const SceneObject* greeting = FindGreeting()) {
            _player.Tap(greeting->Name());
        } else if (!_transition->IsTransitioningToNextLevel()) {
            DoSomething();
        }
        _player.Wait(0.25);
    }
}

const SceneObject* RoadWalker::FindGreeting() const
{
    for (const char* button : {"ClaimRentButton", "ContinueButton", "GoOnButton", "NoThanksButton",
                               "KeepAdsButton", "PurchaseWaitsButton", "PurchaseOfflineButton"}) {
        if (const SceneObject* greeting = _engine.GetScenes().Find(button)) {
            return greeting;
        }
    }
    return nullptr;
}

// ---- deeds

int RoadWalker::DoSomething()
{
    if (Claim()) {
        return 2;
    }
    if (LevelUpCard() || Automate()) {
        return 4;
    }
    const double money = _currencies->GetAmount("money");
    const double small = money / 2; // is not missed when it comes to hiring
    return TakePickup() || MergeWorkers() || SendWorker() || MakeRoom() || Upgrade(small) || BuyWorker() ||
           TakeRent() || Upgrade(money);
}

bool RoadWalker::Claim()
{
    for (const Obstacles::IObstacleController* obstacle : _obstacles->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        const eObstacleType type = model.StaticModel->Type;
        const bool isExit = type != eObstacleType::APARTMENT && type != eObstacleType::CHECKPOINT;
        if (model.State != Obstacles::ObstacleState::Finished ||
            (isExit && !_levels->ExistLevel(_levels->Model().CurrentLevel + 1)) ||
            (type != eObstacleType::APARTMENT && _checkpoints->IsAnyApartmentBelowLocked(*obstacle))) {
            continue;
        }
        Reveal(static_cast<float>(model.GridPosition.y));
        _player.Tap(PlaceOf(obstacle->View()->CenterPosition()));
        _player.Wait(0.5);
        _player.Tap(type == eObstacleType::APARTMENT    ? "ClaimApartmentButton"
                    : type == eObstacleType::CHECKPOINT ? "ClaimCheckpointButton"
                                                        : "NextLevelButton");
        _player.Wait(1);
        return true;
    }
    return false;
}

bool RoadWalker::LevelUpCard()
{
    if (!_entrances->IsCardsMenuAvailable()) {
        return false; // chests may hold cards before the lesson about them
    }
    for (const Cards::ICardController* card : _cards->Cards()) {
        if (_cardsUseCases->CanLevelUp(card->Model().Id())) {
            _player.Tap("CardsButton");
            _player.Wait(0.5);
            const std::string widget = "CardWidget_" + card->Model().Id();
            if (!_engine.GetScenes().Find(widget)) {
                return true; // the bar was still on its way up: once more
            }
            const auto height = static_cast<float>(_engine.GetScreen().Size().y);
            const float middle = height * 0.45f;
            // Most rows are out of view, and the list rolls on when it is let go.
            float before = -height;
            for (Vec2 place = _player.PositionOf(widget);
                 std::abs(place.y - middle) > height * 0.35f && place.y != before;
                 place = _player.PositionOf(widget)) {
                before = place.y;
                const float way = std::clamp((middle - place.y) / 2, height * -0.3f, height * 0.3f);
                _player.Drag({place.x, middle}, {place.x, middle + way});
                _player.Wait(1);
            }
            _player.Tap(widget);
            _player.Wait(0.5);
            _player.Tap("UpgradeCardButton");
            for (int menu = 0; menu < 2; ++menu) {
                _player.Wait(0.5);
                _player.Back();
            }
            _player.Wait(0.5);
            return true;
        }
    }
    return false;
}

bool RoadWalker::Automate()
{
    for (const Generators::IGeneratorController* home : _generators->Generators()) {
        const Generators::GeneratorModel& model = home->Model();
        if (model.Level > 0 && !model.IsAutomated && _upgrades->CanAutomate(model.Id)) {
            _menus->FindController<Cards::ITenantsMenu>("TENANTS")->SetData(model.Id, true);
            _menus->ShowMenu("TENANTS");
            _player.Wait(0.5);
            _player.Tap("AutomateButton");
            _player.Wait(0.5);
            _player.Back();
            _player.Wait(0.5);
            return true;
        }
    }
    return false;
}

bool RoadWalker::TakePickup()
{
    if (_pickups->Pickups().empty()) {
        return false;
    }
    const Vec2Int cell = _pickups->Pickups()[0]->Model().GridPosition;
    const bool isMystery = _pickups->Pickups()[0]->Model().Type == ePickup::MYSTERY_BOX;
    Reveal(static_cast<float>(cell.y));
    _player.Tap(PlaceOf(cell));
    if (isMystery) {
        _player.Wait(0.5);
        if (_engine.GetScenes().Find("WatchVideoButton")) {
            if (_habits.watchesVideos) {
                WatchVideo(_engine, _player);
            } else {
                _player.Back();
            }
            _player.Wait(0.5);
        }
    }
    return true;
}

bool RoadWalker::MergeWorkers()
{
    for (const Workers::IWorkerController* target : _workers->Workers()) {
        for (const Workers::IWorkerController* moving : _workers->Workers()) {
            if (_workersUseCases->CanMerge(moving->Model().Id, target->Model().Id)) {
                Carry(moving->Model().GridPosition, target->Model().GridPosition);
                return true;
            }
        }
    }
    return false;
}

bool RoadWalker::SendWorker()
{
    const Workers::IWorkerController* best = FindBestAtRest();
    const Grid::ICellController* work = best ? FindWork() : nullptr;
    if (work) {
        Carry(best->Model().GridPosition, work->Model().Coordinates());
    }
    return work != nullptr;
}

bool RoadWalker::MakeRoom()
{
    const Workers::IWorkerController* best = FindBestAtRest();
    if (!best) {
        return false;
    }
    const Workers::IWorkerController* weakest = best;
    for (const Workers::IWorkerController* worker : _workers->Workers()) {
        if (!worker->Model().AssignedElement.empty() && worker->Model().Level < weakest->Model().Level) {
            weakest = worker;
        }
    }
    const Grid::ICellController* rest =
        weakest != best ? FindRestNear(weakest->Model().GridPosition) : nullptr;
    if (rest) {
        Carry(weakest->Model().GridPosition, rest->Model().Coordinates());
    }
    return rest != nullptr;
}

bool RoadWalker::BuyWorker()
{
    const bool canBuy = _workersUseCases->CanPurchaseWorker();
    if (canBuy) {
        _player.Press(_player.PositionOf("HireWorkerButton"));
        for (double held = 0; held < _habits.holdsHireButton && _workersUseCases->CanPurchaseWorker();
             held += 0.1) {
            _player.Wait(0.1);
        }
        _player.Lift();
    }
    return canBuy;
}

bool RoadWalker::TakeRent()
{
    for (const Generators::IGeneratorController* generator : _generators->Generators()) {
        if (generator->Model().AmountStored > 0) {
            Reveal(static_cast<float>(generator->Model().GridPosition.y));
            _player.Tap(PlaceOf(generator->View()->CameraPosition()->Position()));
            return true;
        }
    }
    return false;
}

bool RoadWalker::Upgrade(double budget)
{
    for (const Generators::IGeneratorController* generator : _generators->Generators()) {
        const std::string& id = generator->Model().Id;
        if (generator->Model().Level > 0 && _upgrades->CanLevelUp(id) &&
            _upgrades->GetLevelsToUpForGenerator(id).cost <= budget) {
            Reveal(static_cast<float>(generator->Model().GridPosition.y));
            // A home that has just opened gets its button a frame later.
            if (const auto* bubble = _overlay->GetGeneratorWidget(id)) {
                const Vec3 button = bubble->ActionButton()->Position();
                _player.Tap({button.x, button.y});
                return true;
            }
        }
    }
    return false;
}

// ---- eyes and fingers

const Workers::IWorkerController* RoadWalker::FindBestAtRest() const
{
    const Workers::IWorkerController* best = nullptr;
    for (const Workers::IWorkerController* worker : _workers->Workers()) {
        if (worker->Model().AssignedElement.empty() &&
            (!best || worker->Model().Level > best->Model().Level)) {
            best = worker;
        }
    }
    return best;
}

bool RoadWalker::IsFree(const Grid::ICellController& cell) const
{
    return _gridUseCases->TryFindClosestFallbackCell(cell.GetPosition()) == &cell &&
           !_pickups->Find(cell.Model().Coordinates());
}

const Grid::ICellController* RoadWalker::FindWork() const
{
    // The cells go up floor by floor.
    for (const Grid::ICellController* cell : _grid->CurrentGrid()->Cells()) {
        if (!_workersUseCases->GetAdjacentObstacles(cell->Model().Coordinates()).empty() && IsFree(*cell)) {
            return cell;
        }
    }
    return nullptr;
}

const Grid::ICellController* RoadWalker::FindRestNear(Vec2Int place) const
{
    const Grid::ICellController* nearest = nullptr;
    int shortest = 0;
    for (const Grid::ICellController* cell : _grid->CurrentGrid()->Cells()) {
        const Vec2Int there = cell->Model().Coordinates();
        const int way = std::abs(there.x - place.x) + std::abs(there.y - place.y);
        if ((!nearest || way < shortest) && IsFree(*cell) &&
            _workersUseCases->GetAdjacentObstacles(there).empty()) {
            nearest = cell;
            shortest = way;
        }
    }
    return nearest;
}

void RoadWalker::Carry(Vec2Int from, Vec2Int to)
{
    Reveal(static_cast<float>(from.y + to.y) / 2);
    _player.Drag(PlaceOf(from), PlaceOf(to));
    _player.Wait(0.2);
}

void RoadWalker::Reveal(float row)
{
    const auto height = static_cast<float>(_engine.GetScreen().Size().y);
    const float bottom = _grid->CurrentGrid()->Find({0, 0})->GetPosition().z;
    float before = -1;
    for (float now = 0; now != before;) {
        before = now;
        now = PlaceOf(Vec3{0, 0, bottom + row}).y;
        if (now > height * 0.25f && now < height * 0.8f) {
            return;
        }
        // Beside the building there is nobody to carry.
        const float way = std::clamp((height * 0.5f - now) / 2, height * -0.3f, height * 0.3f);
        _player.Drag({10, height * 0.5f}, {10, height * 0.5f + way});
    }
}

Vec2 RoadWalker::PlaceOf(Vec3 position) const
{
    const Vec3 pixel = _camera->WorldToScreen(position);
    return {pixel.x, pixel.y};
}

Vec2 RoadWalker::PlaceOf(Vec2Int cell) const
{
    return PlaceOf(_grid->CurrentGrid()->Find(cell)->GetPosition());
}

} // namespace Velmora
