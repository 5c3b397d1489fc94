#include <gtest/gtest.h>

#include "engine/core/template.h"
#include "screens/collection/filter_helper.h"
#include "support/game/lobby.h"
#include "ui/cards/battle_card.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

TEST(CardFilter, MarksCountOnceThePanelCloses) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    game.Game.Content.Provide("Filter.json", R"({
        "name": "Filter",
        "UIFilterHelper": {"_listRarity": ["Off", "On", "On"], "_listUnitType": ["Off", "Off", "On"],
                           "_listElement": ["On"]},
        "children": [{"name": "On"}, {"name": "Off", "active": false}]
    })");
    auto* panel = game.Game.Assets.Load<Engine::Template>("Filter")->Clone()->Get<UIFilterHelper>();
    ASSERT_TRUE(panel);
    const int32_t red = 100010100, blue = 100020200;
    const auto passes = [panel](int32_t id, HVRarity rarity, HVUnitType type) {
        return PassesFilter(panel, BattleCard(id, 2, rarity, type, 1));
    };
    EXPECT_TRUE(passes(blue, HVRarity::Normal, HVUnitType::Monster));

    panel->CloseUI();
    EXPECT_TRUE(passes(red, HVRarity::Rare, HVUnitType::Spell));
    EXPECT_TRUE(passes(red, HVRarity::SuperRare, HVUnitType::Spell));
    EXPECT_FALSE(passes(red, HVRarity::Normal, HVUnitType::Spell));
    EXPECT_FALSE(passes(red, HVRarity::Rare, HVUnitType::Monster));
    EXPECT_FALSE(passes(blue, HVRarity::Rare, HVUnitType::Spell));
}

}  // namespace
}  // namespace Tavro
