/*
 * Simulates particles on the CPU and draws them either as sprites that face the viewer or as one
 * merged mesh. Each step ages and moves the particles, removes those that ended, tells the
 * sub-emitters and then emits what is due. Particles live in the space that Space selects, so
 * births, gravity, bounds and drawing convert through SpaceToWorld and WorldToSpace. New particles
 * all pass through Begin, whose Notify can make other systems emit in turn.
 */
#include "engine/render/particle_system.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <numbers>

#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

// A single number gives a fixed value; otherwise two numbers are read as the ends of the range.
void FieldTraits<Spread>::Read(Spread& spread, const Foundation::Json& json, FieldReader& reader) {
    if (json.IsNumber()) {
        spread = static_cast<float>(json.AsNumber());
        return;
    }
    Vec2 ends(0);
    FieldTraits<Vec2>::Read(ends, json, reader);
    spread = {ends.x, ends.y};
}

void ParticleBurst::Describe(Type<ParticleBurst>& type) {
    type.Field("time", &ParticleBurst::Time);
    type.Field("count", &ParticleBurst::Count);
}

void SubEmitter::Describe(Type<SubEmitter>& type) {
    type.Field("system", &SubEmitter::System);
    type.Field("when", &SubEmitter::When);
    type.Field("count", &SubEmitter::Count);
}

void ParticleSystem::Describe(Type<ParticleSystem>& type) {
    type.Inherit<Renderer>();
    type.Field("duration", &ParticleSystem::Duration);
    type.Field("loop", &ParticleSystem::Loop);
    type.Field("playOnEnable", &ParticleSystem::PlayOnEnable);
    type.Field("startDelay", &ParticleSystem::StartDelay);
    type.Field("simulationSpeed", &ParticleSystem::SimulationSpeed);
    type.Field("unscaledTime", &ParticleSystem::UnscaledTime);
    type.Field("emits", &ParticleSystem::Emits);
    type.Field("rate", &ParticleSystem::Rate);
    type.Field("bursts", &ParticleSystem::Bursts);
    type.Field("maxCount", &ParticleSystem::MaxCount);
    type.Field("shape", &ParticleSystem::Shape);
    type.Field("shapeSize", &ParticleSystem::ShapeSize);
    type.Field("coneAngle", &ParticleSystem::ConeAngle);
    type.Field("space", &ParticleSystem::Space);
    type.Field("customSpace", &ParticleSystem::CustomSpace);
    type.Field("subEmittersOn", &ParticleSystem::SubEmittersOn);
    type.Field("subEmitters", &ParticleSystem::SubEmitters);
    type.Field("startLifetime", &ParticleSystem::StartLifetime);
    type.Field("startSpeed", &ParticleSystem::StartSpeed);
    type.Field("startSize", &ParticleSystem::StartSize);
    type.Field("startRotation", &ParticleSystem::StartRotation);
    type.Field("spin", &ParticleSystem::Spin);
    type.Field("startColour", &ParticleSystem::StartColour);
    type.Field("sizeMultiplier", &ParticleSystem::SizeMultiplier);
    type.Field("speedMultiplier", &ParticleSystem::SpeedMultiplier);
    type.Field("sizeOverLife", &ParticleSystem::SizeOverLife);
    type.Field("colourOverLife", &ParticleSystem::ColourOverLife);
    type.Field("gravity", &ParticleSystem::Gravity);
    type.Field("drag", &ParticleSystem::Drag);
    type.Field("sprite", &ParticleSystem::Sprite);
    type.Field("mesh", &ParticleSystem::Mesh);
    type.Operation("Play", &ParticleSystem::Play);
    type.Operation("Stop", &ParticleSystem::Stop);
    type.Operation("Clear", &ParticleSystem::Clear);
}

template <class Action>
void ParticleSystem::ForChildren(Action&& action) const {
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>(true)) {
        // Leaves out this system, which the search may return too, since the callers have already
        // dealt with it.
        if (system != this) action(*system);
    }
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    // Seeded from the object's id, so objects with different ids get different seeds, and enabling
    // one again repeats its sequence.
    _random = Foundation::Random(static_cast<uint64_t>(Object().InstanceId()));
    if (PlayOnEnable) Play(false);
}

void ParticleSystem::OnDeactivated() {
    // The next time it starts anew, maybe in another place.
    Stop(false);
    Clear(false);
}

// Does not restart a system that is already playing. A fresh start resets delay, time and the owed
// fraction, but keeps particles that are still there.
void ParticleSystem::Play(bool withChildren) {
    if (!_playing) {
        _playing = true;
        _delay = StartDelay;
        _time = _owed = 0;
    }
    // Children are called with false, so that they don't search for children of their own.
    if (withChildren) ForChildren([](ParticleSystem& child) { child.Play(false); });
}

