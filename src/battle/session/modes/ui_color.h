#pragma once

#include "engine/core/math.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// The colours of the two sides, and of the areas of spells.
class UIColor : public Framework::Config<UIColor> {
public:
    static constexpr std::string_view Folder = "HV";

    Engine::Colour HeadColorPlayer{1}, HeadColorEnemy{1};
    /// Of the deploy markers.
    Engine::Colour SpellAreaColor{1}, SpellTargetColor{1};
    /// Of a spell on its way: the own side's, and the other's.
    Engine::Colour SpellAreaColor1P{1}, SpellAreaColor2P{1};
    float SpellDeployInsideAlpha = 0.35f, SpellDeployOutsideAlpha = 0.15f;

    static void Describe(Engine::Type<UIColor>& type) {
        type.Fields(TAVRO_MEMBERS(UIColor, HeadColorPlayer, HeadColorEnemy, SpellAreaColor, SpellTargetColor,
                                  SpellAreaColor1P, SpellAreaColor2P, SpellDeployInsideAlpha, SpellDeployOutsideAlpha));
    }
};

}  // namespace Tavro::Gameplay::Halvane
