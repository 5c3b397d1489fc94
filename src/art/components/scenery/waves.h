#pragma once

#include "engine/physics/collider.h"
#include "engine/render/renderer.h"

namespace Tavro::Art {

/// Lifts the vertices of a renderer's own mesh in each frame, and hands the mesh to a collider.
class WaveDeformer : public Engine::Component {
public:
    Engine::Ref<Engine::MeshRenderer> TargetMeshFilter;
    Engine::Ref<Engine::MeshCollider> TargetMeshCollider;  // none for what is only to be seen
    float ScaleHeight = 1;

    static void Describe(Engine::Type<WaveDeformer>& type);

private:
    virtual float HeightAt(float x, float z, float time) const = 0;
    void OnEnable() override;
    void OnUpdate() override;

    Engine::Asset<Engine::Mesh> _meshNow;
    float _timeNow = 0;
};

/// A wave along X times one along Z.
class DualSinWave final : public WaveDeformer {
public:
    Engine::Vec2 Freq{1};
    Engine::Vec2 Speed{1};  // radians a second
    float FreqA = 1;        // only stored

    static void Describe(Engine::Type<DualSinWave>& type);

private:
    float HeightAt(float x, float z, float time) const override;
};

/// Curved ripples with noise on top.
class WaterWave final : public WaveDeformer {
public:
    float WaveLength = 1;
    float Period = 1;  // only stored
    float Speed = 1;
    float NoisePhase = 1, NoiseSpeed = 1, NoiseScale = 1;

    static void Describe(Engine::Type<WaterWave>& type);

private:
    float HeightAt(float x, float z, float time) const override;
};

}  // namespace Tavro::Art
