/*
 * Checks the tables that hold the rules of the game and the small helpers around them. Rows are
 * built by hand and put into static tables through ReloadSingle, after which the tests ask those
 * tables or let HVGeneralParam::Init turn the parameters into typed values. As Init reads what is
 * loaded at that moment, rows have to be there before it is called. Rows that are missing, too
 * short or contradictory are expected to throw or to be skipped, depending on the table.
 */
#include "battle_data_fixture.h"
#include "simulation/catalogue/rank_settings.h"
#include "simulation/countdown.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// Each row gets the ID 1, since the key is what tells parameters apart. A later row with the same
// key takes the place of the earlier one, which the tests use to change a single parameter.
void AddParameter(const std::string& key, std::vector<int32_t> values, const std::string& text = "") {
    IParameterAttrData row;
    row.ID = 1;
    row.Key = key;
    row.Param = std::move(values);
    row.ParamString = text;
    HVParameterAttrDataPostLoader::ReloadSingle(row);
}

// Walks the entries of ParamType, so a newly added parameter gets a row here without further work.
// The tests then override what they care about.
void AddAllParameters() {
    const std::vector<int32_t> values{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    for (const auto& entry : Foundation::EnumEntries<ParamType>())
        AddParameter(std::string(entry.Name), values, "a;b");
}

void AddReward(int32_t step, int32_t threshold, HVRewardType type = HVRewardType::Money) {
    IEventRewardAttrData row;
    row.ID = row.EventSubID = step;
    row.Rank = 1;
    row.EventID = static_cast<int32_t>(HVEventRewardType::GuildReward);
    row.Arg = threshold;
    row.RewardType = static_cast<int32_t>(type);
    HVEventRewardDataMgr::ReloadSingle(HVEventRewardData(row));
}

}  // namespace

using Rules = BattleDataFixture;

// Neither "levelmax" nor "1" may overwrite LevelMax or pass for it. A known parameter without a
// row gives null, but a name that ParamType lacks throws even though a row with that key was
// loaded.
TEST_F(Rules, AreKeptByTheExactNameOfTheirParameter) {
    AddParameter("LevelMax", {9});
    AddParameter("levelmax", {8});
    AddParameter("1", {7});
    EXPECT_EQ(HVParameterAttrDataPostLoader::Param(ParamType::LevelMax, 0), 9);
    EXPECT_EQ(HVParameterAttrDataPostLoader::Get("LevelMax"), HVParameterAttrDataPostLoader::Get(ParamType::LevelMax));
    EXPECT_EQ(HVParameterAttrDataPostLoader::Get(ParamType::HVCardConst), nullptr);
    EXPECT_THROW(HVParameterAttrDataPostLoader::Get("levelmax"), std::invalid_argument);
}

TEST_F(Rules, ComeFromRowsThatAreAllThere) {
    AddAllParameters();
    AddParameter("LevelMax", {12});
    AddParameter("SpecialPackStayPeriod", {48, 77});
    HVGeneralParam::Init();
    // A highest level of 12 needs 11 steps. Ten come from the first row of values and the eleventh
    // is the first value of the next row, hence the 1 at the end.
    EXPECT_EQ(HVGeneralParam::CardLevelUpExp, (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 1}));
    EXPECT_EQ(HVGeneralParam::GmCommandsOnLogin, (std::vector<std::string>{"a", "b"}));
    // The first value counts hours, so 48 are two days, and the 77 after it has no part in this.
    EXPECT_EQ(HVGeneralParam::SpecialPackStayPeriod, Foundation::TimeSpan::FromDays(2));
    EXPECT_EQ(HVGeneralParam::CardToExp.at(HVRarity::UltimateRare), 4);
    EXPECT_EQ(HVGeneralParam::SeachAiNum, 6);

    HVParameterAttrDataPostLoader::Clear();
    EXPECT_THROW(HVGeneralParam::Init(), std::invalid_argument);
    AddAllParameters();
    AddParameter("LevelMax", {22});
    // A highest level of 22 would need 21 steps, one more than two rows of ten values can give.
    EXPECT_THROW(HVGeneralParam::Init(), std::invalid_argument) << "there are rows for twenty steps";
    // Puts the level back into range, so that Init gets as far as the row that is too short.
    AddParameter("LevelMax", {3});
    AddParameter("HVMisc", {5});
    // Written out with try and catch because the message matters as well: it has to name the
    // parameter, its row and the missing column. Columns count from 0, so a row with one value has
    // Param0 but no Param1.
    try {
        HVGeneralParam::Init();
        FAIL() << "a missing value must not read as 0";
    } catch (const std::invalid_argument& error) {
        EXPECT_STREQ(error.what(), "The parameter HVMisc (row 1) has no Param1: 1 of its columns are filled.");
    }
}

