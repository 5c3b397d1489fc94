#pragma once

#include <span>
#include <vector>

#include "engine/core/curve.h"
#include "engine/render/renderer.h"
#include "foundation/enum_names.h"
#include "foundation/random.h"

namespace Tavro::Engine {

/// Where particles live: they move with their system's object, stay where they are in the world, or move with another.
TAVRO_ENUM(ParticleSpace, uint8_t, Local, World, Custom)
/// Where they come from: the middle; anywhere in a ball, leaving it; the foot of a cone around +Z; anywhere in a box.
TAVRO_ENUM(ParticleShape, uint8_t, Point, Ball, Cone, Box)
TAVRO_ENUM(ParticleMoment, uint8_t, Birth, Death)

struct Particle {
    Vec3 Position{0}, Velocity{0};  // in the system's space
    float StartLifetime = 1, RemainingLifetime = 1;
    Colour StartColour{1};
    float StartSize = 1;
    float Rotation = 0, Spin = 0;  // degrees, and how many a second
    Vec3 Axis{0, 0, 1};            // that a mesh turns about
    uint32_t Seed = 0;             // its own, for whoever wants to vary something by particle

    /// From 0 to 1.
    float Age() const { return StartLifetime > 0 ? 1 - RemainingLifetime / StartLifetime : 1; }
};

/// A number drawn anew for each particle.
struct Spread {
    float Low = 0, High = 0;

    Spread() = default;
    Spread(float exactly) : Low(exactly), High(exactly) {}
    Spread(float low, float high) : Low(low), High(high) {}
    float Draw(Foundation::Random& random) const { return random.Range(Low, High); }
};

/// In files: 2, or [1, 3] for anything between.
template <>
struct FieldTraits<Spread> : PlainField {
    static void Read(Spread& spread, const Foundation::Json& json, FieldReader& reader);
};

struct ParticleBurst {
    float Time = 0;
    int Count = 10;
    static void Describe(Type<ParticleBurst>& type);
};

class ParticleSystem;

/// Lets another system emit where a particle of this one begins or ends.
struct SubEmitter {
    Ref<ParticleSystem> System;
    ParticleMoment When = ParticleMoment::Death;
    int Count = 1;
    static void Describe(Type<SubEmitter>& type);
};

/// Many small things with a short life: sparks, leaves, smoke. Whoever likes may read and change each of them between
/// the updates and the drawing of a frame.
class ParticleSystem : public Renderer {
public:
    // Each turn takes this long; a looping system starts over.
    float Duration = 5;
    bool Loop = true;
    bool PlayOnEnable = true;
    float StartDelay = 0;
    float SimulationSpeed = 1;
    bool UnscaledTime = false;

    // How many, and from where.
    bool Emits = true;
    float Rate = 10;  // a second
    std::vector<ParticleBurst> Bursts;
    size_t MaxCount = 1000;
    ParticleShape Shape = ParticleShape::Cone;
    Vec3 ShapeSize{0.2f, 0.2f, 0.2f};  // half sizes; of a cone, the radius of its foot in x
    float ConeAngle = 20;              // degrees from the middle to the side
    ParticleSpace Space = ParticleSpace::Local;
    Ref<SceneObject> CustomSpace;
    bool SubEmittersOn = true;
    std::vector<SubEmitter> SubEmitters;

    // How each begins.
    Spread StartLifetime = 1, StartSpeed = 1, StartSize = 0.1f, StartRotation = 0, Spin = 0;
    Gradient StartColour;  // anything between its ends
    float SizeMultiplier = 1, SpeedMultiplier = 1;

    // What becomes of it: factors over its life from 0 to 1.
    Curve SizeOverLife = 1;
    Gradient ColourOverLife;
    float Gravity = 0;  // downwards in the world
    float Drag = 0;     // the share of its speed that it loses in a second

    // How it looks: a sprite that turns to the camera, or a mesh.
    Asset<Engine::Sprite> Sprite;
    Asset<Engine::Mesh> Mesh;

    void Play(bool withChildren = true);
    /// Lets no new ones begin; those that live go on.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    bool IsPlaying() const { return _playing; }
    /// Whether something lives or may still begin.
    bool IsAlive(bool withChildren = true) const;
    /// Since Play, without the delay.
    float Time() const { return _time; }

    /// Starts that many now, if there is room.
    void Emit(int count);
    void EmitAt(const Vec3& worldPosition, int count);

    std::vector<Particle>& Particles() { return _particles; }
    float CurrentSize(const Particle& particle) const;
    Colour CurrentColour(const Particle& particle) const;
    /// From the space of the particles to the world.
    Mat4 SpaceToWorld() const;

    /// Moves everything on, as each frame does.
    void Simulate(float seconds);

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<ParticleSystem>& type);

protected:
    void OnEnable() override;
    void OnDeactivated() override;

private:
    void OnUpdate() override;
    /// Null when the particles live in the world.
    const SceneObject* SpaceObject() const;
    Mat4 WorldToSpace() const;
    void EmitDue(float seconds);
    void Begin(const Vec3& origin, const Mat4& shapeToSpace);
    void Notify(ParticleMoment moment, const Vec3& position);
    void DrawSprites(DrawList& list, const Mat4& toWorld);
    void DrawMeshes(DrawList& list, const Mat4& toWorld);
    template <class Action>
    void ForChildren(Action&& action) const;

    std::vector<Particle> _particles;
    bool _playing = false;
    float _delay = 0, _time = 0;
    float _owed = 0;  // a part of a particle that the rate has yet to give
    Foundation::Random _random{1};
    TriangleBatch _batch;
    Engine::Mesh _meshes;
};

}  // namespace Tavro::Engine
