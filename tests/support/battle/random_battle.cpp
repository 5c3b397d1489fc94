/*
 * Plays a battle by drawing both players' decks and commands from one random sequence, and notes
 * the field's digest after each tick. The constructor reads the cards from the catalogue, which
 * must be filled by then. Replay needs neither players nor randomness: it feeds recorded commands
 * to a new field, so its digests can be compared with those of Play, tick by tick.
 */
#include "support/battle/random_battle.h"

#include <limits>

#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

RandomBattle::RandomBattle(uint64_t seed, Players players) : _random(seed), _players(players) {
    for (const auto& [id, levels] : HVUnitDataMgr::CardData())
        _cards.push_back(id);
    for (const auto camp : {HVCamp::Player1, HVCamp::Player2}) {
        HVPlayerBattleStatusInfoData info;
        info.CampId = static_cast<uint8_t>(camp);
        info.HandCardNum = 4;
        info.Mana = HVPlayerBattleStatus::InitMana();
        info.ManaMax = HVPlayerBattleStatus::InitManaMax();
        // Ten draws from the whole list, so a card can be in a deck more than once.
        for (int i = 0; i < 10; ++i)
            info.CardList.push_back(
                {_cards[static_cast<size_t>(_random.Below(static_cast<int32_t>(_cards.size())))], 1});
        _fighters.emplace_back(info);
    }
}

void RandomBattle::Step() {
    for (auto& fighter : _fighters) {
        fighter.Tick(Field.ManaRegenFactor());
        // The second draw happens only with enough mana. Adding, dropping or reordering draws
        // gives the same seed another battle.
        if (fighter.Mana() >= 3 && _random.Below(10) == 0) PlayCard(fighter);
    }
    if (_players == Players::Hostile && _random.Below(40) == 0) SendNonsense();
    Field.Step();
}

void RandomBattle::PlayCard(HVPlayerBattleStatus& player) {
    const auto card = player.UseCard(_random.Below(4));
    if (!card) return;
    HVDeployInfoData command;
    command.OwnCamp = static_cast<uint8_t>(player.OwnCamp);
    command.Card = {static_cast<int32_t>(card->Id), card->Level};
    // A 10 x 16 field centred on zero ends at 5 and 8, so some orders fall outside it.
    command.PosX = _random.Range(-6.0f, 6.0f);
    command.PosY = _random.Range(-9.0f, 9.0f);
    // Half the orders name no target; the others take a number from 0 to 29, whether or not a unit
    // has it.
    command.TargetUid = _random.Below(2) == 0 ? 0 : AnyUid();
    Field.DeployByQueue(command);
}

void RandomBattle::SendNonsense() {
    constexpr float Infinity = std::numeric_limits<float>::infinity();
    constexpr std::array<float, 8> Places = {
        0.0f, -0.0f, std::numeric_limits<float>::quiet_NaN(), Infinity, -Infinity, 3e38f, -3e38f, 1e-45f};
    constexpr std::array<int32_t, 6> Numbers = {
        0, 1, -1, 1000, std::numeric_limits<int32_t>::max(), std::numeric_limits<int32_t>::min()};
    const auto any = [this](const auto& list) {
        return list[static_cast<size_t>(_random.Below(static_cast<int32_t>(list.size())))];
    };
    HVDeployInfoData command;
    // One in four takes any byte as its camp; the rest take 1 or 2, as Range leaves out its upper
    // end.
    command.OwnCamp = static_cast<uint8_t>(_random.Below(4) == 0 ? _random.Below(256) : _random.Range(1, 3));
    // One in ten has no card at all, which is why the next line tests for it.
    if (_random.Below(10) != 0) command.Card = {_random.Below(3) == 0 ? any(Numbers) : any(_cards), 1};
    if (command.Card && _random.Below(4) == 0) command.Card->CardLevel = any(Numbers);
    command.PosX = any(Places);
    command.PosY = any(Places);
    command.TargetUid = any(Numbers);
    Field.DeployByQueue(command);
}

std::vector<uint64_t> RandomBattle::Play() {
    std::vector<uint64_t> digests;
    while (!Field.IsBattleEnd) {
        Step();
        digests.push_back(Field.Digest());
    }
    return digests;
}

std::vector<uint64_t> RandomBattle::Replay(const HVDeployCmdQueue& commands) {
    HVBattleField field;
    std::vector<uint64_t> digests;
    while (!field.IsBattleEnd) {
        // Commands must be queued before the step of their tick, as in Step, or the digests would
        // part. Query gives null for a tick without commands.
        if (const auto* ofTick = commands.Query(field.CurTick)) {
            for (const auto& command : *ofTick)
                field.DeployByQueue(command);
        }
        field.Step();
        digests.push_back(field.Digest());
    }
    return digests;
}

}  // namespace Tavro::Gameplay::Halvane
