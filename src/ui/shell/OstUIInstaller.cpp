/*
 * Ties the menus of a scene to the container and registers the classes that content may name.
 * Types have to be added before content that names them is read, and the installer's field has to
 * be filled before its bindings are made. After that, other classes get these services through
 * their own Inject.
 */
#include "ui/shell/OstUIInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "ui/framework/FrameworkTypes.h"
#include "ui/shell/CurrencyWidget.h"
#include "ui/shell/FilterInputService.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/HeldAmounts.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/InfoFxWidget.h"
#include "ui/shell/OstUIEventsEmitter.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/SoundService.h"
#include "ui/shell/TaskShowMainMenu.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "ui/shell/WorldToUIService.h"
#include "ui/shell/mainmenu/LockedButton.h"
#include "ui/shell/mainmenu/MainMenuAlerts.h"
#include "ui/shell/mainmenu/MainMenuController.h"
#include "ui/shell/mainmenu/MainMenuService.h"
#include "ui/shell/mainmenu/SpawnWorkerWidget.h"
#include "ui/shell/settings/LanguageSettingsWidget.h"
#include "ui/shell/settings/SettingsMenuController.h"
#include "ui/shell/settings/SocialMediaPopup.h"
#include "ui/shell/widgets/BasicTabButton.h"
#include "ui/shell/widgets/IconLabelWidget.h"

namespace Velmora::UI {

// Required, because InstallBindings dereferences it without a check.
void OstUIModuleInstaller::Describe(Fields& fields)
{
    fields.Required("_uiSystem", _uiSystem);
}

void OstUIModuleInstaller::InstallBindings(Container& container)
{
    // One object under two types: OstUIEventsEmitter asks for the derived class, LoadingUseCases
    // for the base, and both must meet the same menu stack.
    container.Instance<OstUISystem, UISystem>(*_uiSystem);
    container.Single<FilterInputService, IFilterInputService>();
    container.Single<InfoFXUseCases>();
    // Bound under its class for OstUISystem, which calls the menu methods, and under the interface
    // for those who only report clicks.
    container.Single<OstUIEventsEmitter, IBaseButtonEventsEmitter>();
    container.Single<ResourcesCacheService, IResourcesCacheService>();
    container.Single<SoundService, ISoundService>();
    container.Single<UIAvailabilityUseCases>();
    container.Single<ValueCacheSystem, IValueCacheSystem>();
    container.Single<WorldToUIService, IWorldToUIService>();
}

// Static, so it needs no installer object from a scene.
void OstUIServicesInstaller::InstallBindings(Container& container)
{
    container.Single<MainMenuService, IMainMenuService>();
}

// A new widget or controller that content names has to be added here or in the framework's types.
void AddShellTypes(Types& types)
{
    AddFrameworkTypes(types);
    types.Add<OstUIModuleInstaller, OstUISystem, TaskShowMainMenu>();
    types.Add<BasicTabButton, CurrencyWidget, HeaderWidget, IconLabelWidget, IconLabelWidgetPool,
              InfoFxWidget>();
    types.Add<AlertCardsLevelUpIndicatorWidget, AlertShopIndicatorWidget, AlertSpinningWheelWidget,
              AlertVideoX2IndicatorWidget>();
    types.Add<LockedButton, MainMenuController, MainMenuView, SpawnWorkerState, SpawnWorkerWidget>();
    types.Add<LanguageSettingsWidget, SettingsMenuController, SettingsMenuView, SocialMediaPool,
              SocialMediaPopup, SocialMediaSettings, SocialMediaWidget>();
}

} // namespace Velmora::UI
