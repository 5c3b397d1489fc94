// Drives the whole client with random taps, drags, keys, texts, resizes and pauses, while the servers refuse, delay,
// cut the link and restart. It fails on a crash, an exception, or when the lobby can't be reached again. In every third
// round answers are garbled or missing too; some screens wait for those without limit, so the lobby isn't looked for
// then.
//     monkey [--seconds N] [--seed N] [--rounds N]
// A round is repeated with its seed and --rounds 1; TAVRO_MONKEY_TALKS in the environment prints each deed.

#include <iostream>

#include "monkey.h"

namespace {

using namespace Tavro;

constexpr int DeedsInARound = 250;

bool HasThrown(const WholeGame& game) {
    return std::ranges::count(game.Entries, Engine::ConsoleEntryType::Exception, &Engine::ConsoleEntry::Type) > 0;
}

/// A regular of any rank, which decides the arena, and in any chapter of the story; some in a guild.
DevServer::SignIn AddRegular(DevServer::LocalWorld& servers, Foundation::Random& random) {
    const DevServer::SignIn saved = servers.AddPlayer("Ann", [&](DevServer::Player& ann) {
        DevServer::LocalWorld::MakeRegular(ann);
        ann.Progress.ScenarioProgressMain = random.Range(1, 11);
        ann.Progress.ScenarioProgressSub = random.Range(1, 4);
    });
    servers.SetRank("Ann", random.Below(1600));
    if (random.Below(4) == 0) {  // has risen to a stage that is still to be shown
        servers.ChangePlayer("Ann", [](DevServer::Player& ann) { ann.Progress.RankStageMaxRead = 1; });
    }
    if (random.Below(2) == 0) servers.JoinGuild("Ann", random.Below(2) == 0 ? "Paper Moons" : "Apes");
    return saved;
}

void PlayRound(uint64_t seed, MonkeyMemory& memory) {
    std::cout << "Seed " << seed << std::endl;
    const bool garbles = seed % 3 == 0;
    Foundation::Random random(seed);
    const TemporaryFolder bundles;
    auto settings = DevServer::LocalWorld::TestSettings();
    settings.Bundles = bundles.Path();
    WholeGame game(settings);
    game.FrameTime = 0.1;
    game.ShowsTitle = true;
    game.ShowsTutorial = random.Below(2) == 0;
    game.LoadsBundles = random.Below(3) == 0;
    const bool isNewcomer = random.Below(5) == 0;
    if (!isNewcomer) WholeGame::SaveSignIn(AddRegular(game.Servers, random));
    game.Start(random.Below(5) == 0 ? "OlderLogin" : "");
    game.Frame();
    Monkey monkey(game, random.NextBits(), garbles, memory);
    if (game.LoadsBundles) monkey.PublishPatch();
    if (!isNewcomer) monkey.FindLobby();  // which is where most of the game begins
    for (int deed = 0; deed < DeedsInARound && !HasThrown(game); ++deed)
        monkey.Act();
    if (!HasThrown(game) && !garbles && !monkey.FindLobby())
        ADD_FAILURE() << "Seed " << seed << ": the lobby can't be reached.\n" << monkey.Story();
    if (HasThrown(game)) ADD_FAILURE() << "Seed " << seed << ": an exception.\n" << monkey.Story();
    game.Take(Engine::ConsoleEntryType::Error);  // refusals are logged as such
}

}  // namespace

int main(int count, char** arguments) { return PlayRounds(count, arguments, &PlayRound); }
