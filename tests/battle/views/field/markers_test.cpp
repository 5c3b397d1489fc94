#include "battle/session/hand/card_game_manager.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/simulation/catalogue/catalogue.h"
#include "battle/simulation/entity_unit.h"
#include "battle/views/areas/range_circle.h"
#include "battle/views/areas/spell_areas.h"
#include "battle/views/markers/deploy_position.h"
#include "battle/views/markers/spell_marker.h"
#include "engine/core/template.h"
#include "shown_cells.h"
#include "tables/client_records.h"
#include "ui/framework/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::Pointer;
using Engine::Vec2;
using Engine::Vec3;
using Owners = HVDeployTerritoryType;
using Rows = HVDeployInitPosType;
namespace MessageCmd = MessageSystem::MessageCmd;

/// Tells the markers of drags as the hand does.
class Markers : public testing::Test {
protected:
    Pointer Drag(int32_t cardId, const Vec2& to) {
        const auto pointer = std::make_shared<Engine::PointerEvent>();
        MessageCmd::CardBeginDrag.Broadcast(pointer, BattleCard::FromCatalogue(cardId, 1).get());
        Move(pointer, to);
        return pointer;
    }
    void Move(const Pointer& pointer, const Vec2& to, bool isOverField = true) {
        pointer->Hit.WorldPosition = {to.x, 0, to.y};
        MessageCmd::CardDragging.Broadcast(pointer, isOverField);
        _game.Frame(8);
    }
    static void Drop(const Pointer& pointer, ClickResult result) { MessageCmd::CardEndDrag.Broadcast(pointer, result); }

    static UnitBaseMarker& Marker(HVUnitType type) { return *UnitBaseMarker::Instance(type); }
    static Vec2 PlaceOf(HVUnitType type) {
        return {Marker(type).GetMarkerPos(type).x, Marker(type).GetMarkerPos(type).z};
    }
    static bool IsShown(HVUnitType type) { return Marker(type).AreaSprite().IsActiveAndEnabled(); }
    /// A character for each row, from row 0: '#' where the mask covers it; empty while the mask is hidden.
    std::string MaskedRows() const {
        std::string rows;
        for (int32_t y = 0; _game.Find("DeployMask") && y < BattleRules::Get().GridYNum; ++y)
            rows += MaskCell(4, y).Tile == BattleFieldBuilderConfig::Instance().TargetUvId ? '#' : '.';
        return rows;
    }
    /// Units that stand where they are put, with the uids 1, 2 and so on.
    void PlaceStill(std::initializer_list<std::pair<HVCamp, Vec2>> units) {
        int32_t uid = 0;
        auto& field = *HVBattleAgent::Instance().BattleField();
        for (const auto& [camp, place] : units) {
            ASSERT_TRUE(DeployCard(camp, LanternGuard, place));
            field.TryGetEntityUnit(++uid)->SetPosition({place.x, place.y});
        }
        _game.Run(0.3);
        _game.Clock.SetTimeScale(0);
    }

    WholeGame _game;
};

TEST_F(Markers, TheMaskCoversWhereACardMayNotLandForBothSides) {
    const struct {
        Rows InitPos;
        Owners Territory;
        std::string Masked;  // from the player's own end
    } cases[] = {{Rows::FrontCourt, Owners::NoLimit, "........########"},
                 {Rows::BackCourt, Owners::NoLimit, "########........"},
                 {Rows::ConservationArea, Owners::NoLimit, "............####"},
                 {Rows::ConservationArea, Owners::OwnCamp, "....############"},
                 {Rows::FrontCourt, Owners::OwnCamp, "..##############"},
                 {Rows::NoLimit, Owners::EnemyCamp, "##############.."},
                 {Rows::AtStart, Owners::NoLimit, ""},
                 {Rows::NoLimit, Owners::NoLimit, ""}};
    DevServer::ScriptedPlayer bob(_game.Servers, "Bob");
    for (const HVCamp side : {HVCamp::Player1, HVCamp::Player2}) {
        ASSERT_TRUE(side == HVCamp::Player1 ? EnterArcadeBattle(_game) : EnterMatchedBattle(_game, bob, side));
        for (auto [initPos, territory, masked] : cases) {
            if (side == HVCamp::Player2) std::ranges::reverse(masked);
            DeployMaskHelper(initPos, territory).Open();
            EXPECT_EQ(MaskedRows(), masked) << Foundation::Format("{0} {1} {2}", side, initPos, territory);
        }
        if (side == HVCamp::Player2) break;
        EndArcadeBattle(side);
        ASSERT_TRUE(LeaveBattle(_game));
    }
}

