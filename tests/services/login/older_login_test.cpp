#include "engine/canvas/input_field.h"
#include "engine/panels/panels.h"
#include "flow/config/project_config.h"
#include "flow/machine/game_flow.h"
#include "framework/data_keys.h"
#include "services/login/game_server_connection.h"
#include "services/login/header/resource_bars.h"
#include "services/login/older/account_login_controller.h"
#include "services/login/older/login_controller.h"
#include "services/login/older/random_naming.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Core::OlderLoginTests {

using DataDepositorySystem::DataDepositoryCenter;

class OlderLogin : public testing::Test {
protected:
    OlderLogin() { Game.Servers.OnNewPlayer(&DevServer::LocalWorld::MakeRegular); }

    void Fill(std::string_view field, std::string_view text) {
        Game.Tap(field);
        Game.Type(text);
    }
    int64_t Entered() {
        EXPECT_TRUE(Game.RunUntilSettled("Lobby"));
        return DataDepositoryCenter::TryGetData(DataDepositorySystem::DataKeys::PlayerPlayerID).value_or(0);
    }

    WholeGame Game;
};

TEST_F(OlderLogin, LeadsANewcomerThroughTermsAndCreationAndBringsThemBackAfterEachFailure) {
    Game.Start("OlderLogin");
    Game.Tap("Guest");
    ASSERT_TRUE(Game.RunUntilShown("Agree"));
    Game.Run(0.4);
    ScreenshotScreen(Game, "older_terms");
    Game.Tap("Agree");
    Game.Tap("Create");
    ASSERT_TRUE(Game.RunUntilText("Error/CreatePlayer/NameInvalidFormat"));
    Game.Confirm();
    EXPECT_EQ(Game.TakeErrors("NamingRuleInvalidLength"), 1);
    Fill("PlayerCreate/Name", "Annika");
    Game.Tap("Create");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));

    Game.Restart("OlderLogin");
    ASSERT_TRUE(Game.RunUntilShown("Clear"));
    ScreenshotScreen(Game, "older_login");
    for (const auto& [fault, code] :
         {std::pair("account=Refuse:21020006", "21020006"), std::pair("account=Refuse:0", "11000001"),
          std::pair("0/0=Silent", "50000001"), std::pair("0/0=Malformed", "50000003"),
          std::pair("0/9=Refuse:3", "43020001"), std::pair("0/9=Silent", "50000002")}) {
        Game.Servers.Fail(fault);
        Game.Tap("Enter");
        ASSERT_TRUE(Game.RunUntilText(std::string("Error Code: ") + code, 30)) << fault;
        Game.Confirm();
    }
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), player);
    Game.TakeErrors();
}

TEST_F(OlderLogin, AFailureOfTheLastStepsIsToldAndLeadsBackToItsScreenAsAReloginDoes) {
    Game.FrameTime = 0.05;
    const auto enterAgain = [this] {
        return Game.RunUntil([this] { return Game.Game.Scenes.Find("Connecting") != nullptr; }) && Game.Tap("Enter");
    };
    Game.Start("OlderLogin");
    Game.Servers.Fail("0/13=Malformed");
    Game.Tap("Guest");
    Game.Tap("Agree");
    Fill("PlayerCreate/Name", "Annika");
    Game.Tap("Create");
    for (const char* nextFault : {"0/11=Silent", "0/15=Silent", "0/15=Refuse:9"}) {
        ASSERT_TRUE(Game.RunUntilText("Error Code: 50000002", 30) && Game.Confirm()) << nextFault;
        Game.Servers.Fail(nextFault);
        ASSERT_TRUE(enterAgain());
    }
    ASSERT_TRUE(Game.RunUntilText("ErrorCode:9") && Game.TapText("OK") && enterAgain());
    EXPECT_EQ(Entered(), Game.Servers.IdOf("Annika"));
    Game.TakeErrors();

    GameModel::LoginSystem::GameServerConnection::Instance()->Relogin();
    ASSERT_TRUE(enterAgain());
    EXPECT_EQ(Entered(), Game.Servers.IdOf("Annika"));
}

