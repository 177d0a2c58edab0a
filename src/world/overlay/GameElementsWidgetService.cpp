/*
 * Passes level purchases on to the generators' upgrades and moves the camera to a generator or
 * back to the centre, remembering the id of the one it went to.
 */
#include "world/overlay/GameElementsWidgetService.h"

#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "world/camera/CameraPorts.h"

namespace Velmora::Overlay {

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
    // An unknown id, or a generator without a view, leaves both the selection and the camera as
    // they were.
    if (generator && generator->View()) {
        _selectedGenerator = generator->Model().Id;
        _cameraSystem->LookAt(*generator->View()->CameraPosition());
    }
}

void GameElementsWidgetService::OnReturnButtonClicked()
{
    _selectedGenerator.clear();
    _cameraSystem->GoToCenter();
}

} // namespace Velmora::Overlay
