#include "sign_in.h"

#include "engine/device/device.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "foundation/files.h"
#include "screens/lobby/entry_checks.h"
#include "services/console/command_router.h"
#include "services/login/game_server_connection.h"
#include "services/login/telemetry/install_attribution.h"
#include "services/login/telemetry/operation_support.h"

namespace Tavro::GameModel::LoginSystem {
namespace {

TEST_F(SignIn, ANewcomerIsNamedAndComesBackAsTheSamePlayer) {
    Game.Servers.AddPlayer("Taken");
    ASSERT_TRUE(Game.StartIn("Login"));
    ScreenshotScreen(Game, "login_first");
    EXPECT_FALSE(Game.IsShown("Enter"));
    Game.Tap("Guest");
    Game.Tap("Female");
    Game.Tap("RandomName");
    EXPECT_FALSE(Game.Find("PlayerCreate/Name")->Get<Engine::InputField>()->Content().empty());
    Game.Run(0.5);
    ScreenshotScreen(Game, "player_create");
    for (const auto& [name, complaint] :
         {std::pair("Taken", "Error/CreatePlayer/NameUsed"), std::pair("", "Error/CreatePlayer/NameInvalidFormat"),
          std::pair("a<b", "Error/CreatePlayer/NameInvalidSymbol"),
          std::pair("idiots", "Error/CreatePlayer/NameInvalidSymbol")}) {
        Create(name);
        Confirm(complaint);
        EXPECT_EQ(Game.TakeErrors("OnCreatePlayerResponse"), 1);
    }
    Create("Annika");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));

    BackAtTheLogin();
    EXPECT_FALSE(Game.IsShown("Guest"));
    ScreenshotScreen(Game, "login_return");
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), player);
}

TEST_F(SignIn, WhileAnAnswerIsAwaitedTheScreensSaySoAndNoLongerWhenItFailed) {
    Game.Servers.Fail("0/0=Silent");
    ASSERT_TRUE(Game.StartIn("Login") && Game.Tap("Guest") && Game.RunUntilShown("SigningIn"));
    Game.Run(1);
    ScreenshotScreen(Game, "login_waiting");
    Confirm("連線伺服器已逾時，請稍後再連線");
    EXPECT_FALSE(Game.IsShown("SigningIn"));
    Game.TakeErrors("Timeout");
    ASSERT_TRUE(Game.Tap("Enter") && Game.RunUntilShown("PlayerCreate/Name"));

    Game.Servers.Fail("0/13=Silent");
    Create("Annika");
    ASSERT_TRUE(Game.RunUntilShown("Creating"));
    Game.Run(1);
    ScreenshotScreen(Game, "player_create_waiting");
    ASSERT_TRUE(Game.RunUntilText("連線伺服器已逾時，請稍後再連線", 40));
    EXPECT_FALSE(Game.IsShown("Creating")) << "behind the message";
    Game.Confirm();
    Game.TakeErrors("Timeout");
    Game.Tap("Create");
    Entered();
}

TEST_F(SignIn, MaintenanceHidesTheErrorAndAnUnfinishedFirstLoginGoesOn) {
    Game.Servers.Configure("MaintainMsg", "Back at noon");
    Game.Servers.Fail("0/0=Refuse:41010001");
    ASSERT_TRUE(Game.StartIn("Login"));
    Game.Tap("Guest");
    Confirm("Back at noon");
    Game.TakeErrors("41010001");
    const std::string account = PlayerLogin::Instance().Info.Account.Account;

    Game.Servers.Configure("MaintainMsg", "");
    BackAtTheLogin();
    Game.Tap("Enter");  // an account, but no member id
    Create("Annika");
    Entered();
    EXPECT_EQ(PlayerLogin::Instance().Info.Account.Account, account);
}

TEST_F(SignIn, AMemberWhoseFirstSignInIsCutOffGoesOnAsAMember) {
    Game.Servers.AddMember("annika@example.org", "secret");
    ASSERT_TRUE(Game.StartIn("Login"));
    Game.Servers.Servers().Close("Back at noon");
    SignInByPassword("AccountLogin", "annika@example.org", "secret");
    Confirm("Back at noon");
    Game.TakeErrors("80000001");
    Game.Servers.Servers().Close("");
    EXPECT_FALSE(Game.IsShown("Guest")) << "it would be her";
    Game.Tap("Enter");
    Create("Annika");
    Entered();
    BackAtTheLogin();
    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Confirm("UI/Login/ForgetMember");
}

