/*
 * Drives the deploy markers with the messages of a drag and compares what they show with the rules
 * and units of the simulation. A test begins a drag, moves its pointer, and drops it with a
 * result; the same pointer must be used throughout, since it tells one drag from another. In
 * between it reads the marker's place, its ghosts, the mask's rows and the lit units. The last two
 * tests cover the areas of spells and the range circle of a unit, which are driven directly or by
 * deploying cards.
 */
#include "battle/session/hand/card_game_manager.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/session/modes/ui_color.h"
#include "battle/views/areas/range_circle.h"
#include "battle/views/areas/spell_areas.h"
#include "battle/views/markers/deploy_position.h"
#include "battle/views/markers/spell_marker.h"
#include "battle/views/models/model_group_controller.h"
#include "battle/views/units/entity_unit.h"
#include "engine/core/template.h"
#include "shown_cells.h"
#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "tables/client_records.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::Pointer;
using Engine::Vec2;
using Engine::Vec3;
using Owners = HVDeployTerritoryType;
using Rows = HVDeployInitPosType;
namespace MessageCmd = MessageSystem::MessageCmd;

/// The game has none: a falling star that hits one unit. Answers its id.
int32_t AddSingleTargetSpell() {
    // Card and skill are copied, so the catalogue's own falling star keeps its data. The cast to a
    // reference throws if the card isn't a spell.
    auto card = dynamic_cast<const HVSpellCardClientData&>(*HVUnitDataMgr::GetCardData(FallingStar, 1));
    HVSkillData skill = *HVUnitDataMgr::GetSkillData(card.SkillRef, 1);
    // One id serves the card, its reference and the skill, so that the new card leads to the
    // changed skill and not to the original one.
    card.Id = card.SkillRef = skill.Id = 299999900;
    skill.OwnRangeType = HVAffectRangeType::SingleTarget;
    HVUnitDataMgr::ReloadSingleSkill(skill);
    HVUnitDataMgr::AddCardData(card);
    return card.Id;
}

/// Tells the markers of drags as the hand does.
class Markers : public testing::Test {
protected:
    Pointer Drag(int32_t cardId, const Vec2& to) {
        const auto pointer = std::make_shared<Engine::PointerEvent>();
        MessageCmd::CardBeginDrag.Broadcast(pointer, BattleCard::FromCatalogue(cardId, 1).get());
        Move(pointer, to);
        return pointer;
    }
    // Places on the field are pairs of x and z, so to.y becomes the z of the hit. The frames
    // afterwards let the marker follow before a test reads it.
    void Move(const Pointer& pointer, const Vec2& to, bool isOverField = true) {
        pointer->Hit.WorldPosition = {to.x, 0, to.y};
        MessageCmd::CardDragging.Broadcast(pointer, isOverField);
        _game.Frame(8);
    }
    // No frame is run here: what a test reads straight after a drop is what the message itself has
    // brought about.
    static void Drop(const Pointer& pointer, ClickResult result) { MessageCmd::CardEndDrag.Broadcast(pointer, result); }

    static UnitBaseMarker& Marker(HVUnitType type) { return *UnitBaseMarker::Instance(type); }
    static Vec2 PlaceOf(HVUnitType type) {
        return {Marker(type).GetMarkerPos(type).x, Marker(type).GetMarkerPos(type).z};
    }
    static bool IsShown(HVUnitType type) { return Marker(type).AreaSprite().IsActiveAndEnabled(); }
    static auto Ghosts(HVUnitType type) {
        std::vector<Vec3> places;
        for (const auto& slot : Marker(type).Object().GetInChildren<ModelGroupController>()->ModelControllers()) {
            // Slots without a model are skipped, so an empty answer means that no ghost is shown,
            // even if the slots remain.
            if (slot->Model()) places.push_back(slot->Model()->Position());
        }
        return places;
    }
    /// A character for each row, from row 0: '#' where the mask covers it; empty while the mask is hidden.
    std::string MaskedRows() const {
        std::string rows;
        // Column 4 stands for its whole row. The search for the mask is part of the loop's
        // condition, so a hidden mask gives an empty string and not a row of dots.
        for (int32_t y = 0; _game.Find("DeployMask") && y < BattleRules::Get().GridYNum; ++y)
            rows += MaskCell(4, y).Tile == BattleFieldBuilderConfig::Instance().TargetUvId ? '#' : '.';
        return rows;
    }
    std::vector<int32_t> LitUnits() const {
        std::vector<int32_t> uids;
        for (auto* view : _game.Game.Scenes.FindAll<EntityUnit>()) {
            // A view without a unit is passed over before its uid is needed.
            if (view->Entity() && HasFlag(view->RendererController().CurrentState(), RendererState::InSpellRange))
                uids.push_back(view->Entity()->Uid);
        }
        // The views come in no promised order; sorting lets the tests compare with a plain list.
        std::ranges::sort(uids);
        return uids;
    }
    /// Units that stand where they are put, with the uids 1, 2 and so on.
    void PlaceStill(std::initializer_list<std::pair<HVCamp, Vec2>> units) {
        // The count starts at one, so this needs a battle in which nothing has been deployed yet.
        int32_t uid = 0;
        auto& field = *HVBattleAgent::Instance().BattleField();
        for (const auto& [camp, place] : units) {
            // An ASSERT in a helper leaves only the helper; the calling test goes on after a
            // failure here.
            ASSERT_TRUE(DeployCard(camp, LanternGuard, place));
            // Sets the exact place, whatever place the deployment gave.
            field.TryGetEntityUnit(++uid)->SetPosition({place.x, place.y});
        }
        // Time must run a little for the views to appear. It is stopped afterwards, or the units
        // would walk off and the distances in the tests would no longer hold.
        _game.Run(0.3);
        _game.Clock.SetTimeScale(0);
    }

