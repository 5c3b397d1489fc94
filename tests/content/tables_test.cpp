#include <gtest/gtest.h>

#include <algorithm>

#include "content/table_check.h"
#include "foundation/files.h"
#include "foundation/json.h"
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"
#include "support/paths.h"
#include "support/temporary_folder.h"
#include "tables/battle_data.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

const std::filesystem::path Tables = "content/tables";
const std::filesystem::path Texts = "content/texts";

void ExpectNothing(const std::vector<std::string>& findings) {
    for (const auto& finding : findings)
        ADD_FAILURE() << finding;
}

}  // namespace

TEST(GameTables, ReferOnlyToWhatIsThere) {
    const auto folder = BinaryDir() / Tables;
    ExpectNothing(LoadGameData(folder));
    ExpectNothing(CheckTables(folder, SourceDir() / Texts));
}

/// Totems, and whoever only rolls on, may be silent.
TEST(GameTables, GiveEachFighterAVoiceAndTheSoundOfItsBlows) {
    ASSERT_TRUE(LoadGameData(BinaryDir() / Tables).empty());
    const auto text = Foundation::ReadFile(BinaryDir() / "content/HV/Config/EntityEffectData.json").value();
    const auto looks = Foundation::Json::Parse(text)["MonsterEffectSettingList"].Items();
    for (const auto& unit : MonsterSoParser::Instance()->Data()) {
        const bool isMonster = static_cast<Halvane::HVUnitType>(unit.UnitType) == Halvane::HVUnitType::Monster;
        if (!isMonster || unit.AttackPattern.empty()) continue;
        const auto look =
            std::ranges::find(looks, unit.MonsterId, [](const auto& one) { return one["ID"].AsInteger(); });
        ASSERT_NE(look, looks.end()) << unit.MonsterId;
        for (const auto& event : (*look)["AudioEventDatas"].Items()) {
            const std::string name = event["ID"].AsString();
            EXPECT_TRUE(name == "Attack2" || !event["Event"].AsString().empty()) << unit.MonsterId << " " << name;
        }
    }
}

TEST(GameTables, HoldOpponentsWhoPlayAgainAsRecorded) {
    ASSERT_TRUE(LoadGameData(BinaryDir() / Tables).empty());
    for (const auto& opponent : ReplayAiSoParser::Instance()->Data()) {
        const auto recorded = Halvane::Unpack<Halvane::HVDeployCmdQueue>(opponent.ReplayData);
        Halvane::HVBattleField field;
        field.SetWillEnd(false);
        int own = 0;
        int32_t last = 0;
        while (field.CurTick <= recorded.MaxTick()) {
            for (const auto& command : recorded.GenTickInfoData(field.CurTick).DeployList) {
                EXPECT_TRUE(field.DeployByQueue(command)) << opponent.PlayerName << " at tick " << field.CurTick;
                if (command.OwnCamp != opponent.Camp) continue;
                ++own;
                last = field.CurTick;
            }
            field.Step();
        }
        EXPECT_GE(own, 15) << opponent.PlayerName;
        EXPECT_GT(last, 1000) << opponent.PlayerName << " stops long before the end";
    }
}