TEST_F(SignIn, ClosedServersShowTheirNoticeFirstAndLetThePlayerInOnceTheyAreOpen) {
    ASSERT_TRUE(Game.StartAs("Annika") && Game.RunUntilSettled("Lobby"));
    Game.Servers.Servers().Close("Back at noon");
    ASSERT_TRUE(Game.RunUntilText("Back at noon"));
    EXPECT_FALSE(Game.ShowsText("Error/Login/GameServerConnectionFailed"));
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilSettled("Login"));
    Game.Tap("Enter");
    Confirm("Back at noon");
    Game.TakeErrors("80000001");
    Game.Servers.Servers().Close("");
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), Game.Servers.IdOf("Annika"));
}

TEST_F(SignIn, ALostLinkIsToldOfAlsoWhereAnotherScreenIsJustComing) {
    ASSERT_TRUE(Game.StartAs("Annika") && Game.RunUntilSettled("Lobby"));
    for (const int frames : {0, 4, 8}) {
        SCOPED_TRACE(frames);
        ASSERT_TRUE(Game.Tap("RoomsEntry"));
        Game.Frame(frames);
        Game.Servers.Servers().Close("Back at noon");
        Game.Run(3);
        ASSERT_TRUE(Game.RunUntilText("Back at noon"));
        Game.Servers.Servers().Close("");
        ASSERT_TRUE(Game.Confirm() && Game.RunUntilSettled("Login") && Game.Tap("Enter"));
        ASSERT_TRUE(Game.RunUntilSettled("Lobby"));
    }
}

TEST_F(SignIn, AnAccountThatNobodyKnowsStaysUntilItIsCleared) {
    Game.Servers.Configure("ShowReporter", "true");
    ASSERT_TRUE(Game.StartIn("Login"));
    PlayerLogin::Instance().Info.Account.SaveRecord("forgotten", "token");
    PlayerLogin::Instance().Info.Player.SaveMemberId(123456789);
    BackAtTheLogin();
    EXPECT_EQ(Game.TextOf("MemberId"), "123-456-789");
    Game.Tap("Enter");
    Confirm("Error code");
    EXPECT_EQ(Game.TakeErrors("OnFinishLogin"), 1);

    // Nor does a test login that is refused take its place.
    Game.Tap("SwitchAccount");
    ScreenshotScreen(Game, "login_ways");
    Game.Tap("TestLogin");
    Confirm("UI/Login/ReplaceGuest");
    Fill("AccountScreen/Account", "nobody@example.org");
    Fill("AccountScreen/Password", "wrong");
    Game.Press(Engine::Key::Return);
    Confirm("Error code");
    Game.TakeErrors("OnFinishedLoginEvent");
    BackAtTheLogin();
    EXPECT_EQ(PlayerLogin::Instance().Info.Account.Account, "forgotten");
    EXPECT_FALSE(PlayerLogin::Instance().Info.Login.IsTestLogin);

    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Confirm("UI/Login/ForgetGuest");
    Game.Tap("Guest");
    Create("Annika");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));
}

TEST_F(SignIn, AGuestIsReplacedOnlyAfterAWarningAndAForgottenMemberLeavesNothingThatSignsIn) {
    const std::string mail = "bertil@example.org", password = "secret";
    Game.Servers.AddMember(mail, password);
    const int64_t annika = FirstStart("Annika");
    BackAtTheLogin();
    ASSERT_TRUE(Game.Tap("SwitchAccount") && Game.Tap("AccountLogin") && Game.RunUntilText("UI/Login/ReplaceGuest"));
    Game.Run(0.5);
    ScreenshotScreen(Game, "login_replace_guest");
    Game.Cancel();
    EXPECT_FALSE(Game.IsShown("AccountScreen"));

    // The game ends while the form is open: the guest is a guest still.
    ASSERT_TRUE(Game.Tap("SwitchAccount") && Game.Tap("AccountLogin") && Game.Confirm());
    ASSERT_TRUE(Game.RunUntilShown("AccountScreen/Account"));
    BackAtTheLogin();
    EXPECT_EQ(PlayerLogin::Instance().Info.Login.LoginWay, AccountServiceLoginWay::Guest);
    Game.Tap("Enter");
    ASSERT_EQ(Entered(), annika);

    BackAtTheLogin();
    Game.Tap("SwitchAccount");
    Game.Tap("AccountLogin");
    Game.Confirm();
    Fill("AccountScreen/Account", mail);
    Fill("AccountScreen/Password", password);
    Game.Tap("SignIn");
    Create("Bertil");
    Entered();
    BackAtTheLogin();
    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Confirm("UI/Login/ForgetMember");
    ASSERT_TRUE(Game.Tap("SwitchAccount") && Game.Tap("AccountLogin") && Game.RunUntilShown("AccountScreen/Account"));
    for (const char* field : {"AccountScreen/Account", "AccountScreen/Password"})
        EXPECT_EQ(Game.Find(field)->Get<Engine::InputField>()->Content(), "") << field;
}