TEST_F(Markers, OffTheFieldItHidesAMissKeepsTheMaskAndTheTutorialPinsIt) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    const Pointer finger = Drag(LanternGuard, {1.2f, -6.6f});
    Move(finger, {3, -9}, /*isOverField=*/false);
    EXPECT_FALSE(IsShown(HVUnitType::Monster));
    EXPECT_EQ(PlaceOf(HVUnitType::Monster), Vec2(1.2f, -6.6f));
    Drop(finger, ClickResult::Fail);
    EXPECT_FALSE(MaskedRows().empty());

    MessageCmd::LimitDeployPosition.Broadcast(Vec2(1, -5));
    Drop(Drag(FallingStar, {-3, 3}), ClickResult::Success);
    EXPECT_EQ(PlaceOf(HVUnitType::Spell), Vec2(1, -5));
    MessageCmd::LimitDeployPosition.Broadcast(std::nullopt);
    Drag(FallingStar, {-30, 30});
    EXPECT_EQ(PlaceOf(HVUnitType::Spell), Vec2(-5, 8));
}

TEST_F(Markers, AWaitingCardKeepsItsMarkerOnlyUntilTheNextDragAndDoesNotCloseThat) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    for (const auto& [next, type] : {std::pair{TorchRunners, HVUnitType::Monster}, {FallingStar, HVUnitType::Spell}}) {
        const Pointer waiting = Drag(LanternGuard, {2.2f, -6.6f});
        Drop(waiting, ClickResult::Cache);
        _game.Frame(5);
        EXPECT_TRUE(IsShown(HVUnitType::Monster));

        const Pointer finger = Drag(next, {-1.2f, -6.6f});
        EXPECT_EQ(IsShown(HVUnitType::Monster), type == HVUnitType::Monster);
        Drop(waiting, ClickResult::Success);  // its energy has come
        Move(finger, {-2.2f, -6.6f});
        EXPECT_TRUE(IsShown(type));
        EXPECT_EQ(PlaceOf(type), Vec2(-2.2f, -6.6f));
        Drop(finger, ClickResult::Success);
        EXPECT_FALSE(IsShown(type));
    }
}

TEST_F(Markers, ARangeCircleThatArrivesAfterItsReleaseGoesBack) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    struct : IMarkerInitable {
        float TerritoryRange() const override { return 1.5f; }
        Engine::Colour UnitColor() const override { return {}; }
    } unit;
    auto* controller = Engine::SceneObject::Create("Unit")->AddComponent<MarkerController>();
    controller->StartRoutine(controller->Init(unit, HVCamp::Player1));
    controller->Release();
    _game.Frame(10);
    EXPECT_FALSE(controller->IsReady() || _game.Game.Scenes.FindFirst<CircleAreaMarker>());

    controller->StartRoutine(controller->Init(unit, HVCamp::Player1));
    controller->StartRoutine(controller->Init(unit, HVCamp::Player2));
    _game.Frame(10);
    ASSERT_EQ(_game.Game.Scenes.FindAll<CircleAreaMarker>().size(), 1u);
    EXPECT_NEAR(controller->Object().GetInChildren<Engine::Renderer>()->WorldBounds().Extents.x, 1.5f, 0.01f);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
