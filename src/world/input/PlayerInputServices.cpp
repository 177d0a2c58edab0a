/*
 * Polls the pointer once per tick, recognises pans and swipes, and acts on them. PlayerInputSystem
 * compares positions between ticks and reports what it finds through IPlayerInputEmitterService,
 * whose implementation here moves the camera or shows a generator. To learn where a swipe began,
 * that one asks PointerLook for the cell and the obstacles and generators for its occupant. Swipes
 * and pans are switched on and off separately, and carrying something replaces pans by scrolling
 * at the edges. Several flags last until the finger is lifted, so Tick has to run in the frame of
 * the release.
 */
#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "economy/generators/GeneratorsPorts.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"
#include "ui/framework/FrameworkPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputInstaller.h"
#include "world/input/PlayerInputPorts.h"
#include "world/input/PointerLook.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::PlayerInput {
namespace {

/// What a finger on the building does: slides move the view, a long swipe goes to look at the nearest
/// apartment on that side, and the next one returns.
class PlayerInputEmitterService : public IPlayerInputEmitterService {
public:
    void Inject(Container& container);
    void OnSwipeUp() override {}
    void OnSwipeDown() override {}
    void OnSwipeLeft(Vec2 startPosition) override { ShowNearestGenerator(startPosition, 1); }
    void OnSwipeRight(Vec2 startPosition) override { ShowNearestGenerator(startPosition, -1); }
    void OnSlide(Vec2 delta) override;

private:
    /// Towards 1, the right side, or -1, the left one. The finger pulls the building along.
    void ShowNearestGenerator(Vec2 startPosition, int side);
    // Null when no generator on that side can be shown.
    const Generators::IGeneratorController* FindNearestGenerator(Vec2Int start, int side) const;
    /// The root of whatever stands there.
    std::optional<Vec2Int> FindGridPosition(Vec2 screenPosition) const;

    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    PointerLook* _pointerLook = nullptr;
};

// Keeps the state of one finger, button 0, between ticks. The setters only store flags; their
// effect shows in the next Tick.
class PlayerInputSystem : public IPlayerInputSystem {
public:
    void Inject(Container& container);

    bool IsPlayerPanning() const override { return _isPlayerPanning; }
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    void SetPlayerIsDraging(bool isDraging) override;
    // Two flags, because they end a gesture in different places: one stops pans until Tick sees
    // the release, the other makes HandleSwipe ignore that release.
    void KeepFinger() override { _isFingerKept = _swipeBlocked = true; }
    void EnablePlayerController() override { _isPlayerControllerEnabled = true; }
    void DisablePlayerController() override { _isPlayerControllerEnabled = false; }
    void EnableCameraController() override { _isCameraControllerEnabled = true; }
    void DisableCameraController() override { _isCameraControllerEnabled = false; }
    bool IsInputOutsideUI() const override;

private:
    static constexpr float MIN_SWIPE_DISTANCE = 400;
    static constexpr float PAN_SPEED = 0.4f;
    static constexpr float AUTO_MOVE_SPEED = 300;
    /// Seconds at an edge until the view moves at that speed: whoever drops something there finds his target
    /// where he saw it.
    static constexpr float fullSpeedTime = 1.5f;
    /// About a floor.
    static constexpr float wheelStep = 30;
    /// The screens on which those hold for pixels. On any other the finger's way is scaled to them, so that
    /// the building follows the finger.
    static constexpr float swipeScreenWidth = 1080;
    static constexpr float panScreenHeight = 1000;
    /// The camera leaves smaller steps out; here they add up.
    static constexpr float leastPan = 0.32f;

    void HandleSwipe();
    void DetectSwipe(Vec2 end);
    void PanCamera();
    /// Of the screen's part that has a phone's shape: a longer one sees more of the building.
    float PhoneHeight() const;
    /// Something carried to the upper or lower edge takes the view along.
    void PanAtEdges(float deltaTime);

    Input* _input = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    Screen* _screen = nullptr;
    UI::IFilterInputService* _filterInputService = nullptr;
    IPlayerInputEmitterService* _emitterService = nullptr;
    Vec2 _startTouchPosition;
    // The position up to which the finger's way has been handed on as slides. It lags behind the
    // finger while the steps are smaller than leastPan.
    Vec2 _lastFrameMousePosition;
    // In seconds, from 0 to fullSpeedTime.
    float _timeAtEdge = 0;
    bool _isPlayerDraging = false;
    /// The finger that lets something go has not swiped.
    bool _swipeBlocked = false;
    bool _isFingerKept = false;
    // Set by the first slide that PanCamera sends for a held finger; the wheel does not set it.
    bool _isPlayerPanning = false;
    bool _isPlayerControllerEnabled = true;
    bool _isCameraControllerEnabled = true;
};

} // namespace