/// The checks themselves: each breaks one cell of a copy of the tables.
TEST(GameTables, NameEveryBrokenCell) {
    struct {
        std::string Table, Cell, Broken, Finding;
    } cases[] = {
        {"MonsterCard", "<MonsterId1>500010200<", "<MonsterId1>500010299<",
         "[MonsterCardAttrData] Row 102001: [HVUnitDataMgr.ReloadSingleMonsterCard] unitData is null @ (500010299, 1)"},
        {"InitCards", "<CardId2>100010200<", "<CardId2>100010299<",
         "[InitCardsAttrData] Row 1, CardId: there is no 100010299 at level 1"},
        {"InitCards", "<CardId2>100010200<", "<CardId2><",
         "[InitCardsAttrData] Row 1, CardId3: a number before it is left out"},
        {"Skill", "<SkillId>210010202</SkillId><SkillLv>2<", "<SkillId>210010202</SkillId><SkillLv>1<",
         "[SkillTriggerAttrData] Row 102022, SkillId: there is no 210010202 at level 2"},
        {"SpellAffect", "<Arg1>230010201<", "<Arg1>230010299<",
         "[SpellAffectAttrData] Row 102011, Arg: there is no 230010299 at level 1"},
        {"MonsterCard", "<PosYOffset2>0.4<", "<PosYOffset2><",
         "[MonsterCardAttrData] Row 501001, PosYOffset3: a number before it is left out"},
        {"MonsterCard", "<PosYOffset3>0.1<", "<PosYOffset3><",
         "[MonsterCardAttrData] Row 501001, MonsterId: lists that belong together differ in length"},
        {"Buff", "<AffectValue2>-20<", "<AffectValue2><",
         "[BuffAttrData] Row 202011, AffectType: lists that belong together differ in length"},
        {"Buff", "<AffectType2>21<", "<AffectType2>2<",
         "[BuffAttrData] Row 204011, AffectType: without ImprisonFlag, a unit that was imprisoned before never walks again"},
        {"SpellAffect", "<Arg1>230010501<", "<Arg1>230010201<",
         "[SpellAffectAttrData] Row 105011, Arg: with StackLimit 0, only the first of several units gives 230010201"},
        {"Spell", "<ChannelPeriod>0.3<", "<ChannelPeriod>0<",
         "[SpellAttrData] Row 209101, ChannelPeriod: a spell pulses only on whole ticks"},
        {"SkillTrigger", "<SkillTriggerArg1>3<", "<SkillTriggerArg1><",
         "[SkillTriggerAttrData] Row 506031: Argument 1 is missing."},
        {"Monster", "<MoveSpeed>0.85</MoveSpeed>", "<WalkSpeed>0.85</WalkSpeed>",
         "[MonsterAttrData] Row 504001, WalkSpeed: the table has no such column"},
        {"FAQ", "HV2/FAQ/Win/Answer", "HV2/FAQ/Win/Reply",
         "[FAQAttrData] Row 1, Content: HV2/FAQ/Win/Reply has no text in some language"},
        {"EventReward", "<EventSubID>2<", "<EventSubID>9<",
         "[EventRewardAttrData] Row 2, EventSubID: the step before it is missing"},
        {"Parameter", "<Key>LevelMax<", "<Key>LevelMost<",
         "[ParameterAttrData] The parameter table has no row LevelMax."},
        {"Parameter", "<Key>HVBattleFieldSizeX</Key><Param10>10<", "<Key>HVBattleFieldSizeX</Key><Param10>0<",
         "[ParameterAttrData] The parameter table has a field of 0 x 16."},
        {"Buff", "<PeriodSecs>4<", "<PeriodSecs>four<",
         "[BuffAttrData] Row 10 (ID 505011) and all after it are missing: PeriodSecs holds \"four\", which is no number."},
    };
    for (const auto& c : cases) {
        TemporaryFolder folder;
        std::filesystem::copy(BinaryDir() / Tables, folder.Path(), std::filesystem::copy_options::recursive);
        const auto file = folder.Path() / "AttributeData" / (c.Table + "AttrData.xml");
        std::string text = Foundation::ReadFile(file).value();
        const size_t at = text.find(c.Cell);
        ASSERT_NE(at, std::string::npos) << c.Cell;
        Foundation::WriteFile(file, text.replace(at, c.Cell.size(), c.Broken));

        auto findings = LoadGameData(folder.Path());
        for (auto& finding : CheckTables(folder.Path(), SourceDir() / Texts))
            findings.push_back(std::move(finding));
        EXPECT_NE(std::ranges::find(findings, c.Finding), findings.end())
            << c.Finding << "\nfound instead: " << (findings.empty() ? "nothing" : findings.front());
    }
}

}  // namespace Tavro::Gameplay::AttributeData
