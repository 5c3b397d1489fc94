// Plays battles on the command line, for authors of cards and for developers of battle servers.

#include <charconv>
#include <filesystem>
#include <iostream>
#include <optional>
#include <stdexcept>

#include "foundation/files.h"
#include "foundation/json.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/packed_records.h"
#include "tables/account_rows.h"
#include "tables/battle_data.h"
#include "tables/battle_rows.h"
#include "tables/table_writer.h"
#include "tools/battle/drill_battle.h"

using namespace Tavro;
using namespace Tavro::Gameplay::AttributeData;
using namespace Tavro::Gameplay::Halvane;
using Foundation::Format;
using Tools::Deck;
using Tools::DrillBattle;

namespace {

constexpr const char* kUsage =
    "battle replay FILE [--content DIR]\n"
    "    plays a recorded battle, given as packed text, and prints what happened\n"
    "battle versus [--decks FILE FILE] [--seed N] [--out FILE] [--content DIR]\n"
    "    plays a battle between two drill players, prints how it ended, and writes what each played as a table of\n"
    "    replay opponents. A deck is a JSON file: { \"Profession\": \"Elf\", \"Level\": 1, \"Cards\": [ten card ids] }\n"
    "    With \"Pace\": 60 its player gets only 60 % of the energy.\n";

struct Options {
    std::string Command;
    std::string Replay;
    std::vector<std::string> Decks;
    uint64_t Seed = 1;
    std::string Out;
    std::string Content;
};

class UsageError : public std::invalid_argument {
public:
    using std::invalid_argument::invalid_argument;
};

Options ParseArguments(const std::vector<std::string>& arguments) {
    Options options;
    size_t at = 0;
    const auto next = [&](const std::string& of) -> const std::string& {
        if (at >= arguments.size()) throw UsageError(of + " needs a value");
        return arguments[at++];
    };
    if (arguments.empty()) throw UsageError("say what to do");
    options.Command = arguments[at++];
    if (options.Command == "replay") {
        options.Replay = next("replay");
    } else if (options.Command != "versus") {
        throw UsageError("there is no command " + options.Command);
    }
    while (at < arguments.size()) {
        const std::string option = arguments[at++];
        if (option == "--content") {
            options.Content = next(option);
        } else if (option == "--decks" && options.Command == "versus") {
            options.Decks = {next(option), next(option)};
        } else if (option == "--out" && options.Command == "versus") {
            options.Out = next(option);
        } else if (option == "--seed" && options.Command == "versus") {
            const std::string& seed = next(option);
            const auto result = std::from_chars(seed.data(), seed.data() + seed.size(), options.Seed);
            if (result.ec != std::errc{} || result.ptr != seed.data() + seed.size()) {
                throw UsageError("a seed is a whole number, not " + seed);
            }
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

void CheckDeck(const Deck& deck) {
    if (deck.Cards.size() < 5) throw std::runtime_error("a deck needs more cards than a hand holds");
    if (deck.Pace < 1 || deck.Pace > 100) throw std::runtime_error("a pace is a percent from 1 to 100");
    for (const int32_t id : deck.Cards) {
        const auto* card = HVUnitDataMgr::GetCardData(id, deck.Level);
        if (!card) throw std::runtime_error(Format("there is no card {0} of level {1}", id, deck.Level));
        if (!HVUnitDataMgr::CheckProfessionElement(deck.Profession, card->ElementType)) {
            throw std::runtime_error(
                Format("{0} holds no card of {1}, such as {2}", deck.Profession, card->ElementType, id));
        }
    }
}

Deck ReadDeck(const std::string& path) try {
    const auto json = Foundation::Json::Parse(ReadText(path));
    Deck deck;
    const auto profession = Foundation::ParseEnum<HVProfession>(json["Profession"].AsString());
    if (!profession) throw std::runtime_error("it names no profession");
    deck.Profession = *profession;
    deck.Level = static_cast<int32_t>(json["Level"].AsInteger(1));
    deck.Pace = static_cast<int32_t>(json["Pace"].AsInteger(100));
    for (const auto& card : json["Cards"].Items())
        deck.Cards.push_back(static_cast<int32_t>(card.AsInteger()));
    CheckDeck(deck);
    return deck;
} catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
}

/// The deck with which a player of some profession begins.
Deck StarterDeck(uint64_t number) {
    const auto* decks = InitCardsSoParser::Instance();
    if (!decks || decks->Data().empty()) throw std::runtime_error("there are no starter decks: name some with --decks");
    const auto& row = decks->Data()[number % decks->Data().size()];
    return {static_cast<HVProfession>(row.Class), 1, row.CardId};
}

/// The field from Player1's side.
void PrintTerritory(const HVBattleField& field) {
    const auto& rules = BattleRules::Get();
    std::cout << "whose ground it is, in capitals where for good:\n";
    for (int32_t y = rules.GridYNum - 1; y >= 0; --y) {
        std::string line = "  ";
        for (int32_t x = 0; x < rules.GridXNum; ++x)
            line += {".abAB"[static_cast<size_t>(field.GetGridValue({x, y}))], ' '};
        std::cout << line << "\n";
    }
}

std::vector<ReplayAiAttrData> OpponentRows(const DrillBattle& battle) {
    std::vector<ReplayAiAttrData> rows;
    for (const HVCamp camp : {HVCamp::Player1, HVCamp::Player2}) {
        const HVCamp other = camp == HVCamp::Player1 ? HVCamp::Player2 : HVCamp::Player1;
        ReplayAiAttrData row;
        row.ID = row.Camp = static_cast<int32_t>(camp);
        row.PlayerName = Format("{0}", static_cast<HVProfession>(battle.StartOf(camp).Profession));
        HVAllPlayerBattleStatusInfoData status;
        status.PlayerStatusArray = {battle.StartOf(camp), battle.StartOf(other)};
        row.CardData = Pack(status);
        row.ReplayData = Pack(battle.Field().CmdQueue);
        rows.push_back(std::move(row));
    }
    return rows;
}

void PlayVersus(const Options& options) {
    Deck deck1, deck2;
    if (options.Decks.empty()) {  // a hundred seeds go through all pairings
        deck1 = StarterDeck(options.Seed);
        deck2 = StarterDeck(options.Seed + options.Seed / 10 + 1);
    } else {
        deck1 = ReadDeck(options.Decks[0]);
        deck2 = ReadDeck(options.Decks[1]);
    }
    DrillBattle battle(deck1, deck2, options.Seed);
    battle.PlayToEnd();
    const HVBattleField& field = battle.Field();
    std::cout << Format("{0} (a) against {1} (b): ", deck1.Profession, deck2.Profession);
    if (field.Winner == HVCamp::Obeserver) {
        std::cout << "a draw";
    } else {
        std::cout << Format("{0} wins", field.Winner == HVCamp::Player1 ? deck1.Profession : deck2.Profession);
    }
    std::cout << Format(" after {0:0.0} s, {1} to {2} cells\n",
                        static_cast<float>(field.CurTick) / BattleRules::WorldStepHz, field.GridP1(), field.GridP2());
    PrintTerritory(field);
    if (!options.Out.empty() && !Foundation::WriteFile(options.Out, WriteTable(OpponentRows(battle)))) {
        throw std::runtime_error("can't write " + options.Out);
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Options options = ParseArguments({arguments + 1, arguments + count});
        if (options.Content.empty()) {
            // The program stands beside the content that was built with it.
            options.Content = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "content";
        }
        const auto errors = LoadGameData(std::filesystem::path(options.Content) / "tables");
        for (const auto& error : errors)
            std::cerr << error << "\n";
        if (options.Command == "replay") {
            std::cout << HVBattleField::RunAndDump(ReadText(options.Replay));
        } else {
            PlayVersus(options);
        }
        return 0;
    } catch (const UsageError& error) {
        std::cerr << "battle: " << error.what() << "\n\n" << kUsage;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << "battle: " << error.what() << "\n";
        return 1;
    }
}
