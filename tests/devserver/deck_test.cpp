/*
 * Checks how the card service keeps, selects, levels and refuses decks, by sending requests as Ann
 * and reading both the returned code and the last event the server sent. The small helpers wrap
 * one request each, while Told and Selected read what the server last announced and not what was
 * asked for. Stored players are looked at or changed through the world where events do not
 * suffice.
 */
#include "service_world.h"

namespace Tavro::DevServer {

class Decks : public ServiceWorld {
protected:
    // Asks for the decks and the selected id first, so that Told and Selected have an event to
    // read from the start.
    Decks() {
        _ann.Ask(HVCardSystem, CardCode::ReqRetrive);
        _ann.Ask(HVCardSystem, CardCode::ReqRetriveSelectedDeckId);
    }

    HVCardAck Ask(int16_t code, const Params& parameters) {
        return static_cast<HVCardAck>(_ann.Ask(HVCardSystem, code, parameters));
    }
    HVCardAck Save(const HVDeckInfoData& deck) { return Ask(CardCode::ReqEditDeck, PayloadOf(deck)); }
    HVCardAck Select(int32_t id) { return Ask(CardCode::ReqSelectDeck, HVCardPayload::PayloadDeckId::Create(id)); }
    HVCardAck Delete(int32_t id) { return Ask(CardCode::ReqDeleteDeck, HVCardPayload::PayloadDeckId::Create(id)); }
    HVCardAck LevelUp(int32_t id) {
        return Ask(CardCode::ReqLevelUpCardByDust, HVCardPayload::PayloadCardId::Create(id));
    }

    std::vector<HVDeckInfoData> Told() const {
        return _ann.Last<HVDeckInitInfoData>(HVCardSystem, CardCode::EventInitDecks).Decks;
    }
    // Gives -1 if the event cannot be parsed, which no slot uses.
    int32_t Selected() const {
        int32_t id = -1;
        HVCardPayload::PayloadDeckId::Parse(*_ann.Last(HVCardSystem, CardCode::EventSelectedDeckId), id);
        return id;
    }
};

TEST_F(Decks, StandInSlotsOfWhichANewPlayerHasSomeLeft) {
    ASSERT_EQ(Told().size(), 5u);
    EXPECT_EQ(Selected(), 0);

    // Slot 9 is free and the last one allowed, as 10 is refused in the test of refusals. The cards
    // are the same in reverse order, so the deck stays valid.
    HVDeckInfoData deck = Told()[1];
    deck.DeckId = 9;
    deck.DeckName = "Mine";
    std::ranges::reverse(deck.CardList);
    EXPECT_EQ(Save(deck), HVCardAck::Success);
    ASSERT_EQ(Told().size(), 6u);
    EXPECT_EQ(Told()[5].DeckName, "Mine");
    EXPECT_EQ(Select(9), HVCardAck::Success);
    EXPECT_EQ(Selected(), 9) << "Screens show the deck that the server names.";

    EXPECT_EQ(Delete(9), HVCardAck::Success);
    // Deleting the selected deck moves the selection to one that is left, here slot 0.
    EXPECT_EQ(Selected(), 0);
    // Slots 0 to 3 go one after the other, so the selection must end on 4, the only deck left.
    for (int32_t slot = 0; slot < 4; ++slot)
        EXPECT_EQ(Delete(slot), HVCardAck::Success);
    EXPECT_EQ(Selected(), 4);
    EXPECT_EQ(Delete(4), HVCardAck::DeckDataError) << "Without a deck nobody can fight.";
    EXPECT_EQ(_world.ReadPlayer("Ann").Decks.size(), 1u);
}

TEST_F(Decks, GainFromCardsThatOrbLevelsUp) {
    const auto cards = Told()[0].CardList;
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.Dust = 100; });
    // From 100 the first step costs 20 and leaves 80, the second costs 60 and leaves 20.
    for (const auto& [orb, level] : {std::pair(80, 2), {20, 3}}) {
        EXPECT_EQ(LevelUp(cards[0]), HVCardAck::Success);
        EXPECT_EQ(_ann.Last<HVCurrencyInfoData>(HVMiscDataSystem, MiscDataCode::EventCurrency).CurrencyAmount, orb);
        EXPECT_EQ(_ann.Last<HVCardInfoDataWithExtraOrb>(HVCardSystem, CardCode::EventCardToExp).InfoData->CardLevel,
                  level);
    }
    // The reply is not DustNotEnough, so the refusal is about the level and not about the 20 that
    // are left.
    EXPECT_EQ(LevelUp(cards[0]), HVCardAck::UnknownError) << "Three is the last level.";
    // This step is paid from the remaining 20, after which there is too little for a third card.
    EXPECT_EQ(LevelUp(cards[1]), HVCardAck::Success);
    EXPECT_EQ(LevelUp(cards[2]), HVCardAck::DustNotEnough);
}

TEST_F(Decks, AreRefusedWithTheReason) {
    const HVDeckInfoData good = Told()[0];
    // Changes a copy, so every case starts from the same valid deck and differs from it in one
    // point.
    const auto changed = [&good](auto change) {
        HVDeckInfoData deck = good;
        change(deck);
        return deck;
    };
    const std::pair<HVDeckInfoData, HVCardAck> cases[] = {
        {changed([](auto& deck) { deck.DeckId = 10; }), HVCardAck::ReachDeckLimitError},
        {changed([](auto& deck) { deck.DeckId = -2; }), HVCardAck::ReachDeckLimitError},
        {changed([](auto& deck) { deck.CardList = {}; }), HVCardAck::DeckCardDataError},
        {changed([](auto& deck) { deck.CardList.pop_back(); }), HVCardAck::DeckCardDataError},
        {changed([](auto& deck) { deck.CardList[0] = deck.CardList[1]; }), HVCardAck::HasRepeatCard},
        {changed([](auto& deck) { deck.CardList[0] = 0; }), HVCardAck::HasNoCard},
        {changed([](auto& deck) { deck.CardList[0] = 100030200; }), HVCardAck::HasNoCard},
        {changed([](auto& deck) { deck.Profession = 4; }), HVCardAck::ElementNotMatchProfession},
        {changed([](auto& deck) { deck.Profession = 77; }), HVCardAck::ElementNotMatchProfession},
        {changed([](auto& deck) { deck.DeckName = "For idiots"; }), HVCardAck::InvalidByNameRule},
        {changed([](auto& deck) { deck.DeckName = " \u3000\u200B"; }), HVCardAck::InvalidByNameRule},
    };
    for (const auto& [deck, expected] : cases)
        EXPECT_EQ(Save(deck), expected);
    // A new player has decks in slots 0 to 4, so 8 is within the limit but empty.
    EXPECT_EQ(Select(8), HVCardAck::NoDeck);
    // Without parameters there is no id to read, which is a different error from an unknown deck.
    EXPECT_EQ(Ask(CardCode::ReqDeleteDeck, {}), HVCardAck::ParseReqError);
    // Most of the cases carry the id of this very deck, so one that was stored in spite of its
    // refusal could show up here.
    EXPECT_EQ(_world.ReadPlayer("Ann").Decks[0].CardList, good.CardList);
}

}  // namespace Tavro::DevServer
