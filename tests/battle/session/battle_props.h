/*
 * Gives the session tests a hand and an energy bar that draw nothing, and builders for the decks,
 * statuses and fighters with which a battle starts. Both components put themselves into the data
 * depository on creation, so they have to exist before the code that fetches them runs. Play then
 * drives the real card manager through the current adapter, and the tests read the outcome from
 * the slots and the energy.
 */
#pragma once

#include <algorithm>
#include <array>

#include "battle/session/battle_agent.h"
#include "battle/session/modes/battle_adapter.h"
#include "records/battle_payloads.h"
#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "support/net/fake_game_server.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

/// A hand on no screen: it keeps what it is shown. A draw takes a frame.
class PlainHand : public Engine::Component, public IUIHandCard {
public:
    int32_t CurrentSelect() const override { return _selected; }
    void Select(int32_t index) override { _selected = index; }
    void SetNextCards(const CardList& cards) override { Next = cards.empty() ? nullptr : cards.front(); }
    void SetMask(int32_t, bool, int32_t) override {}
    // Overwrites only the slots of the cards it is given, so the others keep theirs. A
    // HandCardIndex outside 0 to 3 throws. The selection is dropped even when the list is empty.
    void Refresh(const CardList& cards) override {
        for (const auto& card : cards)
            Slots.at(static_cast<size_t>(card->HandCardIndex)) = card;
        _selected = -1;
    }
    Engine::Routine DrawCardAnim(CardList) override { co_await Engine::NextFrame(); }
    Engine::Routine DrawCardAnim(CardList cards, Engine::Vec3) override { return DrawCardAnim(std::move(cards)); }
    // Indices here count from 1, while Slots and HandCardIndex count from 0: GetCard(3) returns
    // Slots[2]. Zero and the -1 of an empty selection give null; 5 and above throw.
    CardPtr GetCard(int32_t index) const override {
        return index < 1 ? nullptr : Slots.at(static_cast<size_t>(index - 1));
    }
    int32_t GetCardIndex(const CardPtr& card) const override { return card->HandCardIndex + 1; }
    static void Describe(Engine::Type<PlainHand>&) {}

    /// The ids in the slots, and that of the next card.
    std::vector<int32_t> Shown() const { return {Slots[0]->ID, Slots[1]->ID, Slots[2]->ID, Slots[3]->ID, Next->ID}; }

    std::array<CardPtr, 4> Slots;
    CardPtr Next;

private:
    void OnCreate() override { Core::DataDepositorySystem::DataDepositoryCenter::SetData(HandViewKey, this); }

    int32_t _selected = -1;
};

class PlainEnergyBar : public Engine::Component, public IUIEnergy {
public:
    int32_t MaxValue() const override { return _numbers.MaxValue(); }
    void SetMaxValue(int32_t value) override { _numbers.SetMaxValue(value); }
    float CurrentEnergy() const override { return _energy; }
    // Listeners hear only of changes in the whole part: 3.9 to 4.1 announces 4, while 4.1 to 4.8
    // announces nothing. The new value is stored before the event fires, so a listener that reads
    // the bar sees it.
    void SetCurrentEnergy(float value) override {
        const auto whole = static_cast<int32_t>(value);
        if (static_cast<int32_t>(std::exchange(_energy, value)) != whole) OnValueChange(whole);
    }
    float Speed() const override { return _numbers.Speed(); }
    void SetSpeed(float value) override { _numbers.SetSpeed(value); }
    float SpeedFactor() const override { return _numbers.SpeedFactor(); }
    void SetSpeedFactor(float value) override { _numbers.SetSpeedFactor(value); }
    void Use(int32_t value) override { SetCurrentEnergy(_energy - static_cast<float>(value)); }
    void Pause(bool pause) override { _isPaused = pause; }
    bool IsPause() const override { return _isPaused; }
    static void Describe(Engine::Type<PlainEnergyBar>&) {}

private:
    void OnCreate() override { Core::DataDepositorySystem::DataDepositoryCenter::SetData(EnergyViewKey, this); }

    DefaultUIEnergyBar _numbers;
    float _energy = 0;
    bool _isPaused = false;
};

/// The ids of the game's cards that are so at level 1.
inline std::vector<int32_t> CardsThat(const std::function<bool(const HVCardData&)>& suits) {
    std::vector<int32_t> ids;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // An id without a level 1 entry is skipped.
        if (const auto* card = HVUnitDataMgr::GetCardData(id, 1); card && suits(*card)) ids.push_back(id);
    }
    return ids;
}

inline std::vector<int32_t> EightMonsters() {
    auto ids = CardsThat([](const HVCardData& card) { return card.UnitType == HVUnitType::Monster; });
    // The catalogue must hold at least eight monsters, because resize would fill a shorter list
    // with zeros.
    ids.resize(8);
    return ids;
}

// Both camps get the same cards at level 1. Camp 2 is pushed last, so a test can adjust it through
// back().
inline HVAllPlayerBattleStatusInfoData BothWith(const std::vector<int32_t>& cardIds, int32_t mana = 10) {
    HVAllPlayerBattleStatusInfoData both;
    for (const uint8_t camp : {uint8_t{1}, uint8_t{2}}) {
        both.PlayerStatusArray.push_back({.CampId = camp, .HandCardNum = 4, .Mana = mana, .ManaMax = 10});
        for (const int32_t id : cardIds)
            both.PlayerStatusArray.back().CardList.push_back({id, 1});
    }
    return both;
}

/// A battle in which the player fights for that camp, or for none.
inline HVInitInfoData FightersWithPlayerIn(HVCamp camp, int64_t uid = 99) {
    // The chosen camp gets the fake server's player id and the other keeps 1 or 2; a camp that is
    // neither leaves both ids foreign.
    const auto id = [camp](HVCamp of, int64_t other) { return of == camp ? FakeGameServer::PlayerId : other; };
    return {uid, {{"One", id(HVCamp::Player1, 1), 1}, {"Two", id(HVCamp::Player2, 2), 2}}};
}

// Throws std::bad_cast when the current adapter is of another kind.
inline BattleAdapter& PlayedAdapter() { return dynamic_cast<BattleAdapter&>(BaseAdapter::Instance()); }

/// Drops the card in that slot.
inline ClickResult Play(int32_t slot) {
    // Slots count from 0 here, and the slot must hold a card, since the found iterator is
    // dereferenced at once.
    auto& hand = *PlayedAdapter().CardGameManager();
    return hand.UseCard(*std::ranges::find(hand.GameDeck()->Hand.Cards(), slot, &ICard::HandCardIndex),
                        std::make_shared<Engine::PointerEvent>());
}

}  // namespace Tavro::Gameplay::Halvane::SessionTest
