#pragma once

#include "world/overlay/OverlayPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Generators {
struct IGeneratorsSystem;
struct IGeneratorsUpgrades;
} // namespace Velmora::Generators
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}

namespace Velmora::Overlay {

/// Buys levels for the bubbles' buttons, and leads the view to an apartment and back.
class GameElementsWidgetService : public IGameElementsWidgetService {
public:
    void Inject(Container& container);

    const std::string& SelectedGenerator() const override { return _selectedGenerator; }
    void OnLevelUpButtonClicked(const std::string& generatorId) override;
    void OnShowButtonClicked(const std::string& id) override;
    void OnReturnButtonClicked() override;

private:
    std::string _selectedGenerator;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::IGeneratorsUpgrades* _generatorsUseCases = nullptr;
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
};

} // namespace Velmora::Overlay
