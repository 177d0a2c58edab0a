#include "ui/shell/MenuChecks.h"

#include <fmt/format.h>

#include <set>

#include "data/looks/VisualSettings.h"
#include "engine/Assets.h"
#include "engine/Localization.h"
#include "engine/SceneObject.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/TextLocalize.h"
#include "ui/shell/CurrencyWidget.h"

namespace Velmora::UI {
namespace {

constexpr const char* allMenus = "menus/all";

class Checks {
public:
    explicit Checks(const std::function<void(const std::string&)>& report) : _report(report) {}

    void CheckController(const MenuController& menu)
    {
        if (!menu.Object().Get<MenuView>()) {
            Complain(menu, "the menu has no view");
        }
        if (!_ids.insert(menu.Id()).second) {
            Complain(menu, fmt::format("there is a menu \"{}\" already", menu.Id()));
        }
        std::set<std::string> names;
        for (const BaseButton* button : menu.Object().GetAllBelow<BaseButton>(Include::Inactive)) {
            const std::string& name = button->Object().Name();
            if (name != "BackButton" && !names.insert(name).second) {
                Complain(*button, "two buttons of this name");
            }
        }
    }
    void Complain(const Component& component, const std::string& problem)
    {
        std::string place;
        for (const SceneObject* object = &component.Object(); object; object = object->Parent()) {
            place = object->Name() + (place.empty() ? "" : "/") + place;
        }
        _report(fmt::format("{}.jsonc: {}: {}", allMenus, place, problem));
    }

private:
    const std::function<void(const std::string&)>& _report;
    std::set<std::string> _ids;
};

} // namespace

void CheckMenus(Assets& assets, const Localization& localization,
                const std::function<void(const std::string&)>& report)
{
    const SceneObject* menus = assets.LoadTemplate(allMenus);
    if (!menus) {
        return;
    }
    Checks checks(report);
    for (const MenuController* menu : menus->GetAllBelow<MenuController>(Include::Inactive)) {
        checks.CheckController(*menu);
    }
    for (const TextLocalize* text : menus->GetAllBelow<TextLocalize>(Include::Inactive)) {
        if (!localization.Has(text->Key(), text->Sheet())) {
            checks.Complain(*text, fmt::format("there is no text \"{}\"", text->Key()));
        }
    }
    const auto currencies = CurrencyUISettings::GetSettings(assets);
    for (const CurrencyWidget* counter : menus->GetAllBelow<CurrencyWidget>(Include::Inactive)) {
        if (currencies && !currencies->GetUISettings(counter->CurrencyType())) {
            checks.Complain(*counter, fmt::format("there is no currency \"{}\"", counter->CurrencyType()));
        }
    }
}

} // namespace Velmora::UI