TEST_F(OlderLogin, ASecondTapOnCreateWaitsForTheAnswerToTheFirst) {
    Game.Start("OlderLogin");
    Game.Tap("Guest");
    Game.Tap("Agree");
    Game.Servers.Fail("0/13=Drop");  // both answers would come at once, and only the first be heard
    Game.Tap("Create");
    Game.Find("PlayerCreate/Name")->Get<Engine::InputField>()->SetContent("Annika");
    Game.Tap("Create");
    ASSERT_TRUE(Game.RunUntilText("Error/CreatePlayer/NameInvalidFormat") && Game.Confirm());
    Game.Tap("Create");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));
    Game.TakeErrors();
}

TEST_F(OlderLogin, TheSkipSceneMakesAGuestUnaskedInBothFlows) {
    for (const auto& [flow, screen, name] :
         {std::tuple("OlderLogin", R"("Tavro.Gameplay.GameFlows.StateEvent.LoginEvent":{)", "Annika"),
          std::tuple("GameFlow", R"("Tavro.Core.GameFlows.StateEvent.LoginEvent":{)", "Bob")}) {
        Game.BeforeStart = [&] {
            const std::string file = std::string("Flow/") + flow + ".json";
            std::string text = Game.Game.Content.ReadJson(file)->Dump();
            text.replace(text.find(screen), std::string_view(screen).size(),
                         R"("Tavro.Core.GameFlows.StateEvent.LoginEvent":{"_skipLogin":true,)");
            Game.Game.Content.Provide(file, text);
        };
        Game.Start(flow == std::string("OlderLogin") ? flow : "");
        ASSERT_TRUE(Game.RunUntilShown("PlayerCreate/Name")) << flow;
        Fill("PlayerCreate/Name", name);
        Game.Tap("Create");
        const int64_t player = Entered();
        EXPECT_EQ(player, Game.Servers.IdOf(name)) << flow;
        Game.TakeErrors("Tutorial initial data not found.");  // the scene that is skipped has it
        Game.EndClient();
        std::filesystem::remove_all(Game.Data.Path());
    }
}

TEST_F(OlderLogin, TheHeadersButtonsGiveButNotInARelease) {
    for (const bool isRelease : {false, true}) {
        Game.Servers.Configure("ReleaseVersion", isRelease ? "true" : "false");
        ASSERT_TRUE(Game.StartAs("Annika") && Game.RunUntilSettled("Lobby"));
        Game.Game.Scenes.Load("UI_TitleInfo", Engine::LoadMode::Additive);
        ASSERT_TRUE(Game.RunUntilShown("TitleInfo"));
        EXPECT_EQ(Game.IsShown("Resources/Money/Add"), !isRelease);
        if (!isRelease) Game.Tap("Resources/Money/Add");
        EXPECT_TRUE(Game.RunUntil([&] { return Game.TextOf("Resources/Money/Value") == "110,000"; }));
        Game.EndClient();
    }
}

TEST_F(OlderLogin, TheServerSuggestsPartsOfNamesThatTheTableHas) {
    using PlayerCreate::RandomNamingHelper;
    ASSERT_TRUE(Game.StartAs("Annika"));
    PlayerCreate::RandomNamingProtocolAgent agent(SubsystemCategory::RandomNameSystem);
    agent.SetPeer(IGameServerConnection::GameServicePeer());
    std::string initial, suffix;
    agent.RandomNamesRequest([&](const std::vector<int32_t>& initialIds, const std::vector<int32_t>& suffixIds) {
        initial = RandomNamingHelper::GetRandomNamingData(initialIds, 0);
        suffix = RandomNamingHelper::GetRandomNamingData(suffixIds, 0);
    });
    EXPECT_TRUE(Game.RunUntil([&] { return !initial.empty() && !suffix.empty(); }));
}