TEST_F(SignIn, WhereThereIsNoOtherWayNothingOffersOne) {
    Game.Servers.Configure("ShowReporter", "false");
    Game.Servers.Configure("ButtonAccountLoginEnable", "false");
    FirstStart("Annika");
    BackAtTheLogin();
    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Confirm("UI/Login/ForgetGuest");
    ASSERT_TRUE(Game.RunUntilShown("Guest"));
    EXPECT_FALSE(Game.IsShown("SwitchAccount"));

    Game.Servers.Configure("ButtonAccountLoginEnable", "true");
    BackAtTheLogin();
    EXPECT_TRUE(Game.Tap("SwitchAccount") && Game.RunUntilShown("AccountLogin"));
}

TEST_F(SignIn, ARefusedTestLoginLeavesNothingInTheWayOfAGuest) {
    Game.Servers.Configure("ShowReporter", "true");
    ASSERT_TRUE(Game.StartIn("Login"));
    SignInByPassword("TestLogin", "nobody@example.org", "wrong");
    Confirm("62010002");
    EXPECT_EQ(Game.TakeErrors("OnFinishedLoginEvent"), 1);
    Game.Tap("Guest");
    Create("Annika");
    EXPECT_NE(Entered(), 0);
}

TEST_F(SignIn, AMigrationWithAShortKeyIsALostServerAndDuringAReloginNothingIs) {
    ASSERT_TRUE(Game.StartAs("Annika") && Game.RunUntilSettled("Lobby"));
    const int64_t player = Entered();
    const auto endSession = [&] {
        auto& servers = Game.Servers.Servers();
        servers.Sessions.Stop(*servers.World.Clients.SessionOf(player));
    };
    DataDepositoryCenter::SetData(DataKeys::MigrationData,
                                  Foundation::Params{{0, "S2"}, {1, "127.0.0.1:1"}, {2, Foundation::Bytes(15)}});
    endSession();
    Confirm("Error/Login/GameServerConnectionFailed");
    EXPECT_FALSE(GameServerConnection::Instance()->IsAlive());
    ASSERT_EQ(Entered(), player) << "unasked, as the link was lost";

    GameServerConnection::Instance()->Relogin();
    endSession();
    ASSERT_TRUE(Game.RunUntilSettled("Login"));
    EXPECT_FALSE(Game.ShowsText("Error/Login/GameServerConnectionFailed"));
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), player);
}

TEST_F(SignIn, TheMemberPlatformAsksAgainAfterAFailureAlsoWhereAGuestIsSaved) {
    ASSERT_TRUE(Game.StartAs("Annika"));
    Game.Servers.Configure("UseVarsk", "true");
    Game.Servers.Fail("member=Refuse:500");
    Game.Restart();
    Confirm("11040001");
    EXPECT_EQ(Game.TakeErrors("11040001"), 1);
    EXPECT_TRUE(Game.RunUntilShown("AsGuest"));
}

TEST_F(SignIn, TelemetryReachesTheServersWithAHeartbeatAndTheAttribution) {
    using namespace Brakk::Varsk;
    ASSERT_TRUE(Game.StartIn("Login"));
    std::string attributed;
    AttributionClient::Current().OnEvent.Add([&](const AttributionEvent& event) { attributed += event.Name; });
    OperationSupportInterface::SendEvent(EventCode::Achievement, {"First"});
    Game.FrameTime = 1;
    const auto received = [&] { return Game.Servers.Servers().Web.Reports.Received(DevServer::ReportDesk::Telemetry); };
    ASSERT_TRUE(Game.RunUntil([&] { return received().size() == 2; }, 130));
    EXPECT_EQ(received()[0].Dump() + received()[1].Dump(),
              R"({"EventName":"Achievement","EventExtra":"First"}{"EventName":"Heart","EventExtra":""})");
    EXPECT_EQ(attributed, "Achievement");
}

