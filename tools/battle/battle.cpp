// Plays battles on the command line, for authors of cards and for developers of battle servers.

#include <filesystem>
#include <iostream>
#include <optional>
#include <stdexcept>

#include "foundation/files.h"
#include "foundation/json.h"
#include "foundation/text.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "simulation/packed_records.h"
#include "tables/account_rows.h"
#include "tables/battle_data.h"
#include "tools/battle/contest.h"
#include "tools/battle/drill_battle.h"

using namespace Tavro;
using namespace Tavro::Gameplay::AttributeData;
using namespace Tavro::Gameplay::Halvane;
using Foundation::Format;
using Tools::Deck;
using Tools::DrillBattle;

namespace {

// Printed after the message of a UsageError, but not after other failures.
constexpr const char* Usage =
    "battle versus [--decks FILE FILE] [--seed N] [--out FILE] [--content DIR]\n"
    "    plays a battle between two drill players, prints how it ended, and writes its recording.\n"
    "    A deck is a JSON file: { \"Profession\": \"Elf\", \"Level\": 1, \"Cards\": [ten card ids] }\n"
    "    With \"Pace\": 60 its player gets only 60 % of the energy.\n"
    "battle replay FILE [--content DIR]\n"
    "    plays a recording again, and prints what happened\n"
    "battle opponents [--battles N] [--content DIR]\n"
    "    prints how often players of several kinds win against the servers' computers, in the arcade and in the story\n";

// Empty strings and lists mean that the option wasn't given: no Decks takes starter decks, no Out
// writes no recording, and no Content looks beside the program.
struct Options {
    std::string Command;
    std::string Replay;
    std::vector<std::string> Decks;
    int64_t Seed = 1;
    int32_t Battles = 120;
    std::string Out;
    std::string Content;
};

// Marks mistakes in the command line, which main answers with the usage and exit code 2. As it is
// a std::exception too, its handler must stand before the general one, which returns 1.
class UsageError : public std::invalid_argument {
public:
    using std::invalid_argument::invalid_argument;
};

// Reads the command first, then its file if it is a replay, then options in any order. An option
// that belongs to another command is refused like an unknown one, and a repeated one overrides the
// earlier.
Options ParseArguments(const std::vector<std::string>& arguments) {
    Options options;
    size_t at = 0;
    // Hands out the argument at the cursor and moves on, so each call consumes one.
    const auto next = [&](const std::string& of) -> const std::string& {
        if (at >= arguments.size()) throw UsageError(of + " needs a value");
        return arguments[at++];
    };
    if (arguments.empty()) throw UsageError("say what to do");
    options.Command = arguments[at++];
    if (options.Command == "replay") {
        options.Replay = next("replay");
    } else if (options.Command != "versus" && options.Command != "opponents") {
        throw UsageError("there is no command " + options.Command);
    }
    while (at < arguments.size()) {
        const std::string option = arguments[at++];
        if (option == "--content") {
            options.Content = next(option);
        } else if (option == "--decks" && options.Command == "versus") {
            // A braced list is evaluated from left to right, so the first file is surely the first
            // player's deck.
            options.Decks = {next(option), next(option)};
        } else if (option == "--out" && options.Command == "versus") {
            options.Out = next(option);
        } else if (option == "--seed" && options.Command == "versus") {
            if (const auto& seed = next(option); !Foundation::ParseNumber(seed, options.Seed))
                throw UsageError("a seed is a whole number, not " + seed);
        } else if (option == "--battles" && options.Command == "opponents") {
            // At least one battle is needed, since the contest divides by this count.
            if (const auto& count = next(option);
                !Foundation::ParseNumber(count, options.Battles) || options.Battles < 1)
                throw UsageError("there is no number of battles like " + count);
        } else {
            throw UsageError("there is no option " + option);
        }
    }
    return options;
}

std::string ReadText(const std::string& path) {
    if (const auto text = Foundation::ReadFile(path)) return *text;
    throw std::runtime_error("can't read " + path);
}

// The try spans the whole body, so that any failure, from reading the file to checking the deck,
// is reported with the path in front. The deck itself is out of reach in the handler, but the
// parameter isn't.
Deck ReadDeck(const std::string& path) try {
    const auto json = Foundation::Json::Parse(ReadText(path));
    Deck deck;
    const auto profession = Foundation::ParseEnum<HVProfession>(json["Profession"].AsString());
    if (!profession) throw std::runtime_error("it names no profession");
    deck.Profession = *profession;
    deck.Level = static_cast<int32_t>(json["Level"].AsInteger(1));
    // Sets First alone, and Last takes its value from it: 60 gives 60 % both before and after the
    // energy speeds up.
    deck.Pace = {static_cast<int32_t>(json["Pace"].AsInteger(100))};
    for (const auto& card : json["Cards"].Items())
        deck.Cards.push_back(static_cast<int32_t>(card.AsInteger()));
    // Refuses an unplayable deck here, while the path is still known for the message.
    Tools::CheckDeck(deck);
    return deck;
} catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
}

