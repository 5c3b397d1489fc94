#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Tavro::Foundation {
class Tracked;
}

// What the screens of cards and decks make of the catalogue and the player's collection.
namespace Tavro::Gameplay::Halvane {

class BattleCard;
class UICard;
class UICardGroup;
class UIFilterHelper;
struct HVCardData;

using BattleCards = std::vector<std::shared_ptr<BattleCard>>;

/// Whether card lists show it at all.
bool CheckCardActive(const HVCardData& record);
/// Every card that lists show, at the level at which one of its rarity is first obtained, in the catalogue's order.
std::vector<const HVCardData*> CardsAtBeginLevel();
/// At the player's level, or at level 1 for one that the player lacks. Null when the catalogue has no such record.
std::shared_ptr<BattleCard> CardAtOwnedLevel(int32_t cardId);
/// The same for each id; those without a record are left out.
BattleCards CardsAtOwnedLevel(const std::vector<int32_t>& cardIds);
/// Those that pass the filter, in their order.
BattleCards FilterCards(const BattleCards& cards, const UIFilterHelper* panel);

/// The experience that leads from that level to the next; 0 beyond the table.
int32_t LevelUpRequirement(int32_t level);
int32_t DustPerExp();
/// The Dust that makes up for the experience that is missing; never below 0.
float LevelUpCost(float requirement, float experience);
/// Whether there is something to pay, and the player has that much.
bool CanAffordLevelUp(float cost);
int64_t PlayersDust();
/// Whether the player has the card and can raise it now.
bool CanLevelUp(int32_t cardId);
/// Marks the cards of a group that can be raised now. Null is none.
void MarkLevelUpOffers(const UICardGroup* group);
/// Calls whenever other cards may be so, until the owner has gone.
void OnLevelUpOffersChange(const Foundation::Tracked* owner, const std::function<void()>& handler);

/// Paints a card of the player in colour with its level, and any other grey, with the rank stage that unlocks it while
/// the player is below that.
void ShowOwnership(UICard& face, bool isOwned);

}  // namespace Tavro::Gameplay::Halvane
