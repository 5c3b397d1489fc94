#pragma once

#include <string>
#include <vector>

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/session/hand/card_game_manager.h"
#include "ui/cards/card.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

/// A hand of cards and the next one to come. It shows them in the order in which it gets them, without any motion.
class UIHandCard : public UIHelper, public IUIHandCard {
public:
    void Start() override;

    int32_t CurrentSelect() const override { return _cardGroup->CurrentSelect(); }
    void Select(int32_t index) override { _cardGroup->SelectCard(index); }
    void SetNextCards(const CardList& cards) override;
    void SetMask(int32_t index, bool enable, int32_t cdmax) override;
    /// The selected card stays so, wherever it is now, until it has left the hand.
    void Refresh(const CardList& cards) final;
    Engine::Routine DrawCardAnim(CardList cards) override;
    Engine::Routine DrawCardAnim(CardList cards, Engine::Vec3 from) override;
    CardPtr GetCard(int32_t index) const override;
    int32_t GetCardIndex(const CardPtr& card) const override;

    /// Selects it, unless something is being dragged.
    void ClickCard(UIUnit* cardUnit);

    static void Describe(Engine::Type<UIHandCard>& type);

protected:
    virtual void PaintCards(const CardList& cards);
    virtual void OnDragStart(const Engine::Pointer& pointer, ICard*) { _dragging = pointer; }
    virtual void OnDragEnd(const Engine::Pointer& pointer, ClickResult useResult);
    /// The deploy mask goes when no card of the hand is selected any more, and none is dragged.
    void OnLateUpdate() override;

    /// Null for a slot that the hand doesn't have.
    IUICard* FaceAt(int32_t slot) const;

    Engine::Ref<UICardGroup> _cardGroup;
    Engine::Ref<UICardUnit> _nextCardUnit;

private:
    void OnNewCard(UICardUnit* unit);
    void OnDeleteCard(UICardUnit* unit);

    std::vector<Engine::Ref<IUICard>> _cards;  // in the order of the group's units
    Engine::Ref<IUICard> _nextCard;
    Engine::Pointer _dragging;
};

/// Shows each card in the slot that the battle has for it, and tells its subclass what happens to the units.
class UIHandCardBase : public UIHandCard {
public:
    void Start() override;

    static void Describe(Engine::Type<UIHandCardBase>& type) { type.Inherit<UIHandCard>(); }

protected:
    /// Faces that get no card keep theirs.
    void PaintCards(const CardList& cards) override;
    void OnDragStart(const Engine::Pointer& pointer, ICard* cardData) override;
    void OnDragEnd(const Engine::Pointer& pointer, ClickResult useResult) override;

    // These two only while a card is selected.
    virtual void DragStartAction(const Engine::Pointer&, ICard*) {}
    virtual void DragEndAction(const Engine::Pointer& pointer, ClickResult useResult);

    virtual void NewCardAction(UICardUnit* unit);
    virtual void DeleteCardAction(UICardUnit* unit);
    virtual void SelectCardAction(UICardUnit*) {}
    /// There is energy enough for its card.
    virtual void ReadyAction(UIUnit*) {}
    virtual void ClickAction(UIUnit*) {}
    virtual void SelectionChangeAction(UIUnit*) {}
};

/// Leaves a view in the data store, where the battle's adapter looks for it.
class UILoadFinishHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UILoadFinishHelper>& type);

private:
    void OnCreate() override;

    Engine::Ref<Core::UI::UIBase> _ui;
    std::string _saveName;
};

}  // namespace Tavro::Gameplay::Halvane
