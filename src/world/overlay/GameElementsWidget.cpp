#include "world/overlay/GameElementsWidget.h"

#include <algorithm>
#include <utility>

#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/obstacles/ObstaclesUseCases.h"

namespace Velmora::Overlay {

ElementBubble& GameElementsWidget::Bubbles::Add()
{
    ElementBubble& copy = original->Object().Parent()->AddCopy(*original);
    copy.SetListener(onClicked);
    copy.Initialize();
    return copy;
}

ElementBubble& GameElementsWidget::Bubbles::Show(const std::string& elementId, Vec3 worldPosition)
{
    const auto find = [this](std::string_view owner) {
        return std::ranges::find_if(_copies,
                                    [owner](const Copy& copy) { return copy.bubble->ElementId() == owner; });
    };
    auto copy = find(elementId);
    if (copy == _copies.end()) {
        copy = find(""); // a hidden one
    }
    if (copy == _copies.end()) {
        copy = _copies.insert(copy, Copy{&Add()});
    }
    copy->isNeeded = true;
    copy->bubble->Show(elementId, worldPosition);
    return *copy->bubble;
}

void GameElementsWidget::Bubbles::HideRest()
{
    for (Copy& copy : _copies) {
        if (!std::exchange(copy.isNeeded, false)) {
            copy.bubble->Hide();
        }
    }
}

void GameElementsWidget::Describe(Fields& fields)
{
    fields.Required("_animation", _animation)
        .Required("_healthBar", _healthBars.original)
        .Required("_coin", _coins.original)
        .Required("_upgradeButton", _upgrades.original)
        .Required("_returnButton", _returns.original);
}

void GameElementsWidget::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _generatorsUseCases, _obstaclesSystem, _obstaclesUseCases, _service);
    _upgrades.onClicked = {_service, &IGameElementsWidgetService::OnLevelUpButtonClicked};
    _returns.onClicked = {this, &GameElementsWidget::OnReturnClicked};
}

Sequence GameElementsWidget::Show()
{
    return _animation->Show();
}

Sequence GameElementsWidget::Hide()
{
    return _animation->Hide();
}

void GameElementsWidget::HideRest()
{
    for (Bubbles* bubbles : {&_healthBars, &_coins, &_upgrades, &_returns}) {
        bubbles->HideRest();
    }
}

void GameElementsWidget::OnLateUpdate(float)
{
    if (_isStale) {
        FindDamagedObstacles();
    }
    ShowHealthBars();
    ShowGenerators();
    ShowReturnButton();
    HideRest();
}

void GameElementsWidget::FindDamagedObstacles()
{
    _isStale = false;
    _damagedObstacles.clear();
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        if (model.IsActive() &&
            (model.CurrentHealth < model.Health() || _obstaclesUseCases->IsObstacleFocused(model.Id))) {
            _damagedObstacles.push_back(model.Id);
        }
    }
}

void GameElementsWidget::ShowHealthBars()
{
    for (const std::string& id : _damagedObstacles) {
        const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(id);
        if (obstacle && obstacle->View()) {
            const Obstacles::ObstacleModel& model = obstacle->Model();
            const float top = static_cast<float>(model.StaticModel->Size.y) * 0.5f - 0.12f;
            _healthBars.Show(id, obstacle->View()->CenterPosition() + Vec3{0, 0, top})
                .SetProgress(static_cast<float>(model.CurrentHealth / model.Health()));
        }
    }
}

void GameElementsWidget::ShowGenerators()
{
    if (_generatorsSystem->IsPaused()) {
        return;
    }
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        const Generators::GeneratorModel& model = generator->Model();
        const Generators::IGeneratorView* view = generator->View();
        if (!view || model.State() == Generators::GeneratorState::LOCKED) {
            continue;
        }
        if (model.AmountStored > 0) {
            _coins.Show(model.Id, view->GenerationUITransform()->Position());
        }
        if (!model.IsAtMaxLevel()) {
            const SceneObject& place = *view->InfoUITransform();
            ElementBubble& button = _upgrades.Show(model.Id, place.Position());
            const float size = place.LocalScale().x; // that of a new home grows into view
            button.Object().SetLocalScale({size, size, 1});
            const Generators::LevelsToUp next = _generatorsUseCases->GetLevelsToUpForGenerator(model.Id);
            button.SetPrice(next.cost);
            button.SetAmount(next.levels);
            button.SetInteractable(_generatorsUseCases->CanLevelUp(model.Id));
        }
    }
}

void GameElementsWidget::ShowReturnButton()
{
    const std::string& id = _service->SelectedGenerator();
    const Generators::IGeneratorController* generator = id.empty() ? nullptr : _generatorsSystem->Find(id);
    if (generator && generator->View()) {
        // On the side of the floors, and above the way of swipes. Mirrored apartments have it on their left.
        _returns.Show(id, generator->View()->GetSceneObject().ToWorld().Point({2.05f, 0, 1.25f}));
    }
}

} // namespace Velmora::Overlay
