#include "tutorial/pointers/StandingHands.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/world/Camera.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Pointers {
namespace {

class StandingHand;

/// Lets one of the hands that stand in the building show, and none while a tutorial or the hint points at
/// something.
class StandingHands : public IStandingHands, public ITickable {
public:
    void Inject(Container& container)
    {
        container.Fill(_cameraService, _screen, _screenPointer, _tutorialsSystem);
        container.FillOptional(_gameElementsWidgetService); // none in scenes without a building
    }

    void Add(const StandingHand& hand);
    void Remove(const StandingHand& hand) { std::erase(_hands, &hand); }
    void Tick(float deltaTime) override;
    bool IsAnyInView() const override { return _isUrgent; }
    bool IsInView(Vec3 place) const override { return IsBetween(place, topForHand, bottomForHand); }
    /// What waits further up or down the building is pointed at from the edge of the view.
    float WayIntoView(Vec3 place) const;
    bool MayShow(const StandingHand& hand) const
    {
        return _first == &hand && _screenPointer->CurrentShow() == 0 &&
               !_tutorialsSystem->IsAnyTutorialRunning();
    }

private:
    /// How far from the screen's edges the menus leave things to be seen, and a hand beside them, in their
    /// units.
    static constexpr float top = 130, bottom = 280, topForHand = 240, bottomForHand = 360;

    /// Above and below, in units of the menus.
    bool IsBetween(Vec3 place, float above, float below) const;
    float MenuUnit() const
    {
        const Vec2Int size = _screen->Size();
        return std::min(static_cast<float>(size.x) / 1080, static_cast<float>(size.y) / 1920);
    }

    std::vector<const StandingHand*> _hands; // the most urgent first
    /// Of those in view, or else of all. It may be gone since the frame began.
    const StandingHand* _first = nullptr;
    bool _isUrgent = false;
    bool _isFar = false;
    IPointersCameraService* _cameraService = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    Screen* _screen = nullptr;
    IScreenPointerService* _screenPointer = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// The hand of something in the building that waits for the player.
class StandingHand : public Component {
public:
    int Urgency() const { return _urgency; }
    /// Where it belongs.
    Vec3 Place() const
    {
        const Vec3 position = Object().Position();
        const bool hasBeenMoved = std::abs(position.z - _place.z - _shift) > 0.001f;
        return _shift == 0 || hasBeenMoved ? position : _place;
    }
    /// Before it is switched on. Below 0 it also gives way to the hint.
    void SetUrgency(int urgency) { _urgency = urgency; }

    void Describe(Fields& fields) override { fields.Required("_hand", _hand)("_urgency", _urgency); }
    void Inject(Container& container) override { container.FillOptional(_hands); }
    void OnEnabled() override
    {
        if (_hands) {
            _hands->Add(*this);
            OnLateUpdate(0);
        }
    }
    /// The view has moved by then.
    void OnLateUpdate(float) override
    {
        if (_hands) {
            const bool isShown = _hands->MayShow(*this);
            _hand->SetActive(isShown);
            ShiftBy(isShown ? _hands->WayIntoView(Place()) : 0);
        }
    }
    void OnDisabled() override
    {
        if (_hands) {
            _hands->Remove(*this);
            ShiftBy(0);
        }
    }

private:
    void ShiftBy(float way)
    {
        if (way == 0 && _shift == 0) {
            return;
        }
        _place = Place();
        _shift = way;
        Object().SetPosition(_place + Vec3{0, 0, way});
        Object().SetLocalScale({1, 1, way < 0 ? -1.0f : 1.0f}); // the finger points up
    }

