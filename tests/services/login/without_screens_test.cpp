#include "engine/canvas/text.h"
#include "foundation/text.h"
#include "services/agents/misc_data_agent.h"
#include "services/console/command_router.h"
#include "sign_in.h"
#include "ui/dialog/ui_popup_confirm.h"

// The logins that no button starts: the flow's step, and the developers' walkthrough.
namespace Tavro::GameModel::LoginSystem::WithoutScreensTests {

using Foundation::Json;
using Foundation::Params;

class FastLoginStep : public SignIn {
protected:
    FastLoginStep() {
        Game.FrameTime = 0.05;
        Game.BeforeStart = [this] {
            Json flow = Game.Game.Content.ReadJson("Flow/GameFlow.json").value(), states = flow["states"];
            states.Set("Login", Json::Parse(R"({
                "GameDataLoadEvent": { "_gameDataLoaderHelpers": [{ "FastLoginOrEnterGameLoaderHelper": {} }] },
                "transitions": [{ "to": "Lobby", "when": "IsFinished" }] })"));
            flow.Set("states", states);
            Game.Game.Content.Provide("Flow/GameFlow.json", flow.Dump());
        };
        Game.Servers.With([](DevServer::World& world) {
            world.Store.Run("INSERT INTO accounts (id, name) VALUES (122, 'earlier')");
        });
        auto& onCommand = Game.Servers.Servers().Sessions.OnCommand;
        onCommand = [this, serve = onCommand](const auto& session, const Framework::ExternalCommandCmdHelper& command) {
            if (command.SubsystemCategory == 0 && command.CommandCode != 0) {
                Codes.push_back(command.CommandCode);
                Last[command.CommandCode] = command.CommandParams.value_or(Params());
            }
            serve(session, command);
        };
    }

    /// What the game server has heard on the way in.
    std::vector<int> Codes;
    std::map<int, Params> Last;
};

TEST_F(FastLoginStep, CreatesAPlayerUnaskedAndBringsItBack) {
    Game.Start();
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Player123"));
    EXPECT_EQ(DataDepositoryCenter::TryGetData(DataKeys::PlayerMemberID), 123);
    EXPECT_EQ(std::exchange(Codes, {}), (std::vector{9, 11, 13, 15}));
    EXPECT_EQ(Last[9].Find(0)->Get<Foundation::Bytes>()->size(), 16u);
    EXPECT_EQ(Last[15], (Params{{0, uint8_t{1}}, {1, "Dev.0.0.0"}, {2, "0.0.0"}, {3, ""}}));

    Game.Restart();
    EXPECT_EQ(Entered(), player);
    EXPECT_EQ(Codes, (std::vector{9, 11, 15}));
}

TEST_F(FastLoginStep, AMigrationEntersWithItsOwnKeyAndTheAgentsHearTheNewSession) {
    using namespace Gameplay::Halvane;
    Game.Start();
    Entered();
    const Params firstKey = Last[9];
    Codes.clear();
    HVSimpleCmdAgent::Send("Migrate");
    ASSERT_TRUE(Game.RunUntil([&] { return Codes == std::vector{21, 9, 11, 15}; }));
    EXPECT_NE(Last[9], firstKey);
    HVSimpleCmdAgent::Send("Give 10000002 7");
    EXPECT_TRUE(Game.RunUntil([] { return HVMiscDataAgent::Instance().MiscInfoData()->Money == 10'007; }));
}

TEST_F(FastLoginStep, GoesOnOnlyAfterEachMessageAndWithTheAccountThatItGot) {
    Game.Servers.Fail("0/0=Silent");
    Game.Servers.Fail("0/9=Refuse:3");
    Game.Start();
    ASSERT_TRUE(Game.RunUntilText("連線伺服器已逾時，請稍後再連線", 40));
    EXPECT_EQ(PlayerInfo::LoadMemberId(), 0);
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilText("43020001"));
    EXPECT_TRUE(GameplayInfo::LoadIsDirectLogin()) << "for the account that it got, though it has never entered";
    Game.Run(5);
    EXPECT_EQ(Codes, std::vector{9});
    Game.Confirm();
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Player123"));
    EXPECT_EQ(Game.TakeErrors("LoginServiceState.OnTimeout") + Game.TakeErrors("43020001"), 2);
}

TEST_F(SignIn, TheWalkthroughTakesEveryWayAndShowsEveryMessage) {
    Game.FrameTime = 0.05;
    Game.Servers.AddMember("annika@example.org", "secret");
    int successes = 0;
    Game.BeforeStart = [&] {
        Game.Game.Console.OnEntry.Add(
            [&](const auto& entry) { successes += entry.Text.find("isProcessSuccess: True") != std::string::npos; });
    };
    Game.Start("LoginWalkthrough");
    for (int typed = 0; typed < 2; ++typed) {
        Fill("AccountScreen/Account", "annika@example.org");
        Fill("AccountScreen/Password", "secret");
        Game.Tap("SignIn");
        ASSERT_TRUE(Game.RunUntilGone("AccountScreen"));
    }
    for (int message = 0; message < 48; ++message) {
        ASSERT_TRUE(
            Game.RunUntil([&] { return Game.Game.Scenes.FindFirst<Gameplay::Core::UI::UIPopupConfirm>() != nullptr; }));
        Game.Run(0.1);
        for (const auto* text : Game.Game.Scenes.FindFirst<Gameplay::Core::UI::UIPopupConfirm>()
                                    ->Object()
                                    .GetAllInChildren<Engine::Text>()) {
            const auto isChinese = [](char32_t letter) { return letter >= U'一'; };
            EXPECT_TRUE(!text->Content().empty() &&
                        std::ranges::none_of(Foundation::ToCodePoints(text->Content()), isChinese))
                << message << " " << text->Content();
        }
        ASSERT_TRUE(Game.Confirm()) << message;
    }
    EXPECT_TRUE(Game.RunUntilText("The server didn't answer in time"));
    EXPECT_EQ(successes, 12);
    Game.EndClient();
}

}  // namespace Tavro::GameModel::LoginSystem::WithoutScreensTests
