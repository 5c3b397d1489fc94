#include <algorithm>

#include "records/card_records.h"
#include "socket_world.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

class Decks : public testing::Test {
protected:
    Decks() {
        _client.Play("Ann");
        Peer().AddCommandHandler(28, 15, [this](auto&, const Params& parameters) {
            std::optional<HVDeckInitInfoData> decks;
            ASSERT_TRUE(RecordPayload<HVDeckInitInfoData>::ParsePayload(parameters, decks) && decks);
            _decks = decks->Decks;
        });
        Peer().AddCommandHandler(28, 16, [this](auto&, const Params& parameters) {
            EXPECT_TRUE(HVCardPayload::PayloadDeckId::Parse(parameters, _selected));
        });
        EXPECT_EQ(Ask(0), HVCardAck::Success);
        EXPECT_EQ(Ask(1), HVCardAck::Success);
    }

    Framework::IServerPeer& Peer() { return *_client.Game.GameServicePeer(); }

    /// The answer, after what the server sent with it.
    HVCardAck Ask(int16_t request, std::optional<Params> parameters = std::nullopt) {
        std::optional<HVCardAck> ack;
        const Framework::ServerPeerCommandHandler handler = [&ack](auto&, const Params& answer) {
            ack = HVCardPayload::Resp::Parse(answer);
        };
        const auto code = static_cast<int16_t>(request + 7);
        Peer().AddCommandHandler(28, code, handler);
        Peer().SendCommand(28, request, std::move(parameters), true);
        EXPECT_TRUE(_world.Until([&ack] { return ack.has_value(); }));
        Peer().RemoveCommandHandler(28, code, handler);
        _world.Until([] { return false; }, 20);
        return ack.value_or(HVCardAck::UnknownError);
    }
    HVCardAck Save(const HVDeckInfoData& deck) { return Ask(2, RecordPayload<HVDeckInfoData>::CreatePayload(deck)); }
    HVCardAck Select(int32_t id) { return Ask(4, HVCardPayload::PayloadDeckId::Create(id)); }
    HVCardAck Delete(int32_t id) { return Ask(3, HVCardPayload::PayloadDeckId::Create(id)); }

    SocketWorld _world{ConnectionMode::TCP};
    Client _client{_world};
    std::vector<HVDeckInfoData> _decks;
    int32_t _selected = -1;
};

}  // namespace

TEST_F(Decks, StandInSlotsOfWhichANewPlayerHasSomeLeft) {
    ASSERT_EQ(_decks.size(), 5u);
    EXPECT_EQ(_selected, 0);
    for (int32_t slot = 0; slot < 5; ++slot)
        EXPECT_EQ(_decks[static_cast<size_t>(slot)].DeckId, slot);

    HVDeckInfoData deck = _decks[1];
    deck.DeckId = 9;
    deck.DeckName = "Mine";
    std::ranges::reverse(deck.CardList);
    EXPECT_EQ(Save(deck), HVCardAck::Success);
    ASSERT_EQ(_decks.size(), 6u);
    EXPECT_EQ(_decks[5].DeckName, "Mine");
    EXPECT_EQ(Select(9), HVCardAck::Success);
    EXPECT_EQ(_selected, 9) << "Screens show the deck that the server names.";

    EXPECT_EQ(Delete(9), HVCardAck::Success);
    EXPECT_EQ(_selected, 0);
    for (int32_t slot = 0; slot < 4; ++slot)
        EXPECT_EQ(Delete(slot), HVCardAck::Success);
    EXPECT_EQ(_selected, 4);
    EXPECT_EQ(Delete(4), HVCardAck::DeckDataError) << "Without a deck nobody can fight.";
}

TEST_F(Decks, GainFromCardsThatOrbLevelsUp) {
    const int32_t card = _decks[0].CardList[0];
    std::vector<std::string> told;
    Peer().AddCommandHandler(31, 43, [&told](auto&, const Params& parameters) {
        std::optional<HVCurrencyInfoData> currency;
        ASSERT_TRUE(RecordPayload<HVCurrencyInfoData>::ParsePayload(parameters, currency) && currency);
        told.push_back(Format("{0} left", currency->CurrencyAmount));
    });
    Peer().AddCommandHandler(28, 17, [&told](auto&, const Params& parameters) {
        std::optional<HVCardInfoDataWithExtraOrb> levelled;
        ASSERT_TRUE(RecordPayload<HVCardInfoDataWithExtraOrb>::ParsePayload(parameters, levelled) && levelled);
        told.push_back(Format("level {0}", levelled->InfoData->CardLevel));
    });
    const Params request = HVCardPayload::PayloadCardId::Create(card);
    _world.Servers.Players.Login("Ann")->Progress.Dust = 100;
    EXPECT_EQ(Ask(5, request), HVCardAck::Success);
    EXPECT_EQ(Ask(5, request), HVCardAck::Success);
    EXPECT_EQ(Ask(5, request), HVCardAck::UnknownError) << "Three is the last level.";
    EXPECT_EQ(told, (std::vector<std::string>{"80 left", "level 2", "20 left", "level 3"}));
    EXPECT_EQ(Ask(5, HVCardPayload::PayloadCardId::Create(_decks[0].CardList[1])), HVCardAck::Success);
    EXPECT_EQ(Ask(5, HVCardPayload::PayloadCardId::Create(_decks[0].CardList[2])), HVCardAck::DustNotEnough);
}

TEST_F(Decks, AreRefusedWithTheReason) {
    const HVDeckInfoData good = _decks[0];
    const auto changed = [&good](auto change) {
        HVDeckInfoData deck = good;
        change(deck);
        return deck;
    };
    const std::pair<HVDeckInfoData, HVCardAck> cases[] = {
        {changed([](auto& deck) { deck.DeckId = 10; }), HVCardAck::ReachDeckLimitError},
        {changed([](auto& deck) { deck.DeckId = -1; }), HVCardAck::ReachDeckLimitError},
        {changed([](auto& deck) { deck.CardList = {}; }), HVCardAck::DeckCardDataError},
        {changed([](auto& deck) { deck.CardList.pop_back(); }), HVCardAck::DeckCardDataError},
        {changed([](auto& deck) { deck.CardList[0] = deck.CardList[1]; }), HVCardAck::HasRepeatCard},
        {changed([](auto& deck) { deck.CardList[0] = 0; }), HVCardAck::HasNoCard},
        {changed([](auto& deck) { deck.Profession = 4; }), HVCardAck::ElementNotMatchProfession},
        {changed([](auto& deck) { deck.Profession = 77; }), HVCardAck::ElementNotMatchProfession},
    };
    for (const auto& [deck, expected] : cases)
        EXPECT_EQ(Save(deck), expected);
    EXPECT_EQ(Select(8), HVCardAck::NoDeck);
    EXPECT_EQ(Ask(3), HVCardAck::ParseReqError);
    EXPECT_EQ(Ask(0), HVCardAck::Success);
    EXPECT_EQ(_decks.size(), 5u);
    EXPECT_EQ(_decks[0].CardList, good.CardList);
}

}  // namespace Tavro::DevServer
