#pragma once

#include <string>

#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// The materials that the battle's views and the cards switch to, by their paths.
class ArtSetting : public Framework::Config<ArtSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    /// Greys out the face of a card.
    std::string UIGreyMaterial;

    static void Describe(Engine::Type<ArtSetting>& type) { type.Field("UIGreyMaterial", &ArtSetting::UIGreyMaterial); }
};

}  // namespace Tavro::Gameplay::Halvane
