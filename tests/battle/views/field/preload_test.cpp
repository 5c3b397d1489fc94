/*
 * Checks which models, effects and sprites are listed for a card before a battle, and that the
 * models really are in the pool when the fight starts. The first test replaces the effect tables
 * with small ones and reads the lists directly; the second enters a battle with one card and looks
 * for the names in the pool's report.
 */
#include "assets/pools/game_object_manager.h"
#include "battle/views/preload/battle_preload_data.h"
#include "battle/views/settings/entity_effect_data.h"
#include "shown_cells.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Names = BattlePreloadData::Names;
constexpr int32_t ShapeBorrower = 100020800;

TEST(BattlePreload, TheWalkFindsWhatCardsBringIndirectlyOnceAndInOrder) {
    WholeGame game;
    // Has to be set before the start, so that the game reads these tables and not its own.
    game.BeforeStart = [&] {
        game.Game.Content.Provide("HV/Config/EntityEffectData.json", R"({"MonsterEffectSettingList": [
            {"ID": 500020800, "LV": 2, "EffectHit": "hit", "EffectEventDatas": [{"EffectEnd": "end", "EffectStart": "hit"}]},
            {"ID": 500020810, "LV": 2, "EffectHit": "splash", "EffectEventDatas": [{"EffectFlying": "end"}]}]})");
        // The other effect tables are emptied, so the names found can come only from the list
        // above.
        for (const std::string table : {"Skill", "SkillHit", "Buff"})
            game.Game.Content.Provide("HV/Config/" + table + "EffectData.json", "{}");
    };
    ASSERT_TRUE(game.StartAtScene("Empty"));
    BattlePreloadData data;
    data.RefreshPreloadData();  // and no row of the game's tables is missing
    EXPECT_EQ(*data.TryGetModelData(ShapeBorrower, 2), (Names{"shape_borrower", "borrowed_whale"}));
    // The first entry gives "hit" and "end" and names "hit" again; the second adds "splash" and
    // repeats "end". A name keeps the place where it was first met.
    EXPECT_EQ(*data.TryGetEffectData(ShapeBorrower, 2), (Names{"hit", "end", "splash"}));
    EXPECT_EQ(*data.TryGetModelData(TorchRunners, 1), Names{"torch_runner"});
    EXPECT_EQ(*data.TryGetSpriteData(FallingStar, 1), Names{"falling_star"});
    // A spell has no models, and an unknown level has no entry: both answer with nothing instead
    // of an empty list.
    EXPECT_FALSE(data.TryGetModelData(FallingStar, 1) || data.TryGetSpriteData(FallingStar, 99));

    const auto first = data.ModelDatas;
    // A second refresh must replace the lists and not append to them.
    data.RefreshPreloadData();
    EXPECT_EQ(data.ModelDatas, first);
}

TEST(BattlePreload, TheModelsOfTheHandAreReadyBeforeTheFight) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game, {.Cards = {ShapeBorrower}, .Level = 3}));
    const auto pooled = Framework::GameObjectManager::ShowPrefabsInPool("Scene");
    EXPECT_NE(pooled.find("shape_borrower"), std::string::npos) << pooled;
    // The card's second model is ready as well, though only the card itself was put in the hand.
    EXPECT_NE(pooled.find("borrowed_whale"), std::string::npos) << pooled;
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
