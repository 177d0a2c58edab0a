#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {
class Random;
class Sprite;
class SpriteRenderer;
} // namespace Velmora

namespace Velmora::Exterior {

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

} // namespace Velmora::Exterior
