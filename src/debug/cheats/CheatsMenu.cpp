/*
 * Shows one collapsible section for each cheat found in the open scenes. Enable gathers the
 * cheats, DrawEditor walks them, and Draw turns edits and button presses into calls on the cheat.
 * Open sections are remembered by class name, so two cheats of one class share an entry.
 */
#include "debug/cheats/CheatsMenu.h"

#include "debug/cheats/CheatFields.h"
#include "engine/base/Container.h"
#include "engine/scene/ComponentFields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace Velmora::Tools {

void CheatsMenu::Enable(Container& scene)
{
    scene.Fill(_assets, _types);
    for (Cheat* cheat : scene.Get<Scenes>().FindAll<Cheat>()) {
        // Appends to the list, so Disable has to empty it before the menu is enabled again.
        _cheats.emplace_back(cheat);
    }
}

void CheatsMenu::DrawEditor(GameEditorUI& ui)
{
    ui.StartScroll();
    for (const Ref<Cheat>& cheat : _cheats) {
        if (cheat) {
            Draw(ui, *cheat);
        }
    }
}

void CheatsMenu::Draw(GameEditorUI& ui, Cheat& cheat)
{
    const std::string name(cheat.ClassName());
    const bool isOpen = ui.StartCollapse(name, _openSections.contains(name));
    if (isOpen) {
        _openSections.insert(name);
        CheatFields fields(ui, cheat, _openPickers);
        cheat.Describe(fields);
        // Edits are gathered during Describe and applied only afterwards, before the buttons, so
        // an action pressed now works with the edited values.
        for (const CheatFields::Change& change : fields.changes) {
            cheat.SetField(change.Json(), *_assets, *_types);
        }
        for (CheatAction& action : cheat.Actions()) {
            if (ui.Button(action.Name())) {
                action.Run();
            }
        }
        if (!cheat.Answer().empty()) {
            ui.Label(cheat.Answer());
        }
    } else {
        _openSections.erase(name);
    }
    ui.EndCollapse();
}

} // namespace Velmora::Tools
