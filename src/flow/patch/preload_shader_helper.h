#pragma once

#include <vector>

#include "engine/core/type_registry.h"
#include "engine/render/shader.h"

namespace Tavro::Gameplay::Halvane {

/// An asset that lists shaders.
class ShaderVariantCollection : public Engine::Described {
public:
    std::vector<Engine::Asset<Engine::Shader>> Shaders;

    /// Compiles them all at once.
    void WarmUp() const;

    static void Describe(Engine::Type<ShaderVariantCollection>& type);
};

/// In a build that loads from bundles, has the game's shaders compiled when its scene opens, so that none is in the
/// middle of a battle.
class PreloadShaderHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<PreloadShaderHelper>&) {}

private:
    void OnCreate() override { StartRoutine(WarmUp()); }
    static Engine::Routine WarmUp();
};

}  // namespace Tavro::Gameplay::Halvane
