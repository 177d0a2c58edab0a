/*
 * Sets up an engine for tests of menus, with two fakes in the container that the menus reach
 * through their interfaces and the test through their public fields.
 */
#pragma once

#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/FrameworkTypes.h"

namespace Velmora {

/// An engine with the classes of menus, whose sounds and locks are written down.
class MenuTest : public EngineTest {
protected:
    MenuTest()
    {
        UseAssets();
        Write("blue.jsonc", R"({ "Material": { "color": "#0000FF" } })");
        AddUiTypes(GetEngine().GetTypes());
        UI::AddFrameworkTypes(GetEngine().GetTypes());
        GetEngine().GetContainer().Instance<Sounds, UI::ISoundService>(sounds);
        GetEngine().GetContainer().Instance<Filter, UI::IFilterInputService>(filter);
    }
    // The fakes are members of this class and are destroyed before the base class, so the engine
    // that was given them has to be closed first.
    ~MenuTest() override { CloseEngine(); }

    struct Sounds : UI::ISoundService {
        // A space follows each name: Play("open") and then a default click give "open click ".
        void Play(const std::string& soundName) override { played += soundName + " "; }
        void PlayDefaultClick() override { played += "click "; }
        std::string played;
    };
    struct Filter : UI::IFilterInputService {
        void Unlock() override { isLocked = false; }
        void Lock() override { isLocked = true; }
        bool IsFilterEnabled() const override { return isLocked; }
        std::string GetClickableObject() const override { return {}; }
        // One flag answers both questions: while the filter is locked, the back button is refused.
        bool IsBackButtonAllowed() const override { return !isLocked; }
        bool IsHeldBackByLesson(const std::string& name) const override { return name == heldBack; }
        bool isLocked = false;
        std::string heldBack;
    };
    Sounds sounds;
    Filter filter;
};

} // namespace Velmora