TEST_F(SignIn, MigrationMovesUnnoticedAndALostServerLeadsBackToTheLogin) {
    const int64_t player = FirstStart("Annika");
    const Foundation::Guid firstKey = PlayerLogin::Instance().Info.Param()->AuthKey;
    Gameplay::Halvane::HVSimpleCmdAgent::Send("Migrate");
    ASSERT_TRUE(Game.RunUntil([&] { return PlayerLogin::Instance().Info.Param()->AuthKey != firstKey; }));
    Game.Run(2);
    EXPECT_TRUE(GameServerConnection::Instance()->IsAlive());
    EXPECT_FALSE(Game.ShowsText("Error/Login/GameServerConnectionFailed"));

    // The servers are back at once, and know nothing of the session: one tap leads back to the lobby.
    Game.Servers.Restart();
    ASSERT_TRUE(Game.RunUntilText("Error/Login/GameServerConnectionFailed", 8));
    ScreenshotScreen(Game, "link_lost");
    ASSERT_TRUE(Game.TapText("UI/Login/Again"));
    EXPECT_EQ(Entered(), player);
    Game.TakeErrors();
}

TEST_F(SignIn, NoSecretOfAnyWayReachesALogOrAPlainFile) {
    const std::string mail = "annika@example.org", password = "correct horse";
    Game.Servers.Configure("LogLevel", "Debug");
    Game.Servers.Configure("ShowReporter", "true");
    Game.Servers.AddMember(mail, password);
    const auto& access = Game.Servers.Access();
    std::vector<std::string> secrets{password, access.AccountKey, access.MemberKey, access.MemberLoginKey};
    std::string written;
    Game.BeforeStart = [&] { Game.Game.Console.OnEntry.Add([&](const auto& entry) { written += entry.Text; }); };
    const auto enterAndComeBack = [&] {
        Entered();
        const PlayerLoginInfo& info = PlayerLogin::Instance().Info;
        secrets.insert(secrets.end(),
                       {info.Account.Account, info.Account.Token, Foundation::TextOf(info.Param()->AuthKey)});
        BackAtTheLogin();
    };

    ASSERT_TRUE(Game.StartIn("Login"));
    SignInByPassword("AccountLogin", mail, password + "?");
    Confirm("11010003");
    Game.Servers.Fail("0/0=Refuse:41010001");
    ASSERT_TRUE(Game.RunUntilShown("AccountScreen/Account"));  // the form is back, with the account
    Fill("AccountScreen/Password", password);
    Game.Tap("SignIn");
    Confirm("41010001");
    Game.Tap("SwitchAccount");
    Game.Tap("AccountLogin");
    ASSERT_TRUE(Game.RunUntilShown("AccountScreen/Password"));
    ScreenshotScreen(Game, "login_account");
    Game.Tap("SignIn");  // with what it has remembered
    Create("Annika");
    enterAndComeBack();

    SignInByPassword("TestLogin", mail, password);
    Game.Servers.Configure("UseVarsk", "true");
    enterAndComeBack();

    Game.Tap("ByMail");
    Fill("MemberLogin/Mail", mail);
    Fill("MemberLogin/Password", password);
    Game.Tap("Remember");
    Game.Tap("MemberSignIn");
    enterAndComeBack();
    Game.EndClient();
    Game.TakeErrors();

    ASSERT_NE(written.find("OnSessionStarted"), std::string::npos) << "everything is logged";
    for (const auto& file : std::filesystem::recursive_directory_iterator(Game.Data.Path()))
        written += file.is_regular_file() ? Foundation::ReadFile(file.path()).value_or("") : "";
    for (const std::string& secret : secrets)
        EXPECT_EQ(written.find(secret), std::string::npos) << secret;
}

