/*
 * Holds small services that the menus offer to other features, with the installer that binds them
 * and the registration of the shell's types. Most classes here are local to the file, so the rest
 * of the game reaches them through the interfaces they are bound to. Two of the services keep
 * amounts that are on their way to a counter, both by way of HeldAmounts; the others pass calls on
 * to the click filter or the camera.
 */
#include <cmath>
#include <map>

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "engine/world/Camera.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/FrameworkTypes.h"
#include "ui/older/UISystemPorts.h"
#include "ui/shell/CurrencyWidget.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/InfoFxWidget.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/OstUIEventsEmitter.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "ui/shell/SoundService.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "ui/shell/widgets/BasicTabButton.h"
#include "ui/shell/widgets/IconLabelWidget.h"

namespace Velmora::UI {
namespace {

/// Locks touches with the game's one click filter.
class FilterInputService : public IFilterInputService {
public:
    void Inject(Container& container)
    {
        container.Fill(_filteredInputModule);
        // Optional: it stays null where those popups aren't bound, and IsBackButtonAllowed has to
        // check for that.
        container.FillOptional(_menusAbove);
    }

    void Unlock() override { _filteredInputModule->Unlock(); }
    void Lock() override { _filteredInputModule->Lock(); }
    bool IsFilterEnabled() const override { return _filteredInputModule->isFilterEnabled(); }
    std::string GetClickableObject() const override { return _filteredInputModule->clickableObject; }
    bool IsBackButtonAllowed() const override
    {
        // Both must agree: the filter has to allow the key and no popup may be open above. Without
        // such popups the filter alone decides.
        return _filteredInputModule->IsBackButtonAllowed() && !(_menusAbove && _menusAbove->HasOpenMenu());
    }

    bool IsHeldBackByLesson(const std::string& name) const override
    {
        return _filteredInputModule->IsHeldBackByLesson(name);
    }

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
    /// The popups of the start come up over the game, too, and then the back key is theirs.
    Older::IUISystem* _menusAbove = nullptr;
};

/// Amounts by id that are held back until they have arrived.
class HeldAmounts {
public:
    double Get(const std::string& id) const
    {
        // Looks up instead of using [], so that asking for an unknown id answers 0 and adds no
        // entry.
        const auto found = _amounts.find(id);
        return found == _amounts.end() ? 0 : found->second;
    }
    // A new id starts at 0, and repeated calls add up: 5 and then 3 hold 8.
    void Add(const std::string& id, double amount) { _amounts[id] += amount; }
    /// Nothing for an id that never held any.
    void Release(const std::string& id, double amount)
    {
        if (const auto found = _amounts.find(id); found != _amounts.end()) {
            found->second -= amount;
            // The shares of an amount add up to it only nearly.
            if (std::abs(found->second) < amount * 1e-9) {
                found->second = 0;
            }
        }
    }
    void Clear() { _amounts.clear(); }

private:
    std::map<std::string, double> _amounts;
};

// Amounts held per resource. Clearing at both ends keeps those of one session out of the next.
class ResourcesCacheService : public IResourcesCacheService {
public:
    void Initialize() override { _held.Clear(); }
    void Dispose() override { _held.Clear(); }
    double GetCachedAmount(const std::string& resource) const override { return _held.Get(resource); }
    void AddCacheAmount(const std::string& resource, double amount) override { _held.Add(resource, amount); }
    void ReleaseAmount(const std::string& resource, double amount) override
    {
        _held.Release(resource, amount);
    }

private:
    HeldAmounts _held;
};

// Works like ResourcesCacheService but with amounts of its own, so an id held in one is unknown to
// the other. OstUISystem initializes and disposes it along with the menus.
class ValueCacheSystem : public IValueCacheSystem {
public:
    void Initialize() override { _held.Clear(); }
    void Dispose() override { _held.Clear(); }
    double GetValue(const std::string& valueId) const override { return _held.Get(valueId); }
    void AddValue(const std::string& valueId, double value) override { _held.Add(valueId, value); }
    void ReleaseValue(const std::string& valueId, double value) override { _held.Release(valueId, value); }

private:
    HeldAmounts _held;
};

class WorldToUIService : public IWorldToUIService {
public:
    // Asks for the camera by name, since the position has to be projected by the one that draws
    // the world.
    void Inject(Container& container) { container.FillNamed("World", _worldCamera); }

    Vec2 ConvertToScreenSpaceUiPosition(Vec3 worldPosition) const override
    {
        const Vec3 pixel = _worldCamera->WorldToScreen(worldPosition);
        // Drops the third coordinate; InfoFxWidget, for one, sets its own z to 0.
        return {pixel.x, pixel.y};
    }

private:
    Camera* _worldCamera = nullptr;
};

/// Binds the menus of its scene, and everything that they offer to the other features.
class OstUIModuleInstaller : public Installer {
public:
    // InstallBindings dereferences this field, so a scene without it can't be set up.
    void Describe(Fields& fields) override { fields.Required("_uiSystem", _uiSystem); }
    void InstallBindings(Container& container) override
    {
        // The same object answers for both types, so whoever asks for the base class shares the
        // menu stack with those who ask for the derived one.
        container.Instance<OstUISystem, UISystem>(*_uiSystem);
        container.Single<FilterInputService, IFilterInputService>();
        // No interface: users ask for the class itself.
        container.Single<InfoFXUseCases>();
        container.Single<LoadingUseCases>();
        container.Single<OstUIEventsEmitter, IBaseButtonEventsEmitter>();
        container.Single<ResourcesCacheService, IResourcesCacheService>();
        container.Single<SoundService, ISoundService>();
        container.Single<UIAvailabilityUseCases>();
        container.Single<ValueCacheSystem, IValueCacheSystem>();
        container.Single<WorldToUIService, IWorldToUIService>();
    }

private:
    Ref<OstUISystem> _uiSystem;
};

} // namespace

// Registers the framework's types first, then the shell's own, and leaves the main menu, its
// alerts and the settings to functions of their own. The installer can be named here because it is
// local to this file.
void AddShellTypes(Types& types)
{
    AddFrameworkTypes(types);
    types.Add<OstUIModuleInstaller, OstUISystem>();
    types.Add<BasicTabButton, CurrencyWidget, HeaderWidget, IconLabelWidget, IconLabelWidgetPool,
              InfoFxWidget>();
    AddMainMenuTypes(types);
    AddMainMenuAlertTypes(types);
    AddSettingsMenuTypes(types);
}

} // namespace Velmora::UI
