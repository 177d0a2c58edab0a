/*
 * Turns clicks on the world's bubbles into claims, level-ups, menus and camera moves. Each handler
 * takes an id; those that open a menu look up its controller, give it the id and then show it, so
 * the menu has its subject before it appears. Two handlers also report the click to the pointer
 * hints. The one state kept is the id of the apartment being shown, which the show button sets and
 * the return button clears. The end of the code binds the service and registers the widget
 * classes.
 */
#include "economy/cards/CardsPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UISystem.h"
#include "world/camera/CameraPorts.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/OverlayInstaller.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Overlay {
namespace {

using PointerHint::eContextualPointerHintActionId;

/// Does what the bubbles' buttons say, and leads the view to an apartment and back.
class GameElementsWidgetService : public IGameElementsWidgetService {
public:
    // Must run before the first click: the handlers use the pointers filled here without checking
    // them.
    void Inject(Container& container);

    // Empty while no apartment is selected. The reference is to the member itself, so its text
    // changes with the next show or return click.
    const std::string& SelectedGenerator() const override { return _selectedGenerator; }
    void OnClaimButtonClicked(const std::string& generatorId) override;
    void OnLevelUpButtonClicked(const std::string& generatorId) override;
    // Opens the same menu as the next-level button, but reports nothing to the pointer hints.
    void OnActionButtonClicked(const std::string& obstacleId) override { OpenMenuOf(obstacleId); }
    void OnNextLevelButtonClicked(const std::string& obstacleId) override;
    void OnAutomateButtonClicked(const std::string& generatorId) override;
    void OnTenantsButtonClicked(const std::string& generatorId) override;
    void OnShowButtonClicked(const std::string& generatorId) override;
    void OnReturnButtonClicked() override;

private:
    void OpenMenuOf(const std::string& obstacleId);
    // With `onlyMainCard` true the menu is opened for automation, with false for the tenants
    // button; the flag goes to the menu unchanged.
    void OpenTenants(const std::string& generatorId, bool onlyMainCard);

    std::string _selectedGenerator;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
    PointerHint::IContextualPointerHintSystem* _pointerHint = nullptr;
    UI::UISystem* _uiSystem = nullptr;
};

} // namespace

void GameElementsWidgetService::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _generatorsUseCases, _obstaclesSystem, _cameraSystem, _pointerHint,
                   _uiSystem);
}

void GameElementsWidgetService::OnClaimButtonClicked(const std::string& generatorId)
{
    _generatorsUseCases->ClaimGenerator(generatorId);
}

void GameElementsWidgetService::OnLevelUpButtonClicked(const std::string& generatorId)
{
    _generatorsUseCases->LevelUpGenerator(generatorId);
}

void GameElementsWidgetService::OpenMenuOf(const std::string& obstacleId)
{
    // An id that no obstacle answers to ends the click quietly, with no menu shown.
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (!obstacle) {
        return;
    }
    // Apartments, checkpoints and lifts each have a menu of their name.
    const std::string menuId = EnumText(obstacle->Model().StaticModel->Type);
    // The type's text serves as the key twice, to find the controller and to show the menu, so a
    // type's name and its menu's id must stay equal. A type without such a menu does nothing.
    if (auto* menu = _uiSystem->FindController<ElementMenus::IElementMenu>(menuId)) {
        menu->SetData(obstacleId);
        _uiSystem->ShowMenu(menuId);
    }
}

void GameElementsWidgetService::OnNextLevelButtonClicked(const std::string& obstacleId)
{
    OpenMenuOf(obstacleId);
    // Told after the menu call, and also when no menu was found, since `OpenMenuOf` returns
    // nothing to judge by.
    _pointerHint->OnActionPerformed(eContextualPointerHintActionId::EndLevelReady);
}

void GameElementsWidgetService::OpenTenants(const std::string& generatorId, bool onlyMainCard)
{
    if (auto* menu = _uiSystem->FindController<Cards::ITenantsMenu>("TENANTS")) {
        menu->SetData(generatorId, onlyMainCard);
        _uiSystem->ShowMenu("TENANTS");
    }
}

void GameElementsWidgetService::OnAutomateButtonClicked(const std::string& generatorId)
{
    OpenTenants(generatorId, true);
    _pointerHint->OnActionPerformed(eContextualPointerHintActionId::ActivateAutomation);
}

void GameElementsWidgetService::OnTenantsButtonClicked(const std::string& generatorId)
{
    OpenTenants(generatorId, false);
}

void GameElementsWidgetService::OnShowButtonClicked(const std::string& generatorId)
{
    const Generators::IGeneratorController* generator = _generatorsSystem->Find(generatorId);
    // A generator may have no view; then there is no place to look at, and both the earlier
    // selection and the camera stay as they were.
    if (generator && generator->View()) {
        _selectedGenerator = generatorId;
        _cameraSystem->LookAt(*generator->View()->CameraPosition());
    }
}

void GameElementsWidgetService::OnReturnButtonClicked()
{
    // The selection ends together with the close look, so `SelectedGenerator` gives an empty id
    // from here on.
    _selectedGenerator.clear();
    _cameraSystem->GoToCenter();
}

void OverlayModuleInstaller::InstallBindings(Container& container)
{
    // Bound as a single instance because the selection lives in it: a second one would not know
    // what the first had selected.
    container.Single<GameElementsWidgetService, IGameElementsWidgetService>();
}

void AddOverlayTypes(Types& types)
{
    types.Add<GameElementsWidget, CraneInfoWidget>();
    types.Add<ApartmentInfoWidget, ApartmentInfoWidgetPool, EndLevelInfoWidget, EndLevelInfoWidgetPool,
              GeneratorInfoWidget, GeneratorInfoWidgetPool, ObstacleFinishedInfoWidget,
              ObstacleFinishedInfoWidgetPool, ObstacleInfoWidget, ObstacleInfoWidgetPool, PickupInfoWidget,
              PickupInfoWidgetPool, WheelbarrowDamageInfoWidget, WheelbarrowDamageInfoWidgetPool,
              WheelbarrowInfoWidget, WheelbarrowInfoWidgetPool, WorkerInfoWidget, WorkerInfoWidgetPool>();
}

} // namespace Velmora::Overlay