void PlayerInputSystem::Inject(Container& container)
{
    container.Fill(_input, _pointerEvents, _screen, _filterInputService, _emitterService);
}

void PlayerInputSystem::Initialize()
{
    _isPlayerDraging = false;
    _isPlayerControllerEnabled = _isCameraControllerEnabled = true;
}

// With both switched off, Tick does no more than clear the flags of a lifted finger.
void PlayerInputSystem::Dispose()
{
    _isPlayerControllerEnabled = _isCameraControllerEnabled = false;
}

// The order matters: swipes and pans are handled while the flags still describe the finger, and
// the release clears them last. A kept finger therefore does not pan in the frame in which it
// leaves either.
void PlayerInputSystem::Tick(float deltaTime)
{
    if (_isPlayerControllerEnabled) {
        HandleSwipe();
    }
    if (_isCameraControllerEnabled && !_isFingerKept) {
        if (_isPlayerDraging) {
            PanAtEdges(deltaTime);
        } else {
            PanCamera();
        }
    }
    // After this, IsPlayerPanning is false already in the frame of the release; whoever tells a
    // tap from a pan by it has to ask before this point.
    if (_input->IsButtonUp(0)) {
        // Wherever the finger leaves, also over a button: the next tap counts.
        _isPlayerPanning = _isFingerKept = false;
    }
}

void PlayerInputSystem::SetPlayerIsDraging(bool isDraging)
{
    _isPlayerDraging = isDraging;
    // The next thing carried to an edge starts slowly again.
    _timeAtEdge = isDraging ? _timeAtEdge : 0;
    // Only raised here, never lowered: the drag may end before HandleSwipe sees the release, which
    // must still find the block.
    _swipeBlocked = _swipeBlocked || isDraging;
}

// Also false while something is carried, wherever the pointer is.
bool PlayerInputSystem::IsInputOutsideUI() const
{
    return !_isPlayerDraging && !_pointerEvents->IsOverCanvas(_input->MousePosition());
}

void PlayerInputSystem::HandleSwipe()
{
    if (_input->IsButtonDown(0)) {
        _startTouchPosition = _input->MousePosition();
    }
    // The block is taken down as soon as a release is seen, before the later conditions can end
    // the chain. So it covers one release, even one that is canceled or happens over a menu, and
    // does not swallow the swipe after it.
    if (_input->IsButtonUp(0) && !std::exchange(_swipeBlocked, false) && !_input->IsCanceled() &&
        !_filterInputService->IsFilterEnabled() && IsInputOutsideUI()) {
        DetectSwipe(_input->MousePosition());
    }
}

void PlayerInputSystem::DetectSwipe(Vec2 end)
{
    // Both axes are scaled by the width. On a screen 540 wide the factor is 2, so 210 pixels
    // become 420 and pass, while 200 become exactly 400 and do not.
    const Vec2 way = (end - _startTouchPosition) * (swipeScreenWidth / static_cast<float>(_screen->Size().x));
    if (way.Length() <= MIN_SWIPE_DISTANCE) {
        return;
    }
    // The longer axis decides, and a tie goes sideways: (300, 300) is about 424 long and counts as
    // a swipe to the right.
    if (std::abs(way.y) > std::abs(way.x)) {
        way.y > 0 ? _emitterService->OnSwipeUp() : _emitterService->OnSwipeDown();
    } else if (way.x > 0) {
        // The start is passed on in unscaled pixels, since it is used to look up a cell on the
        // real screen.
        _emitterService->OnSwipeRight(_startTouchPosition);
    } else {
        _emitterService->OnSwipeLeft(_startTouchPosition);
    }
}

void PlayerInputSystem::PanCamera()
{
    const Vec2 pointer = _input->MousePosition();
    if (!IsInputOutsideUI()) {
        if (_input->IsButtonHeld(0)) {
            // So that the view does not jump when the finger leaves the menu.
            _lastFrameMousePosition = pointer;
        }
        return;
    }
    // The wheel needs no button and is not scaled to the screen; a turn of 1 slides by -30.
    if (_input->Wheel() != 0) {
        _emitterService->OnSlide({0, -_input->Wheel() * wheelStep});
    }
    if (_input->IsButtonDown(0)) {
        _lastFrameMousePosition = pointer;
    } else if (_input->IsButtonHeld(0)) {
        // With a PhoneHeight of 2000 the factor is 0.4 * 1000 / 2000 = 0.2, so 10 pixels slide by
        // 2.
        const Vec2 delta =
            (pointer - _lastFrameMousePosition) * (PAN_SPEED * panScreenHeight / PhoneHeight());
        // A smaller step leaves the last position alone, so that the next frame measures from
        // there. At a factor of 0.4, half a pixel gives 0.2 and waits; another half makes 0.4 and
        // is sent.
        if (delta.Length() >= leastPan) {
            _lastFrameMousePosition = pointer;
            _emitterService->OnSlide(delta);
            _isPlayerPanning = true;
        }
    }
}

