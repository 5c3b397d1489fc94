#pragma once

#include <vector>

#include "engine/core/type_registry.h"
#include "engine/render/material.h"

namespace Tavro::TechArt {

/// The materials of one effect, each with its colour while the effect is there and once it has faded.
struct MatFadeData {
    std::vector<Engine::Asset<Engine::Material>> FadeMats;
    std::vector<Engine::Colour> FadeColorSource, FadeColorGone;

    static void Describe(Engine::Type<MatFadeData>& type) {
        type.Fields(TAVRO_MEMBERS(MatFadeData, FadeMats, FadeColorSource, FadeColorGone));
    }
};

}  // namespace Tavro::TechArt