// Ends emission only. Particles that exist go on moving until their lifetime is over, and IsAlive
// stays true until then.
void ParticleSystem::Stop(bool withChildren) {
    _playing = false;
    if (withChildren) ForChildren([](ParticleSystem& child) { child.Stop(false); });
}

void ParticleSystem::Clear(bool withChildren) {
    // These particles just vanish: sub-emitters get no Death for them.
    _particles.clear();
    if (withChildren) ForChildren([](ParticleSystem& child) { child.Clear(false); });
}

bool ParticleSystem::IsAlive(bool withChildren) const {
    if (_playing || !_particles.empty()) return true;
    bool alive = false;
    if (withChildren) ForChildren([&](const ParticleSystem& child) { alive |= child.IsAlive(false); });
    return alive;
}

// The object whose space holds the particles; null stands for the world. A custom space without
// its object falls back to the system's own.
const SceneObject* ParticleSystem::SpaceObject() const {
    if (Space == ParticleSpace::World) return nullptr;
    const SceneObject* custom = Space == ParticleSpace::Custom ? CustomSpace.Get() : nullptr;
    return custom ? custom : &Object();
}

Mat4 ParticleSystem::SpaceToWorld() const {
    const SceneObject* space = SpaceObject();
    return space ? space->LocalToWorld() : Mat4(1);
}

Mat4 ParticleSystem::WorldToSpace() const {
    const SceneObject* space = SpaceObject();
    return space ? space->WorldToLocal() : Mat4(1);
}

float ParticleSystem::CurrentSize(const Particle& particle) const {
    return particle.StartSize * SizeOverLife.Evaluate(particle.Age());
}

Colour ParticleSystem::CurrentColour(const Particle& particle) const {
    return particle.StartColour * ColourOverLife.Evaluate(particle.Age());
}

void ParticleSystem::OnUpdate() {
    const auto& clock = Foundation::Clock::Current();
    Simulate(UnscaledTime ? clock.UnscaledDeltaTime() : clock.DeltaTime());
}

void ParticleSystem::Simulate(float seconds) {
    seconds *= SimulationSpeed;
    // With no time passed nothing happens at all, so a SimulationSpeed of 0 freezes both movement
    // and emission.
    if (seconds <= 0) return;

    // Gravity points down in the world and is turned into the particles' space. The w of 0 keeps
    // the space's position out of it.
    const Vec3 gravity = Gravity == 0 ? Vec3(0) : Vec3(WorldToSpace() * Vec4(0, -Gravity, 0, 0));
    // Drag is the share of speed lost in a second, whatever the length of the steps: with 0.5,
    // half is kept after 1 second and a quarter after 2. A drag of 1 stops particles at once.
    const float kept = std::pow(1 - std::clamp(Drag, 0.0f, 1.0f), seconds);
    std::vector<Vec3> ended;
    for (Particle& particle : _particles) {
        particle.RemainingLifetime -= seconds;
        // The velocity changes first, and the position then uses the new one.
        particle.Velocity = (particle.Velocity + gravity * seconds) * kept;
        particle.Position += particle.Velocity * seconds;
        particle.Rotation += particle.Spin * seconds;
        if (particle.RemainingLifetime <= 0) ended.push_back(particle.Position);
    }
    std::erase_if(_particles, [](const Particle& particle) { return particle.RemainingLifetime <= 0; });
    // Told only after the loop and the removal, because a sub-emitter may emit back into this
    // system and grow _particles, which would break a running loop. The removal also makes room
    // under MaxCount first.
    for (const Vec3& position : ended)
        Notify(ParticleMoment::Death, position);

    // Comes last, so new particles start with their full lifetime and aren't moved in the step
    // that made them.
    if (_playing) EmitDue(seconds);
}

void ParticleSystem::EmitDue(float seconds) {
    _delay -= seconds;
    if (_delay > 0) return;
    // With 0.3 left to wait and a step of 0.5, _delay is now -0.2 and 0.2 seconds remain for
    // emission. In later steps _delay starts at 0 and the whole step counts.
    seconds = std::min(seconds, -_delay);  // what is left of this step after the delay
    _delay = 0;

    // The lower limit keeps the division by turn below valid for a Duration of 0.
    const float before = _time, turn = std::max(Duration, 0.001f);
    const bool ends = !Loop && before + seconds >= turn;
    // A system that doesn't loop stops exactly at its end, so the last step emits only for the
    // time that was left. A looping one lets _time run on past the turn.
    _time += ends ? turn - before : seconds;
    _owed += Rate * (_time - before);
    // Only whole particles are emitted and the fraction waits: a Rate of 10 over 0.25 seconds owes
    // 2.5, so 2 come now and 0.5 is carried over.
    const int due = static_cast<int>(_owed);
    _owed -= static_cast<float>(due);
    // Time and debt advance even when Emits is off, so switching it on later doesn't release a
    // pile of particles.
    if (Emits) {
        Emit(due);
        for (const ParticleBurst& burst : Bursts) {
            // How often its moment, which comes again each turn, has passed.
            const auto passed = [&](float time) { return std::ceil((time - burst.Time) / turn); };
            // With a turn of 2 and a burst at 0.5, a step from 2.4 to 2.6 goes from ceil(0.95) = 1
            // to ceil(1.05) = 2, which is one burst. The start of a step counts and its end
            // doesn't, so a burst at 0 comes in the first step and none comes twice.
            const int times = Loop ? static_cast<int>(std::max(0.0f, passed(_time)) - std::max(0.0f, passed(before)))
                                   : burst.Time >= before && burst.Time < _time;
            Emit(times * burst.Count);
        }
    }
    if (ends) _playing = false;
}

