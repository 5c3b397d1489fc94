/*
 * Sets each vertex's y in a renderer's mesh from its x, its z and the time since enabling, then
 * renews the normals and hands the mesh to the collider, if there is one. The subclasses supply
 * the height formula.
 */
#include "art/components/scenery/waves.h"

#include <cmath>

#include "foundation/clock.h"

namespace Tavro::Art {

void WaveDeformer::Describe(Engine::Type<WaveDeformer>& type) {
    type.Fields(TAVRO_MEMBERS(WaveDeformer, TargetMeshFilter, TargetMeshCollider, ScaleHeight));
}

void WaveDeformer::OnEnable() {
    if (!TargetMeshFilter || !TargetMeshFilter->OwnMesh()) return SetEnabled(false);
    _meshNow = TargetMeshFilter->SharedMesh();
    _meshNow->Name += "_DualSinFixed";
    _timeNow = 0;
}

void WaveDeformer::OnUpdate() {
    _timeNow += Foundation::Clock::Current().DeltaTime();
    // The heights that the mesh came with are replaced, not added to.
    for (Engine::Vec3& vertex : _meshNow->Positions.Write())
        vertex.y = HeightAt(vertex.x, vertex.z, _timeNow);
    _meshNow->RecalculateNormals();
    if (TargetMeshCollider) TargetMeshCollider->SetSharedMesh(_meshNow);
}

void DualSinWave::Describe(Engine::Type<DualSinWave>& type) {
    type.Inherit<WaveDeformer>();
    type.Fields(TAVRO_MEMBERS(DualSinWave, Freq, Speed, FreqA));
}

float DualSinWave::HeightAt(float x, float z, float time) const {
    return ScaleHeight * std::sin(x * Freq.x + Speed.x * time) * std::sin(z * Freq.y + Speed.y * time);
}

void WaterWave::Describe(Engine::Type<WaterWave>& type) {
    type.Inherit<WaveDeformer>();
    type.Fields(TAVRO_MEMBERS(WaterWave, WaveLength, Period, Speed, NoisePhase, NoiseSpeed, NoiseScale));
}

float WaterWave::HeightAt(float x, float z, float time) const {
    // Points with the same x * z share a phase, such as (1, 4) and (2, 2), which bends the crests.
    // A WaveLength of 0 leaves just the noise.
    const float ripple = WaveLength != 0 ? std::sin((time * Speed + x * z) / WaveLength) : 0;
    return ripple * ScaleHeight + NoiseScale * Engine::PerlinNoise(x + NoisePhase, std::sin(time * NoiseSpeed));
}

}  // namespace Tavro::Art
