#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <string_view>

#include "support/headless_game.h"
#include "support/paths.h"
#include "support/screenshots.h"
#include "support/servers/local_world.h"

namespace Tavro {

/// The whole real client without a window, on the manual clock, against the local servers in the same process.
///
///     WholeGame game;
///     game.Servers.Fail("37/1=Refuse:9");
///     ASSERT_TRUE(game.StartIn("Lobby"));
///     game.Tap("Quests");  // waits until a finger can reach it
///     ASSERT_TRUE(game.RunUntilShown("Claim"));
///     game.Screenshot("quests");
///
/// Whatever waits does so in game time, fails the test at its caller's line when that is up, and answers false then.
/// Every error in the log, the servers' too, fails the test unless the test takes it.
class WholeGame : public Engine::HeadlessGame {
public:
    using Place = std::source_location;
    /// Seconds of game time that a wait takes at most, unless it is told.
    static constexpr double Patience = 20;

    explicit WholeGame(DevServer::ServerSettings servers = DevServer::LocalWorld::TestSettings());
    /// A client of servers that run elsewhere, and have left their addresses in that data folder.
    explicit WholeGame(const std::filesystem::path& data);
    ~WholeGame();

    /// Faults, the remote configuration, the players' data, Stop and Restart.
    DevServer::LocalWorld Servers;

    // Set these before the start.
    /// The logo and the title screen, with its tap; without them the flow goes on by itself, also after a relogin.
    bool ShowsTitle = false;
    /// A player who hasn't been through the tutorial gets it; otherwise it has no steps.
    bool ShowsTutorial = false;
    /// The client reads the tables from its own content. Otherwise it shares those of the servers, which is faster.
    bool ReadsOwnTables = false;
    /// As a build that loads from bundles first, and so asks the servers for a patch.
    bool LoadsBundles = false;
    /// Called at every start, before the client's first line: for Game.Content.Provide, settings, types of the test.
    std::function<void()> BeforeStart;

    /// What a client has saved of its account, in place of whatever this one has.
    static void SaveSignIn(const DevServer::SignIn& saved);
    /// Starts the client; no frame has run yet. With a scene, as `./play --scene` does.
    void Start(const std::string& scene = {});
    /// Starts the client and runs until the flow has settled in that state.
    bool StartIn(std::string_view state, Place place = Place::current());
    /// Starts the client as that player, who is made a regular one unless the servers know the name, and signs in. It
    /// returns when the game is entered: wait for the state that should follow.
    bool StartAs(const std::string& playerName, Place place = Place::current());
    /// The same with what a client has saved of its account.
    bool StartWith(const DevServer::SignIn& saved, Place place = Place::current());
    /// Starts the client with its tables loaded and nobody signed in, and runs until that scene is open.
    bool StartAtScene(const std::string& scene, Place place = Place::current());
    /// Ends the client as closing its window does. The servers go on.
    void EndClient();
    /// The same, and starts it again on the same data.
    void Restart(const std::string& scene = {});

    /// The name of the flow's state in content/Flow/GameFlow.json.
    std::string State() const;

    bool RunUntil(const std::function<bool()>& condition, double seconds = Patience, Place place = Place::current());
    bool RunUntilState(std::string_view state, double seconds = Patience, Place place = Place::current());
    /// Until it is in that state, its scene change is over and no loading screen is left.
    bool RunUntilSettled(std::string_view state, double seconds = Patience, Place place = Place::current());
    bool RunUntilShown(std::string_view nameOrPath, double seconds = Patience, Place place = Place::current());
    bool RunUntilGone(std::string_view nameOrPath, double seconds = Patience, Place place = Place::current());
    /// Until a text on the screen contains this one, or the translation of this term.
    bool RunUntilText(std::string_view textOrTerm, double seconds = Patience, Place place = Place::current());

    /// Active, and not faded out.
    bool IsShown(std::string_view nameOrPath) const;
    bool ShowsText(std::string_view textOrTerm) const;
    bool ShowsLoadingScreen() const;
    /// Of the object, or of the first text below it.
    std::string TextOf(std::string_view nameOrPath, Place place = Place::current()) const;

    using HeadlessGame::Tap;
    /// Waits until the object stands still and nothing covers it, and taps it.
    bool Tap(std::string_view nameOrPath, Place place = Place::current());
    /// The same for what shows this text or term: a row by a player's name, a dialog's button.
    bool TapText(std::string_view textOrTerm, Place place = Place::current());

    /// Wait for the confirm dialog, tap its only or right button, or its left one, and wait until it has gone.
    bool Confirm(Place place = Place::current());
    bool Cancel(Place place = Place::current());

    /// How many errors in the log contain the text; they no longer fail the test.
    int TakeErrors(std::string_view text = {});

    /// To screenshots/<name>.png in the build folder. For a finished screen, see ScreenshotScreen.
    Engine::Image Screenshot(const std::string& name) { return Engine::Screenshot(*this, name); }

private:
    void Serve();
    void PassTitle();
    bool Wait(const std::function<bool()>& condition, double seconds, const std::function<std::string()>& missing,
              Place place);
    bool Answer(float side, Place place);
    bool TapFound(const std::function<Engine::SceneObject*()>& find, const std::function<std::string()>& what,
                  Place place);
    Engine::SceneObject* FindText(std::string_view textOrTerm) const;
};

}  // namespace Tavro
