#pragma once

#include <optional>

#include "screens/collection/card_models.h"
#include "screens/collection/sort_card_helper.h"
#include "screens/decks/deck_review.h"

namespace Tavro::Gameplay::Halvane {

class UICardGroup;
class UICardUnit;

/// The compact list of decks, beside a pool of cards that can be filtered, sorted and looked at.
class UIDeckCardViewHelper : public UIDeckReviewHelper {
public:
    void Start() override;

    // Each is named after the order that it leaves, and sorts by the next.
    void ClickCostButton() { SortCard(SortType::Rarity); }
    void ClickRarityButton() { SortCard(SortType::Element); }
    void ClickElementButton() { SortCard(SortType::Cost); }

    /// Every card of the catalogue, or the player's.
    void ReloadBattleCard(bool all);
    void FilterCard();
    void SortCard(std::optional<SortType> sortType = std::nullopt);
    /// Goes on to a new deck, if there is room for one.
    void AddDeckCheck(Framework::SceneAdditiveHelper* exit);

    static void Describe(Engine::Type<UIDeckCardViewHelper>& type);

private:
    void OnLateUpdate() override;
    void OnDeckSelected(bool) override;

    void ReloadGroup();
    void OnNewCard(UICardUnit* unit);
    void OnClickCard(UIUnit* unit);

    Engine::Ref<Engine::SceneObject> _errAddDeck;
    Engine::Ref<UICardGroup> _cardGroup;
    Engine::Ref<UIFilterHelper> _filterUI;
    Engine::Ref<UIHelper> _cardInfoUI;

    BattleCards _mycards, _listcards;  // before the filter, and as shown
    SortType _sortType = SortType::Cost;
    bool _showsAll = false;
    size_t _agentDeckCount = 0, _agentCardCount = 0;  // as they were in the last frame
};

}  // namespace Tavro::Gameplay::Halvane
