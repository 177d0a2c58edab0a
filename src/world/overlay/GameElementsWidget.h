#pragma once

#include <string>
#include <vector>

#include "ui/framework/BaseWidget.h"
#include "world/overlay/ElementBubble.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Generators {
struct IGeneratorController;
struct IGeneratorsSystem;
class GeneratorsUseCases;
} // namespace Velmora::Generators
namespace Velmora::Obstacles {
class ObstaclesUseCases;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles
namespace Velmora::UI {
class UIVisibilityAnimationBase;
}

namespace Velmora::Overlay {

/// All bubbles over the building: how much health is left, where money waits, what the next level costs.
class GameElementsWidget : public UI::BaseWidget, public IGameElementsWidget {
public:
    void Refresh() override { _isStale = true; }
    Sequence Show() override;
    Sequence Hide() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    /// Only now everything below has moved.
    void OnLateUpdate(float deltaTime) override;

protected:
    void DisposeInternal() override { HideRest(); }
    bool OwnsFields() const override { return false; }

private:
    /// Copies of one bubble, as many as were ever needed at once.
    class Bubbles {
    public:
        Ref<ElementBubble> original;
        /// The element keeps its copy as long as it shows one in each frame.
        ElementBubble& Show(const std::string& elementId, Vec3 worldPosition);
        /// Those that were not shown since the last call.
        void HideRest();

        ElementBubble::OnClicked onClicked;

    private:
        struct Copy {
            Ref<ElementBubble> bubble;
            bool isNeeded = false;
        };
        ElementBubble& Add();

        std::vector<Copy> _copies;
    };

    /// Which obstacles are worked on or have been.
    void FindDamagedObstacles();
    void ShowHealthBars();
    void ShowGenerators();
    /// Beside the apartment that the view has gone to.
    void ShowReturnButton();
    void HideRest();
    void OnReturnClicked(const std::string&) { _service->OnReturnButtonClicked(); }

    Ref<UI::UIVisibilityAnimationBase> _animation;
    Bubbles _healthBars;
    Bubbles _coins;
    Bubbles _upgrades;
    Bubbles _returns;
    std::vector<std::string> _damagedObstacles;
    bool _isStale = true;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    IGameElementsWidgetService* _service = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Obstacles::ObstaclesUseCases* _obstaclesUseCases = nullptr;
};

} // namespace Velmora::Overlay
