#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Animations.h"
#include "engine/particles/ParticleSettings.h"
#include "engine/scene/Component.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {

class ParticleAttractor;
class Random;
struct Quad;

/// What becomes of the particles that are there when a system stops.
enum class Leftovers { FadeOut, Vanish };

/// A swarm of small pictures: dust, sparkles, flying coins. It works in the world and, below a canvas, in
/// menus. Particles fly free: once born, they don't follow their object.
class ParticleSystem : public Component, public WorldDrawing, public IAnimated {
public:
    ~ParticleSystem() override;

    /// From the beginning, together with all active systems below.
    void Play();
    /// Also those below.
    void Stop(Leftovers leftovers = Leftovers::FadeOut);
    /// Until it is stopped or its last particle is gone.
    bool IsPlaying() const { return _isPlaying; }
    std::size_t ParticleCount() const { return _particles.size(); }
    /// Exactly so many come in the first burst.
    void SetBurstCount(int count);

    int Order() const { return order; }
    void SetOrder(int newOrder);
    /// In menus, particles are drawn in the order of their canvas unless their content file gives them one.
    bool HasOwnOrder() const { return _hasOwnOrder; }

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Animate(float deltaTime) override;

    Bounds WorldBounds() const override;
    void Draw(Painter& painter, const Camera& camera) const override;
    const Component& Owner() const override { return *this; }
    /// The quad shows where the world's first unit of the particles' plane lies on the screen.
    void Draw(Painter& painter, const Quad& plane, float alpha) const;

private:
    friend class ParticleAttractor;

    /// Places are in the plane of the pictures: x and z of the world, x and y of menus.
    struct Particle {
        Vec2 position, velocity;
        float age, life;
        float size;
        float angle, spin;
        int sprite;
    };

    void PlayAlone();
    void StopAlone(Leftovers leftovers);
    void JoinStage();
    /// Whether somebody waits for them.
    bool IsAttracted() const;
    Vec2 InPlane(Vec3 vector) const { return _isFlat ? Vec2{vector.x, vector.y} : Vec2{vector.x, vector.z}; }
    void EmitFor(float deltaTime);
    /// The bursts after the one moment, up to the other.
    void Emit(float from, float to);
    void Emit(int count);
    /// How many have come to their end.
    int Move(float deltaTime);
    Vec2 PlaceOf(const Particle& particle) const;

    ParticleSettings _settings;
    bool _playsItself = false;
    bool _hasOwnOrder = false;
    std::vector<Particle> _particles; // the oldest first
    Ref<ParticleAttractor> _attractor;
    Vec2 _target;
    bool _hasTarget = false;
    float _time = 0;
    float _owed = 0; // parts of a particle
    float _scale = 1;
    bool _isFlat = false;
    bool _isPlaying = false;
    bool _isEmitting = false;
    bool _isListed = false;
    Random* _random = nullptr;
    Animations* _animations = nullptr;
    WorldRenderer* _renderer = nullptr;
};

} // namespace Velmora
