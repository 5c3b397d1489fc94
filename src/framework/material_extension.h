#pragma once

#include "engine/render/material.h"

namespace Tavro::Framework::MaterialExtension {

inline constexpr Engine::ValueId MainColor{"_Color"};
inline constexpr Engine::ValueId ZWrite{"_UserZWrite"};

inline Engine::Colour GetMainColor(const Engine::Material& material) { return material.Get<Engine::Vec4>(MainColor); }
inline void SetMainColor(Engine::Material& material, const Engine::Colour& colour) { material.Set(MainColor, colour); }

/// What is opaque hides what is behind it; what is see-through doesn't.
inline void SetColorWithZWrite(Engine::Material& material, const Engine::Colour& colour) {
    material.Set(ZWrite, colour.a < 1 ? 0 : 1);
    SetMainColor(material, colour);
}

}  // namespace Tavro::Framework::MaterialExtension
