#pragma once

#include <set>
#include <string>
#include <vector>

#include "debug/editor/GameEditor.h"

namespace Velmora {
class Scenes;
class Types;
} // namespace Velmora

namespace Velmora::Tools {

class Cheat;

/// "Cheats": a section for each cheat of the open scenes, with its fields, its actions and what it last said.
class CheatsMenu : public IGameEditorMenu {
public:
    std::string name() const override { return "Cheats"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container& scene) override;
    void Disable() override { _cheats.clear(); }
    void DrawEditor(GameEditorUI& ui) override;
    void DrawGizmos() override {}

private:
    void Draw(GameEditorUI& ui, Cheat& cheat);

    std::vector<Ref<Cheat>> _cheats;
    std::set<std::string> _openSections;
    std::set<std::string> _openPickers;
    Assets* _assets = nullptr;
    Types* _types = nullptr;
};

} // namespace Velmora::Tools
