// Walks a way of the whole client, and at some moment of its last step does what an impatient player does: presses the
// back key, taps once more, loses the link. From wherever that ends, the lobby must be reached again.
//     dead_ends [--seconds N] [--seed N] [--rounds N]
// A round is repeated with its seed and --rounds 1.

#include <chrono>
#include <iostream>
#include <sstream>

#include "fuzz/monkey/monkey.h"

namespace {

using namespace Tavro;

/// Taps from the lobby on.
constexpr const char* Ways[] = {
    "ReplaysEntry TopTab WatchReplay",
    "ReplaysEntry LiveTab Observe",
    "StoryEntry",
    "StoryEntry OpenChapter",
    "StoryEntry OpenChapter Section1 Go",
    "ArcadeEntry Match",
    "RankedEntry Match",
    "FreeMatchEntry Match",
    "RoomsEntry",
    "RoomsEntry CreateRoom ForAnyone",
    "RoomsEntry OpenRooms",
    "TournamentEntry HostTournament Match",
    "MenuGuild InviteToBattle Match",
    "MenuGuild OwnGuild",
    "MenuShop",
    "MenuCards CardUnit(Clone)",
    "MenuDecks EditDeck",
    "MenuDecks EditDeck DeckEditor/Back",
    "MenuDecks OpenDeckCardView",
    "QuestsEntry",
    "MailEntry",
    "DailyReward",
    "MenuEntry Japanese ChangeLanguage",
    "MenuEntry MoreTab BackToLogin",
};

enum class Deed { PressBack, PressBackTwice, KeepPressingBack, TapAgain, DropLink, RestartServers, Count };

void Do(Deed deed, WholeGame& game, const Engine::Vec2& lastTap) {
    switch (deed) {
        case Deed::PressBackTwice:
            game.Press(Engine::Key::Escape);
            game.Run(0.35);  // a page that has answered is deaf for 0.3 s
            [[fallthrough]];
        case Deed::PressBack: return game.Press(Engine::Key::Escape);
        case Deed::KeepPressingBack:
            for (int times = 0; times < 12; ++times) {
                game.Press(Engine::Key::Escape);
                game.Run(0.1);
            }
            return;
        case Deed::TapAgain: return game.Tap(lastTap);
        case Deed::RestartServers: return game.Servers.Restart();
        default:
            const auto session = game.Servers.Servers().World.Clients.SessionOf(Gameplay::Halvane::OwnPlayerId());
            if (session && session->Link()) session->Link()->Drop();
    }
}

void PlayRound(uint64_t seed, MonkeyMemory& memory) {
    Foundation::Random random(seed);
    const std::string way = Ways[random.Below(std::size(Ways))];
    const auto deed = static_cast<Deed>(random.Below(static_cast<int32_t>(Deed::Count)));
    const int frame = random.Below(random.Below(2) == 0 ? 20 : 120);
    const std::string story = Foundation::Format(
        "Seed {0}: {1}; frame {2}, {3}", seed, way, frame,
        std::array{"back", "back twice", "back on and on", "tap", "link", "servers"}.at(static_cast<size_t>(deed)));
    std::cout << story << std::endl;

    WholeGame game;
    game.FrameTime = 0.05;
    for (const char* name : {"Ann", "Bob"}) {
        game.Servers.AddPlayer(name);
        game.Servers.JoinGuild(name, "Lamplighters");
    }
    DevServer::ScriptedPlayer bob(game.Servers, "Bob"), cat(game.Servers, "Cat");
    for (auto* fighter : {&bob, &cat})
        fighter->Ask(Gameplay::SubsystemCategory::HVMatchSystem, Gameplay::Halvane::MatchCode::ReqMatchRank);
    if (!EnterLobby(game)) return;
    Engine::Vec2 lastTap(0);
    std::istringstream names(way);
    for (std::string name; names >> name;) {
        if (!game.RunUntilShown(name)) return;
        game.Run(0.6);
        lastTap = game.PlaceOf(name);
        if (!game.Tap(name)) return;
    }
    game.Frame(frame);
    Do(deed, game, lastTap);
    Monkey monkey(game, seed, /*garbles=*/false, memory);
    if (!monkey.FindLobby()) ADD_FAILURE() << story << ": the lobby can't be reached.\n" << monkey.Story();
    game.Take(Engine::ConsoleEntryType::Error);  // refusals are logged as such
}

}  // namespace

int main(int count, char** arguments) {
    std::map<std::string, uint64_t> options{{"--seconds", 60}, {"--seed", 1}, {"--rounds", 1'000'000}};
    for (int i = 1; i < count; i += 2) {
        if (!options.contains(arguments[i]) || i + 1 == count) {
            std::cerr << "dead_ends [--seconds N] [--seed N] [--rounds N]\n";
            return 2;
        }
        options[arguments[i]] = std::stoull(arguments[i + 1]);
    }
    testing::InitGoogleTest();
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(options["--seconds"]);
    MonkeyMemory memory;
    for (uint64_t round = 0; round < options["--rounds"] && std::chrono::steady_clock::now() < end; ++round)
        PlayRound(options["--seed"] + round, memory);
    return testing::UnitTest::GetInstance()->Failed() ? 1 : 0;
}
