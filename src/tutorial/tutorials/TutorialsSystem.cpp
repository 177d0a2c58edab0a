/*
 * Runs tutorials one at a time and remembers which are done. A start has to pass MayStartAny, then
 * CompleteWhatIsOver, then the conditions of the controller, before _activeTutorial is set.
 * Completion clears that pointer, records the id in TutorialProgressService, tells the listener
 * and looks for the next tutorial at once, so one call can run through several short ones.
 * Initialize has to come before any start, because it registers the controllers and fetches their
 * conditions.
 */
#include "tutorial/tutorials/TutorialsSystem.h"

#include <algorithm>
#include <utility>

#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/tutorials/TutorialController.h"

namespace Velmora::Tutorials {

std::string TutorialController::Id() const
{
    // Progress is stored under this id, so renaming the object makes a completed tutorial count as
    // new in existing saves.
    return OnlyLettersAndDigits(Object().Name(), "_");
}

bool TutorialController::IsCompleted() const
{
    return _progressService->IsCompleted(Id());
}

void TutorialController::Inject(Container& container)
{
    container.Fill(_progressService);
}

void TutorialController::Initialize()
{
    _conditions = Object().Get<TutorialConditions>();
    if (!_conditions) {
        Log::Error("No tutorial conditions were found in tutorial: {}", Id());
    }
}

void TutorialController::SubscribeToEvents()
{
    // Drops an earlier subscription first, so calling this twice does not subscribe twice.
    UnSubscribeToEvents();
    SubscribeToEventsInternal();
    _isSubscribedToEvents = true;
}

void TutorialController::UnSubscribeToEvents()
{
    if (_isSubscribedToEvents) {
        UnSubscribeToEventsInternal();
        _isSubscribedToEvents = false;
    }
}

void TutorialController::StartTutorial()
{
    // Must come before the start, which may complete the tutorial before it returns. In the
    // reverse order a finished tutorial would be subscribed again.
    SubscribeToEvents();
    StartTutorialInternal();
}

void TutorialController::Complete()
{
    UnSubscribeToEvents();
    _progressService->Complete(Id());
}

void TutorialsSystem::Inject(Container& container)
{
    container.Fill(_controllerRepository, _eventsListener, _progressService, _tutorialsSettingsRepository);
}

bool TutorialsSystem::AreTutorialsEditorDisabled() const
{
    return _tutorialsSettingsRepository->AreTutorialsDisabled();
}

void TutorialsSystem::Initialize()
{
    for (TutorialController* controller : _controllerRepository->GetTutorialControllers()) {
        controller->Initialize();
        // The first controller keeps the id. A later one of the same name is not registered and so
        // is never tried.
        if (Find(controller->Id())) {
            Log::Error("Duplicated tutorial name. {}", controller->Id());
        } else {
            _controllers.push_back({controller->Id(), controller});
        }
    }
}

void TutorialsSystem::Dispose()
{
    for (const Registered& tutorial : _controllers) {
        tutorial.controller->Dispose();
    }
    _controllers.clear();
}

const TutorialsSystem::Registered* TutorialsSystem::Find(const std::string& id) const
{
    const auto found = std::find_if(_controllers.begin(), _controllers.end(),
                                    [&](const Registered& tutorial) { return tutorial.id == id; });
    // Points into _controllers, so it holds only until that vector changes.
    return found == _controllers.end() ? nullptr : &*found;
}

bool TutorialsSystem::MayStartAny() const
{
    return _enabled && !_activeTutorial && !AreTutorialsEditorDisabled();
}

void TutorialsSystem::CompleteWhatIsOver()
{
    for (const Registered& tutorial : _controllers) {
        // Asking for the progress first means that a tutorial is completed and announced here only
        // once.
        if (!_progressService->IsCompleted(tutorial.id) && tutorial.controller->ShouldBeCompleted()) {
            tutorial.controller->Complete();
            _eventsListener->OnTutorialAutocompleted(*tutorial.controller);
        }
    }
}

bool TutorialsSystem::TryStartTutorial(const std::vector<std::string>& tutorialIds)
{
    // Stops at the first that starts. For A, B, C with A completed and B ready, B starts and C is
    // not tried.
    return std::any_of(tutorialIds.begin(), tutorialIds.end(),
                       [this](const std::string& id) { return TryStartTutorial(id); });
}

bool TutorialsSystem::TryStartTutorial(const std::string& id)
{
    if (!MayStartAny()) {
        return false;
    }
    // Comes before the question below, so a tutorial that has just become unnecessary is not
    // started.
    CompleteWhatIsOver();
    if (_progressService->IsCompleted(id)) {
        return false;
    }
    const Registered* tutorial = Find(id);
    if (!tutorial) {
        Log::Error("Trying to start tutorial with id: {}, but no tutorial was found with this name", id);
        return false;
    }
    return TryStart(*tutorial);
}

bool TutorialsSystem::TryStartAnyTutorial()
{
    if (!MayStartAny()) {
        return false;
    }
    // Once for all of them: whether a tutorial is over does not depend on which one is tried.
    CompleteWhatIsOver();
    return std::any_of(_controllers.begin(), _controllers.end(), [this](const Registered& tutorial) {
        return !_progressService->IsCompleted(tutorial.id) && TryStart(tutorial);
    });
}

bool TutorialsSystem::TryStart(const Registered& tutorial)
{
    TutorialController& controller = *tutorial.controller;
    if (!controller.ShouldStart()) {
        return false;
    }
    // Set before the listener and the script run: both may ask which tutorial is active, and a
    // short script completes it before StartTutorial returns.
    _activeTutorial = &controller;
    _eventsListener->OnTutorialStarted(controller);
    controller.StartTutorial(); // a short one has ended, and the next one begun, when this returns
    return true;
}

void TutorialsSystem::CompleteActiveTutorial()
{
    if (!_activeTutorial) {
        Log::Error("No tutorial runs that could be completed");
        return;
    }
    // Cleared first, because TryStartAnyTutorial below refuses to start anything while a tutorial
    // is active. The reference keeps the controller at hand for the listener.
    TutorialController& tutorial = *std::exchange(_activeTutorial, nullptr);
    tutorial.Complete();
    _eventsListener->OnTutorialFinished(tutorial);
    if (!TryStartAnyTutorial()) {
        _eventsListener->OnReturnToGameplay();
    }
}

void TutorialsSystem::GiveUpActiveTutorial()
{
    // Needs an active tutorial. Disabling comes first, so that completing it below cannot start
    // the next one at once.
    _enabled = false;
    _progressService->GiveUp(_activeTutorial->Id());
    if (_activeTutorial->IsCompleted()) {
        CompleteActiveTutorial();
    } else {
        // Complete() is not called on this path, so the events have to be unsubscribed here.
        std::exchange(_activeTutorial, nullptr)->UnSubscribeToEvents();
        _eventsListener->OnReturnToGameplay();
    }
}

bool TutorialsSystem::IsTutorialCompleted(const std::string& id) const
{
    // While tutorials are disabled each one counts as completed, so nothing that waits for a
    // lesson stays locked.
    return AreTutorialsEditorDisabled() || !Find(id) || _progressService->IsCompleted(id);
}

bool TutorialsSystem::IsTutorialRunning(const std::string& id) const
{
    return _activeTutorial && _activeTutorial->Id() == id;
}

int TutorialsSystem::GetTutorialIndex(const std::string& id) const
{
    const Registered* tutorial = Find(id);
    // The distance from the start of the vector, so the first tutorial has 0 as well, and 0 alone
    // does not tell whether the id exists.
    return tutorial ? static_cast<int>(tutorial - _controllers.data()) : 0;
}

void TutorialProgressService::Complete(const std::string& id)
{
    if (!IsCompleted(id)) {
        _completedTutorials.push_back(id);
    }
}

bool TutorialProgressService::IsCompleted(const std::string& id) const
{
    return std::find(_completedTutorials.begin(), _completedTutorials.end(), id) != _completedTutorials.end();
}

void TutorialProgressService::GiveUp(const std::string& id)
{
    // The first time nothing is erased and the id is added. The second time one entry is erased,
    // and the tutorial is completed instead of being listed again.
    if (std::erase(_givenUpTutorials, id) > 0) {
        Complete(id);
    } else {
        _givenUpTutorials.push_back(id);
    }
}

void TutorialProgressService::LoadPersistentData(const TutorialsPersistentData& data)
{
    // Replaces the progress held so far and does not merge with it.
    _completedTutorials = data.completedTutorials;
    _givenUpTutorials = data.givenUpTutorials;
}

TutorialsPersistentData TutorialProgressService::GeneratePersistentData() const
{
    return {{}, _completedTutorials, _givenUpTutorials};
}

} // namespace Velmora::Tutorials
