#include "tutorial/pointers/WorldPointer.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/Camera.h"

namespace Velmora::Pointers {

void WorldPointer::Describe(Fields& fields)
{
    fields.Required("_animator", _animator);
    fields("_scaleOnMinZoom", _scaleOnMinZoom)("_scaleOnMaxZoom", _scaleOnMaxZoom);
}

void WorldPointer::Inject(Container& container)
{
    container.Fill(_cameraService);
}

void WorldPointer::Begin(bool isVisible, Callback<void()> onFinished)
{
    _followingObject = nullptr;
    _offset = {};
    _animator->SetBool("IsVisible", isVisible);
    _sequence.Renew(GetTweens(), Previous::Kill)
        .SetTag("UI")
        .AppendInterval(1)
        .AppendCallback(std::move(onFinished));
}

void WorldPointer::Show(Vec3 worldPoint, Callback<void()> onFinished)
{
    Begin(true, std::move(onFinished));
    MoveToPosition(worldPoint);
}

void WorldPointer::Follow(SceneObject& worldObject, Vec3 offset, Callback<void()> onFinished)
{
    Show(worldObject.Position(), std::move(onFinished));
    _followingObject = &worldObject;
    _offset = offset;
}

void WorldPointer::Hide(Callback<void()> onFinished)
{
    Begin(false, std::move(onFinished));
}

void WorldPointer::MoveToPosition(Vec3 worldPoint)
{
    Object().SetPosition(worldPoint - (_offset + _cameraService->WorldCamera().Forward() * distance));
}

float WorldPointer::CalculateScale() const
{
    return Lerp(_cameraService->ZoomFactor(), _scaleOnMinZoom, std::clamp(_scaleOnMaxZoom, 0.0f, 1.0f));
}

void WorldPointer::OnLateUpdate(float)
{
    const float scale = CalculateScale();
    Object().SetLocalScale({scale, scale, scale});
    if (_followingObject) {
        MoveToPosition(_followingObject->Position());
    }
}

void WorldPointerService::Inject(Container& container)
{
    container.Fill(_pointer);
}

void WorldPointerService::OnInjected()
{
    _pointer->Object().SetActive(false);
}

void WorldPointerService::ShowWorldPointer(Vec3 worldPoint, Callback<void()> onFinished)
{
    _pointer->Object().SetActive(true);
    _pointer->Show(worldPoint, std::move(onFinished));
}

void WorldPointerService::ShowWorldPointer(SceneObject& worldObject, Vec3 offset, Callback<void()> onFinished)
{
    _pointer->Object().SetActive(true);
    _pointer->Follow(worldObject, offset, std::move(onFinished));
}

void WorldPointerService::HideWorldPointer(Callback<void()> onFinished)
{
    _pointer->Hide({_pointer, [this, onFinished] {
                        _pointer->Object().SetActive(false);
                        onFinished();
                    }});
}

} // namespace Velmora::Pointers
