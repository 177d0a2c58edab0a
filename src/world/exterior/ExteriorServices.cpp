/*
 * Fills the sky with clouds and registers the classes of the exterior. A CloudsView takes its
 * settings and its random source, spawns its clouds on the first update and from then on moves
 * them between two x bounds. Spawning and moving share the list of clouds, which stays empty
 * without a prefab, so that the updates then have nothing to do. The last two functions bind the
 * use cases and list the components for the type registry.
 */
#include "world/exterior/ExteriorInstaller.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/world/SpriteRenderer.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/exterior/ExteriorView.h"
#include "world/exterior/GridExteriorUseCases.h"

namespace Velmora::Exterior {
namespace {

/// Lets clouds drift to and fro. They float along its x axis, at heights along its y axis.
class CloudsView : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;

private:
    struct Cloud {
        Ref<SceneObject> object;
        // A size without a sign: the direction lives in isMovingRight, so turning round leaves the
        // speed alone.
        float speed;
        bool isMovingRight;
    };

    void SpawnCloud();

    Ref<SceneObject> _cloudPrefab;
    std::vector<std::shared_ptr<Sprite>> _cloudSprites;
    int _cloudCount = 5;
    Vec2 _xBounds{-10, 10};
    Vec2 _yRange{-2, 2};
    /// Units a second.
    Vec2 _speedRange{1, 2};
    std::vector<Cloud> _clouds;
    Random* _random = nullptr;
};

} // namespace

void CloudsView::Describe(Fields& fields)
{
    fields("_cloudPrefab", _cloudPrefab)("_cloudSprites", _cloudSprites)("_cloudCount", _cloudCount);
    fields("_xBounds", _xBounds)("_yRange", _yRange)("_speedRange", _speedRange);
}

void CloudsView::Inject(Container& container)
{
    container.Fill(_random);
}

void CloudsView::OnFirstUpdate()
{
    if (!_cloudPrefab) {
        Log::Warning("Cloud prefab is missing");
        return;
    }
    // std::clamp is undefined when its lower bound exceeds the upper one, so bounds given as {10,
    // -10} become {-10, 10} before a cloud uses them.
    _xBounds = {std::min(_xBounds.x, _xBounds.y), std::max(_xBounds.x, _xBounds.y)};
    for (int i = 0; i < _cloudCount; ++i) {
        SpawnCloud();
    }
}

void CloudsView::SpawnCloud()
{
    SceneObject& object = Object().AddCopy(*_cloudPrefab);
    object.SetActive(true);
    auto* picture = object.Get<SpriteRenderer>();
    if (picture && !_cloudSprites.empty()) {
        const int choice = _random->Range(0, static_cast<int>(_cloudSprites.size()));
        picture->SetSprite(_cloudSprites[static_cast<std::size_t>(choice)]);
    }
    const Vec2 place{_random->Range(_xBounds.x, _xBounds.y), _random->Range(_yRange.x, _yRange.y)};
    object.SetLocalPosition({place.x, place.y, 0});
    _clouds.push_back({&object, _random->Range(_speedRange.x, _speedRange.y), _random->Next() > 0.5});
}

void CloudsView::OnUpdate(float deltaTime)
{
    for (Cloud& cloud : _clouds) {
        Vec3 place = cloud.object->LocalPosition();
        const float step = cloud.speed * deltaTime;
        // Clamping lands exactly on the bound, which makes the == below reliable. At 9.9, moving
        // right at speed 2 for 0.1 seconds, 10.1 becomes 10; the cloud turns left and gets a new
        // height.
        place.x = std::clamp(place.x + (cloud.isMovingRight ? step : -step), _xBounds.x, _xBounds.y);
        if (place.x == (cloud.isMovingRight ? _xBounds.y : _xBounds.x)) {
            cloud.isMovingRight = !cloud.isMovingRight;
            place.y = _random->Range(_yRange.x, _yRange.y);
        }
        cloud.object->SetLocalPosition(place);
    }
}

void ExteriorInstaller::InstallBindings(Container& container)
{
    container.Single<GridExteriorUseCases>();
}

void AddExteriorTypes(Types& types)
{
    types.Add<CloudsView, EndLevelAnimationController, ExteriorView>();
}

} // namespace Velmora::Exterior