TEST_F(OlderLogin, TakesATypedAccountAndForgetsASavedOne) {
    Game.Servers.AddMember("annika@example.org", "secret");
    Game.Start("OlderLogin");
    ProjectConfig::Instance().ManualLoginUI = true;
    WebService::AccountSystem::AccountManager().SetAccount("saved");
    Game.Tap("Clear");
    Game.Confirm();
    EXPECT_TRUE(Game.IsShown("Guest"));
    Game.Tap("AccountLogin");
    Fill("AccountScreen/Account", "annika@example.org");
    Fill("AccountScreen/Password", "secret");
    Game.Tap("SignIn");
    Fill("PlayerCreate/Name", "Annika");
    Game.Tap("Create");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));
}

TEST_F(OlderLogin, AnotherAccountTakesTheGuestsPlaceOnlyOnceItHasEntered) {
    Game.Servers.AddMember("annika@example.org", "secret");
    const auto saved = [] {
        std::string account, memberId;
        Login::AccountServiceLogin().GetSavedAccount(account, memberId);
        return account + " " + memberId;
    };
    Game.Start("OlderLogin");
    Game.Tap("Guest");
    Game.Tap("Agree");
    Fill("PlayerCreate/Name", "Ida");
    Game.Tap("Create");
    const int64_t ida = Entered();
    const std::string savedIda = saved();

    // A typed account is for once.
    Game.Restart("OlderLogin");
    ProjectConfig::Instance().ManualLoginUI = true;
    Game.Tap("AccountLogin");
    Fill("AccountScreen/Account", "annika@example.org");
    Fill("AccountScreen/Password", "secret");
    Game.Tap("SignIn");
    Fill("PlayerCreate/Name", "Annika");
    Game.Tap("Create");
    const int64_t annika = Entered();
    EXPECT_NE(annika, ida);
    EXPECT_EQ(saved(), savedIda);
    Game.Restart("OlderLogin");
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), ida);

    // One that the account service vouches for is to stay.
    Game.Restart("OlderLogin");
    ASSERT_TRUE(Game.RunUntilShown("OlderLogin/Enter"));
    Login::AccountServiceLogin accounts;
    Login::ServerLogin servers;
    std::string account;
    accounts.Login(WebService::LoginWay::AccountPassword,
                   [&](int32_t, const std::string& name, const std::string& token) {
                       account = name;
                       namespace Keys = DataDepositorySystem::DataKeys;
                       DataDepositoryCenter::SetData(Keys::IsCustomLogin, false);
                       DataDepositoryCenter::SetData(Keys::ThirdPartyAccountUID, name);
                       DataDepositoryCenter::SetData(Keys::ThirdPartyDeviceID, "");
                       DataDepositoryCenter::SetData(Keys::ThirdPartyLoginToken, token);
                       servers.Login([&](int32_t code) {
                           EXPECT_EQ(saved(), savedIda) << code;
                           GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
                       });
                   });
    Game.Tap("SignIn");  // the form remembers her
    EXPECT_EQ(Entered(), annika);
    EXPECT_EQ(saved().substr(0, account.size()), account);
    Game.Restart();
    ASSERT_TRUE(Game.RunUntilSettled("Login") && Game.Tap("Enter"));
    EXPECT_EQ(Entered(), annika) << "the game's own login finds her, too";
}

TEST_F(OlderLogin, TheSavedAccountsDialogKeepsAPasswordThatWasLeftEmpty) {
    using Halvane::Login::LoginInfoUtility;
    ASSERT_TRUE(Game.StartAtScene("Empty"));
    LoginInfoUtility::SavePlayerAccountPwd("annika", "secret");
    std::string told, account, password;
    Halvane::Login::AccountLoginController controller(
        [&](const std::string& a, const std::string& b) { told += a + "/" + b; });
    ASSERT_TRUE(Game.RunUntilShown("SavedAccount"));
    controller.OpenAccountLogin();
    Game.Find("SavedAccount/Password")->Get<Engine::InputField>()->SetContent("");
    Game.Tap("SignIn");
    LoginInfoUtility::GetPlayerAccountInfo(account, password);
    EXPECT_EQ(told + " " + password, "annika/ secret");
    Game.Tap("Forget");
    LoginInfoUtility::GetPlayerAccountInfo(account, password);
    EXPECT_EQ(account + password, "");
}

