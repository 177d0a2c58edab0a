#include "debug/machines/MachinesTypes.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"
#include "tutorial/statemachine/TutorialController.h"
#include "ui/audio/AudioPorts.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/clickfilter/SelectPorts.h"
#include "world/camerakit/CameraKitPorts.h"

namespace Velmora::Machines {
namespace {

/// Drives the camera over the town: after whom the player taps, or by buttons where there is only a mouse.
class TownCamera : public Component, public InputFilter::ISelectServiceEventsListener {
public:
    void Inject(Container& container) override { container.Fill(_camera, _selectService, _filter); }
    void Offer(Operations& operations) override
    {
        operations("Free", this, &TownCamera::Free);
        operations("Near", this, &TownCamera::Near)("Far", this, &TownCamera::Far);
    }
    void OnEnabled() override
    {
        _camera->Initialize();
        _selectService->Initialize();
    }
    void OnUpdate(float deltaTime) override { _camera->Tick(deltaTime); }
    void OnDisabled() override
    {
        _selectService->Dispose();
        _camera->Dispose();
    }
    void OnSceneObjectSelected(SceneObject& walker) override
    {
        if (!_filter->isFilterEnabled()) { // the tour leads the camera itself
            _camera->LockOnElement(walker);
        }
    }

private:
    static constexpr float zoomTime = 0.4f;

    void Free() { _camera->Unlock(); }
    void Near() { _camera->ZoomTo(0, zoomTime); }
    void Far() { _camera->ZoomTo(1, zoomTime); }

    CameraManager::ICameraService* _camera = nullptr;
    InputFilter::ISelectService* _selectService = nullptr;
    InputFilter::FilteredInputModule* _filter = nullptr;
};

/// Takes all drags, so that swiping the ground by a house doesn't touch that house.
class Town : public Component, public IDragHandler {
public:
    void OnDrag(PointerEvent&) override {}
};

/// Ducks at a touch.
class House : public Component, public IPointerClickHandler {
public:
    void Inject(Container& container) override { container.Fill(_sounds); }
    void OnCreated() override { _scale = Object().LocalScale(); }
    void OnPointerClick(PointerEvent&) override
    {
        _sounds->PlaySound("knock");
        const Vec3 ducked{_scale.x * 1.08f, _scale.y, _scale.z * 0.85f};
        const auto scaleTo = [this](Vec3 scale, Easing easing) {
            return TweenTo(Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, 0.12f)
                .Ease(easing);
        };
        _ducking.Renew(GetTweens(), Previous::Kill)
            .Append(scaleTo(ducked, EasingKind::OutQuad))
            .Append(scaleTo(_scale, {EasingKind::OutBack, 3}));
    }

private:
    Vec3 _scale;
    SequenceSlot _ducking;
    Music::ISoundService* _sounds = nullptr;
};

/// Walks around its place for ever.
class Walker : public Component {
public:
    void Describe(Fields& fields) override { fields("radius", _radius)("speed", _speed); }
    void OnCreated() override { _middle = Object().LocalPosition(); }
    void OnUpdate(float deltaTime) override
    {
        _angle += deltaTime * _speed / _radius;
        Object().SetLocalPosition(_middle + Vec3{std::cos(_angle), 0, std::sin(_angle)} * _radius);
    }

private:
    float _radius = 3;
    float _speed = 1.5f;
    float _angle = 0;
    Vec3 _middle;
};

/// A house on the tour. The tour goes on at the first one that the player has not been shown; once he has
/// seen all, it can only be asked for, and begins anew.
class TourStop : public Core::Tutorial::ResumableTutorialStep {
public:
    bool ShouldResume() override
    {
        const int progress = Controller().GetProgress();
        return Controller().IsTutorialCompleted() || progress < tutorialStep;
    }
    /// Who skips a house doesn't want to be led there tomorrow.
    void SkipTutorialStep() override { Controller().SetProgress(tutorialStep); }
};

/// Tells how far the server says that the player has come.
class TourProgress : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_tour", _tour).Required("_text", _text); }
    void OnUpdate(float) override
    {
        if (const int progress = _tour->GetProgress(); progress != _shown) {
            _shown = progress;
            _text->SetText(_tour->IsTutorialCompleted()
                               ? "The tour is done"
                               : fmt::format("Houses seen: {}", std::max(progress, 0)));
        }
    }

private:
    Ref<Core::Tutorial::TutorialController> _tour;
    Ref<Label> _text;
    int _shown = -2;
};

} // namespace

void AddMachinesTypes(Types& types)
{
    InputFilter::AddSelectionTypes(types);
    types.Add<TownCamera, Town, House, Walker, TourStop, TourProgress>();
}

} // namespace Velmora::Machines