/// The deck with which a player of some profession begins.
Deck StarterDeck(int64_t number) {
    const auto* decks = InitCardsSoParser::Instance();
    if (!decks || decks->Data().empty()) throw std::runtime_error("there are no starter decks: name some with --decks");
    // Any number finds a row, as it wraps around the table: with ten rows, 23 takes the row at
    // index 3. This needs the check for an empty table above.
    const auto& row = decks->Data()[static_cast<size_t>(number) % decks->Data().size()];
    return {static_cast<HVProfession>(row.Class), 1, row.CardId};
}

/// The field from Player1's side.
void PrintTerritory(const HVBattleField& field) {
    const auto& rules = BattleRules::Get();
    std::cout << "whose ground it is, in capitals where for good:\n";
    // Goes from the highest row down, so that y = 0, on Player1's side, is printed last.
    for (int32_t y = rules.GridYNum - 1; y >= 0; --y) {
        std::string line = "  ";
        // The cell's value picks its letter: 0 is a dot for nobody, 1 and 2 are a and b, 3 and 4
        // are A and B. The value must stay within 0 to 4.
        for (int32_t x = 0; x < rules.GridXNum; ++x)
            line += {".abAB"[static_cast<size_t>(field.GetGridValue({x, y}))], ' '};
        std::cout << line << "\n";
    }
}

void PlayVersus(const Options& options) {
    Deck deck1, deck2;
    if (options.Decks.empty()) {  // a hundred seeds go through all pairings
        deck1 = StarterDeck(options.Seed);
        // The offset between the decks grows by one with every ten seeds. With ten starter decks,
        // seed 1 pairs 1 with 2, and seed 23 pairs 3 with 26, which wraps to 6.
        deck2 = StarterDeck(options.Seed + options.Seed / 10 + 1);
    } else {
        deck1 = ReadDeck(options.Decks[0]);
        deck2 = ReadDeck(options.Decks[1]);
    }
    DrillBattle battle(deck1, deck2, static_cast<uint64_t>(options.Seed));
    battle.PlayToEnd();
    const HVBattleField& field = battle.Field();
    std::cout << Format("{0} (a) against {1} (b): ", deck1.Profession, deck2.Profession);
    // The camp that fights for nobody stands for a draw.
    if (field.Winner == HVCamp::Obeserver) {
        std::cout << "a draw";
    } else {
        std::cout << Format("{0} wins", field.Winner == HVCamp::Player1 ? deck1.Profession : deck2.Profession);
    }
    std::cout << Format(" after {0:0.0} s, {1} to {2} cells\n",
                        static_cast<float>(field.CurTick) / BattleRules::WorldStepHz, field.GridP1(), field.GridP2());
    PrintTerritory(field);
    // Packs the queue of deploy commands, which is just what the replay command unpacks again.
    if (!options.Out.empty() && !Foundation::WriteFile(options.Out, Pack(field.CmdQueue))) {
        throw std::runtime_error("can't write " + options.Out);
    }
}

