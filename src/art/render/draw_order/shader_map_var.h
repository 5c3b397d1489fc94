#pragma once

#include <string>

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// One texture slot of a shader, as the atlas tool lists them.
struct ShaderMapVar {
    std::string VarName = "_MainTex";
    bool UseAlpha = false, IsNormalmap = false;

    static void Describe(Engine::Type<ShaderMapVar>& type) {
        type.Fields(TAVRO_MEMBERS(ShaderMapVar, VarName, UseAlpha, IsNormalmap));
    }
};

}  // namespace Tavro::TechArt
