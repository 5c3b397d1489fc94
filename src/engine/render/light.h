#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// Shines on everything along its object's forward axis. The first enabled one counts.
class Light : public Component {
public:
    /// Else it is a point, which lights only what has a shader that is told of it.
    bool IsDirectional = true;
    Colour Tint{1, 0.97f, 0.9f, 1};
    float Intensity = 0.62f;
    /// What reaches the sides that face away.
    Colour Ambient{0.62f, 0.63f, 0.68f, 1};

    static void Describe(Type<Light>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

/// The fog of a scene, for as long as it is enabled. Others may change its colour and distances meanwhile.
class SceneFog : public Component {
public:
    Colour Tint{0.5f, 0.5f, 0.5f, 1};
    float Start = 0, End = 300;

    static void Describe(Type<SceneFog>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Tavro::Engine
