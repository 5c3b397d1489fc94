// Drives the whole client with random taps, drags, keys, texts, resizes and pauses, while the servers refuse, delay and
// cut the link. It fails on a crash, an exception, or when the lobby can't be reached again. In every third round
// answers are garbled or missing too; some screens wait for those without limit, so the lobby isn't looked for then.
//     monkey [--seconds N] [--seed N] [--rounds N]
// A round is repeated with its seed and --rounds 1; TAVRO_MONKEY_TALKS in the environment prints each deed.

#include <chrono>
#include <iostream>

#include "monkey.h"

namespace {

using namespace Tavro;

constexpr int DeedsInARound = 250;

bool HasThrown(const WholeGame& game) {
    return std::ranges::count(game.Entries, Engine::ConsoleEntryType::Exception, &Engine::ConsoleEntry::Type) > 0;
}

/// A newcomer in every fifth round, with or without the tutorial, else a regular, and every other of those in a guild.
bool Begin(WholeGame& game, uint64_t seed) {
    game.ShowsTutorial = seed % 2 == 0;
    if (seed % 5 == 0) return game.StartIn("Login");
    game.Servers.AddPlayer("Ann");
    if (seed % 4 == 1) {  // has risen to a stage that is still to be shown
        game.Servers.SetRank("Ann", 1500);
        game.Servers.ChangePlayer("Ann", [](DevServer::Player& ann) { ann.Progress.RankStageMaxRead = 1; });
    }
    if (seed % 2 == 0) game.Servers.JoinGuild("Ann", seed % 4 == 0 ? "Paper Moons" : "Apes");
    return EnterLobby(game);
}

void PlayRound(uint64_t seed, MonkeyMemory& memory) {
    const bool garbles = seed % 3 == 0;
    WholeGame game;
    game.FrameTime = 0.1;
    if (!Begin(game, seed)) return;
    Monkey monkey(game, seed, garbles, memory);
    for (int deed = 0; deed < DeedsInARound && !HasThrown(game); ++deed)
        monkey.Act();
    if (!HasThrown(game) && !garbles && !monkey.FindLobby())
        ADD_FAILURE() << "Seed " << seed << ": the lobby can't be reached.\n" << monkey.Story();
    if (HasThrown(game)) ADD_FAILURE() << "Seed " << seed << ": an exception.\n" << monkey.Story();
    game.Take(Engine::ConsoleEntryType::Error);  // refusals are logged as such
}

}  // namespace

int main(int count, char** arguments) {
    std::map<std::string, uint64_t> options{{"--seconds", 60}, {"--seed", 1}, {"--rounds", 1'000'000}};
    for (int i = 1; i < count; i += 2) {
        if (!options.contains(arguments[i]) || i + 1 == count) {
            std::cerr << "monkey [--seconds N] [--seed N] [--rounds N]\n";
            return 2;
        }
        options[arguments[i]] = std::stoull(arguments[i + 1]);
    }
    testing::InitGoogleTest();
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(options["--seconds"]);
    MonkeyMemory memory;
    uint64_t round = 0;
    for (; round < options["--rounds"] && std::chrono::steady_clock::now() < end; ++round) {
        std::cout << "Seed " << options["--seed"] + round << std::endl;
        PlayRound(options["--seed"] + round, memory);
    }
    std::cout << round << " rounds; " << memory.TappedPaths.size() << " things were tapped in these scenes:";
    for (const std::string& scene : memory.Scenes)
        std::cout << " " << scene;
    std::cout << std::endl;
    return testing::UnitTest::GetInstance()->Failed() ? 1 : 0;
}
