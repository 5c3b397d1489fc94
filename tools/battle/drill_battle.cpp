#include "tools/battle/drill_battle.h"

#include "simulation/catalogue/catalogue.h"

namespace Tavro::Tools {

using namespace Gameplay::Halvane;

namespace {

constexpr int32_t kHandCards = 4;

}  // namespace

DrillBattle::DrillBattle(const Deck& deck1, const Deck& deck2, uint64_t seed, Foundation::ILogger* logger)
    : _field(nullptr, static_cast<int64_t>(seed), true, false, logger),
      _random(seed),
      _planner(_field, Foundation::NullLogger::Default(), Foundation::Random(seed)),
      _players{MakePlayer(deck1, HVCamp::Player1), MakePlayer(deck2, HVCamp::Player2)} {
    _field.OnPlayerManaChangeEvent.Add([this](HVCamp camp, float mana, HVEntityUnit*) {
        _players[Index(camp)].Status.AddMana(static_cast<int64_t>(mana * 1000));
    });
}

DrillBattle::Player DrillBattle::MakePlayer(const Deck& deck, HVCamp camp) {
    HVPlayerBattleStatusInfoData start;
    start.CampId = static_cast<uint8_t>(camp);
    start.Profession = static_cast<int32_t>(deck.Profession);
    start.HandCardNum = kHandCards;
    start.Mana = HVPlayerBattleStatus::InitMana();
    start.ManaMax = HVPlayerBattleStatus::InitManaMax();
    for (const int32_t card : deck.Cards)
        start.CardList.push_back({card, deck.Level});
    _random.Shuffle(start.CardList);
    return {start, HVPlayerBattleStatus(start), _random.Below(kHandCards), deck.Pace};
}

void DrillBattle::PlayTick() {
    // Whoever moves first may take the better ground, so they take turns.
    const size_t first = static_cast<size_t>(_field.CurTick) % 2;
    Move(_players[first]);
    Move(_players[1 - first]);
    _field.Step();
    for (auto& player : _players)
        player.Status.Tick(_field.ManaRegenFactor() * player.Pace / 100);
}

void DrillBattle::PlayToEnd() {
    while (!_field.IsBattleEnd)
        PlayTick();
}

void DrillBattle::Move(Player& player) {
    const auto move = PlanMove(player.Status, player.NextCard, _planner, _random);
    HVBattleAck ack;
    if (move && _field.Deploy(move->Order, ack)) player.Status.UseCard(move->HandIndex);
}

std::optional<DrillMove> PlanMove(const HVPlayerBattleStatus& player, int32_t& nextCard, HVAIMachine& planner,
                                  Foundation::Random& random) {
    const auto* next = player.CheckHandCardExist(nextCard);
    const auto* card = next ? HVUnitDataMgr::GetCardData(static_cast<int32_t>(next->Id), next->Level, true) : nullptr;
    if (!card || card->Cost > player.Mana()) return std::nullopt;

    const auto& rules = BattleRules::Get();
    DrillMove move{.HandIndex = nextCard};
    move.Order.OwnCamp = player.OwnCamp;
    move.Order.DeployId = card->Id;
    move.Order.DeployLevel = card->Level;
    move.Order.PosX = random.Range(rules.WorldMinX, rules.WorldMaxX);
    move.Order.PosY = random.Range(rules.WorldMinY, rules.WorldMaxY);
    const bool isWorthIt = planner.CalcBestDeployPosition(move.Order);
    nextCard = random.Below(kHandCards);
    return isWorthIt ? std::optional(move) : std::nullopt;
}

}  // namespace Tavro::Tools
