/*
 * Gives birth to particles, moves them and draws them, in the world or in menus. Play resets the
 * clock and enters the system in the animations; from then on Animate moves the living, emits new
 * ones and takes the system off the list once emission has ended and none is left. An attractor
 * changes just the place that PlaceOf reports, while the stored positions keep to their own
 * flight. JoinStage has to run before the first emission, because it chooses the plane in which
 * InPlane reads vectors.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "engine/drawing/Painter.h"
#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleGraphic.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"

namespace Velmora {
namespace {

constexpr float radian = std::numbers::pi_v<float> / 180;

Vec2 Toward(float degrees)
{
    return {std::cos(degrees * radian), std::sin(degrees * radian)};
}

} // namespace

ParticleSystem::~ParticleSystem()
{
    if (_isListed) {
        _animations->Remove(*this);
    }
}

void ParticleSystem::Describe(Fields& fields)
{
    _settings.Describe(fields);
    fields("order", order)("playsItself", _playsItself);
}

void ParticleSystem::Offer(Operations& operations)
{
    operations("Play", this, &ParticleSystem::Play);
}

void ParticleSystem::Inject(Container& container)
{
    container.Fill(_random, _animations, _renderer);
    _hasOwnOrder = order != 0;
}

void ParticleSystem::OnEnabled()
{
    _renderer->Add(*this);
    if (_playsItself) {
        PlayAlone();
    }
}

void ParticleSystem::OnDisabled()
{
    _renderer->Remove(*this);
    // An attracted system that doesn't loop stays listed while disabled, so that its particles
    // still arrive. A loop would never end by itself and is stopped.
    if (!IsAttracted() || _settings.isLoop) {
        StopAlone(Leftovers::Vanish);
    }
}

bool ParticleSystem::IsAttracted() const
{
    return _attractor && _attractor->IsEnabled();
}

void ParticleSystem::SetBurstCount(int count)
{
    if (_settings.bursts.empty()) {
        _settings.bursts.emplace_back();
    }
    _settings.bursts.front().count = count;
}

void ParticleSystem::SetOrder(int newOrder)
{
    order = newOrder;
    if (ParticleGraphic* graphic = Object().Get<ParticleGraphic>()) {
        graphic->Reorder();
    }
}

void ParticleSystem::Play()
{
    PlayAlone();
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>()) {
        if (system != this) {
            system->PlayAlone();
        }
    }
}

// Particles still in flight from an earlier run stay; the clock and the emission begin anew.
void ParticleSystem::PlayAlone()
{
    JoinStage();
    _isPlaying = _isEmitting = true;
    _time = _owed = 0;
    if (!std::exchange(_isListed, true)) {
        _animations->Add(*this);
    }
    // Bursts at 0 come at once: the lower end is excluded, so it has to lie below 0.
    Emit(-1, 0);
}

void ParticleSystem::JoinStage()
{
    _isFlat = Object().GetUpwards<Canvas>() != nullptr;
    if (_isFlat && !Object().Get<ParticleGraphic>()) {
        Object().Add<ParticleGraphic>();
    }
}

void ParticleSystem::Stop(Leftovers leftovers)
{
    // Inactive ones too, since a disabled system can still have particles on their way to an
    // attractor.
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>(Include::Inactive)) {
        system->StopAlone(leftovers);
    }
}

void ParticleSystem::StopAlone(Leftovers leftovers)
{
    // The system stays listed, so the next Animate deals with what is left. Particles whose age
    // equals their life are counted by Move there and so still reach onArrival.
    _isPlaying = _isEmitting = false;
    if (leftovers == Leftovers::Vanish) {
        if (IsAttracted()) {
            for (Particle& particle : _particles) {
                particle.age = particle.life; // so that it arrives in the next frame
            }
        } else {
            _particles.clear();
        }
    }
}

void ParticleSystem::Emit(float from, float to)
{
    for (const ParticleBurst& burst : _settings.bursts) {
        if (burst.at > from && burst.at <= to) {
            Emit(burst.count);
        }
    }
}

void ParticleSystem::Emit(int count)
{
    const Affine& place = Object().ToWorld();
    const Vec2 origin = InPlane(place.origin), right = InPlane(place.x);
    const Vec2 up = InPlane(_isFlat ? place.y : place.z);
    // Size and gravity follow the length of the up axis. EmitFor comes here even with a count of
    // 0, which keeps the scale current while emission lasts.
    _scale = up.Length();
    const auto choose = [this](Vec2 range) { return _random->Range(range.x, range.y); };
    const auto turned = [&](Vec2 vector) { return right * vector.x + up * vector.y; };
    for (int i = 0; i < count; ++i) {
        const Vec2 area = _settings.area * 0.5f;
        // With direction 90 and spread 60, the choice lies between 60 and 120 degrees.
        const float direction = _settings.direction + choose({-0.5f, 0.5f}) * _settings.spread;
        const Vec2 offset{choose({-area.x, area.x}), choose({-area.y, area.y})};
        Particle& particle = _particles.emplace_back();
        particle.position = origin + turned(offset);
        particle.velocity = turned(Toward(direction) * choose(_settings.speed));
        particle.age = 0;
        // Never 0, as the age is divided by it.
        particle.life = std::max(choose(_settings.life), 0.001f);
        particle.size = choose(_settings.size) * _scale;
        particle.angle = choose(_settings.angle);
        particle.spin = choose(_settings.spin);
        particle.sprite = _random->Range(0, static_cast<int>(_settings.sprites.size()));
    }
}

void ParticleSystem::EmitFor(float deltaTime)
{
    const float before = _time, duration = std::max(_settings.duration, 0.01f);
    _time += deltaTime;
    Emit(before, std::min(_time, duration));
    // After a frame of hours, as many as are seen at a time will do.
    _owed += _settings.rate * std::min(deltaTime, _settings.life.y);
    // At a rate of 30 and frames of 0.05 seconds, 1.5 are owed: one comes now, and the half left
    // over makes it two in the next frame.
    const float whole = std::floor(_owed);
    _owed -= whole;
    Emit(static_cast<int>(whole));
    if (_time >= duration) {
        _isEmitting = _settings.isLoop;
        if (_isEmitting) {
            // With a duration of 1, a time of 1.1 becomes 0.1, and the new round's bursts from 0
            // up to 0.1 come in this same frame.
            _time = std::fmod(_time, duration);
            Emit(-1, _time);
        }
    }
}

void ParticleSystem::Animate(float deltaTime)
{
    _hasTarget = IsAttracted();
    if (_hasTarget) {
        _target = InPlane(_attractor->Object().Position());
    }
    // Moves first, so that particles born in this frame start with age 0 at their birthplace.
    const int arrivals = Move(deltaTime);
    if (_isEmitting) {
        EmitFor(deltaTime);
    }
    if (!_isEmitting && _particles.empty()) {
        _isPlaying = _isListed = false;
        _animations->Remove(*this);
    }
    // Comes last, when the list entry is settled: a handler that calls Play gets the system listed
    // again. The attractor is asked anew before each call, in case a handler disables it.
    for (int i = 0; i < arrivals && IsAttracted(); ++i) {
        _attractor->onArrival();
    }
}

int ParticleSystem::Move(float deltaTime)
{
    const float gravity = _settings.gravity * _scale * deltaTime;
    // The power makes the loss independent of the frame rate: with a drag of 0.5, half the speed
    // is left after one second, in one step or in ten.
    const float kept = std::pow(1 - std::clamp(_settings.drag, 0.0f, 1.0f), deltaTime);
    for (Particle& particle : _particles) {
        particle.age += deltaTime;
        particle.velocity.y -= gravity;
        particle.velocity = particle.velocity * kept;
        particle.position += particle.velocity * deltaTime;
        particle.angle += particle.spin * deltaTime;
    }
    return static_cast<int>(
        std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; }));
}

Vec2 ParticleSystem::PlaceOf(const Particle& particle) const
{
    if (!_hasTarget) {
        return particle.position;
    }
    // First its own way, then ever more straight to the target, where its life ends wherever that is by then.
    const float part = particle.age / particle.life;
    // Halfway through life, 0.125 of the way to the target is made; at 0.9 it is 0.729.
    return Lerp(particle.position, _target, part * part * part);
}

Bounds ParticleSystem::WorldBounds() const
{
    Bounds bounds;
    if (_isFlat) {
        return bounds;
    }
    const float depth = Object().Position().y;
    for (const Particle& particle : _particles) {
        const Vec2 place = PlaceOf(particle);
        // A full size to each side, where half would do unturned: a square picture turned by 45
        // degrees reaches 0.71 of its size.
        bounds.Include({place.x - particle.size, depth, place.y - particle.size});
        bounds.Include({place.x + particle.size, depth, place.y + particle.size});
    }
    return bounds;
}

void ParticleSystem::Draw(Painter& painter, const Camera& camera) const
{
    if (_isFlat) {
        return;
    }
    const float depth = Object().Position().y;
    const auto onScreen = [&](float x, float z) {
        const Vec3 pixel = camera.WorldToScreen({x, depth, z});
        return Vec2{pixel.x, pixel.y};
    };
    const Vec2 origin = onScreen(0, 0);
    Draw(painter, {origin, onScreen(1, 0) - origin, onScreen(0, 1) - origin}, 1);
}

void ParticleSystem::Draw(Painter& painter, const Quad& plane, float alpha) const
{
    if (_settings.sprites.empty()) {
        return;
    }
    for (const Particle& particle : _particles) {
        const Sprite* sprite = _settings.sprites[static_cast<std::size_t>(particle.sprite)].get();
        if (!sprite) {
            continue;
        }
        const float part = particle.age / particle.life;
        const Vec2 pixels{static_cast<float>(sprite->Size().x), static_cast<float>(sprite->Size().y)};
        // The longer side gets the size: 200 by 100 pixels at 0.3 become 0.3 by 0.15.
        const Vec2 size = pixels * (particle.size * _settings.SizeAt(part) / std::max(pixels.x, pixels.y));
        const Vec2 across = particle.angle == 0 ? Vec2{1, 0} : Toward(particle.angle);
        const Vec2 right = plane.right * across.x + plane.up * across.y;
        const Vec2 up = plane.up * across.x - plane.right * across.y;
        // The quad starts at a corner, so half of each side is taken off the centre.
        const Quad quad{plane.At(PlaceOf(particle)) - right * (size.x / 2) - up * (size.y / 2),
                        right * size.x, up * size.y};
        Color tint = _settings.ColorAt(part);
        tint.a *= alpha;
        painter.DrawFleeting(*sprite, quad, tint);
    }
}

} // namespace Velmora
