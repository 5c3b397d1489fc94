#pragma once

#include <string>
#include <vector>

#include "engine/core/layers.h"
#include "framework/config.h"
#include "tables/profession_element.h"

namespace Tavro::Gameplay::Halvane {

/// How one line of a card's tooltip is drawn.
struct CardTipAttrSetting {
    std::string Name;                    ///< the term of the line that this is for
    std::string IconName;                ///< in place of the line's own, unless empty
    std::vector<std::string> ValueName;  ///< terms that are shown in place of the values 0, 1, 2 …

    /// A value as the player reads it: its name if it has one, else the number with at most two decimals.
    std::string ValueText(float value) const;

    static void Describe(Engine::Type<CardTipAttrSetting>& type);
};

/// The game's rules of presentation that stand in no data table.
class GameSystemConfig : public Framework::Config<GameSystemConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    // The hit test of a card that is dragged over the field.
    std::vector<std::string> LayerNames;
    Engine::LayerMask LayerMask;  ///< of those names, from the start on; the tutorial replaces it for a while
    float RayCastMaxDistance = 1000;

    // How card lists are sorted.
    std::vector<HVUnitType> UnitTypeOrder;
    std::vector<HVElementType> ElementOrder;

    std::vector<ProfessionElement> ProfessionElements;
    std::vector<CardTipAttrSetting> CardTipAttr;
    /// While any other scene is open, the lobby's pages don't scroll.
    std::vector<std::string> LobbyScenes;

    // A pack may first show a card, or itself, as less rare than it is. Chances in percent.
    std::vector<HVRarity> CanDisguisesRarity;
    float DisguisesObjProbability = 30;
    float DisguisesOpenBookProbability = 50;

    // The first entry that fits, or null.
    const ProfessionElement* GetProfessionElement(HVProfession profession) const {
        return Halvane::GetProfessionElement(ProfessionElements, profession);
    }
    const CardTipAttrSetting* GetCardTipAttr(std::string_view name) const;

    /// A start hook: computes LayerMask.
    static void Init();

    static void Describe(Engine::Type<GameSystemConfig>& type);
};

}  // namespace Tavro::Gameplay::Halvane
