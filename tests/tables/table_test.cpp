/*
 * Checks how XML text becomes typed rows, what is logged when a cell or a key is wrong, how rows
 * are found, and how the shared tables are loaded. The Table fixture catches the log and clears
 * the shared tables after each test, because they outlive it. MemorySource stands in for the files
 * and holds its answers back until it is told to deliver, so a test can look at the state between
 * request and answer.
 */
#include <gtest/gtest.h>

#include "support/recording_logger.h"
#include "tables/account_rows.h"
#include "tables/all_tables.h"
#include "tables/battle_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

using Foundation::LogLevel;

/// Holds files in memory and hands them out when a test says so.
class MemorySource : public ITableSource {
public:
    // The source is global and held by pointer, so it is registered for just the lifetime of this
    // object, and only one should exist at a time.
    MemorySource() { SetTableSource(this); }
    ~MemorySource() override { SetTableSource(nullptr); }

    // Files is searched when the answer is delivered, not when it is asked for. A path that isn't
    // there yields an empty optional.
    void Load(const std::string& path, OnFile onFile) override {
        Asked.push_back(path);
        Waiting.push_back(
            [this, path, onFile] { onFile(Files.contains(path) ? std::optional(Files[path]) : std::nullopt); });
    }
    void Deliver() {
        // The list is taken out first: a callback that asks for another file then adds to a fresh
        // list instead of changing the one being walked, and that file waits for the next Deliver.
        for (const auto& file : std::exchange(Waiting, {}))
            file();
    }

    std::map<std::string, std::string> Files;
    std::vector<std::string> Asked;
    std::vector<std::function<void()>> Waiting;
};

class Table : public testing::Test {
protected:
    Table() { Foundation::ShareLogger::Instance().SetInner(&Log); }
    ~Table() override {
        // Runs before the member Log is destroyed, so the global logger never keeps a pointer to a
        // dead one.
        Foundation::ShareLogger::Instance().SetInner(nullptr);
        for (const auto& table : AllTables())
            table.Clear();
    }

    template <class TData, TableUse Use = TableUse::Game>
    static BaseScriptableParser<TData, Use> Parse(const std::string& lines) {
        BaseScriptableParser<TData, Use> table;
        // The Note element isn't a Line, so the row counts in the tests also show that other
        // elements are passed over.
        table.FileParser("<?xml version=\"1.0\" encoding=\"utf-8\"?><Root><Note/>" + lines + "</Root>");
        return table;
    }
    int Errors(std::string_view text) const { return Log.Count(LogLevel::Error, text); }

    Foundation::RecordingLogger Log;
};

}  // namespace

