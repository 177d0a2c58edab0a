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
        AddUiTypes(GetEngine().GetTypes());
        UI::AddFrameworkTypes(GetEngine().GetTypes());
        GetEngine().GetContainer().Instance<Sounds, UI::ISoundService>(sounds);
        GetEngine().GetContainer().Instance<Filter, UI::IFilterInputService>(filter);
    }
    ~MenuTest() override { CloseEngine(); }

    template <class T>
    T& Find(const char* name)
    {
        return *GetEngine().GetScenes().Find(name)->template Get<T>();
    }
    /// In units of the design from the middle of the screen.
    void Press(Vec2 place)
    {
        GetEngine().GetInput().PutFinger(1, Pixel(place));
        Frames(1);
    }
    void Move(Vec2 place)
    {
        GetEngine().GetInput().MoveFinger(1, Pixel(place));
        Frames(1);
    }
    void Lift(Vec2 place)
    {
        GetEngine().GetInput().LiftFinger(1, Pixel(place));
        Frames(1);
    }

    struct Sounds : UI::ISoundService {
        void Play(const std::string& soundName) override { played += soundName + " "; }
        void PlayDefaultClick() override { played += "click "; }
        std::string played;
    };
    struct Filter : UI::IFilterInputService {
        void Unlock() override { isLocked = false; }
        void Lock() override { isLocked = true; }
        bool IsFilterEnabled() const override { return isLocked; }
        std::string GetClickableObject() const override { return {}; }
        bool IsBackButtonAllowed() const override { return !isLocked; }
        bool isLocked = false;
    };
    Sounds sounds;
    Filter filter;

private:
    static Vec2 Pixel(Vec2 place) { return Vec2{270, 480} + place * 0.5f; }
};

} // namespace Velmora
