// Walks a way of the whole client, and at some moment of its last step does what an impatient player does: presses the
// back key, taps once more, loses the link. From wherever that ends, the lobby must be reached again.
//     dead_ends [--seconds N] [--seed N] [--rounds N]
// A round is repeated with its seed and --rounds 1.

#include <iostream>
#include <sstream>

#include "engine/canvas/input_field.h"
#include "fuzz/monkey/monkey.h"

namespace {

using namespace Tavro;
using namespace Gameplay::Halvane;
using DevServer::ScriptedPlayer;

enum class Company {
    None,
    // Dan waits there for Ann, and starts the battle.
    InARoom,
    OfTheGuild,
    AtATournament,
};

/// Taps, and where they begin. Into a field that was tapped goes the key of Dan's tournament.
struct Way {
    const char* Taps;
    Company With = Company::None;
    std::string_view From = "Lobby";
    bool FightsToTheEnd = false;
};

constexpr char Key[] = "kate";

constexpr Way Ways[] = {
    {"ReplaysEntry TopTab WatchReplay"},
    {"ReplaysEntry LiveTab Observe"},
    {"StoryEntry"},
    {"StoryEntry OpenChapter"},
    {"StoryEntry OpenChapter Section1 Go"},
    {"ArcadeEntry Match"},
    {"RankedEntry Match"},
    {"RankedEntry Match", Company::None, "Lobby", /*FightsToTheEnd=*/true},
    {"FreeMatchEntry Match"},
    {"RoomsEntry"},
    {"RoomsEntry CreateRoom ForAnyone"},
    {"RoomsEntry OpenRooms"},
    {"RoomsEntry OpenRooms RoomName AsFighter RoomReady", Company::InARoom},
    {"TournamentEntry HostTournament Match"},
    {"TournamentEntry RoomKey JoinTournament Match", Company::AtATournament},
    {"MenuGuild InviteToBattle Match"},
    {"MenuGuild InviteToBattle Match", Company::OfTheGuild},
    {"MenuGuild OwnGuild"},
    {"MenuGuild OwnGuild MemberName"},
    {"MenuShop"},
    {"MenuCards CardUnit(Clone)"},
    {"MenuDecks EditDeck"},
    {"MenuDecks EditDeck DeckEditor/Back"},
    {"MenuDecks OpenDeckCardView"},
    {"QuestsEntry"},
    {"MailEntry"},
    {"NewsEntry"},
    {"DailyReward"},
    {"SignInEntry"},
    {"ChatEntry PickChannel"},
    {"ChatEntry ChatSticker0"},
    {"LeadersEntry Leader(Clone)"},
    {"RanksEntry"},
    {"RanksEntry NewCards/CardUnit(Clone)"},
    {"Profile ChangePortrait"},
    {"Profile RecordTab"},
    {"MenuEntry"},
    {"MenuEntry Japanese ChangeLanguage"},
    {"MenuEntry MoreTab OpenHelp"},
    {"MenuEntry MoreTab OpenCredits"},
    {"MenuEntry MoreTab ReportProblem"},
    {"MenuEntry MoreTab BackToLogin"},
    {"GoOn", Company::None, "TutorialBattle"},
    {"AskSkip SkipTutorial", Company::None, "TutorialBattle"},
    {"GoOn", Company::None, "TutorialLobby"},
    {"HungSkip SkipTutorial", Company::None, "TutorialLobby"},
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
            const auto session = game.Servers.Servers().World.Clients.SessionOf(OwnPlayerId());
            if (session && session->Link()) session->Link()->Drop();
    }
}

void Wait(Company company, ScriptedPlayer& dan) {
    if (company == Company::AtATournament) {
        dan.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = Key});
    } else if (company != Company::None) {
        dan.Ask(HVPvpRoomReqCreateInfoData{.RoomType = company == Company::OfTheGuild ? PvpRoomType::Guild
                                                                                      : PvpRoomType::Custom});
        dan.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    }
}

/// False when it can't be walked: then the table is wrong, or the game.
bool Walk(const Way& way, WholeGame& game, ScriptedPlayer& dan, Engine::Vec2& lastTap) {
    if (!game.StartAs("Ann") || !game.RunUntilSettled(way.From)) return false;
    std::istringstream names(way.Taps);
    for (std::string name; names >> name;) {
        if (!game.RunUntilShown(name)) return false;
        game.Run(0.6);
        lastTap = game.PlaceOf(name);
        if (!game.Tap(name)) return false;
        if (game.Find(name) && game.Find(name)->Get<Engine::InputField>()) game.Type(Key);
    }
    const auto hasBegun = [&] {
        return HVBattleAgent::Instance().IsFighterInfoReady || dan.Ask(HVPvpRoomReqStartMatchInfoData{}) == 0;
    };
    return (way.With == Company::None || game.RunUntil(hasBegun)) &&
           (!way.FightsToTheEnd || (RunUntilFighting(game) && RunUntilBattleEnd(game)));
}

void PlayRound(uint64_t seed, MonkeyMemory& memory) {
    Foundation::Random random(seed);
    const Way& way = Ways[seed % std::size(Ways)];
    const auto deed = static_cast<Deed>(random.Below(static_cast<int32_t>(Deed::Count)));
    const int frame = random.Below(random.Below(2) == 0 ? 20 : 120);
    const std::string story = Foundation::Format(
        "Seed {0}: {1}, {2}; frame {3}, {4}", seed, way.From, way.Taps, frame,
        std::array{"back", "back twice", "back on and on", "tap", "link", "servers"}.at(static_cast<size_t>(deed)));
    std::cout << story << std::endl;

    WholeGame game;
    game.FrameTime = 0.05;
    game.ShowsTutorial = way.From != "Lobby";
    game.Servers.AddPlayer("Ann", [&](DevServer::Player& ann) {
        DevServer::LocalWorld::MakeRegular(ann);
        if (game.ShowsTutorial) ann.Progress.TutorialProgress = way.From == "TutorialLobby" ? 10 : 0;
    });
    ScriptedPlayer dan(game.Servers, "Dan"), eve(game.Servers, "Eve"), fay(game.Servers, "Fay");
    for (const char* name : {"Ann", "Dan", "Eve"})
        game.Servers.JoinGuild(name, "Lamplighters");
    for (auto* fighter : {&eve, &fay})
        fighter->Ask(Gameplay::SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
    Wait(way.With, dan);
    Engine::Vec2 lastTap(0);
    if (!Walk(way, game, dan, lastTap)) {
        ADD_FAILURE() << story << ": the way can't be walked.";
        return;
    }
    game.Frame(frame);
    Do(deed, game, lastTap);
    Monkey monkey(game, seed, /*garbles=*/false, memory);
    if (!monkey.FindLobby()) ADD_FAILURE() << story << ": the lobby can't be reached.\n" << monkey.Story();
    game.Take(Engine::ConsoleEntryType::Error);  // refusals are logged as such
}

}  // namespace

int main(int count, char** arguments) { return PlayRounds(count, arguments, &PlayRound); }
