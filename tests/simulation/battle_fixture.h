#pragma once

#include "battle_data_fixture.h"
#include "simulation/battle_field.h"
#include "simulation/monster.h"
#include "simulation/territory_cover.h"
#include "support/battle/battle_content.h"

namespace Tavro::Gameplay::Halvane {

/// Starts each test with an empty content for it to fill.
class BattleFixture : public BattleDataFixture, protected BattleContent {
protected:
    /// Deploys a card and returns its latest unit.
    HVEntityUnit& Deploy(HVBattleField& field, HVCamp camp, int32_t cardId, Vector2 position) {
        PlayCard(field, camp, cardId, position);
        int32_t latest = 0;
        for (const auto& [uid, unit] : field.UnitMap())
            latest = std::max(latest, uid);
        return *field.TryGetEntityUnit(latest);
    }
    /// The same for a unit whose card may then be played anywhere.
    HVEntityUnit& DeployAt(HVBattleField& field, HVCamp camp, int32_t id, Vector2 position) {
        AddCard(id, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
        return Deploy(field, camp, id, position);
    }
    void PlayCard(HVBattleField& field, HVCamp camp, int32_t cardId, Vector2 position) {
        HVDeployInfoTargetData order;
        order.OwnCamp = camp;
        order.DeployId = cardId;
        order.DeployLevel = 1;
        order.PosX = position.X;
        order.PosY = position.Y;
        HVBattleAck ack;
        EXPECT_TRUE(field.Deploy(order, ack));
    }
    static void Step(HVBattleField& field, int ticks = 1) {
        for (int tick = 0; tick < ticks; ++tick)
            field.Step();
    }
};

}  // namespace Tavro::Gameplay::Halvane