TEST_F(OlderLogin, TheHeaderFollowsTheServerAndCountsPointsBackUp) {
    ASSERT_TRUE(Game.StartAs("Annika"));
    ASSERT_TRUE(Game.RunUntilSettled("Lobby"));
    Game.Game.Scenes.Load("UI_TitleInfo", Engine::LoadMode::Additive);
    ASSERT_TRUE(Game.RunUntilShown("TitleInfo"));
    ASSERT_TRUE(Game.RunUntil([&] { return Game.TextOf("AccountTitle/PlayerName") == "Annika"; }));
    Game.Screenshot("screens/account_header");
    auto& bar = *Game.Find("TitleInfo/Resources")->Get<AccountInfo::UIResourceCustom>();
    for (const auto& [money, shown] :
         {std::pair(1500000, "150    "), std::pair(999999, "999,999"), std::pair(1500000, "150    ")}) {
        bar.SetMoney(money);
        EXPECT_EQ(Game.TextOf("Resources/Money/Value"), shown);
    }

    constexpr int64_t second = Foundation::TimeSpan::PerSecond;
    bar.SetAPMax(20);
    bar.SetAP(10);
    bar.SetAPRecover(1000 * second, 999 * second, 3);
    Game.Run(5.5);
    EXPECT_EQ(Game.TextOf("Resources/AP/Numerator"), "12");
    bar.SetAP(10);
    bar.SetAPRecover(1000 * second + second / 2, 901 * second, 300);
    Game.Press(Game.PlaceOf("Resources/AP"));
    Game.Frame(2);
    std::string tip;
    for (const auto& label : Engine::Panels::Current().LastDrawn())
        tip += label.Text;
    EXPECT_EQ(tip, "Next point:00:03:20Full in:00:48:20");
}

TEST(AccountHeader, APushOfTheSameLevelOrOfTheGuildsNameChangesNothingAndAHiddenPartCatchesUp) {
    using namespace AccountInfo;
    using Long = Common::PlayerInfoDataPropertyLongType;
    using Text = Common::PlayerInfoDataPropertyStringType;
    struct View : IUIAccountInfo, IUIAccountResource, Foundation::Tracked {
        void SetHeroIcon(int32_t) override {}
        void SetPlayerName(const std::string& name) override { Name = name; }
        void SetExp(int32_t) override {}
        void SetExpMax(int32_t) override {}
        void SetLv(int32_t, int32_t, bool) override {}
        void SetAP(int64_t ap) override { AP = ap; }
        void SetAPMax(int64_t) override {}
        void SetMoney(int64_t money) override { Money = money; }
        void SetDiamond(int64_t) override {}
        void SetAPRecover(int64_t, int64_t, int32_t) override {}
        std::string Name;
        int64_t AP = 0, Money = 0;
    } view;
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    PlayerAccount::AccountInfoAgent agent(IGameServerConnection::GameServicePeer());
    AccountInfoController controller;
    controller.Init(agent, &view, &view);
    controller.SetUIActive(true, true);
    agent.LongInfoRefresh(Long::Level, 1);
    agent.LongInfoRefresh(Long::AP, 10);
    agent.LongInfoRefresh(Long::Level, 2);
    const int64_t afterRise = view.AP;
    EXPECT_GT(afterRise, 10);
    agent.LongInfoRefresh(Long::Level, 2);
    agent.StringInfoRefresh(Text::PlayerName, "Annika");
    agent.StringInfoRefresh(Text::GuildName, "Paper Moons");
    controller.SetUIActive(std::nullopt, false);
    agent.LongInfoRefresh(Long::Gold, 7);
    EXPECT_EQ(view.Money, 0);
    controller.SetUIActive(std::nullopt, true);
    EXPECT_EQ(std::tie(view.Name, view.AP, view.Money), std::tuple("Annika", afterRise, 7));
    game.TakeErrors();
}

}  // namespace Tavro::Gameplay::Core::OlderLoginTests