    Ref<SceneObject> _hand;
    int _urgency = 0;
    Vec3 _place;
    float _shift = 0;
    /// None in scenes without pointers.
    StandingHands* _hands = nullptr;
};

bool StandingHands::IsBetween(Vec3 place, float above, float below) const
{
    const Vec2Int size = _screen->Size();
    const Vec3 pixel = _cameraService->WorldCamera().WorldToScreen(place);
    return pixel.x >= 0 && pixel.x < static_cast<float>(size.x) && pixel.y >= below * MenuUnit() &&
           pixel.y < static_cast<float>(size.y) - above * MenuUnit();
}

void StandingHands::Tick(float)
{
    const auto first = std::ranges::find_if(
        _hands, [&](const StandingHand* hand) { return IsBetween(hand->Place(), top, bottom); });
    _first = first == _hands.end() ? nullptr : *first;
    _isUrgent = _first && _first->Urgency() >= 0;
    // Beside an apartment the view doesn't move.
    _isFar = !_isUrgent && !_hands.empty() && _hands.front()->Urgency() >= 0 && _gameElementsWidgetService &&
             _gameElementsWidgetService->SelectedGenerator().empty();
    if (_isFar) {
        _first = _hands.front();
    }
}

float StandingHands::WayIntoView(Vec3 place) const
{
    if (!_isFar) {
        return 0;
    }
    const Camera& camera = _cameraService->WorldCamera();
    const float pixel = camera.WorldToScreen(place).y;
    const float floor = camera.WorldToScreen(place + Vec3{0, 0, 1}).y - pixel;
    const auto height = static_cast<float>(_screen->Size().y);
    const float edge = pixel > height / 2 ? height - topForHand * MenuUnit() : bottomForHand * MenuUnit();
    return (edge - pixel) / floor;
}

void StandingHands::Add(const StandingHand& hand)
{
    const auto isLessUrgent = [&](const StandingHand* other) { return other->Urgency() < hand.Urgency(); };
    _hands.insert(std::find_if(_hands.begin(), _hands.end(), isLessUrgent), &hand);
}

/// Carries whoever sleeps to where there is something to do, to show the player how.
class ErrandHand : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_hand", _hand); }
    void Inject(Container& container) override
    {
        container.Fill(_input);
        container.FillOptional(_workersSystem, _workersUseCases);
    }
    void OnUpdate(float deltaTime) override
    {
        if (!_workersUseCases) {
            return;
        }
        if (_input->IsButtonHeld(0)) { // whoever acts needs no hint
            Begin(std::nullopt);
            _quietTime = 0;
            return;
        }
        _time += deltaTime;
        _quietTime += deltaTime;
        const Workers::IWorkerController* worker =
            _errand ? _workersSystem->Find(_errand->workerId) : nullptr;
        const bool goesOn =
            worker && (worker->Model().State() == Workers::eWorkerState::IDLE) == _errand->isResting;
        if (_time >= (goesOn ? length : 1) || (_errand && !goesOn)) {
            Begin(_workersUseCases->FindErrand());
        }
        if (_errand) {
            const float way = std::clamp((_time - start) / (end - start), 0.0f, 1.0f);
            _hand->Object().SetPosition(Lerp(_errand->from, _errand->to, way * way * (3 - 2 * way)) + beside);
        }
    }

private:
    /// Of the clip "hand_drags", which takes hold first and lets go afterwards.
    static constexpr float length = 5, start = 2.5f, end = 3.4f;
    /// With those who work, though not as well as they could.
    static constexpr float patience = 10;
    static constexpr Vec3 beside{0, 0, -0.15f};

    void Begin(std::optional<Workers::Errand> errand)
    {
        _time = 0;
        _errand = std::move(errand);
        if (_errand && !_errand->isResting && _quietTime < patience) {
            _errand.reset();
        }
        _hand->Object().SetActive(false); // its clip begins anew
        if (_errand) {
            _hand->SetUrgency(_errand->isResting ? 0 : -1);
            _hand->Object().SetActive(true);
        }
    }

    Input* _input = nullptr;
    Ref<StandingHand> _hand;
    std::optional<Workers::Errand> _errand;
    float _time = 0;
    float _quietTime = 0;
    /// None in scenes without a building.
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace

void BindStandingHands(Container& container)
{
    container.Single<StandingHands, IStandingHands>();
}

void AddStandingHandsTypes(Types& types)
{
    types.Add<ErrandHand, StandingHand>();
}

} // namespace Velmora::Pointers
