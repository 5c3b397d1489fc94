/*
 * Checks how behaviour trees are built from XML patterns, what their nodes answer and how patterns
 * are loaded for the units in the catalogue. Most cases are written as nested Node and Actions
 * calls that yield XML text, which RunTree parses, builds and runs once. Its result is compared
 * along with a string of letters that shows which leaves ran and in which order.
 */
#include "simulation/behaviour_tree.h"

#include "battle_data_fixture.h"
#include "foundation/xml.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Runs a tree whose leaves are named after what they answer, and notes which of them ran.
struct TreeRun {
    BehaviorReturnCode Result;
    std::string Ran;
};

// Registers one action for each return code under that code's name. When run, it adds the first
// letter of its name to Ran, so "FR" means that Failure ran and then Running. The actions refer to
// the local run, which is why the tree is built and run before this function returns.
TreeRun RunTree(const std::string& pattern) {
    TreeRun run{};
    IHVAiBehaviorTree target;
    for (const auto& entry : Foundation::EnumEntries<BehaviorReturnCode>()) {
        target.ActionMap[std::string(entry.Name)] = [&run, entry] {
            run.Ran += entry.Name[0];
            return static_cast<BehaviorReturnCode>(entry.Value);
        };
    }
    // Leaves a T behind before it throws, so a test can tell a leaf that threw from one that was
    // not reached.
    target.ActionMap["Throw"] = [&run]() -> BehaviorReturnCode {
        run.Ran += 'T';
        throw std::runtime_error("a broken leaf");
    };
    target.ConditionMap["Yes"] = [] { return true; };
    target.ConditionMap["No"] = [] { return false; };
    run.Result = HVAiDataMgr::GenBehaviorTree(Foundation::XmlElement::Parse(pattern), target)->Behave();
    return run;
}

std::string Node(const std::string& type, const std::string& name, const std::string& children = "") {
    return "<" + name + " Type=\"" + type + "\">" + children + "</" + name + ">";
}

// The XML comment before each action shows that comments do not count as children: a Decorator
// around a single action would otherwise be refused.
std::string Actions(std::initializer_list<std::string> names) {
    std::string nodes;
    for (const auto& name : names)
        nodes += "<!-- then -->" + Node("Action", name);
    return nodes;
}

}  // namespace

using BehaviourTree = BattleDataFixture;

TEST_F(BehaviourTree, EndsWhereItsNodesSay) {
    using enum BehaviorReturnCode;
    // A Selection stops at the first child that does not fail, Running included. A Sequence stops
    // only at a failure: it goes on past Running, yet answers Running in the end. A leaf that
    // throws counts as Failure, which Inverse turns into Success, and so does a name that is in
    // neither map.
    struct {
        std::string Pattern;
        BehaviorReturnCode Result;
        std::string Ran;
    } cases[] = {
        {Node("Selection", "S", Actions({"Failure", "Running", "Success"})), Running, "FR"},
        {Node("Selection", "S", Actions({"Throw", "Success"})), Success, "TS"},
        {Node("Selection", "S"), Failure, ""},
        {Node("Sequence", "Q", Actions({"Success", "Running", "Success"})), Running, "SRS"},
        {Node("Sequence", "Q", Actions({"Success", "Failure", "Success"})), Failure, "SF"},
        {Node("Sequence", "Q", Actions({"Throw", "Success"})), Failure, "T"},
        {Node("Sequence", "Q"), Success, ""},
        {Node("Decorator", "Inverse", Actions({"Running"})), Running, "R"},
        {Node("Decorator", "Inverse", Actions({"Throw"})), Success, "T"},
        {Node("Decorator", "Inverse", Node("Condition", "No")), Success, ""},
        {Node("Condition", "Yes"), Success, ""},
        {Node("Condition", "Unknown"), Failure, ""},
        {Node("Action", "Unknown"), Failure, ""},
    };
    for (const auto& c : cases) {
        const TreeRun run = RunTree(c.Pattern);
        EXPECT_EQ(run.Result, c.Result) << c.Pattern;
        EXPECT_EQ(run.Ran, c.Ran) << c.Pattern;
    }
    // Three of the patterns contain Throw, and each logs its error once.
    EXPECT_EQ(Errors("a broken leaf"), 3);
}

TEST_F(BehaviourTree, SaysWhatMakesNoSenseWhenItRuns) {
    // A Decorator needs exactly one child. Having none is reported with the same text as having
    // two.
    const std::pair<std::string, std::string> cases[] = {
        {Node("Decorator", "Inverse"), "[HVAiDataMgr._genBehaviorTree] Decorator has more than one child node"},
        {Node("Decorator", "Inverse", Actions({"Success", "Success"})),
         "[HVAiDataMgr._genBehaviorTree] Decorator has more than one child node"},
        {Node("Decorator", "Repeat", Actions({"Success"})),
         "[HVAiDataMgr._genBehaviorTree] invalid Decorator nodeFunc = Repeat"},
        {Node("Parallel", "P", Actions({"Success"})), "[HVAiDataMgr._genBehaviorTree] invalid nodeType = Parallel"},
    };
    for (const auto& [pattern, message] : cases) {
        // Lines kept from the case before would be counted again, since the first two cases expect
        // the same message.
        Log.Lines.clear();
        EXPECT_EQ(RunTree(pattern).Result, BehaviorReturnCode::Failure);
        EXPECT_EQ(Errors(message), 1) << message;
    }
}

TEST_F(BehaviourTree, LoadsEachPatternOfTheCatalogueOnce) {
    // Four units share two names, so the loader should be asked twice and not four times.
    for (const auto& [id, aiName] : {std::pair{1, "Walker"}, {2, "Walker"}, {3, "Stander"}, {4, "Stander"}}) {
        HVMonsterData unit;
        unit.Id = id;
        unit.AiName = aiName;
        HVUnitDataMgr::AddUnitData(unit);
    }
    std::vector<std::string> asked;
    HVAiDataMgr::OnPattern later;
    HVAiDataMgr::RegLoader([&](const std::string& aiName, HVAiDataMgr::OnPattern onPattern) {
        asked.push_back(aiName);
        if (aiName == "Walker") {
            onPattern(Foundation::XmlElement{.Name = "Root"});
        } else {
            // Keeps the callback to answer after LoadAllAi has returned, as a loader that works in
            // the background would.
            later = onPattern;
        }
    });
    HVAiDataMgr::LoadAllAi();
    EXPECT_EQ(asked, (std::vector<std::string>{"Walker", "Stander"}));
    EXPECT_EQ(HVAiDataMgr::GetPatterm("Walker")->Name, "Root");
    EXPECT_EQ(HVAiDataMgr::GetPatterm("Stander"), nullptr);
    // An empty element is enough to count as loaded. A second answer for the same name is refused
    // with a logic_error.
    later({});
    EXPECT_NE(HVAiDataMgr::GetPatterm("Stander"), nullptr);
    EXPECT_THROW(later({}), std::logic_error);
    HVAiDataMgr::LoadAllAi();
    EXPECT_EQ(asked.size(), 2u);
}

}  // namespace Tavro::Gameplay::Halvane
