#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Marks the object whose position is the sun, for the sun shafts.
class SunPointSetup final : public Engine::Component {
public:
    static void Describe(Engine::Type<SunPointSetup>&) {}
};

/// Hands its probe colour, and the light of its object, to all shaders; once at each enabling.
class ProbeLightManager final : public Engine::Component {
public:
    Engine::Colour ProbeColor{0.5f, 0.5f, 0.5f, 1};
    float ProbeScale = 1, ProbeAdd = 0, ProbeContrast = 1;

    void SetLightData();
    static void Describe(Engine::Type<ProbeLightManager>& type);

private:
    void OnEnable() override { SetLightData(); }
};

/// Swings the global "_GlobalGlowWt" between 1 and 0.
class SceneGlowTime final : public Engine::Component {
public:
    float GlobalGlowFreq = 0;  // radians a second

    void SetShaderGlow() const;
    static void Describe(Engine::Type<SceneGlowTime>& type);

private:
    void OnUpdate() override { SetShaderGlow(); }
};

/// Gives the renderer's fog other distances for as long as it lives.
class SetFogRange final : public Engine::Component {
public:
    float StartDistance = 0, EndDistance = 0;

    static void Describe(Engine::Type<SetFogRange>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    float _savedStart = 0, _savedEnd = 0;
};

}  // namespace Tavro::TechArt
