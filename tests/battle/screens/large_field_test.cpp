#include <gtest/gtest.h>

#include "battle/views/field/shown_cells.h"
#include "battle/views/markers/unit_base_marker.h"
#include "framework/message_cmd.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "tables/client_records.h"
#include "ui/cards/battle_card.h"

// Nothing on screen takes the field's size for granted: these battles have 20 x 30 cells.
namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::Vec2;

/// Changes rows of the parameter table for as long as it lives.
class ChangedParameters {
public:
    ~ChangedParameters() {
        for (const auto& row : _originals)
            HVParameterAttrDataPostLoader::ReloadSingle(row);
        BattleRules::Forget();
    }

    void Change(ParamType type, const std::function<void(IParameterAttrData&)>& change) {
        IParameterAttrData row = _originals.emplace_back(HVParameterAttrDataPostLoader::Require(type));
        change(row);
        HVParameterAttrDataPostLoader::ReloadSingle(row);
        BattleRules::Forget();
    }

private:
    std::vector<IParameterAttrData> _originals;
};

class LargeField : public testing::TestWithParam<HVCamp> {
protected:
    void SetUp() override {
        _game.FrameTime = 1.0 / 20;
        ASSERT_TRUE(EnterLobby(_game));
        using enum Halvane::ParamType;
        _parameters.Change(HVBattleFieldConst, [](auto& row) { row.Param[7] = 20, row.Param[8] = 30; });
        _parameters.Change(HVBattleFieldSizeX, [](auto& row) { row.Param10 = 20; });
        _parameters.Change(HVBattleFieldSizeY, [](auto& row) { row.Param10 = 30; });
        _parameters.Change(HVBattlefieldGridConst, [](auto& row) { row.Param[1] = 3; });
        BattleFieldBuilderConfig::Instance().BattleAreaSize = {20, 30};
        ASSERT_TRUE(EnterMatchedBattle(_game, _bob, GetParam()));
    }

    /// Three units of radius 0.5 side by side, which may stand in those rows.
    static int32_t AddCard(HVDeployInitPosType rows) {
        auto card = dynamic_cast<const HVMonsterCardClientData&>(*HVUnitDataMgr::GetCardData(LanternGuard, 1));
        auto unit = dynamic_cast<const HVMonsterClientData&>(*HVUnitDataMgr::GetUnitData(card.MonsterIds[0], 1));
        unit.Id = 599999900;
        unit.Radius = 0.5f;
        HVUnitDataMgr::AddUnitData(unit);
        card.Id = 199999900 + static_cast<int32_t>(rows);
        card.MonsterIds.assign(3, unit.Id);
        card.MonsterLvs.assign(3, 1);
        card.PosXOffsets = {-1, 0, 1};
        card.PosYOffsets = {0, 0, 0};
        card.DeployInitPosType = rows;
        card.DeployTerritoryType = HVDeployTerritoryType::NoLimit;
        HVUnitDataMgr::AddCardData(card);
        return card.Id;
    }

    ChangedParameters _parameters;  // outlives every battle field
    WholeGame _game;
    DevServer::ScriptedPlayer _bob{_game.Servers, "Bob"};
};

TEST_P(LargeField, TheMarkerIsHeldWhereTheCardMayLandAndTheMaskCoversTheRest) {
    const struct {
        HVDeployInitPosType Rows;
        Vec2 Pointer, Marker;  // as camp 1 has them
        int32_t MaskedRows;    // at the far end
    } cases[] = {{HVDeployInitPosType::FrontCourt, {9.8f, 3}, {8.5f, -0.5f}, 15},
                 {HVDeployInitPosType::AtStart, {9.8f, 3}, {8.5f, -14.5f}, 0},
                 {HVDeployInitPosType::ConservationArea, {2, 14}, {2, 11.5f}, 3}};
    const float forward = GetParam() == HVCamp::Player1 ? 1 : -1;
    for (const auto& [rows, at, marker, maskedRows] : cases) {
        SCOPED_TRACE(Foundation::Format("{0}", rows));
        const auto pointer = std::make_shared<Engine::PointerEvent>();
        pointer->Hit.WorldPosition = forward * Engine::Vec3(at.x, 0, at.y);
        MessageSystem::MessageCmd::CardBeginDrag.Broadcast(pointer, BattleCard::FromCatalogue(AddCard(rows), 1).get());
        MessageSystem::MessageCmd::CardDragging.Broadcast(pointer, true);
        EXPECT_EQ(UnitBaseMarker::Instance(HVUnitType::Monster)->GetMarkerPos(HVUnitType::Monster),
                  forward * Engine::Vec3(marker.x, 0, marker.y));
        ASSERT_EQ(_game.Find("DeployMask") != nullptr, maskedRows > 0);
        for (int32_t row = 0; maskedRows > 0 && row < 30; ++row) {
            const ShownCell cell = MaskCell(19, forward > 0 ? row : 29 - row);
            EXPECT_EQ(cell.Tile == BattleFieldBuilderConfig::Instance().TargetUvId, row >= 30 - maskedRows) << row;
        }
    }
}

TEST_P(LargeField, TheSharesAreRoundedInTheFightAndCountedOutAtItsEnd) {
    auto& agent = HVBattleAgent::Instance();
    auto& field = *agent.BattleField();
    const Vector2 here[] = {{0, 0}};
    for (int32_t i = 0; i < 249; ++i)
        field.SetRangeGrid(HVBattleField::GetPosByGrid({i % 20, i / 20}), here, 1, HVCamp::Player1, false);
    for (int32_t i = 0; i < 201; ++i)
        field.SetRangeGrid(HVBattleField::GetPosByGrid({i % 20, 29 - i / 20}), here, 1, HVCamp::Player2, false);
    ASSERT_TRUE(FollowsTheTerritory(_game, 2));
    ASSERT_EQ(std::pair(field.GridP1(), field.GridP2()), std::pair(249, 201));

    const bool isFirst = GetParam() == HVCamp::Player1;
    const std::string first = isFirst ? "Own" : "Enemy", second = isFirst ? "Enemy" : "Own";
    EXPECT_EQ(_game.TextOf(first + "Percent"), "42");
    EXPECT_EQ(_game.TextOf(second + "Percent"), "34");

    field.OnBattleEnd(field.CheckPlayerWin(), /*isCallGame=*/false);
    agent.OnBattleResult();
    ASSERT_TRUE(_game.RunUntilShown("Continue"));
    EXPECT_TRUE(_game.IsShown(isFirst ? "Victory" : "Defeat"));
    EXPECT_EQ(_game.TextOf(first + "Share/Integer") + "." + _game.TextOf(first + "Share/Hundredths"), "41.50");
    EXPECT_EQ(_game.TextOf(second + "Share/Integer") + "." + _game.TextOf(second + "Share/Hundredths"), "33.50");
    // 102.4 over the default range of 1920; the scene's is 300.
    EXPECT_NEAR(_game.Find("Seam")->LocalPosition().y, (isFirst ? 102.4f : -102.4f) * 300 / 1920, 0.01f);
}

INSTANTIATE_TEST_SUITE_P(Camps, LargeField, testing::Values(HVCamp::Player1, HVCamp::Player2),
                         [](const auto& camp) { return Foundation::Format("{0}", camp.param); });

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