    WholeGame _game;
};

// Each string has a character for each of the 16 rows. The two rules narrow each other: FrontCourt
// leaves rows 0 to 7 open, and together with OwnCamp only rows 0 and 1. An empty string means that
// the mask isn't shown at all.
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
        // The case is bound by value because its string may be reversed, and the table must stay
        // as it is.
        for (auto [initPos, territory, masked] : cases) {
            // MaskedRows counts from row 0, which is the far end for Player 2. So
            // "....############" has to be read back as "############....".
            if (side == HVCamp::Player2) std::ranges::reverse(masked);
            DeployMaskHelper(initPos, territory).Open();
            EXPECT_EQ(MaskedRows(), masked) << Foundation::Format("{0} {1} {2}", side, initPos, territory);
        }
        if (side == HVCamp::Player2) break;
        // The arcade battle has to be over and left before the match for the other side can be
        // entered.
        EndArcadeBattle(side);
        ASSERT_TRUE(LeaveBattle(_game));
    }
}

TEST_F(Markers, TheGhostsStandWhereTheSimulationPutsTheUnits) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    const auto& field = *HVBattleAgent::Instance().BattleField();
    size_t deployed = 0;
    for (const auto& [card, type] : {std::pair{TorchRunners, HVUnitType::Monster},
                                     {PaperColossus, HVUnitType::Monster},
                                     {WarBanner, HVUnitType::Totem}}) {
        // The finger is at z 3, in the other half, so the marker has to stay behind it. The card
        // is then deployed at the marker's place and not at the finger's.
        const Pointer finger = Drag(card, {4.9f, 3});
        _game.Frame(20);
        for (const auto other : {HVUnitType::Monster, HVUnitType::Totem, HVUnitType::Spell})
            EXPECT_EQ(IsShown(other), other == type);
        EXPECT_LT(PlaceOf(type).y, 0) << "held in the player's own half";
        const auto ghosts = Ghosts(type);
        ASSERT_FALSE(ghosts.empty());
        if (card == WarBanner) _game.Screenshot("marker_ghost");
        ASSERT_TRUE(DeployCard(HVCamp::Player1, card, PlaceOf(type)));
        // Units of the cards before are still on the field, so their number is added to that of
        // the ghosts.
        ASSERT_EQ(field.UnitMap().size(), deployed + ghosts.size());
        for (const Vec3& ghost : ghosts) {
            // Uids count up from 1 in the order of deployment, and the ghosts are matched to them
            // one by one: the order of the ghosts is tested along with their places.
            const Vector2 unit = field.FindUnit(static_cast<int32_t>(++deployed))->GetPos();
            EXPECT_LT(glm::distance(ghost, Vec3(unit.X, 0, unit.Y)), 0.03f) << card;
        }
        Drop(finger, ClickResult::Success);
        EXPECT_TRUE(!IsShown(type) && Ghosts(type).empty() && MaskedRows().empty());
    }
}

