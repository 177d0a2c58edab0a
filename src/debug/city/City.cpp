/*
 * Gathers the registrations of the city's types in one call, AddCityTypes, and adds two types of
 * its own: a button that opens an older menu and a task that opens the city. Both get their
 * systems from the container in Inject, which must have run before the button is clicked or the
 * task starts.
 */
#include "debug/city/City.h"

#include "debug/city/DeedsCorner.h"
#include "debug/city/HeroLine.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "template/buildings/BuildingSystem.h"
#include "template/buildings/BuildingsEventsDispatcher.h"
#include "template/buildings/BuildingsInstaller.h"
#include "template/characters/CharactersInstaller.h"
#include "template/chests/ChestSystem.h"
#include "template/items/ItemSystem.h"
#include "template/menus/MenusInstaller.h"
#include "template/sales/SalesSystem.h"
#include "template/warehouses/WarehousesInstaller.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/Menu.h"
#include "ui/older/UISystem.h"

namespace Velmora::City {
namespace {

/// A button that opens an older menu.
class OpenMenuButton : public Older::ButtonBase {
public:
    void Describe(Fields& fields) override
    {
        ButtonBase::Describe(fields);
        fields("_menu", _menu);
    }
    void Inject(Container& container) override
    {
        ButtonBase::Inject(container);
        container.Fill(_uiSystem);
    }

protected:
    void InitializeInternal() override { onClick.Add({this, &OpenMenuButton::Open}); }
    // Remove has to name the same object and method as Add, or the handler would stay registered
    // after disposal.
    void DisposeInternal() override { onClick.Remove({this, &OpenMenuButton::Open}); }

private:
    void Open()
    {
        // What it showed last may be gone.
        _menu->Dispose();
        _menu->Initialize();
        // Shown only after it has been initialized again, so the menu comes up with present data
        // on every click.
        _uiSystem->ShowMenu(*_menu);
    }

    Ref<Older::Menu> _menu;
    Older::UISystem* _uiSystem = nullptr;
};

/// Opens the city once its models are there. The player may enter it anew from within.
class TaskOpenCity : public Task {
public:
    void Inject(Container& container) override { container.Fill(_buildingSystem, _dispatcher); }

private:
    void DoStart() override
    {
        // The building system is set up before the dispatcher is switched on. The task completes
        // within its own start, so whatever waits for it finds both calls made.
        _buildingSystem->Init();
        _dispatcher->Enable();
        Complete();
    }

    Buildings::BuildingSystem* _buildingSystem = nullptr;
    Buildings::BuildingsEventsDispatcher* _dispatcher = nullptr;
};

} // namespace

void AddCityTypes(Types& types)
{
    AddWarehousesTypes(types);
    Buildings::AddBuildingsTypes(types);
    Characters::AddCharactersTypes(types);
    Gacha::AddGachaTypes(types);
    Chests::AddChestsTypes(types);
    Items::AddItemsTypes(types);
    Sales::AddSalesTypes(types);
    BaseGame::AddStartMenusTypes(types);
    BaseGame::AddCityBuildingMenuTypes(types);
    BaseGame::AddInventoryMenuTypes(types);
    AddDeedsCornerTypes(types);
    AddHeroLineTypes(types);
    types.Add<OpenMenuButton, TaskOpenCity>();
}

} // namespace Velmora::City