// Works whether the system plays or not. Particles start at the object's own position, brought
// into their space.
void ParticleSystem::Emit(int count) {
    const Mat4 toSpace = WorldToSpace() * Object().LocalToWorld();
    for (int i = 0; i < count; ++i)
        Begin(Vec3(toSpace[3]), toSpace);
}

// Only the place comes from the caller; the shape's direction and scale are still those of this
// object.
void ParticleSystem::EmitAt(const Vec3& worldPosition, int count) {
    const Mat4 fromWorld = WorldToSpace();
    for (int i = 0; i < count; ++i)
        Begin(Vec3(fromWorld * Vec4(worldPosition, 1)), fromWorld * Object().LocalToWorld());
}

void ParticleSystem::Begin(const Vec3& origin, const Mat4& shapeToSpace) {
    // When full, the new particle is dropped rather than an old one, and no Birth is told.
    if (_particles.size() >= MaxCount) return;
    const auto anywhere = [&] {
        return Vec3(_random.Range(-1.0f, 1.0f), _random.Range(-1.0f, 1.0f), _random.Range(-1.0f, 1.0f));
    };
    Vec3 place(0), direction(0, 0, 1);
    if (Shape == ParticleShape::Ball) {
        // Draws from a cube until the point lies in the unit ball, which fills the ball evenly.
        // Points close to the centre are refused because they give no clear direction.
        do {
            place = anywhere();
        } while (glm::length(place) > 1 || glm::length(place) < 0.01f);
        direction = glm::normalize(place);
    } else if (Shape == ParticleShape::Box) {
        place = anywhere();
    } else if (Shape == ParticleShape::Cone) {
        // The root spreads points evenly over the disc: a draw of 0.25 gives the radius 0.5, and
        // that inner disc has just a quarter of the area.
        const float around = _random.Range(0.0f, 2 * std::numbers::pi_v<float>), out = std::sqrt(_random.NextFloat());
        const Vec3 side(std::cos(around), std::sin(around), 0);
        place = side * out;
        // The lean grows from the axis to the rim: at a ConeAngle of 30, a point halfway out leans
        // by 15 degrees.
        const float lean = glm::radians(ConeAngle) * out;
        direction = side * std::sin(lean) + Vec3(0, 0, std::cos(lean));
    }
    if (Shape == ParticleShape::Cone) place = {place.x * ShapeSize.x, place.y * ShapeSize.x, 0};
    // Places run from -1 to 1, so ShapeSize is a half size: 2 makes a box 4 wide. The cone above
    // takes only x, as the radius of its disc.
    if (Shape == ParticleShape::Ball || Shape == ParticleShape::Box) place *= ShapeSize;

    // Drops the position, which origin already supplies, but keeps the scale, so a larger object
    // also throws its particles faster.
    const glm::mat3 turn(shapeToSpace);
    Particle particle;
    particle.Position = origin + turn * place;
    particle.Velocity = turn * direction * StartSpeed.Draw(_random) * SpeedMultiplier;
    // The draws follow a fixed order. A new one in between changes what the later ones get from
    // the same seed.
    particle.StartLifetime = particle.RemainingLifetime = StartLifetime.Draw(_random);
    particle.StartSize = StartSize.Draw(_random) * SizeMultiplier;
    particle.StartColour = StartColour.Evaluate(_random.NextFloat());
    particle.Rotation = StartRotation.Draw(_random);
    particle.Spin = Spin.Draw(_random);
    // The small offset keeps a draw of zero from being normalised. Sprites turn in the viewer's
    // plane and don't need an axis.
    particle.Axis = Mesh ? glm::normalize(anywhere() + Vec3(0, 0, 0.001f)) : Vec3(0, 0, 1);
    particle.Seed = static_cast<uint32_t>(_random.NextBits());
    _particles.push_back(particle);
    // Passes the local copy's position, since an element of _particles could move if a sub-emitter
    // leads back here.
    Notify(ParticleMoment::Birth, particle.Position);
}

