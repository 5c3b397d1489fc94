/*
 * Drives the command console through its keys, its input line and its buttons, and checks which
 * command texts leave it and which answers it lists. Two tests run on a small widget game, where a
 * sink takes the place of the client link and records the texts. The others start the whole game,
 * so that opening by key, the server's answers and the release setting are covered too.
 */
#include "engine/canvas/input_field.h"
#include "framework/message_cmd.h"
#include "screens/console/command_triggers.h"
#include "screens/console/ui_terminal.h"
#include "services/agents/simple_cmd_agent.h"
#include "services/console/command_router.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using Engine::Key;

/// What the console and its buttons hand to the agent, which routes all of it to the test.
struct CommandSink {
    std::vector<std::string> Sent;

    // The agent is set up first, then its two hooks are replaced. The send hook keeps a pointer to
    // this sink, so the sink must neither move nor go away while commands can still be sent.
    CommandSink() {
        HVSimpleCmdAgent::Init();
        HVSimpleCmdAgent::Instance()->IsArcadeMode = [] { return true; };
        HVSimpleCmdAgent::Instance()->SendCommandToClient = [this](const std::string& text) {
            Sent.push_back(text);
            return Framework::SendResult{};
        };
    }
};

TEST(Console, SendsWhatIsTypedListsAnswersAndRemembers) {
    Core::UI::WidgetGame game;
    CommandSink sink;
    game.Game.Scenes.Load("UI_CommandTerminal", Engine::LoadMode::Additive);
    game.Tap("Input");
    // The text goes out as typed, with its outer spaces, and is remembered in the same form.
    for (const char* typed : {" Echo A ", "Echo B"}) {
        game.Type(typed);
        game.Press(Key::Return);
    }
    EXPECT_EQ(sink.Sent, (std::vector<std::string>{" Echo A ", "Echo B"}));
    // The sink returns no answer, so the test calls the agent's answer function itself.
    HVSimpleCmdAgent::Instance()->UIGmCommandCallFunc("B");
    ScreenshotScreen(game, "console");
    EXPECT_TRUE(game.ShowsText("Command Response..."));

    std::string browsed;
    // Up walks from the newest entry to the oldest and stops there; Down walks back and, past the
    // newest, leaves the line empty. Three of each give B, A, A, B and two empty lines, hence the
    // three bars at the end.
    for (const Key key : {Key::Up, Key::Up, Key::Up, Key::Down, Key::Down, Key::Down}) {
        game.Press(key);
        browsed += game.The<Engine::InputField>("Input").Content() + "|";
    }
    EXPECT_EQ(browsed, "Echo B| Echo A | Echo A |Echo B|||");
    // A blank line is not sent, and a button sends its own command rather than the half-typed
    // text. That makes three sent in total: two typed and one from the button.
    game.Type("  ");
    game.Press(Key::Return);
    game.Type("half a thought");
    game.TapText("+1000 money");
    EXPECT_EQ(sink.Sent.size(), 3u);
    EXPECT_EQ(sink.Sent.back(), "Give 10000002 1000");
    game.Tap("Clear");
    game.Frame();
    EXPECT_FALSE(game.ShowsText("Send Command..."));

    game.Tap("Input");
    game.Type("Echo C");
    game.Press(Key::Return);
    game.Frame(2);
    game.Press(Key::Escape);
    game.Run(0.5);
    EXPECT_TRUE(game.IsShown("Terminal") && !game.ShowsText("Send Command...")) << "in the line, it only clears";
    EXPECT_FALSE(MessageSystem::MessageCmd::EscapeButtonInactive.IsSet());
    game.Tap("Back");
    EXPECT_TRUE(game.RunUntilGone("Terminal"));
}

TEST(Console, OpensOnceByItsKeyAndReachesTheServerButNotInAReleaseVersion) {
    WholeGame game;
    // Returns the number of terminals after a press, so a second press that opened another one
    // would give 2.
    const auto pressKey = [&game] {
        game.Press(Key::F12);
        game.Run(1.5);
        return game.Game.Scenes.FindAll<UITerminal>().size();
    };
    ASSERT_TRUE(game.StartAs("Annika") && game.RunUntilSettled("Lobby"));
    EXPECT_EQ(pressKey(), 1u);
    EXPECT_EQ(pressKey(), 1u);
    game.TapText("+1000 money");
    EXPECT_TRUE(game.RunUntilText("Command Response..."));
    // This sender bypasses the router, yet the answer must still reach the open terminal.
    CmdSender::SendCmd("Echo past the router");
    EXPECT_TRUE(game.RunUntilText("past the router"));
    // The input line was not tapped here, so Escape closes the terminal instead of clearing its
    // list.
    game.Press(Key::Escape);
    EXPECT_TRUE(game.RunUntilGone("Terminal"));

    // The setting is changed on the server side and needs the restart to take effect.
    game.Servers.Configure("ReleaseVersion", "true");
    game.Restart();
    ASSERT_TRUE(game.Tap("Enter") && game.RunUntilSettled("Lobby"));
    EXPECT_EQ(pressKey(), 0u);
}

TEST(Console, CanBeOpenedAndUsedBeforeAnyTableOrLink) {
    WholeGame game;
    // Both switches must be set before the start, which then halts at the title with no player
    // logged in.
    game.ShowsTitle = game.ReadsOwnTables = true;
    game.Start();
    ASSERT_TRUE(game.RunUntilShown("TapToStart"));
    game.Press(Key::F12);
    game.Tap("Input");
    game.Type("Echo A");
    game.Press(Key::Return);
    game.Tap("Back");
    EXPECT_TRUE(game.RunUntilGone("Terminal"));
}

TEST(Console, MakesADeployButtonForEachCardOfAnElement) {
    Core::UI::WidgetGame game;
    CommandSink sink;
    // The child is the pattern for the generated buttons and carries the place to deploy at. Camp
    // Player2 and the place 1.5, 3 come back in the command as 2 and "1.5 3", around the card's
    // id.
    game.Page(
        R"({"name": "Deploys", "column": 8, "DeployUnitCommandGenerator": {"ElementType": "RedStrength", "UnitCamp": "Player2"},
        "children": [{"template": "console/command_button", "DeployUnitCommandTrigger": {"DeployX": 1.5, "DeployY": 3}}]})");
    game.TapText("Drum Brute");
    EXPECT_EQ(sink.Sent, std::vector<std::string>{"UnitDeploy 2 100010200 1 1.5 3"});
    EXPECT_FALSE(game.ShowsText("Moss Bear"));
}

}  // namespace

}  // namespace Tavro::Gameplay::Halvane
