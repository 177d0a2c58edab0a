/*
 * Declares the two services that ObstaclesSystem relies on to show obstacles and to tell the rest
 * of the game about them. The system asks the view service for a view while it creates an
 * obstacle, then reports the new obstacle to the emitter, which also receives clicks, damage,
 * finishing, destruction and loading. Both are reached through their interfaces, and the systems
 * they use are only declared in advance, which suffices for pointers.
 */
#pragma once

#include "kernel/elements/ViewFactory.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
class GeneralSettings;
class Localization;
} // namespace Velmora
namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Grid {
class CleanGridUseCases;
class LoadGridElementsUseCases;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::UI {
class InfoFXUseCases;
class OstUISystem;
} // namespace Velmora::UI
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Obstacles {

// Holds the view factory by value, which is why that header is included and not just declared in
// advance. Inject has to run before CreateView.
class ObstaclesViewService : public IObstaclesViewService {
public:
    void Inject(Container& container);
    IObstacleView& CreateView(const std::string& elementId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    ViewFactory _views{"ObstaclesRoot"};
};

/// What the rest of the game does about a blow: cells become free, floors clean, progress is saved.
class ObstacleEventsEmitter : public IObstaclesEventsEmitter {
public:
    void Inject(Container& container);
    void OnObstacleClicked(IObstacleController& obstacle) override;
    void OnObstacleCreated(IObstacleController& obstacle) override;
    void OnObstacleDamaged(IObstacleController& obstacle, double damageAmount) override;
    void OnObstacleFinished(IObstacleController& obstacle) override;
    void OnObstacleDestroyed(IObstacleController& obstacle) override;
    void OnObstacleLoaded(IObstacleController& obstacle) override;

private:
    void OpenMenu(const char* menuId, const IObstacleController& obstacle);
    // The effect is a pointer to a member of the settings, so the caller picks a field by type and
    // null can stand for no effect.
    void PlayEffect(const IObstacleController& obstacle, Ref<SceneObject> GeneralSettings::*effect);
    /// They were hidden behind the apartment until now.
    void ActivateApartmentCells(const IObstacleController& obstacle);

    // None of these pointers is owned. They are null until Inject, so no event may arrive before
    // it.
    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Localization* _localization = nullptr;
    UI::InfoFXUseCases* _infoFx = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::Obstacles