float PlayerInputSystem::PhoneHeight() const
{
    const Vec2Int size = _screen->Size();
    // At 1080 by 2400 this is 1080 * 16 / 9 = 1920; at 1920 by 1080 the real height, 1080, is the
    // smaller one.
    return std::min(static_cast<float>(size.y), static_cast<float>(size.x) * 16 / 9);
}

void PlayerInputSystem::PanAtEdges(float deltaTime)
{
    // As a share of the screen, from 0 at the bottom to 1 at the top.
    const float height = _input->MousePosition().y / static_cast<float>(_screen->Size().y);
    const bool isAtTop = height > 5.0f / 6;
    // Leaving the outer sixths or lifting the finger starts the acceleration anew.
    if (!_input->IsButtonHeld(0) || (!isAtTop && height >= 1.0f / 6)) {
        _timeAtEdge = 0;
        return;
    }
    _timeAtEdge = std::min(_timeAtEdge + deltaTime, fullSpeedTime);
    const float share = _timeAtEdge / fullSpeedTime;
    // The share is squared for a gentle start: after 0.75 seconds it is 0.5, and the speed a
    // quarter of the full one, 75 per second.
    const float step = AUTO_MOVE_SPEED * share * share * deltaTime;
    // At the top the slide is negative, like that of a finger pulling the building down.
    _emitterService->OnSlide({0, isAtTop ? -step : step});
}

void PlayerInputEmitterService::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _obstaclesSystem, _cameraSystem, _gameElementsWidgetService,
                   _pointerLook);
}

void PlayerInputEmitterService::OnSlide(Vec2 delta)
{
    _cameraSystem->PanCamera(delta);
}

void PlayerInputEmitterService::ShowNearestGenerator(Vec2 startPosition, int side)
{
    // While a generator is selected, a swipe to either side just returns, wherever it began.
    if (!_gameElementsWidgetService->SelectedGenerator().empty()) {
        _gameElementsWidgetService->OnReturnButtonClicked();
        return;
    }
    const std::optional<Vec2Int> start = FindGridPosition(startPosition);
    const Generators::IGeneratorController* nearest = start ? FindNearestGenerator(*start, side) : nullptr;
    // Only the nearest one is considered. If its level is 0 the swipe shows nothing, even when a
    // higher one stands farther off.
    if (nearest && nearest->Model().Level > 0) {
        _gameElementsWidgetService->OnShowButtonClicked(nearest->Model().Id);
    }
}

const Generators::IGeneratorController* PlayerInputEmitterService::FindNearestGenerator(Vec2Int start,
                                                                                        int side) const
{
    const Generators::IGeneratorController* nearest = nullptr;
    int least = 0;
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        const Generators::IGeneratorView* view = generator->View();
        const Vec2Int way = generator->Model().GridPosition - start;
        // Squared distances are enough for comparing: a way of (3, 4) counts as 25.
        const int distance = way.x * way.x + way.y * way.y;
        // A camera position that is the view's own object does not count as one to go to.
        const bool canBeShown = view && view->CameraPosition() != &view->GetSceneObject();
        // They are two cells wide: who begins above the right half still swipes towards them.
        const bool isOnThatSide = side > 0 ? way.x >= -1 : way.x <= 0;
        // On a tie the earlier one in the list stays. A swipe that begins on a generator that can
        // be shown finds that one, at distance 0, to whichever side it goes.
        if (canBeShown && isOnThatSide && (!nearest || distance < least)) {
            nearest = generator;
            least = distance;
        }
    }
    return nearest;
}

// None when no cell lies under that point. An obstacle or generator answers with its own position,
// so every cell it occupies gives the same start; otherwise the cell's coordinates are used.
std::optional<Vec2Int> PlayerInputEmitterService::FindGridPosition(Vec2 screenPosition) const
{
    const Grid::ICellController* cell = _pointerLook->FindCell(screenPosition);
    if (!cell) {
        return std::nullopt;
    }
    const std::string& occupant = cell->Model().OccupantId();
    if (const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(occupant)) {
        return obstacle->Model().GridPosition;
    }
    const Generators::IGeneratorController* generator = _generatorsSystem->Find(occupant);
    return generator ? generator->Model().GridPosition : cell->Model().Coordinates();
}

// The three need one another in a circle: the input system calls the emitter, the emitter asks
// PointerLook, and PointerLook asks the input system. Their partners therefore arrive through
// Inject, not through constructors.
void PlayerInputModuleInstaller::InstallBindings(Container& container)
{
    container.Single<PlayerInputSystem, IPlayerInputSystem>();
    container.Single<PointerLook>();
    container.Single<PlayerInputEmitterService, IPlayerInputEmitterService>();
}

} // namespace Velmora::PlayerInput