TEST_F(Rules, FindRewardStepsByThreshold) {
    using enum HVEventRewardType;
    // Both lambdas return the step, or 0 if there is no such reward. Up looks for the first
    // threshold above the argument, down for the last one that is reached.
    const auto up = [](int32_t arg) {
        const auto* reward = HVEventRewardDataMgr::TryGetRewardDataWithArgUp(1, GuildReward, arg);
        return reward ? reward->EventSubID : 0;
    };
    const auto down = [](int32_t arg) {
        const auto* reward = HVEventRewardDataMgr::TryGetRewardDataWithArgDown(1, GuildReward, arg);
        return reward ? reward->EventSubID : 0;
    };
    AddReward(1, 10);
    AddReward(3, 30);
    // Steps are tried one after another from 1. Step 2 is missing here, so step 3 is not found,
    // although 30 is above 15.
    EXPECT_EQ(up(15), 0) << "a gap ends the walk";
    EXPECT_EQ(down(99), 1);
    AddReward(2, 20);
    // With thresholds 10, 20 and 30, exactly 10 has reached step 1 already: up gives 2 and down
    // gives 1. Beyond the last threshold up finds nothing, and below the first one down finds
    // nothing.
    EXPECT_EQ((std::vector{up(5), up(10), up(29), up(30)}), (std::vector{1, 2, 3, 0}));
    EXPECT_EQ((std::vector{down(5), down(10), down(25), down(99)}), (std::vector{0, 1, 2, 3}));

    EXPECT_TRUE(Log.Lines.empty()) << "probing steps says nothing";
    HVEventRewardDataMgr::TryGetRewardData(1, GuildReward, 4, true);
    EXPECT_EQ(Errors("No RewardData of SubId 4 in RewardType GuildReward in rank 1"), 1);
    // Step 4 at 40 would continue the row of thresholds; what sets it apart from the accepted rows
    // is its type.
    EXPECT_THROW(AddReward(4, 40, HVRewardType::Diamond), std::invalid_argument);
}

TEST_F(Rules, MaskListedWords) {
    const auto add = [](int32_t id, const std::string& word, const std::string& replacement) {
        IDirtyCharAttrData row;
        row.ID = id;
        row.Word = word;
        row.Replace = replacement;
        HVDirtyWordSystem::ReloadSingle(HVDirtyWordData(row));
    };
    add(1, "bad", "***");
    add(1, "good", "***");  // the id is taken
    // An empty word would be found at every position of a text, so such a row must have no effect.
    // The unchanged "good" below shows this, and also that the second row with id 1 was skipped.
    add(2, "", "x");
    add(3, "壞話", "＊");
    struct {
        std::string Text, Masked;
        bool HoldsWord;
    } cases[] = {
        {"so bad, badbad", "so ***, ******", true},
        {"b a d", "b a d", true},
        {"壞\u3000話！", "壞\u3000話！", true},
        {"說壞話", "說＊", true},
        {"good", "good", false},
        {"", "", false},
    };
    // Check also finds words that are split by spaces, including the wide one U+3000, but leaves
    // such text as it is. Only words written without a gap are replaced, each time they occur, so
    // "badbad" becomes six stars.
    for (const auto& c : cases) {
        std::string masked;
        EXPECT_EQ(HVDirtyWordSystem::Check(c.Text, masked), c.HoldsWord) << c.Text;
        EXPECT_EQ(masked, c.Masked);
    }
}

// The failure reaches the caller, but the failed action is not tried again: the second call throws
// nothing. By then "a" and "b" have run once each, and only the action with 9 seconds to go is
// left in the list.
TEST(Countdown, AnActionThatFailsStopsNeitherTheOthersNorLaterTicks) {
    struct Action {
        float DelaySecs = 0;
        std::string Name;
    };
    std::vector<Action> list{{0, "a"}, {9, "later"}, {0, "fails"}, {0, "b"}};
    std::string ran;
    const auto run = [&](const Action& action) {
        if (action.Name == "fails") throw std::runtime_error("It has failed.");
        ran += action.Name;
    };
    EXPECT_THROW(RunWhatIsDue(list, run), std::runtime_error);
    RunWhatIsDue(list, run);
    EXPECT_EQ(ran, "ab");
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list.front().Name, "later");
}

TEST_F(Rules, MapRankUpPacksToTheirRank) {
    IRankSettingAttrData row;
    row.ID = 3;
    row.RankMin = 1200;
    HVRankSettingDataMgr::ReloadSingle(row);
    // The first row has no cash pack and therefore gets no entry in the map from pack to rank. The
    // second reuses the row, with 900 leading to rank 4.
    row.ID = 4;
    row.RankUpCashPack = 900;
    HVRankSettingDataMgr::ReloadSingle(row);
    EXPECT_EQ(HVRankSettingDataMgr::Ranks().at(3).RankScore, 1200);
    EXPECT_EQ(HVRankSettingDataMgr::RankOfCashPack().size(), 1u);
    EXPECT_EQ(HVRankSettingDataMgr::RankOfCashPack().at(900), 4);
    // These tables are static and would keep their rows for the tests that follow.
    HVRankSettingDataMgr::Clear();
}

}  // namespace Tavro::Gameplay::Halvane
