/*
 * Loads what the effect settings name, to show that tables and assets agree. The first test finds
 * the setting for each monster, skill, spell affect and buff row by id and level, and hands its
 * names to two lambdas that load them. The second needs no game and checks on rows made by hand
 * which of them a lookup prefers.
 */
#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/link_effects.h"
#include "battle/views/effects/motion_effects.h"
#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/settings/buff_effect_data.h"
#include "engine/core/asset_reader.h"
#include "support/game/whole_game.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using namespace AttributeData;
using Framework::EffectSystem::EffectPack;

template <class Row>
const auto& RowsOf() {
    return BaseScriptableParser<Row>::Instance()->Data();
}

TEST(EffectRecords, EveryRowOfTheTablesHasOneAndAllThatTheyNameIsThere) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    const auto pack = [&](const std::string& name) {
        // An empty name means no pack. A failed assertion below leaves only this lambda, so the
        // loops go on and report later rows too.
        if (name.empty()) return;
        const auto loaded = game.Game.Assets.Load<EffectPack>("FXPack/" + name);
        ASSERT_TRUE(loaded) << name;
        EXPECT_FALSE(loaded->Attributes.empty()) << name;
    };
    const auto event = [&](const EffectEventData& data) {
        for (const auto& name : {data.EffectStart, data.EffectFlying, data.EffectEnd, data.EffectLink})
            pack(name);
        // A flying effect needs two assets of one name: the pack loaded above and a motion.
        EXPECT_TRUE(data.EffectFlying.empty() ||
                    Engine::LoadDescribed(typeid(EffectSystem::FXMotionData), "FXMotion/" + data.EffectFlying));
        EXPECT_TRUE(data.EffectLink.empty() ||
                    Engine::LoadDescribed(typeid(EffectSystem::FXLinkData), "FXLink/" + data.EffectLink));
    };

    for (const auto& row : RowsOf<MonsterAttrData>()) {
        SCOPED_TRACE(row.ModelId);
        const auto* setting = EntityEffectData::Instance().GetData(row.MonsterId, row.MonsterLv);
        ASSERT_TRUE(setting);
        pack(setting->EffectHit);
        std::ranges::for_each(setting->EffectEventDatas, event);
        EXPECT_TRUE(setting->FindEffectEvent("Born") && setting->FindEffectEvent("Born_Enemy"));
        const std::vector<std::string> states{"Death", "Attack", "Attack2"};
        // Death is checked for each monster, then one attack state for each entry of the pattern:
        // two entries give Death, Attack and Attack2. With three, at() would throw and fail the
        // test.
        for (size_t i = 0; i <= row.AttackPattern.size(); ++i)
            EXPECT_TRUE(setting->FindEffectEvent(states.at(i)) && setting->FindAudioEvent(states[i])) << states[i];
    }
    for (const auto& row : RowsOf<SkillAttrData>()) {
        const auto* setting = SkillEffectData::Instance().GetData(row.SkillId, row.SkillLv);
        ASSERT_TRUE(setting) << row.SkillId;
        event(setting->EffectEventData);
        EXPECT_EQ(row.ShiftSpeed > 0, !setting->EffectEventData.EffectFlying.empty()) << row.SkillId;
    }
    for (const auto& row : RowsOf<SpellAffectAttrData>()) {
        const auto* setting = SkillHitEffectData::Instance().GetData(row.SpellAffectId, row.SpellAffectLv);
        ASSERT_TRUE(setting) << row.SpellAffectId;
        pack(setting->EffectHit);
    }
    for (const auto& row : RowsOf<BuffAttrData>()) {
        const auto* setting = BuffEffectData::Instance().GetData(row.BuffId, row.BuffLv);
        ASSERT_TRUE(setting) << row.BuffId;
        pack(setting->EffectName);
    }
}

TEST(EffectRecords, TheFirstRowOfALevelGoesBeforeLaterOnesAndBeforeTheRowForAllLevels) {
    const std::vector<SkillHitEffectSetting> rows{{7, 0, "all"}, {7, 2, "first"}, {7, 2, "second"}, {8, 1, "other"}};
    const SettingTable<SkillHitEffectSetting> table;
    // The earlier of the two rows for level 2 wins, although the one for level 0 stands before
    // both. Level 3 has no row and falls back to level 0; id 8 has nothing to fall back to.
    EXPECT_EQ(table.Find(rows, 7, 2)->EffectHit, "first");
    EXPECT_EQ(table.Find(rows, 7, 3)->EffectHit, "all");
    EXPECT_FALSE(table.Find(rows, 8, 2));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