/// Plays a recording again. Beside what every dump has it tells who leaves, which skills are used, and whose shields
/// come and go.
std::string Replay(const HVDeployCmdQueue& recording) {
    // In dump mode the field writes its own report to DumpMsg, and the handlers below add their
    // lines to the same text, so that all stays in the order in which it happened.
    HVBattleField field(nullptr, 0, /*recordReplay=*/false, /*isDump=*/true);
    const auto tell = [&field](const char* what, int32_t uid, const std::string& more = "") {
        field.DumpMsg += Format("Tick{0}\t{1}\tUid:{2}{3}\n", field.CurTick, what, uid, more);
    };
    // Skills and shields are events of the single unit, so each unit must be subscribed to as it
    // appears. Units that aren't entity units are passed over.
    const auto watch = [&tell](HVUnitBase& unit) {
        HVEntityUnit* entity = unit.AsEntityUnit();
        if (!entity) return;
        // The skill event doesn't say whose it is, so the uid is kept with the handler; the shield
        // event brings its own.
        entity->OnSetSkillInvokeEvent.Add([&tell, uid = unit.Uid](int32_t skill, int32_t level, int32_t) {
            tell("Skill", uid, Format("\tSkillId:{0}\tSkillLv:{1}", skill, level));
        });
        entity->OnSetDamageShieldStateEvent.Add(
            [&tell](int32_t uid, bool isUp) { tell(isUp ? "ShieldUp" : "ShieldDown", uid); });
    };
    // Units come by a card or by themselves, and both ways must lead to watch.
    field.OnUnitDeployEvent.Add([&watch](int32_t, HVUnitBase& unit, float) { watch(unit); });
    field.OnUnitAutoDeployEvent.Add([&watch](int32_t, HVUnitBase& unit, float, int32_t) { watch(unit); });
    field.OnUnitDeadEvent.Add([&tell](int32_t uid) { tell("Dead", uid); });
    field.OnUnitTimeoutEvent.Add([&tell](int32_t uid) { tell("Timeout", uid); });
    field.OnUnitTouchDownEvent.Add([&tell](int32_t uid) { tell("TouchDown", uid); });

    while (!field.IsBattleEnd) {
        // Commands go in before the step of their tick, as in DrillBattle::PlayTick. After the
        // step they would land one tick late and the battle would take another course.
        for (const auto& command : recording.GenTickInfoData(field.CurTick).DeployList)
            field.DeployByQueue(command);
        field.Step();
    }
    // A member isn't moved on return by itself, and the text of a whole battle is long. The field
    // isn't used after this.
    return std::move(field.DumpMsg);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Options options = ParseArguments({arguments + 1, arguments + count});
        // Two steps up from the resolved path of the program: /games/bin/battle looks in
        // /games/content.
        if (options.Content.empty()) {
            // The program stands beside the content that was built with it.
            options.Content = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "content";
        }
        // Must come before any command, since decks, rules and cards are looked up in these
        // tables. Errors in them are printed, but don't stop the program.
        const auto errors = LoadGameData(std::filesystem::path(options.Content) / "tables");
        for (const auto& error : errors)
            std::cerr << error << "\n";
        if (options.Command == "replay") {
            std::cout << Replay(Unpack<HVDeployCmdQueue>(ReadText(options.Replay)));
        } else if (options.Command == "opponents") {
            Tools::PrintContest(std::cout, options.Content, options.Battles);
        } else {
            PlayVersus(options);
        }
        return 0;
    } catch (const UsageError& error) {
        std::cerr << "battle: " << error.what() << "\n\n" << Usage;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << "battle: " << error.what() << "\n";
        return 1;
    }
}
