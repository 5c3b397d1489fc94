/*
 * Plays a battle without screen or network: two minds decide, the field simulates, and each side's
 * status keeps hand and energy. In every tick each mind may offer one move, the field accepts or
 * refuses it, then the field steps and the energy refills. Both sides share one random generator
 * and one planner, so the order in which they are asked is part of the result.
 */
#include "tools/battle/drill_battle.h"

#include <stdexcept>

#include "simulation/catalogue/catalogue.h"

namespace Tavro::Tools {

using namespace Gameplay::Halvane;
using Foundation::Format;

namespace {

constexpr int32_t HandCards = 4;

}  // namespace

// Multiplies before it divides, and rounds down: a factor of 150 at 60 percent gives 90.
int32_t EnergyPace::RefillIn(const HVBattleField& field) const {
    const int32_t factor = field.ManaRegenFactor();
    return factor * (factor > BattleRules::ManaRegenFactorNormal ? Last : First) / 100;
}

void CheckDeck(const Deck& deck) {
    // With four cards in hand, a deck needs at least five.
    if (std::ssize(deck.Cards) <= HandCards) throw std::runtime_error("a deck needs more cards than a hand holds");
    if (deck.Pace.First < 1 || deck.Pace.First > 100) throw std::runtime_error("a pace is a percent from 1 to 100");
    for (const int32_t id : deck.Cards) {
        const auto* card = HVUnitDataMgr::GetCardData(id, deck.Level);
        if (!card) throw std::runtime_error(Format("there is no card {0} of level {1}", id, deck.Level));
        if (!HVUnitDataMgr::CheckProfessionElement(deck.Profession, card->ElementType)) {
            throw std::runtime_error(
                Format("{0} holds no card of {1}, such as {2}", deck.Profession, card->ElementType, id));
        }
    }
}

// The members are built in the order of their declaration, and MakePlayer already draws from
// _random. The first deck is shuffled first; to swap the two would change the battle of every
// seed. The handler below holds this, so the battle must stay where it was built.
DrillBattle::DrillBattle(const Deck& deck1, const Deck& deck2, uint64_t seed, Foundation::ILogger* logger)
    : _field(nullptr, static_cast<int64_t>(seed), true, false, logger),
      _random(seed),
      _planner(_field, Foundation::NullLogger::Default(), Foundation::Random(seed)),
      _players{MakePlayer(deck1, HVCamp::Player1), MakePlayer(deck2, HVCamp::Player2)} {
    _field.OnPlayerManaChangeEvent.Add([this](HVCamp camp, float mana, HVEntityUnit*) {
        // The event tells whole energy, the status counts thousandths: 1.5 adds 1500.
        _players[Index(camp)].Status.AddMana(static_cast<int64_t>(mana * 1000));
    });
}

DrillBattle::Player DrillBattle::MakePlayer(const Deck& deck, HVCamp camp) {
    HVPlayerBattleStatusInfoData start;
    start.CampId = static_cast<uint8_t>(camp);
    start.Profession = static_cast<int32_t>(deck.Profession);
    start.HandCardNum = HandCards;
    start.Mana = HVPlayerBattleStatus::InitMana();
    start.ManaMax = HVPlayerBattleStatus::InitManaMax();
    for (const int32_t card : deck.Cards)
        start.CardList.push_back({card, deck.Level});
    _random.Shuffle(start.CardList);
    // Each side's closure keeps the card that it saves for, from one tick to the next.
    const auto drilled = [nextCard = _random.Below(HandCards)](const DrillSeat& seat) mutable {
        return PlanMove(seat, nextCard);
    };
    // Start remains as it is here, while Status changes with the battle.
    return {start, HVPlayerBattleStatus(start), drilled, deck.Pace};
}

void DrillBattle::PlayTick() {
    // Whoever moves first may take the better ground, so they take turns.
    const size_t first = static_cast<size_t>(_field.CurTick) % 2;
    Move(_players[first]);
    Move(_players[1 - first]);
    _field.Step();
    for (auto& player : _players)
        player.Status.Tick(player.Pace.RefillIn(_field));
}

void DrillBattle::PlayToEnd() {
    while (!_field.IsBattleEnd)
        PlayTick();
}

void DrillBattle::Move(Player& player) {
    const auto move = player.Mind({player.Status, _field, _planner, _random});
    HVBattleAck ack;
    // The card leaves the hand only if the field took the order; a refused move leaves the hand as
    // it was.
    if (move && _field.Deploy(move->Order, ack)) player.Status.UseCard(move->HandIndex);
}

std::optional<DrillMove> PlanMove(const DrillSeat& seat, int32_t& nextCard) {
    const HVPlayerBattleStatus& player = seat.Status;
    const auto* next = player.CheckHandCardExist(nextCard);
    const auto* card = next ? HVUnitDataMgr::GetCardData(static_cast<int32_t>(next->Id), next->Level, true) : nullptr;
    // Keeps nextCard, so the side goes on saving for the same card.
    if (!card || card->Cost > player.Mana()) return std::nullopt;

    const auto& rules = BattleRules::Get();
    DrillMove move{.HandIndex = nextCard};
    move.Order.OwnCamp = player.OwnCamp;
    move.Order.DeployId = card->Id;
    move.Order.DeployLevel = card->Level;
    move.Order.PosX = seat.Random.Range(rules.WorldMinX, rules.WorldMaxX);
    move.Order.PosY = seat.Random.Range(rules.WorldMinY, rules.WorldMaxY);
    const bool isWorthIt = seat.Planner.CalcBestDeployPosition(move.Order);
    // Chosen anew even if the planner advised against the move, so that a card without a good
    // place doesn't block the side. The move has its own copy of the old index.
    nextCard = seat.Random.Below(HandCards);
    return isWorthIt ? std::optional(move) : std::nullopt;
}

}  // namespace Tavro::Tools
