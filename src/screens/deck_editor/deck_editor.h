#pragma once

#include <optional>
#include <string>

#include "battle/screens/cards/ui_card_unit.h"
#include "engine/animation/tween.h"
#include "engine/input/pointer_event.h"
#include "records/card_records.h"
#include "screens/collection/card_models.h"
#include "screens/collection/sort_card_helper.h"
#include "ui/lists/list_binder.h"
#include "ui/view/ui_base.h"

namespace Tavro::Engine {
class TweenAnimation;
}
namespace Tavro::Framework {
class SceneAdditiveHelper;
}

namespace Tavro::Gameplay::Halvane {

class UICardInfoMessageHelper;
class UIDeckUnit;
class UIMessageHelper;

/// Edits the deck that the card agent's EditDeckID names. A card enters it by taking the place of another: the player
/// raises one of the available cards, picks it, and then taps a card of the deck or drags the picked one onto it. The
/// server hears of it all when the player leaves. The picking stands in deck_editor_picking.cpp.
class UIDeckEditHelper : public UIHelper {
public:
    using Exit = Framework::SceneAdditiveHelper;

    void Start() override;

    // Each is named after the order that it leaves, and sorts by the next.
    void ClickCostButton() { SortCard(SortType::Rarity); }
    void ClickRarityButton() { SortCard(SortType::Element); }
    void ClickElementButton() { SortCard(SortType::Level); }
    void ClickLevelButton() { SortCard(SortType::Cost); }
    /// Ends a pick. The cards that the player lacks keep the order of their rank stages.
    void SortCard(std::optional<SortType> sortType = std::nullopt);
    void FilterDeckCard();

    /// On the screen only; an empty input changes nothing.
    void SetDeckName(Engine::InputField* input);
    /// Writes the name into the input in which it is to be changed.
    void BeginRename(Engine::InputField* input);
    /// Writes the name into the prompt that asks before deleting.
    void DeleteDeck(Engine::Text* name);
    // What Back is to do besides.
    void SetDefaultDeck() { _setDefault = true; }
    void SetDeleteDeck() { _setDelete = true; }

    /// Saves or deletes, and leaves when the server has agreed. It may ask first, and is then called again.
    void Back(Exit* exit);
    /// Opens the screen that copies the deck. Edits are saved first, as the copy is to have them, if the player agrees.
    void Copy(Exit* toCopyScreen);
    /// Leaves without saving, or asks when something would be lost. The answers are the next two.
    void CancelBack(Exit* exit);
    void ConfirmCancelBack(Exit* exit);
    void KeepEditing();

    /// Picks the card of an available unit.
    void SetUse(UIUnit* unit);
    /// Shows the raised card on the face that can be dragged.
    void SetChangedCard(UICard* face);
    void CancelSetUse();

    /// The squared distance of two widgets that overlap; -1 for those that don't.
    static float UIRectCross(const Engine::Rectangle& first, const Engine::Rectangle& second);
    static bool UIRectContain(Engine::Rectangle& rectangle, const Engine::Vec2& point);
    /// Scrolls until the unit is in view, with room for its buttons if it has a pop-up part.
    void AutoScrollVertical(UIUnit* unit, const Engine::SceneObject* popUp);

    static void Describe(Engine::Type<UIDeckEditHelper>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;
    using CardGrid = ListBinder<UICardUnit, std::shared_ptr<BattleCard>>;

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    void BindGrids();
    void ShowHeader();
    void SetCardData();
    void MarkOffers() const;
    void RecalculateCost();
    void RefreshCardData(int32_t cardId);

    Engine::Text* NameText() const;
    std::string ShownName() const;
    bool HasChanged() const;
    // False when the screen has to stay.
    bool SendDelete();
    bool SendSave();
    void SaveDeck();
    void AwaitAnswer();
    void OnRespDeck(HVCardAck ack);
    void Finish(Exit* exit);

    bool IsPicking() const { return _pickID > 0; }
    void OnClick(UIUnit* unit);
    void OnSelectUI(UIUnit* unit);
    void OnClickUsed(UIUnit* unit);
    void OnSelectUIUsed(UIUnit* unit);
    void OnLackedToggleChanged(UIUnit* unit, bool isOn);
    void RedrawDeckUnits();
    void SetScrolling(bool isOn);
    void Swap(UIUnit& slot);
    /// Answers how many seconds it takes.
    float PlaySwap(UIUnit& slot);
    void PutChangedCardBack();
    void OnBeginDrag(const Engine::Pointer&);
    void OnDrag(const Engine::Pointer& pointer);
    void OnEndDrag(const Engine::Pointer&);

    Part<UIDeckUnit> _deckUnit;
    Part<Engine::Text> _averageCost;
    Part<Engine::ScrollView> _scrollRect;
    Part<UICardGroup> _deckUsingCardGroup, _ownCardGroup, _notOwnedCardGroup;
    Part<Engine::SceneObject> _notOwnedTip, _noCardTip;
    Part<UIFilterHelper> _filterUI;
    Part<Engine::TweenAnimation> _changeCardMask;
    Part<Engine::SceneObject> _changeCardUI, _deckDefaultConfirm, _errDeleteDeck, _backTipUI;
    float _cardTopOffset = 20, _cardBottomOffset = 140, _cardBoundaryOffset = 20;
    float _speed = 1000;
    Part<UICardInfoMessageHelper> _cardInfoMessageHelper;
    Part<Exit> _cardInfoOpenHelper;
    Part<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;
    Part<Engine::SceneObject> _savedDeckTools;  // of no use for a deck that has no slot yet
    Part<Engine::SceneObject> _nextDeckTip;     // before a deck is deleted: which one comes into use

    std::optional<HVDeckInfoData> _deckInfo;  // as it was last saved
    BattleCards _listcards;                   // the player's that suit the profession
    BattleCards _usedcards, _availablecards, _lackedCards, _lackedShowCards;
    CardGrid _usedGrid, _availableGrid, _lackedGrid;
    SortType _sortType = SortType::Cost;

    Part<UICard> _changedCard;
    Engine::Vec3 _changedCardInitPos{0};
    int32_t _pickID = -1;
    int _crossCardIndex = -1;  // the deck's unit under the dragged card
    Engine::TweenHandle _autoScroll;

    bool _setDefault = false, _setDelete = false;
    bool _hasSend = false, _isCopying = false;
    Part<Exit> _pendingExit;
};

}  // namespace Tavro::Gameplay::Halvane
