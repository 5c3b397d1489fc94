#include <gtest/gtest.h>

#include "battle/simulation/entity_unit.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(UnitViews, FollowTheirUnitsThroughAFightAndLeaveWithThem) {
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    ASSERT_TRUE(EnterArcadeBattle(game));
    for (int slot = 0; slot < 4; ++slot) {
        const float x = 2.0f * static_cast<float>(slot) - 3;
        DeployCard(HVCamp::Player1, CardInSlot(slot)->ID, {x, -3});
        DeployCard(HVCamp::Player2, CardInSlot(3 - slot)->ID, {x, 3});
    }
    game.Run(5);
    game.Screenshot("unit_views");

    const auto views = EntityUnitManager::TryGetAllEntityUnits();
    ASSERT_GE(views.size(), 4u);
    for (const EntityUnit* view : views) {
        SCOPED_TRACE(view->Object().Name());
        if (view->Entity()->Hp <= 0) continue;
        EXPECT_TRUE(view->HasModel());
        EXPECT_EQ(view->HP(), view->Entity()->Hp);
        EXPECT_LT(glm::distance(view->Object().Position(), OnGround(view->Unit()->GetPos())), 0.6f);
    }

    // Whoever isn't killed walks off the field, or runs out of time.
    EXPECT_TRUE(game.RunUntil([] { return UnitBaseManager::TryGetAllUnitInstances<UnitBase>().empty(); }, 90));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