TEST_F(Markers, OffTheFieldItHidesAMissKeepsTheMaskAndTheTutorialPinsIt) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    const Pointer finger = Drag(LanternGuard, {1.2f, -6.6f});
    Move(finger, {3, -9}, /*isOverField=*/false);
    EXPECT_FALSE(IsShown(HVUnitType::Monster));
    // The hidden marker keeps its last place on the field and doesn't follow the finger to (3,
    // -9).
    EXPECT_EQ(PlaceOf(HVUnitType::Monster), Vec2(1.2f, -6.6f));
    Drop(finger, ClickResult::Fail);
    EXPECT_TRUE(Ghosts(HVUnitType::Monster).empty());
    // A failed drop takes the ghosts away but leaves the mask.
    EXPECT_FALSE(MaskedRows().empty());

    // While a place is set, the marker goes there wherever the finger is: a drag to (-3, 3) ends
    // at (1, -5).
    MessageCmd::LimitDeployPosition.Broadcast(Vec2(1, -5));
    Drop(Drag(FallingStar, {-3, 3}), ClickResult::Success);
    EXPECT_EQ(PlaceOf(HVUnitType::Spell), Vec2(1, -5));
    // An empty value lifts the limit. A finger far outside, at (-30, 30), then gives the nearest
    // corner, (-5, 8).
    MessageCmd::LimitDeployPosition.Broadcast(std::nullopt);
    Drag(FallingStar, {-30, 30});
    EXPECT_EQ(PlaceOf(HVUnitType::Spell), Vec2(-5, 8));
}

TEST_F(Markers, AWaitingCardKeepsItsMarkerOnlyUntilTheNextDragAndDoesNotCloseThat) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    // The first card that follows uses the same marker as the waiting one, the second a different
    // one. The marker must be taken over in the first case and closed in the second.
    for (const auto& [next, type] : {std::pair{TorchRunners, HVUnitType::Monster}, {FallingStar, HVUnitType::Spell}}) {
        const Pointer waiting = Drag(LanternGuard, {2.2f, -6.6f});
        Drop(waiting, ClickResult::Cache);
        _game.Frame(5);
        EXPECT_TRUE(IsShown(HVUnitType::Monster));
        EXPECT_EQ(Ghosts(HVUnitType::Monster).size(), 1u);

        const Pointer finger = Drag(next, {-1.2f, -6.6f});
        EXPECT_EQ(IsShown(HVUnitType::Monster), type == HVUnitType::Monster);
        // This success belongs to the older pointer. If the marker closed on any success, the drag
        // now under way would lose it.
        Drop(waiting, ClickResult::Success);  // its energy has come
        Move(finger, {-2.2f, -6.6f});
        EXPECT_TRUE(IsShown(type));
        EXPECT_EQ(PlaceOf(type), Vec2(-2.2f, -6.6f));
        Drop(finger, ClickResult::Success);
        EXPECT_FALSE(IsShown(type));
    }
}

TEST_F(Markers, ASpellLightsWhomItWouldHit) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    // Uids follow this order, 1 to 4. Units 1 and 2 are each 0.5 from the first aim at (0.5, 2),
    // so only their camp tells them apart; 3 and 4 are more than four away.
    PlaceStill({{HVCamp::Player1, {0, 2}},
                {HVCamp::Player2, {1, 2}},
                {HVCamp::Player2, {-4, 0}},
                {HVCamp::Player2, {1, 6.5f}}});
    Pointer finger = Drag(FallingStar, {0.5f, 2});
    EXPECT_EQ(LitUnits(), std::vector{2});
    _game.Screenshot("marker_disc");
    // The place is the same as before, so it is leaving the field alone that puts the light out.
    Move(finger, {0.5f, 2}, /*isOverField=*/false);
    EXPECT_TRUE(LitUnits().empty());
    Drop(finger, ClickResult::Fail);

    finger = Drag(GreatWave, {-3.5f, 5});
    // The wave's marker starts at the player's own edge, whatever the z of the finger.
    EXPECT_LT(PlaceOf(HVUnitType::Spell).y, -7.9f);
    // The lane follows the finger's x: unit 3 is 0.5 beside it, the others at least 3.5.
    EXPECT_EQ(LitUnits(), std::vector{3});
    _game.Screenshot("marker_lane");
    Drop(finger, ClickResult::Cache);
    // A waiting spell keeps its marker but lights nobody.
    EXPECT_TRUE(LitUnits().empty());
    EXPECT_TRUE(IsShown(HVUnitType::Spell));
}

TEST_F(Markers, ASingleTargetIsTheNearestAndStaysItselfWhenOthersLeave) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    PlaceStill({{HVCamp::Player1, {-4, -6}}, {HVCamp::Player2, {0, 4}}, {HVCamp::Player2, {1, 4}}});
    // Holds the request and not its answer, so each call below asks anew.
    const auto& target = BaseAdapter::Instance().GetSingleSkillTarget;
    // From x 0.6 unit 3 is 0.4 away and unit 2 is 0.6. Moving to 0.4 swaps the distances, and with
    // them the target.
    const Pointer finger = Drag(AddSingleTargetSpell(), {0.6f, 4});
    EXPECT_EQ(LitUnits(), std::vector{3});
    Move(finger, {0.4f, 4});
    EXPECT_EQ(LitUnits(), std::vector{2});
    Drop(finger, ClickResult::Cache);

    _game.Clock.SetTimeScale(1);
    auto& field = *HVBattleAgent::Instance().BattleField();
    // Losing unit 1 must not shift the target, which would happen if it were kept as a position in
    // a list. Once the target itself dies the answer is 0, and not its neighbour 3.
    for (const auto& [leaving, expected] : {std::pair{1, 2}, {2, 0}}) {
        field.SetDead(*field.FindUnit(leaving));
        _game.Run(0.3);
        EXPECT_EQ(target(), expected);
    }
}

