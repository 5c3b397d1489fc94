#pragma once

#include <optional>

#include "records/battle_enums.h"
#include "ui/view/engine_names.h"

// The battle as its screens see it: an own side at the bottom and another at the top, whichever camps those are.

namespace Tavro::Gameplay::Halvane {

class CardGameManager;
struct HVCardData;
struct HVDeployInfoData;
struct ProfessionElement;

HVCamp CampOfSide(bool isOwnSide);

/// In percent of all cells.
struct TerritoryShares {
    float Own = 0, Other = 0;
};
TerritoryShares CurrentShares();

/// Null when the side has no status, or the configuration lacks its profession.
const ProfessionElement* ProfessionOfSide(bool isOwnSide);
/// The player's name and the figure of their profession. What isn't known stays as the scene has it.
void ShowFighter(bool isOwnSide, const Engine::Ref<Engine::Text>& name, const Engine::Ref<Engine::CanvasImage>& icon,
                 bool isDefeated = false);

bool IsOwnDeploy(const HVDeployInfoData& deploy);
/// Null, and logged, for a card that the catalogue doesn't know.
const HVCardData* CardOfDeploy(const HVDeployInfoData& deploy);

/// Null while the player only watches, and outside a battle.
CardGameManager* PlayersHand();

/// Where an overlay canvas puts what belongs to that point of the world; none without a camera.
std::optional<Engine::Vec3> ScreenPointOfField(const Engine::Vec3& world);

}  // namespace Tavro::Gameplay::Halvane
