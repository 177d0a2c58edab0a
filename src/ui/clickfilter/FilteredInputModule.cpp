/*
 * Decides which objects may receive a click, and tells tutorials afterwards how it went. While
 * enabled, the module is the filter of PointerEvents: MayReceive sorts a click into Refused,
 * Awaited or Delivered, and OnClickEnded turns the first two into onTouchUnhandled and
 * onTouchHandled. OutsideGame objects list themselves in the filter's _outside while enabled,
 * which exempts what lies below them and gives the back key to the newest.
 */
#include "ui/clickfilter/FilteredInputModule.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/PointerEvents.h"
#include "ui/clickfilter/ClickFilterInstaller.h"

namespace Velmora::InputFilter {
namespace {

/// Binds the scene's click filter.
class DIEventSystemInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("inputModule", _inputModule); }
    void InstallBindings(Container& container) override
    {
        if (!_inputModule) {
            _inputModule = Object().GetBelow<FilteredInputModule>(Include::Inactive);
        }
        if (!_inputModule) {
            throw std::logic_error("there is no FilteredInputModule below " + Object().Name());
        }
        container.Instance(*_inputModule);
    }

private:
    /// The one on this object or below it, unless the scene names another.
    Ref<FilteredInputModule> _inputModule;
};

} // namespace

void FilteredInputModule::Inject(Container& container)
{
    container.Fill(_pointerEvents);
}

void FilteredInputModule::OnEnabled()
{
    _pointerEvents->SetFilter(this);
}

void FilteredInputModule::OnDisabled()
{
    // Another module may have been set since, and its filter must survive this one being switched
    // off.
    if (_pointerEvents->Filter() == this) {
        _pointerEvents->SetFilter(nullptr);
    }
}

void FilteredInputModule::Lock()
{
    // The filter is on while the name isn't empty, so a name that no object should bear refuses
    // all but clickableWithoutCallbackObjects and what belongs to an OutsideGame.
    clickableObject = nobodysName;
}

void FilteredInputModule::Unlock()
{
    clickableObject.clear();
}

bool FilteredInputModule::IsHeldBackByLesson(const std::string& name) const
{
    // With lessonObjects holding "Shop" and "Play", the name "Play" gives false and "Settings"
    // gives true. An empty list holds nothing back.
    return !lessonObjects.empty() && std::ranges::find(lessonObjects, name) == lessonObjects.end();
}

bool FilteredInputModule::IsClickable(const SceneObject* target, bool pressed, bool released,
                                      bool& isMainClickable) const
{
    isMainClickable = false;
    if (!target || !(pressed || released)) {
        return false;
    }
    isMainClickable = !isFilterEnabled() || target->Name() == clickableObject;
    const std::vector<std::string>& others = clickableWithoutCallbackObjects;
    // With clickableObject "Play" and "Close" among the others, a click on "Close" returns true
    // but leaves isMainClickable false, which MayReceive turns into Delivered.
    return isMainClickable || std::find(others.begin(), others.end(), target->Name()) != others.end();
}

ClickPass FilteredInputModule::MayReceive(const SceneObject* target, bool isPressed, bool isReleased)
{
    // Comes before the name filter, so that a lock can't block an overlay. The walk up the parents
    // is skipped while none is shown.
    if (target && !_outside.empty() && target->GetUpwards<OutsideGame>()) {
        return ClickPass::Delivered;
    }
    bool isMainClickable = false;
    if (!IsClickable(target, isPressed, isReleased, isMainClickable)) {
        return ClickPass::Refused;
    }
    return isMainClickable ? ClickPass::Awaited : ClickPass::Delivered;
}

void FilteredInputModule::OnClickEnded(ClickPass pass)
{
    if (pass != ClickPass::Delivered) {
        // A copy: a tutorial's step sets the next step's callbacks from within its own.
        const Callback<void()> callback = pass == ClickPass::Awaited ? onTouchHandled : onTouchUnhandled;
        callback();
    }
}

void OutsideGame::Inject(Container& container)
{
    container.Fill(_filter, _input);
}

// The exchange stores this frame's key state and yields the one before, so onBack runs one update
// after the key went down. Reading back() relies on OnEnabled having put this object in the list.
void OutsideGame::OnUpdate(float)
{
    // A frame later: else the game, which is free again then, would see the same key.
    if (std::exchange(_isBackPressed, _filter->_outside.back() == this && _input->IsKeyDown(Key::Escape))) {
        onBack();
    }
}

void AddInputFilterTypes(Types& types)
{
    types.Add<DIEventSystemInstaller, FilteredInputModule, OutsideGame>();
    // Scripts and tutorials lock the filter with spellings of their own.
    for (const char* name :
         {FilteredInputModule::nobodysName, "perritobonito123", "perritoBonito1234", "PerritoBonito123"}) {
        types.ReserveName(name);
    }
}

} // namespace Velmora::InputFilter
