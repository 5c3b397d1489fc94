#pragma once

#include <string>
#include <string_view>

#include "engine/core/described.h"
#include "records/battle_enums.h"

namespace Tavro::Engine {
class CanvasImage;
}

namespace Tavro::Gameplay::Halvane {

/// How the story's screens name and show a profession.
struct UIScenarioUtilities {
    using Image = const Engine::Ref<Engine::CanvasImage>&;

    // The terms that say which deck a chapter takes: the picked one, and the newest.
    static std::string SelectedProfessionTerm();
    static std::string ProgressProfessionTerm();
    /// `part` is "Name" or "Desc".
    static std::string CharacterTerm(HVProfession profession, std::string_view part);

    static void SetFigure(Image image, HVProfession profession);
    static void SetElementIcons(Image first, Image second, HVProfession profession);
};

}  // namespace Tavro::Gameplay::Halvane
