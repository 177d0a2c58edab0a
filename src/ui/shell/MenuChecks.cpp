/*
 * Walks the template that holds the menus and reports what doesn't fit together, in the menus
 * themselves or against texts, currencies, sounds and the menu files. CheckMenus loads the
 * template and runs the checks one after the other. A problem goes to the report callback and the
 * search goes on, so one run can report many. Nothing is changed in the menus.
 */
#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "data/looks/VisualSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sound.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "ui/audio/AudioSettings.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/TextLocalize.h"
#include "ui/shell/CurrencyWidget.h"
#include "ui/shell/OstUIInstaller.h"

namespace Velmora::UI {
namespace {

constexpr const char* allMenus = "menus/all";

// Keeps references to the menus and the callback, so both have to outlive it. CheckMenus uses it
// as a local for that long.
class Checks {
public:
    Checks(const SceneObject& menus, const std::function<void(const std::string&)>& report)
        : _menus(menus), _report(report)
    {}

    void CheckControllers()
    {
        std::set<std::string> ids;
        for (const MenuController* menu : All<MenuController>()) {
            if (!menu->Object().Get<MenuView>()) {
                Complain(*menu, "the menu has no view");
            }
            // The first menu with an id passes and later ones are reported, since insert fails for
            // an id that is in the set already.
            if (!ids.insert(menu->Id()).second) {
                Complain(*menu, fmt::format("there is a menu \"{}\" already", menu->Id()));
            }
            CheckButtonNames(*menu);
        }
    }
    /// Menus in files of their own that were forgotten there would never open.
    void CheckFiles(Assets& assets)
    {
        std::set<std::string> ids;
        for (const MenuController* menu : All<MenuController>()) {
            ids.insert(menu->Id());
        }
        for (const SceneObject* file : assets.LoadTemplates("menus/")) {
            const auto* menu = file->Get<MenuController>();
            // Files whose root has no menu controller are passed over, as they needn't be menus.
            if (menu && !ids.contains(menu->Id())) {
                _report(fmt::format("{}.jsonc: the menu \"{}\" is not among its \"Menus\"", allMenus,
                                    menu->Id()));
            }
        }
    }
    void CheckTexts(const Localization& localization)
    {
        for (const TextLocalize* text : All<TextLocalize>()) {
            if (!localization.Has(text->Key(), text->Sheet())) {
                Complain(*text, fmt::format("there is no text \"{}\"", text->Key()));
            }
        }
    }
    void CheckCurrencies(const CurrencyUISettings& currencies)
    {
        for (const CurrencyWidget* counter : All<CurrencyWidget>()) {
            if (!currencies.GetUISettings(counter->CurrencyType())) {
                Complain(*counter, fmt::format("there is no currency \"{}\"", counter->CurrencyType()));
            }
        }
    }
    void CheckSounds(const SoundSettings& sounds)
    {
        for (const BaseButton* button : All<BaseButton>()) {
            const std::string_view sound = button->CustomSound();
            const auto isIt = [sound](const std::shared_ptr<Sound>& clip) {
                // Empty entries in the clip list are skipped rather than read for a name.
                return clip && clip->name == sound;
            };
            // An empty name means that the button asks for no sound of its own.
            if (!sound.empty() && std::none_of(sounds.clips.begin(), sounds.clips.end(), isIt)) {
                Complain(*button, fmt::format("there is no sound \"{}\"", sound));
            }
        }
    }

private:
    template <class T>
    std::vector<T*> All() const
    {
        // Inactive objects count too, or a menu that is switched off in the template would go
        // unchecked.
        return _menus.GetAllBelow<T>(Include::Inactive);
    }
    // Clicks are sent to scripts by button name alone, so a name used twice in a menu gives the
    // same event for both. The set is new for each menu: a "BuyButton" in two menus passes, two in
    // one menu don't. "BackButton" may repeat.
    void CheckButtonNames(const MenuController& menu)
    {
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
        // Climbs from the object to the root and puts each name in front: "Buy" becomes
        // "Shop/Buy", then "Menus/Shop/Buy", which tells where in the file to look.
        for (const SceneObject* object = &component.Object(); object; object = object->Parent()) {
            place = object->Name() + (place.empty() ? "" : "/") + place;
        }
        _report(fmt::format("{}.jsonc: {}: {}", allMenus, place, problem));
    }

    const SceneObject& _menus;
    const std::function<void(const std::string&)>& _report;
};

} // namespace

void CheckMenus(Assets& assets, const Localization& localization,
                const std::function<void(const std::string&)>& report)
{
    const SceneObject* menus = assets.LoadTemplate(allMenus);
    // Without the template there is nothing to compare, and nothing is reported.
    if (!menus) {
        return;
    }
    Checks checks(*menus, report);
    checks.CheckControllers();
    checks.CheckFiles(assets);
    checks.CheckTexts(localization);
    // Currencies and sounds are compared only if their settings load; the checks before them don't
    // depend on that.
    if (const auto currencies = CurrencyUISettings::GetSettings(assets)) {
        checks.CheckCurrencies(*currencies);
    }
    if (const auto sounds = assets.Load<SoundSettings>(GetRuntimeAssetPath<SoundSettings>())) {
        checks.CheckSounds(*sounds);
    }
}

} // namespace Velmora::UI
