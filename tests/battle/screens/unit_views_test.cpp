#include <gtest/gtest.h>

#include <set>

#include "battle/views/models/model_adapter.h"
#include "battle/views/status/status_bar.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas_image.h"
#include "engine/core/template.h"
#include "simulation/entity_unit.h"
#include "simulation/monster.h"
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
    float shaken = 0;
    const auto hasFought = [&] {
        for (const EntityUnit* view : EntityUnitManager::TryGetAllEntityUnits())
            shaken = std::max(shaken, glm::length(view->ShakeController()->ShakePosition));
        return HVBattleAgent::Instance().BattleField()->CurTick >= 60;
    };
    ASSERT_TRUE(game.RunUntil(hasFought));
    EXPECT_GT(shaken, 0);
    EXPECT_LT(shaken, 0.2f) << "a blow leaves a figure on its base";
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

TEST(UnitViews, TheBarOfATallUnitAtTheFarEdgeStaysBelowTheSharesOfTheField) {
    constexpr int32_t MossBear = 100040400;
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    ASSERT_TRUE(EnterArcadeBattle(game));
    ASSERT_TRUE(DeployCard(HVCamp::Player2, MossBear, {-3, 7.6f}));
    ASSERT_TRUE(game.RunUntil([] { return !EntityUnitManager::TryGetAllEntityUnits().empty(); }));
    game.Run(1.2);
    game.Screenshot("tall_unit_at_far_edge");
    const float badge = game.PlaceOf("StatusBar(Clone)/Bar/Badge").y;
    EXPECT_LT(badge, game.PlaceOf("ScoreBar").y - 40);
}

TEST(UnitViews, AViewFromThePoolHasNothingOfTheUnitThatDiedOnIt) {
    constexpr int32_t LanternGuard = 100030100;
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    ASSERT_TRUE(EnterArcadeBattle(game));
    auto& field = *HVBattleAgent::Instance().BattleField();
    auto& agent = HVBattleAgent::Instance();

    // More than the pool has ready, so that no fresh view is left.
    std::set<const EntityUnit*> used;
    for (int i = 0; i < 22; ++i)
        ASSERT_TRUE(DeployCard(HVCamp::Player1, LanternGuard, {static_cast<float>(i % 9) - 4, -7}));
    game.Run(2);
    for (const EntityUnit* view : EntityUnitManager::TryGetAllEntityUnits()) {
        used.insert(view);
        view->Entity()->AsMonster()->OnSetMoveSpeedEvent(view->UID(), 2.0f);
        field.SetDead(*view->Entity());
    }
    ASSERT_TRUE(game.RunUntil([&] { return game.Game.Scenes.FindAll<EntityUnit>().empty(); }));

    // One as a late viewer is told of it, without a deploy time, and one that the field has deployed by itself.
    ASSERT_TRUE(DeployCard(HVCamp::Player1, LanternGuard, {-2, -7}));
    agent.SpawnAllUnit();
    HVDeployInfoTargetData order;
    order.OwnCamp = HVCamp::Player1;
    order.DeployId = LanternGuard;
    order.DeployLevel = 1;
    HVBattleAck ack{};
    ASSERT_TRUE(field.Deploy(order, ack, /*isDebugUnits=*/false, /*isAutoDeploy=*/true));
    const int32_t end = field.CurTick + 30;
    ASSERT_TRUE(game.RunUntil([&] {
        for (const EntityUnit* view : EntityUnitManager::TryGetAllEntityUnits())
            EXPECT_NE(view->ModelAdapter()->CurrentState(), ModelAnimState::Death);
        return field.CurTick >= end;
    }));

    const auto views = EntityUnitManager::TryGetAllEntityUnits();
    ASSERT_EQ(views.size(), 2u);
    for (const EntityUnit* view : views) {
        EXPECT_TRUE(used.contains(view));
        EXPECT_EQ(view->Object().GetAllInChildren<UI::UIStatusBarHelper>(true).size(), 1u);
        EXPECT_EQ(view->Object().GetAllInChildren<CircleAreaMarker>(true).size(), 1u);
        EXPECT_EQ(view->ModelAdapter()->MainAnimator()->GetFloat("MoveSpeed"), 1);
    }
}

TEST(UnitViews, ABarShowsFromTheFirstDamageWithALineForEachWholeAmountInItsFill) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    auto& root = *game.Game.Assets.Load<Engine::Template>("battle/units/bar_own")->Clone(game.Find("BattleHud"));
    auto& bar = *root.GetInChildren<UI::UIStatusHPBar>();
    const auto litLines = [&](float hp) {
        bar.SetHP(hp);
        game.Frame(2);
        std::vector<int> ends;  // in percent of the bar
        for (const auto* line : root.FindRecursively("Lines")->GetAllInChildren<Engine::CanvasImage>()) {
            const float end = line->Object().LocalPosition().x + line->Rectangle().Width() / 2;
            if (line->IsActiveAndEnabled())
                ends.push_back(
                    static_cast<int>(std::lround((end / Engine::Rectangle::Of(bar.Object()).Width() + 0.5f) * 20)) * 5);
        }
        return ends;
    };
    bar.Init(/*level=*/3, /*maxHP=*/250, /*maxTime=*/0, /*shieldActive=*/false, /*range=*/0.5f);  // 100 a line
    EXPECT_TRUE(litLines(250).empty());
    EXPECT_EQ(litLines(210), (std::vector{40, 80}));
    EXPECT_EQ(litLines(200), std::vector{40});
    EXPECT_TRUE(litLines(1).empty() && bar.Object().IsActiveSelf());
    EXPECT_TRUE(litLines(0).empty() && !bar.Object().IsActiveSelf());

    bar.Release();
    bar.Init(/*level=*/1, /*maxHP=*/0, /*maxTime=*/0, /*shieldActive=*/false, /*range=*/0.5f);
    game.Frame();
    EXPECT_EQ(bar.LineCount(), 0);
}

TEST(UnitViews, AModelShowsTheHighestOfItsStates) {
    using enum RendererState;
    const struct {
        RendererState On;
        int Off;
        std::optional<RendererState> Look;
    } steps[] = {{Born, 0, Born},       {OnHit, 0, {}},         {Default, 66, Default}, {Default, 66, {}},
                 {OnHit, 0, OnHit},     {OnBuff, 8, OnBuff},    {Default, 2, {}},       {InSpellRange, 0, InSpellRange},
                 {Default, 38, OnBuff}, {Default, 10, Default}, {Death, 0, Death},      {OnHit, 0, {}}};
    RendererState flags = Default;
    for (int i = 0; const auto& [on, off, look] : steps) {
        const RendererSwitch result = SwitchRendererFlags(flags, on, static_cast<RendererState>(off));
        EXPECT_EQ(result.Look, look) << "step " << i;
        flags = result.Flags;
        ++i;
    }
    EXPECT_EQ(flags, Default | OnHit | Death);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