TEST_F(Markers, TheRectangleOfCamp2GrowsAgainstZ) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    auto* area =
        _game.Game.Assets.Load<Engine::Template>("battle/areas/rectangle")->Clone()->Get<RectangleSpellDeploy>();
    // The whole length is 3 + 4 = 7. It starts half of rangeY behind the origin, at z 2, and for
    // this camp runs down to 2 - 7 = -5. The half width is 3 / 2 = 1.5.
    area->InitDeployRectangle(/*moveDistance=*/3, /*rangeX=*/3, /*rangeY=*/4, HVCamp::Player2);
    const auto outline = area->Object().Find("Outline")->Get<Engine::MeshRenderer>()->WorldBounds();
    EXPECT_NEAR(outline.Max().z, 2, 0.11f);
    EXPECT_NEAR(outline.Min().z, -5, 0.11f);
    EXPECT_NEAR(outline.Extents.x, 1.5f, 0.11f);
    // Removed at once, so that the later search by type finds the area of the deployed card and
    // not this one.
    area->Object().DestroyNow();
    // The colour depends on who is looking: with the viewer in camp 2, that camp's spell gets the
    // colour of the first player. The owner is set back before cards are deployed.
    HVBattleAgent::Instance().OwnerCamp = HVCamp::Player2;
    EXPECT_EQ(DeployBase::GetSpellDeployColor(HVCamp::Player2), UIColor::Instance().SpellAreaColor1P);
    HVBattleAgent::Instance().OwnerCamp = HVCamp::Player1;

    ASSERT_TRUE(DeployCard(HVCamp::Player2, GreatWave, {-2, 0}));
    ASSERT_TRUE(DeployCard(HVCamp::Player1, FallingStar, {2, 0}));
    ASSERT_TRUE(_game.RunUntil([&] { return _game.Find("Fill") && _game.Find("BlueInside"); }));
    _game.Run(0.2);
    _game.Screenshot("spell_areas");
    area = _game.Game.Scenes.FindFirst<RectangleSpellDeploy>();
    const auto whole = area->Object().Find("Outline")->Get<Engine::MeshRenderer>()->WorldBounds();
    const auto fill = area->Object().Find("Fill")->Get<Engine::MeshRenderer>()->WorldBounds();
    // The fill shares the edge at the greater z and grows towards the smaller. At this moment it
    // is past the middle but hasn't reached the end.
    EXPECT_NEAR(fill.Max().z, whole.Max().z, 0.11f);
    EXPECT_GT(fill.Min().z, whole.Min().z);
    EXPECT_LT(fill.Min().z, whole.Center.z);
    EXPECT_FALSE(_game.Find("RedOutside"));
    _game.Run(0.5);
    EXPECT_FALSE(_game.Game.Scenes.FindFirst<DeployBase>());
}

TEST_F(Markers, ARangeCircleThatArrivesAfterItsReleaseGoesBack) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    struct : IMarkerInitable {
        float TerritoryRange() const override { return 1.5f; }
        Engine::Colour UnitColor() const override { return {}; }
    } unit;
    auto* controller = Engine::SceneObject::Create("Unit")->AddComponent<MarkerController>();
    controller->StartRoutine(controller->Init(unit, HVCamp::Player1));
    // The release comes while Init is still waiting for its circle. The circle that arrives later
    // must not be kept or shown.
    controller->Release();
    _game.Frame(10);
    EXPECT_FALSE(controller->IsReady() || _game.Game.Scenes.FindFirst<CircleAreaMarker>());

    // Two starts overlap here; only one circle may remain on the field.
    controller->StartRoutine(controller->Init(unit, HVCamp::Player1));
    controller->StartRoutine(controller->Init(unit, HVCamp::Player2));
    _game.Frame(10);
    ASSERT_EQ(_game.Game.Scenes.FindAll<CircleAreaMarker>().size(), 1u);
    // Extents are half sizes, so they equal the radius of 1.5.
    EXPECT_NEAR(controller->Object().GetInChildren<Engine::Renderer>()->WorldBounds().Extents.x, 1.5f, 0.01f);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
