#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/canvas/text.h"
#include "engine/device/device.h"
#include "engine/input/event_system.h"
#include "engine/text/localisation.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "screens/chat/chat_lists.h"
#include "screens/lobby/entry_checks.h"
#include "screens/settings/system_menu.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using Engine::Text;

/// What stands in Latin letters in every language.
bool IsNameOfAThing(const std::string& word) {
    static const std::set<std::string> names{"Tavro", "ID", "IP", "OS", "AR",  "VS", "OK",
                                             "MAX",   "Lv", "UP", "SR", "SSR", "NEW"};
    return word.size() < 2 || names.contains(word);
}

bool IsLatin(char32_t letter) { return letter < 128 && std::isalpha(static_cast<int>(letter)) != 0; }
bool IsKana(char32_t letter) { return letter >= 0x3041 && letter <= 0x30FF && letter != U'・' && letter != U'ー'; }
bool IsHan(char32_t letter) { return letter >= 0x4E00 && letter <= 0x9FFF; }

/// Whether whoever reads only that language can read the text.
bool IsReadableIn(const std::string& language, const std::string& text) {
    const std::u32string letters = Foundation::ToCodePoints(text);
    if (language == "English") return std::ranges::none_of(letters, [](char32_t c) { return IsKana(c) || IsHan(c); });
    if (language != "Japanese" && std::ranges::any_of(letters, &IsKana)) return false;
    std::string word;
    for (const char32_t letter : letters + U' ') {
        if (IsLatin(letter)) {
            word += static_cast<char>(letter);
        } else if (!IsNameOfAThing(std::exchange(word, {}))) {
            return false;
        }
    }
    return true;
}

class Languages : public testing::TestWithParam<const char*> {
protected:
    void SetUp() override {
        _game.FrameTime = 0.05;
        _game.BeforeStart = [] {
            auto profile = Engine::Device::Current().Profile();
            profile.SystemLanguage = GetParam() == std::string("English")    ? "English"
                                     : GetParam() == std::string("Japanese") ? "Japanese"
                                                                             : "ChineseTraditional";
            Engine::Device::Current().SetProfile(profile);
        };
        _game.ShowsTitle = true;
    }
    bool StartIntoLogin() {
        _game.Start();
        if (!_game.RunUntilShown("Line3")) return false;
        EXPECT_EQ(Engine::Localisation::Current().CurrentLanguage().Name, GetParam());
        Read("Introduction");
        if (!_game.RunUntilShown("TapToStart")) return false;
        Read("Title");
        return _game.Tap("TapToStart") && _game.RunUntilSettled("Login");
    }

    /// Players write it, and it is cut to its place or stands in a list of messages; or it is a language's own name, or
    /// that of somebody's work.
    static bool IsAName(const Text& text) {
        return text.Style().Overflow == Engine::TextOverflow::Ellipsis || text.Object().GetInParents<ChatUnit>() ||
               text.Object().GetInParents<UILanButton>() || text.Object().Name() == "CreditedWorks";
    }
    void Read(const std::string& where) {
        _game.Run(0.6);
        _game.RunUntil([this] { return !_game.ShowsLoadingScreen(); });
        if (std::getenv("TAVRO_ALL_SCREENSHOTS"))
            _game.Screenshot(Foundation::Format("languages/{0}_{1}", where.substr(where.find('/') + 1), GetParam()));
        for (const Text* text : _game.Game.Scenes.FindAll<Text>()) {
            if (!text->IsEnabled() || IsAName(*text)) continue;
            if (!IsReadableIn(GetParam(), text->Content()))
                ADD_FAILURE() << where << ": " << text->Object().Path() << " says \"" << text->Content() << '"';
        }
    }
    /// Opens one after the other and reads each; then goes back until the entry can be tapped again.
    void Visit(const std::vector<std::string>& way) {
        for (const std::string& entry : way) {
            ASSERT_TRUE(_game.Tap(entry)) << entry;
            Read(entry);
        }
        for (int i = 0; i < 8 && !IsReachable(way.front()); ++i) {
            _game.Press(Engine::Key::Escape);
            _game.Run(0.6);
        }
        EXPECT_TRUE(IsReachable(way.front())) << way.front();
    }
    bool IsReachable(const std::string& name) const {
        const auto* object = _game.Find(name);
        if (!object) return false;
        const auto hits = Engine::EventSystem::Current().Cast(_game.PlaceOf(name));
        return !hits.empty() && hits.front().Object->IsDescendantOf(object);
    }

    WholeGame _game;
};

TEST_P(Languages, ANewcomerCanReadTheWayIn) {
    ASSERT_TRUE(StartIntoLogin());
    Read("Login");
    ASSERT_TRUE(_game.Tap("Guest") && _game.RunUntilShown("PlayerCreate"));
    Read("PlayerCreate");
}

TEST_P(Languages, EveryPageCanBeReadByWhoKnowsNoOther) {
    WholeGame::SaveSignIn(_game.Servers.AddPlayer("Ann"));
    _game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
    ASSERT_TRUE(StartIntoLogin());
    UIAnnounceChecker::MarkShownToday();
    ASSERT_TRUE(_game.Tap("Enter") && EnterLobby(_game));
    Read("Home");
    const std::vector<std::string> ways[] = {
        {"QuestsEntry"},
        {"SignInEntry"},
        {"NewsEntry"},
        {"ReplaysEntry", "LiveTab"},
        {"ArcadeEntry"},
        {"MenuEntry", "MoreTab", "OpenHelp"},
        {"MenuEntry", "MoreTab", "ReportProblem"},
        {"MenuEntry", "MoreTab", "OpenCredits"},
        {"MailEntry"},
        {"LeadersEntry"},
        {"ChatEntry", "PickChannel"},
        {"TournamentEntry"},
        {"RanksEntry"},
        {"FreeMatchEntry"},
        {"RankedEntry"},
        {"Profile"},
        {"StoryEntry", "OpenChapter"},
        {"RoomsEntry", "CreateRoom", "ForAnyone", "RoomReady"},
        {"DailyReward", "BookButton", "Ball1", "RevealButton", "RevealButton", "SkipPack"},
    };
    for (const auto& way : ways)
        Visit(way);
    for (const auto& [page, way] : {std::pair(LobbyPage::Decks, std::vector<std::string>{"EditDeck"}),
                                    {LobbyPage::Decks, {"OpenDeckCardView"}},
                                    {LobbyPage::Cards, {"OpenFilter"}},
                                    {LobbyPage::Cards, {"OwnedCards/CardUnit(Clone)", "Enhance"}},
                                    {LobbyPage::Guild, {"OwnGuild", "SetUpGuild"}},
                                    {LobbyPage::Guild, {"GuildRewardsTab"}},
                                    {LobbyPage::Guild, {"OtherGuildsTab"}},
                                    {LobbyPage::Shop, {"PackInfo"}}}) {
        ASSERT_TRUE(OpenLobbyPage(_game, page));
        Visit(way);
    }

    ASSERT_TRUE(OpenLobbyPage(_game, LobbyPage::Home) && _game.Tap("ArcadeEntry") && _game.Tap("Match") &&
                RunUntilFighting(_game));
    Read("Battle");
    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(RunUntilBattleEnd(_game));
    Read("Result");
}

INSTANTIATE_TEST_SUITE_P(All, Languages, testing::Values("English", "Chinese (Traditional)", "Japanese"),
                         [](const auto& info) { return std::string(info.param).substr(0, 7); });

}  // namespace
}  // namespace Tavro
