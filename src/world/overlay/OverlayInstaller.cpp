/*
 * Binds the service behind the bubbles' buttons and registers the overlay's scene types. The
 * service keeps one piece of state, the selected generator's id: showing a generator sets it and
 * moves the camera there, returning clears it and centres the camera. ApartmentInfoWidget compares
 * that id with its own to decide whether to show its details.
 */
#include "world/overlay/OverlayInstaller.h"

#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/camera/CameraPorts.h"
#include "world/overlay/ElementBubble.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/OverlayPorts.h"
#include "economy/generators/GeneratorsUseCases.h"

namespace Velmora::Overlay {
namespace {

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
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
};

} // namespace

void GameElementsWidgetService::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _generatorsUseCases, _cameraSystem);
}

void GameElementsWidgetService::OnLevelUpButtonClicked(const std::string& generatorId)
{
    _generatorsUseCases->LevelUpGenerator(generatorId);
}

void GameElementsWidgetService::OnShowButtonClicked(const std::string& id)
{
    const Generators::IGeneratorController* generator = _generatorsSystem->Find(id);
    // Selection and camera change together or not at all, so an id that leads to no view can't
    // leave details open for a place the camera never went to.
    if (generator && generator->View()) {
        _selectedGenerator = generator->Model().Id;
        _cameraSystem->LookAt(*generator->View()->CameraPosition());
    }
}

void GameElementsWidgetService::OnReturnButtonClicked()
{
    // An empty id is how SelectedGenerator() tells that the view is back at the building.
    _selectedGenerator.clear();
    _cameraSystem->GoToCenter();
}

void OverlayModuleInstaller::InstallBindings(Container& container)
{
    // Bound under its interface, because the class sits in an unnamed namespace and can't be named
    // from other files.
    container.Single<GameElementsWidgetService, IGameElementsWidgetService>();
}

void AddOverlayTypes(Types& types)
{
    types.Add<ElementBubble, GameElementsWidget>();
}

} // namespace Velmora::Overlay
