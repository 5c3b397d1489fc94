/*
 * Decides when a computer opponent plays a card, which one and where. Asking the player passes the
 * seat to Tools::PlanMove, moves a planned monster to a more useful place, and starts a pause
 * counted in field ticks. The two static functions stand apart: they turn battle count and rank
 * stage into energy and card level.
 */
#include "devserver/battles/computer_player.h"

#include <algorithm>
#include <cmath>

#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/unit_base.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

void PlaceWhereItHelps(const Tools::DrillSeat& seat, HVDeployInfoTargetData& order) {
    const auto& rules = BattleRules::Get();
    const float edge = rules.MoveInfo(order.OwnCamp).YStart;
    const auto own = order.OwnCamp == HVCamp::Player1 ? HVGridValue::Player1Fixed : HVGridValue::Player2Fixed;
    const auto isDone = [&](float x) { return seat.Field.GetGridValueByPos({x, edge}) == own; };
    // Ends after 20 draws even if every lane drawn is already the own, and the last draw then
    // stands.
    for (int tries = 0; tries < 20 && isDone(order.PosX); ++tries)
        order.PosX = seat.Random.Range(rules.WorldMinX, rules.WorldMaxX);

    // Only enemies closer to the own edge than half the world's height count as being in the own
    // half.
    float nearest = rules.WorldHeight / 2;
    for (const auto& [uid, unit] : seat.Field.UnitMap()) {
        const Vector2 place = unit->GetPos();
        const float distance = std::abs(place.Y - edge);
        if (!unit->AsMonster() || unit->OwnCamp == order.OwnCamp || distance >= nearest) continue;
        nearest = distance;
        order.PosX = place.X;
        order.PosY = place.Y + (edge < 0 ? -2.0f : 2.0f);
    }
}

Tools::EnergyPace ComputerPlayer::PaceAgainst(int32_t battleCount, int32_t rankStage) {
    // With 2 battles, if that is below SeachAiNum, it is 56 + 12 = 68; after that stage 4 gives
    // 85, and from stage 6 on it stays at 94.
    const int32_t first =
        battleCount < HVGeneralParam::SeachAiNum ? 56 + 6 * battleCount : std::min(65 + 5 * rankStage, 94);
    return {first, first + 6};
}

int32_t ComputerPlayer::CardLevelAt(int32_t rankStage) {
    // Two stages share a level: 1 and 2 give level 1, 3 and 4 give level 2.
    return std::min((rankStage + 1) / 2, HVGeneralParam::CardLevelMax);
}

std::optional<Tools::DrillMove> ComputerPlayer::operator()(const Tools::DrillSeat& seat) {
    if (seat.Field.CurTick < _restsUntil) return std::nullopt;
    auto move = Tools::PlanMove(seat, _savedFor);
    if (!move) return std::nullopt;
    const auto* card = HVUnitDataMgr::GetCardData(move->Order.DeployId, move->Order.DeployLevel);
    if (card && card->UnitType == HVUnitType::Monster) PlaceWhereItHelps(seat, move->Order);
    // Only a played card starts the pause; without a move the next tick asks again.
    _restsUntil = seat.Field.CurTick + _ticksBetweenCards;
    return move;
}

}  // namespace Tavro::DevServer