void ParticleSystem::Notify(ParticleMoment moment, const Vec3& position) {
    if (!SubEmittersOn) return;
    for (const SubEmitter& sub : SubEmitters) {
        ParticleSystem* system = sub.System.Get();
        // The position comes in this system's space and is handed on in the world's, as the other
        // system may use a different one. Leaving out the system itself keeps a Birth from
        // directly setting off its own next one.
        if (system && system != this && sub.When == moment)
            system->EmitAt(Vec3(SpaceToWorld() * Vec4(position, 1)), sub.Count);
    }
}

Bounds ParticleSystem::WorldBounds() const {
    if (_particles.empty()) return {Object().Position(), Vec3(0)};
    Vec3 low = _particles.front().Position, high = low;
    float size = 0;
    for (const Particle& particle : _particles) {
        low = glm::min(low, particle.Position);
        high = glm::max(high, particle.Position);
        size = std::max(size, particle.StartSize);
    }
    // Positions are centres, so the box grows by the largest StartSize on each side before it is
    // brought into the world.
    return Bounds::Between(low - size, high + size).Moved(SpaceToWorld());
}

void ParticleSystem::Draw(DrawList& list) {
    if (_particles.empty()) return;
    if (Mesh) {
        DrawMeshes(list, SpaceToWorld());
    } else {
        DrawSprites(list, SpaceToWorld());
    }
}

void ParticleSystem::DrawSprites(DrawList& list, const Mat4& toWorld) {
    const SceneObject& viewer = list.Viewer().Object();
    const Vec3 right = viewer.Right(), up = viewer.Up();
    const Rect uv = Sprite ? Sprite->Uv : Rect{0, 0, 1, 1};
    // Corners are built in the world, so the space's scale has to be applied by hand. It is taken
    // from the x axis alone.
    const float scale = Space == ParticleSpace::World ? 1 : glm::length(Vec3(toWorld[0]));
    _batch.Clear();
    _batch.SetTexture(Sprite ? Sprite->Texture : nullptr);
    for (const Particle& particle : _particles) {
        const Vec3 center(toWorld * Vec4(particle.Position, 1));
        const float angle = glm::radians(particle.Rotation), half = CurrentSize(particle) * scale / 2;
        // The viewer's right and up, turned by the particle's angle, become the half sides of the
        // quad, which therefore always lies parallel to the viewer's plane.
        const Vec3 x = (right * std::cos(angle) + up * std::sin(angle)) * half;
        const Vec3 y = (up * std::cos(angle) - right * std::sin(angle)) * half;
        const Colour32 colour(CurrentColour(particle));
        // Goes from bottom left over top left to bottom right, clockwise for the viewer, with the
        // corners of uv to match.
        _batch.AddQuad({{{center - x - y, {uv.X, uv.Y}, colour},
                         {center - x + y, {uv.X, uv.Top()}, colour},
                         {center + x + y, {uv.Right(), uv.Top()}, colour},
                         {center + x - y, {uv.Right(), uv.Y}, colour}}});
    }
    // The identity, because the corners are in the world already.
    list.Add(_batch, Mat4(1));
}

void ParticleSystem::DrawMeshes(DrawList& list, const Mat4& toWorld) {
    // All as one mesh, so that they cost one draw.
    _meshes.Clear();
    auto& positions = _meshes.Positions.Write();
    auto& normals = _meshes.Normals.Write();
    auto& uv = _meshes.Uv.Write();
    auto& colours = _meshes.Colours.Write();
    auto& triangles = _meshes.Triangles.Write();
    for (const Particle& particle : _particles) {
        // Taken before this particle's vertices are added, as its indices are counted from here.
        const auto first = static_cast<uint32_t>(positions.size());
        const glm::mat3 turn = glm::mat3_cast(glm::angleAxis(glm::radians(particle.Rotation), particle.Axis));
        const float size = CurrentSize(particle);
        for (const Vec3& position : Mesh->Positions.Read())
            positions.push_back(particle.Position + turn * position * size);
        for (const Vec3& normal : Mesh->Normals.Read())
            normals.push_back(turn * normal);
        uv.insert(uv.end(), Mesh->Uv.Read().begin(), Mesh->Uv.Read().end());
        // Only the vertices just added get this colour; resize leaves the earlier ones alone.
        colours.resize(positions.size(), Colour32(CurrentColour(particle)));
        for (const uint32_t index : Mesh->Triangles.Read())
            triangles.push_back(first + index);
    }
    // These vertices are still in the particles' space, so the matrix goes along, unlike with
    // sprites.
    list.Add(_meshes, toWorld);
}

}  // namespace Tavro::Engine
