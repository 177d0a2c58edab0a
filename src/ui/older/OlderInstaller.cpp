#include "ui/older/OlderInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/ButtonToggle.h"
#include "ui/older/LoadingScreen.h"
#include "ui/older/TabButtonsGroup.h"
#include "ui/older/UISystem.h"

namespace Velmora::Older {
namespace {

// In content the plain names belong to the tabs of the game's own menus.

class OlderTabButton : public TabButton {};
class OlderTabButtonsGroup : public TabButtonsGroup {};

/// Binds the scene's stack of older menus, and what all parts that fit the screen share.
class DIUIInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields.Required("uiSystem", uiSystem); }
    void InstallBindings(Container& container) override
    {
        container.Instance<UISystem, IUISystem>(*uiSystem);
        BindScreenFitting(container);
    }

private:
    Ref<UISystem> uiSystem;
};

/// Lets the older menus begin anew with each start of the game.
class TaskInitializeUi : public Task {
public:
    void Describe(Fields& fields) override
    {
        Task::Describe(fields);
        fields.Required("_uiSystem", _uiSystem);
    }

private:
    void DoStart() override
    {
        _uiSystem->Initialize();
        Complete();
    }

    Ref<UISystem> _uiSystem;
};

} // namespace

void AddOlderTypes(Types& types)
{
    types.Add<ButtonBase, ButtonRepeatable, ButtonToggle, OlderTabButton, OlderTabButtonsGroup>();
    types.Add<DIUIInstaller, DefaultLoadingScreen, TaskInitializeUi, UISystem>();
    AddPopupTypes(types);
    AddScreenFittingTypes(types);
}

} // namespace Velmora::Older