TEST_F(SignIn, AGuestOfTheMemberPlatformIsBoundAndFoundAgainByPassword) {
    UseMemberPlatform();
    ASSERT_TRUE(Game.RunUntilShown("AsGuest"));
    Game.Run(0.4);
    ScreenshotScreen(Game, "member_ways");
    EXPECT_FALSE(Game.IsShown("ByFacebook") || Game.IsShown("ByGoogle")) << "a desktop has no such identity";
    Game.Servers.Fail("member=Refuse:500");
    Game.Tap("AsGuest");
    ASSERT_TRUE(Game.RunUntilText("訪客登入失敗")) << "a failed post has a status above 0, and is no success";
    Game.Tap("Understood");
    Game.Tap("AsGuest");
    Create("Annika");
    const int64_t player = Entered();

    BackAtTheLogin();
    ASSERT_TRUE(Game.RunUntilShown("ToBind"));
    Game.Run(0.3);
    Game.Screenshot("screens/member_wait");
    Game.Tap("ToBind");
    ScreenshotScreen(Game, "member_bind");
    Game.Tap("BindMail");
    Fill("MemberRegister/Mail", "annika@example.org");
    Fill("MemberRegister/Password", "secret one");
    Game.Tap("Register");
    ASSERT_TRUE(Game.RunUntilText("密碼與確認密碼不相符"));
    Game.Tap("Understood");
    Fill("MemberRegister/Again", "secret one");
    ScreenshotScreen(Game, "member_register");
    Game.Tap("Register");
    EXPECT_EQ(Entered(), player);

    // Another member is registered on this device; then the first one signs in again.
    BackAtTheLogin();
    EXPECT_TRUE(Game.RunUntilText("Melko會員")) << "still called a guest";
    Game.Tap("ToSwitch");
    Game.Tap("ByMail");
    Game.Tap("ToRegister");
    Fill("MemberRegister/Mail", "bertil@example.org");
    Fill("MemberRegister/Password", "secret two");
    Fill("MemberRegister/Again", "secret two");
    Game.Tap("Register");
    Create("Bertil");
    EXPECT_NE(Entered(), player);

    BackAtTheLogin();
    Game.Tap("ToSwitch");
    Game.Tap("ByMail");
    Fill("MemberLogin/Mail", "annika@example.org");
    Fill("MemberLogin/Password", "secret one");
    Game.Tap("Remember");
    ScreenshotScreen(Game, "member_login");
    Game.Tap("MemberSignIn");
    EXPECT_EQ(Entered(), player);

    BackAtTheLogin();
    EXPECT_EQ(Entered(), player) << "by itself, when the count-down is over";

    // Who plays as a guest after that needs no password, and so gets no member's account.
    BackAtTheLogin();
    Game.Tap("ToSwitch");
    BackAtTheLogin();
    Game.Tap("AsGuest");
    Create("Cecilia");
    EXPECT_NE(Entered(), player);
}

TEST_F(SignIn, TheMemberPlatformRemembersAnAddressOnlyWhileItIsToldTo) {
    Game.Servers.AddMember("annika@example.org", "secret");
    UseMemberPlatform();
    const auto signIn = [&](bool isFilled) {
        ASSERT_TRUE(Game.Tap("ByMail") && Game.RunUntilShown("MemberLogin/Mail"));
        EXPECT_EQ(Game.IsShown("Remembered"), isFilled);
        for (const auto& [field, text] :
             {std::pair("MemberLogin/Mail", "annika@example.org"), std::pair("MemberLogin/Password", "secret")}) {
            EXPECT_EQ(Game.Find(field)->Get<Engine::InputField>()->Content(), isFilled ? text : "");
            Fill(field, text);
        }
        Game.Tap("Remember");
        Game.Tap("MemberSignIn");
    };
    signIn(false);
    Create("Annika");
    for (const bool isFilled : {true, false}) {
        Entered();
        GameServerConnection::Instance()->Relogin(ReloginFor::Switching);
        ASSERT_TRUE(Game.RunUntilSettled("Login"));
        signIn(isFilled);
    }
}

TEST_F(SignIn, GuestsKeepTheirPlayersWhenTheMemberPlatformIsTurnedOnAndOff) {
    const auto usePlatform = [&](bool isUsed) {
        Game.Servers.Configure("UseVarsk", isUsed ? "true" : "false");
        BackAtTheLogin();
    };
    const int64_t annika = FirstStart("Annika");
    usePlatform(true);
    Game.Tap("AsGuest");
    ASSERT_EQ(Entered(), annika);
    usePlatform(true);
    ASSERT_TRUE(Game.RunUntilShown("ToSwitch"));
    ASSERT_EQ(Entered(), annika) << "by itself";
    usePlatform(false);
    Game.Tap("Enter");
    ASSERT_EQ(Entered(), annika);

    // Somebody else comes to the device, and must not be taken for her when the platform is back.
    usePlatform(false);
    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Confirm("UI/Login/ForgetGuest");
    Game.Tap("Guest");
    Create("Bertil");
    const int64_t bertil = Entered();
    EXPECT_NE(bertil, annika);
    usePlatform(true);
    Game.Tap("AsGuest");
    ASSERT_EQ(Entered(), bertil);

    // "Back to login" holds over a restart.
    GameServerConnection::Instance()->Relogin(ReloginFor::Switching);
    ASSERT_TRUE(Game.RunUntilShown("AsGuest"));
    usePlatform(true);
    Game.Run(5);
    EXPECT_TRUE(Game.IsShown("AsGuest"));
}

