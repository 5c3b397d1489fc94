/*
 * Lets each described opponent fight its own deck in a drill battle up to the last tick, and packs
 * the starting states and the queue of commands into a table row. RecordedOpponent takes such a
 * row into another battle: it keeps the commands of the recorded camp, hands them to the second
 * camp and gives out those due at the field's current tick. The planner has a say in where each is
 * deployed, so the new battle needn't follow the recorded one.
 */
#include "tools/battle/opponents.h"

#include <stdexcept>

#include "foundation/enum_names.h"
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"
#include "tables/account_rows.h"
#include "tools/battle/drill_battle.h"

namespace Tavro::Tools {

using namespace Gameplay::AttributeData;
using namespace Gameplay::Halvane;
using Foundation::Json;

namespace {

/// The starter deck of the profession; the opponent's own card takes the place of its last one.
Deck DeckOf(const Json& opponent) {
    const auto profession = Foundation::ParseEnum<HVProfession>(opponent["Profession"].AsString());
    const auto* starter =
        profession ? InitCardsSoParser::Instance()->TryGetData(static_cast<int32_t>(*profession)) : nullptr;
    // An unknown profession name and a profession without a starter row both end here.
    if (!starter) throw std::runtime_error("it has no profession");
    Deck deck{*profession,
              static_cast<int32_t>(opponent["Level"].AsInteger(1)),
              starter->CardId,
              {static_cast<int32_t>(opponent["Pace"].AsInteger(100))}};
    if (const Json* own = opponent.Find("OwnCard")) deck.Cards.back() = static_cast<int32_t>(own->AsInteger());
    CheckDeck(deck);
    return deck;
}

ReplayAiAttrData Record(const Json& opponent) {
    const Deck deck = DeckOf(opponent);
    // Look changes only the default name and the profession in the stored start; the battle is
    // fought with the deck's own.
    const auto look = static_cast<int32_t>(opponent["Look"].AsInteger(static_cast<int32_t>(deck.Profession)));
    ReplayAiAttrData row;
    row.ID = static_cast<int32_t>(opponent["ID"].AsInteger());
    row.Camp = static_cast<int32_t>(HVCamp::Player1);
    const Json* name = opponent.Find("PlayerName");
    row.PlayerName = name ? name->AsString() : Foundation::Format("HV2/Card/{0}/Name", look);

    DrillBattle battle(deck, deck, static_cast<uint64_t>(row.ID));
    battle.Field().SetWillEnd(false);  // whoever is beaten early would have nothing to play in a longer battle
    // With the early end switched off, CurTick has to reach TickEnd for this loop to stop.
    while (battle.Field().CurTick < BattleRules::Get().TickEnd)
        battle.PlayTick();
    auto start = battle.StartOf(HVCamp::Player1);
    start.Profession = look;
    row.CardData =
        Pack(HVAllPlayerBattleStatusInfoData{.PlayerStatusArray = {std::move(start), battle.StartOf(HVCamp::Player2)}});
    row.ReplayData = Pack(battle.Field().CmdQueue);
    return row;
}

}  // namespace

std::vector<ReplayAiAttrData> RecordOpponents(const Json& descriptions) {
    std::vector<ReplayAiAttrData> rows;
    for (const Json& opponent : descriptions.Items()) {
        try {
            rows.push_back(Record(opponent));
        } catch (const std::exception& error) {
            throw std::runtime_error(Foundation::Format("Opponent {0}: {1}", opponent["ID"].AsInteger(), error.what()));
        }
    }
    return rows;
}

RecordedOpponent::RecordedOpponent(const ReplayAiAttrData& row, HVBattleField& field, uint64_t seed)
    : _field(field),
      _planner(field, Foundation::NullLogger::Default(), Foundation::Random(seed)),
      _recording(Unpack<HVDeployCmdQueue>(row.ReplayData)) {
    // Filter by the camp in the row first: once all commands belong to the second camp, the two
    // halves can't be told apart.
    _recording.Filter(static_cast<HVCamp>(row.Camp));
    _recording.SetCamp(HVCamp::Player2);
}

void RecordedOpponent::Play() {
    const auto* due = _recording.Query(_field.CurTick);
    if (!due) return;
    for (const auto& command : *due) {
        HVDeployInfoTargetData order;
        order.OwnCamp = HVCamp::Player2;
        order.DeployId = command.Card->CardId;
        order.DeployLevel = command.Card->CardLevel;
        order.PosX = command.PosX;
        order.PosY = command.PosY;
        HVBattleAck ack{};
        // A command that the planner turns down is dropped; Play doesn't try it again in a later
        // tick.
        if (_planner.CalcBestDeployPosition(order)) _field.Deploy(order, ack);
    }
}

}  // namespace Tavro::Tools
