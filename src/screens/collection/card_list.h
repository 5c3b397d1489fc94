#pragma once

#include <vector>

#include "screens/collection/card_models.h"
#include "screens/collection/sort_card_helper.h"
#include "ui/view/ui_base.h"

namespace Tavro::Engine {
class GridLayout;
}

namespace Tavro::Gameplay::Halvane {

class UICardGroup;
class UICardUnit;
class UIUnit;

/// The collection: the player's cards, and below them those still to be found. One group fills both grids, and only as
/// far down as the player has scrolled.
class UICardListHelper : public UIHelper {
public:
    void Start() override;

    // Each is named after the order that it leaves, and sorts by the next.
    void ClickCostButton() { SortCardList(SortType::Rarity); }
    void ClickRarityButton() { SortCardList(SortType::Element); }
    void ClickElementButton() { SortCardList(SortType::Level); }
    void ClickLevelButton() { SortCardList(SortType::Cost); }

    void FilterCardList();
    /// The cards still to be found keep the order of their rank stages.
    void SortCardList(SortType sortType);
    /// Every new card counts as seen.
    void SetNewRead();

    static void Describe(Engine::Type<UICardListHelper>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;

    void OnLateUpdate() override;
    void OnDestroy() override;

    void ReloadAllCardList();
    void ReloadOwnedCardList();
    void SetStartView();
    void ReloadGroup();

    void OnNewCard(UICardUnit* unit);
    void OnClickCard(UIUnit* unit);
    /// Those that show a card.
    std::vector<UICard*> Faces() const;
    void RefreshMarks() const;

    bool IsLazy() const { return _dynamicLoad && _scrollRect && _ownedParent && _notOwnedParent; }
    int ShownCount() const { return static_cast<int>(_showCardList.size() + _lackedShowCardList.size()); }
    void SetHeightAndIndex();
    /// On only near the view.
    void SwitchFace(const UICardUnit& unit) const;
    void OnScroll(Engine::Vec2);

    Part<Engine::ScrollView> _scrollRect;
    Part<UICardGroup> _cardGroup;
    Part<UIFilterHelper> _filterUI;
    Part<Engine::Text> _allCountText, _ownedCountText;
    Part<Engine::GridLayout> _ownedParent, _notOwnedParent;
    Part<Engine::Rectangle> _notOwnedTip;
    Part<Engine::SceneObject> _noCardTip;  // while the filter lets none pass
    bool _dynamicLoad = true;              // else all cards are painted at once
    bool _preLoad = true;                  // else a unit is only made when it is painted

    SortType _sortType = SortType::Cost;
    BattleCards _ownedCardList, _showCardList, _lackedCardList, _lackedShowCardList;
    bool _hasInitCard = false;
    bool _hasCardChanged = false;         // the whole collection may arrive in one frame, card by card
    int _showCardIndex = 0;               // so many are painted; it never shrinks
    std::pair<int, int> _nearView{0, 0};  // the first and the last unit
};

}  // namespace Tavro::Gameplay::Halvane