TEST_F(Table, ReadsCellsByTheTypeOfTheirColumn) {
    // Blanks, a plus sign and thousands separators are accepted in numbers. The numbered
    // SkillTrigger columns gather into one list and empty ones are left out, which gives 7 and 9.
    // A Line without cells is still a row, with default values.
    const auto monsters = Parse<MonsterAttrData>(
        "<Line><ID> +7 </ID><Radius>1,000.5</Radius><AiName></AiName><ID>8</ID><Unknown>x</Unknown>"
        "<SkillTrigger1></SkillTrigger1><SkillTrigger2>7</SkillTrigger2><SkillTrigger5>9</SkillTrigger5></Line>"
        "<Line/>");
    ASSERT_EQ(monsters.GetDataCount(), 2);
    EXPECT_EQ(monsters.Data()[0].ID, 7) << "the first element of a name counts";
    EXPECT_EQ(monsters.Data()[0].Radius, 1000.5f);
    EXPECT_EQ(monsters.Data()[0].SkillTrigger, (std::vector{7, 9}));
    EXPECT_EQ(monsters.Data()[1].HpMax, 0);

    const auto cards = Parse<MonsterCardAttrData>("<Line><IsShowData>TRUE </IsShowData></Line>");
    EXPECT_TRUE(cards.Data()[0].IsShowData);

    // Text keeps its blanks. It is gathered from nested elements and CDATA, but not from comments.
    const auto words = Parse<DirtyCharAttrData>(
        "<Line><Word> </Word><Replace>a<b>b<i>c</i></b><![CDATA[<d>]]><!-- no -->e</Replace></Line>");
    EXPECT_EQ(words.Data()[0].Word, " ");
    EXPECT_EQ(words.Data()[0].Replace, "abc<d>e");

    // An empty cell leaves no gap in its list: there are three times but two damages, and the 50
    // from column 3 stands at index 1. The lists can't be paired by index in such a row.
    const auto pattern = Parse<AttackPatternAttrData>(
        "<Line><AttackTime1>0.5</AttackTime1><AttackDamage1>30</AttackDamage1><AttackTime2>1</AttackTime2>"
        "<AttackDamage2/><AttackTime3>1.5</AttackTime3><AttackDamage3>50</AttackDamage3></Line>");
    EXPECT_EQ(pattern.Data()[0].AttackTime, (std::vector{0.5f, 1.0f, 1.5f}));
    EXPECT_EQ(pattern.Data()[0].AttackDamage, (std::vector{30, 50}));

    // Param10 is a column of its own with a fraction, not one more element of Param.
    const auto parameters = Parse<ParameterAttrData>(
        "<Line><Param0>1</Param0><Param3></Param3><Param4>5</Param4><Param10>0.7</Param10></Line>");
    EXPECT_EQ(parameters.Data()[0].Param, (std::vector{1, 5}));
    EXPECT_EQ(parameters.Data()[0].Param10, 0.7f);
    EXPECT_TRUE(Log.Lines.empty());
}

TEST_F(Table, KeepsTheRowsBeforeABrokenOne) {
    // Each cell breaks the second of three rows. The first row stays, while the third is dropped
    // although nothing is wrong with it. 3000000000 is refused because it is above 2147483647, the
    // largest 32-bit int.
    const std::pair<std::string, std::string> cases[] = {
        {"<HpMax>1.5</HpMax>", "HpMax holds \"1.5\", which is no whole number"},
        {"<HpMax></HpMax>", "HpMax holds \"\", which is no whole number"},
        {"<HpMax>3000000000</HpMax>", "HpMax holds \"3000000000\", which is no whole number"},
        {"<Radius>nan</Radius>", "Radius holds \"nan\", which is no number"},
        {"<AttackPattern2>x</AttackPattern2>", "AttackPattern2 holds \"x\", which is no whole number"},
    };
    for (const auto& [cell, error] : cases) {
        // The message about row 2 is the same in each case, so lines left from the case before
        // would spoil the count.
        Log.Lines.clear();
        EXPECT_EQ(
            Parse<MonsterAttrData>("<Line><ID>1</ID></Line><Line><ID>7</ID>" + cell + "</Line><Line/>").GetDataCount(),
            1);
        EXPECT_EQ(Errors("[MonsterAttrData] Row 2 (ID 7) and all after it are missing: "), 1);
        EXPECT_EQ(Errors(error), 1) << error;
    }
    EXPECT_TRUE(Parse<MonsterCardAttrData>("<Line><IsShowData>1</IsShowData></Line>").Data().empty());
    BaseScriptableParser<MonsterAttrData> table;
    table.FileParser("no table");
    EXPECT_EQ(table.GetDataCount(), 0);
    EXPECT_EQ(Errors("[MonsterAttrData] All rows are missing: "), 1);
}