TEST_F(SignIn, AGuestStaysWhereThePlatformAdmitsAMemberWhomTheGameRefuses) {
    Game.Servers.AddMember("annika@example.org", "secret");
    UseMemberPlatform();
    Game.Tap("AsGuest");
    Create("Ida");
    const int64_t ida = Entered();
    BackAtTheLogin();
    Game.Tap("ToSwitch");
    Game.Tap("ByMail");
    Fill("MemberLogin/Mail", "annika@example.org");
    Fill("MemberLogin/Password", "secret");
    Game.Servers.Fail("0/0=Refuse:41010001");
    Game.Tap("MemberSignIn");
    Confirm("41010001");
    Game.TakeErrors("41010001");

    // Nor is the member signed in unasked when the game ends before she has a player.
    Game.Tap("ByMail");
    Fill("MemberLogin/Mail", "annika@example.org");
    Fill("MemberLogin/Password", "secret");
    Game.Tap("MemberSignIn");
    ASSERT_TRUE(Game.RunUntilShown("PlayerCreate/Name"));
    BackAtTheLogin();
    Game.Run(5);
    Game.Tap("AsGuest");
    ASSERT_EQ(Entered(), ida);

    Game.Servers.Configure("UseVarsk", "false");
    BackAtTheLogin();
    ASSERT_TRUE(Game.Tap("SwitchAccount") && Game.Tap("AccountLogin") && Game.RunUntilText("UI/Login/ReplaceGuest"));
    Game.Cancel();
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), ida);
}

TEST_F(SignIn, TheSettingsLeadStraightToTheMemberScreenThatTheyName) {
    Game.ShowsTitle = true;  // whose tap is asked for only once
    Game.Servers.Configure("UseVarsk", "true");
    Game.Start();
    ASSERT_TRUE(Game.Tap("WorldView") && Game.Tap("TapToStart"));
    Gameplay::Halvane::UIAnnounceChecker::MarkShownToday();
    Game.Tap("AsGuest");
    Create("Annika");
    const int64_t player = Entered();
    for (const auto& [row, button] : {std::pair("BackToLogin", "AsGuest"), std::pair("BindReward", "BindMail")}) {
        ASSERT_TRUE(Game.Tap("MenuEntry") && Game.Tap("MoreTab") && Game.Tap(row) && Game.RunUntilShown(button, 40));
        if (Game.IsShown("MemberBind")) Game.Press(Engine::Key::Escape);
        if (Game.IsShown("AsGuest")) Game.Tap("AsGuest");
        EXPECT_EQ(Entered(), player) << row;
    }
}

TEST_F(SignIn, AnOutsideIdentityOfTheDeviceSignsIn) {
    Game.BeforeStart = [] {
        auto profile = Engine::Device::Current().Profile();
        profile.Facts["GoogleUser"] = R"({"id": "g-17"})";
        profile.Facts["FacebookUser"] = R"({"id": "f-4", "name": "Bertil", "email": "r@example.org",
            "picture": {"data": {"url": "u"}}, "token_for_business": "t",
            "ids_for_business": {"data": [{"id": "1", "app": {"id": "A"}}]}})";
        Engine::Device::Current().SetProfile(profile);
    };
    UseMemberPlatform();
    Game.Tap("ByGoogle");
    Create("Annika");
    const int64_t player = Entered();
    BackAtTheLogin();
    Game.Tap("ToSwitch");
    Game.Tap("ByFacebook");
    Create("Bertil");
    EXPECT_NE(Entered(), player);
    EXPECT_EQ(Game.Clock.TimeScale(), 1);
}

TEST(Theatre, OnlyATallScreenHasCloudsAboveTheLetters) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    for (const int height : {1280, 1439, 1440, 1600}) {
        Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen({720, height}));
        auto* theatre = game.Build(R"([{"template": "title/stage"}])")->Roots()[0].get();
        game.Frame(2);
        EXPECT_EQ(game.IsShown("HighSky"), height >= 1440) << height;
        game.Screenshot(Foundation::Format("theatre_{0}", height));
        theatre->DestroyNow();
    }
}

}  // namespace
}  // namespace Tavro::GameModel::LoginSystem