TEST_F(Table, FindsTheFirstRowOfAKey) {
    // The keys are 5, 6 and 5. The repeated one is logged, and its row stays in the list and in
    // searches by condition, but a lookup by key finds the first.
    const auto table = Parse<VoucherAttrData>(
        "<Line><ID>5</ID><Name>a</Name></Line><Line><ID>6</ID><Name>b</Name></Line><Line><ID>5</ID><Name>b</Name></"
        "Line>");
    EXPECT_EQ(Errors("[VoucherAttrData] Row 3 has the key 5 of an earlier one."), 1);
    EXPECT_EQ(table.GetData(5)->Name, "a");
    EXPECT_EQ(table.GetDataIndex(6), 1);
    EXPECT_EQ(table.GetDataIndex(7), -1);
    EXPECT_EQ(table.GetDataIDList(), (std::vector{5, 6, 5}));
    EXPECT_EQ(table.TryGetData([](const auto& row) { return row.Name == "b"; })->ID, 6);
    EXPECT_EQ(table.GetDataList([](const auto& row) { return row.Name == "b"; }).size(), 2u);
    // TryGetData misses silently while GetData logs, so the count of zero has to be checked before
    // GetData is called.
    EXPECT_EQ(table.TryGetData(7), nullptr);
    EXPECT_EQ(Errors("KeyID"), 0);
    EXPECT_EQ(table.GetData(7), nullptr);
    EXPECT_EQ(Errors("[VoucherAttrData.GetData]Invalid key in VoucherAttrData. KeyID: 7"), 1);
}

TEST_F(Table, KeepsWhatOnlyAuthorsReadFromTheGame) {
    // The same line is read for both uses. In the game WinK keeps its default of 0, without the
    // cell being an error.
    const std::string line = "<Line><ID>1</ID><RankMin>100</RankMin><WinK>32</WinK></Line>";
    EXPECT_EQ(Parse<RankSettingAttrData>(line).Data()[0].WinK, 0);
    EXPECT_EQ((Parse<RankSettingAttrData, TableUse::Authoring>(line).Data()[0].WinK), 32);
    EXPECT_EQ(RankSettingSoParser::ParserName(), "RankSettingSoParser");
    EXPECT_EQ((BaseScriptableParser<RankSettingAttrData, TableUse::Authoring>::ParserName()),
              "RankSettingEditorSoParser");
}

TEST_F(Table, IsLoadedOnceAndThenAtOnce) {
    MemorySource source;
    source.Files["AttributeData/VoucherAttrData.xml"] = "<Root><Line><ID>5</ID></Line></Root>";
    int finished = 0;
    VoucherSoParser::LoadSO([&] { ++finished; });
    EXPECT_FALSE(VoucherSoParser::IsLoaded());
    source.Deliver();
    EXPECT_EQ(finished, 1);
    ASSERT_TRUE(VoucherSoParser::IsLoaded());
    const auto* row = VoucherSoParser::Instance()->GetData(5);

    // Unload makes the table count as not loaded but keeps its rows: the next LoadSO asks for no
    // file, calls back at once and yields the very same row.
    VoucherSoParser::Unload();
    EXPECT_FALSE(VoucherSoParser::IsLoaded());
    VoucherSoParser::LoadSO([&] { ++finished; });
    EXPECT_EQ(finished, 2) << "it calls back before it returns";
    EXPECT_EQ(VoucherSoParser::Instance()->GetData(5), row);
    EXPECT_EQ(source.Asked.size(), 1u);

    IconAvatarSoParser::LoadSO([&] { ++finished; });
    source.Deliver();
    EXPECT_EQ(finished, 3) << "a missing table still reports back";
    EXPECT_FALSE(IconAvatarSoParser::IsLoaded());

    // Clear really drops the rows, so both calls ask for the file, as neither has been answered
    // yet.
    VoucherSoParser::Clear();
    VoucherSoParser::LoadSO();
    VoucherSoParser::LoadSO();
    // Taking the callback out of its slot destroys it once it has run, so the rows must not depend
    // on it. The second answer then mustn't replace them, or pointers already handed out would
    // dangle.
    std::exchange(source.Waiting[0], {})();
    row = VoucherSoParser::Instance()->GetData(5);
    source.Waiting[1]();
    EXPECT_EQ(VoucherSoParser::Instance()->GetData(5), row) << "whoever asks at the same time gets the same rows";
}

}  // namespace Tavro::Gameplay::AttributeData
