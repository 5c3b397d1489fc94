#include "engine/canvas/input_field.h"
#include "engine/device/device.h"
#include "foundation/files.h"
#include "framework/data_keys.h"
#include "login/game_server_connection.h"
#include "login/pipeline/player_login.h"
#include "services/console/command_router.h"
#include "support/game/whole_game.h"

namespace Tavro::GameModel::LoginSystem {
namespace {

using Gameplay::Core::DataDepositorySystem::DataDepositoryCenter;
namespace DataKeys = Gameplay::Core::DataDepositorySystem::DataKeys;

class SignIn : public testing::Test {
protected:
    SignIn() { Game.Servers.OnNewPlayer(&DevServer::LocalWorld::MakeRegular); }

    void Fill(std::string_view field, std::string_view text) {
        Game.Tap(field);
        Game.Find(field)->Get<Engine::InputField>()->SetContent("");
        Game.Type(text);
    }
    void Create(std::string_view name) {
        Fill("PlayerCreate/Name", name);
        Game.Tap("Create");
    }
    /// The dialog tells this, and is confirmed.
    void Confirm(std::string_view text) {
        ASSERT_TRUE(Game.RunUntilText(text, 40));
        Game.Confirm();
    }
    /// The player's id once the game is entered.
    int64_t Entered() {
        EXPECT_TRUE(Game.RunUntilSettled("Lobby"));
        return DataDepositoryCenter::TryGetData(DataKeys::PlayerPlayerID).value_or(0);
    }
    int64_t FirstStart(std::string_view name) {
        EXPECT_TRUE(Game.StartIn("Login"));
        Game.Tap("Guest");
        Create(name);
        return Entered();
    }
    void BackAtTheLogin() {
        Game.Restart();
        EXPECT_TRUE(Game.RunUntilSettled("Login"));
    }
    void UseMemberPlatform() {
        Game.Servers.Configure("UseVarsk", "true");
        ASSERT_TRUE(Game.StartIn("Login"));
    }

    WholeGame Game;
};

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
         {std::pair("Taken", "Error/CreatePlayer/NameUsed"), std::pair("", "Error/CreatePlayer/NameInvalidFormat")}) {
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

struct LoginFault {
    const char* Fault;
    const char* Message;
};

class FailingStep : public SignIn, public testing::WithParamInterface<LoginFault> {};

TEST_P(FailingStep, IsToldAndTheNextTrySucceeds) {
    const int64_t player = FirstStart("Annika");
    BackAtTheLogin();
    Game.Servers.Fail(GetParam().Fault);
    Game.Tap("Enter");
    Confirm(GetParam().Message);
    Game.Run(0.5);
    if (Game.State() == "Login") Game.Tap("Enter");  // the later steps try again by themselves
    EXPECT_EQ(Entered(), player);
    Game.TakeErrors();
}

constexpr char TimedOut[] = "連線伺服器已逾時";
constexpr LoginFault LoginFaults[] = {
    {"account=Refuse:21020006", "21020006"},
    {"account=Refuse:503", "11000001"},
    {"account=Malformed", "11000001"},
    {"account=Drop", "11001000"},
    {"0/0=Refuse:41040001", "41040001"},
    {"0/0=Silent", TimedOut},
    {"0/0=Malformed", "50000003"},
    {"0/9=Refuse:3", "43020001"},
    {"0/9=Silent", TimedOut},
    {"0/9=Malformed", "50000004"},
    {"0/11=Silent", TimedOut},
    {"0/11=Malformed", TimedOut},
    {"0/15=Refuse:9", "51003009"},
    {"0/15=Silent", TimedOut},
    {"0/15=Malformed", "51003004"},
    {"0/0=Drop", TimedOut},
    {"0/9=Drop", TimedOut},
    {"0/15=Drop", TimedOut},
};
INSTANTIATE_TEST_SUITE_P(Of, FailingStep, testing::ValuesIn(LoginFaults), [](const auto& info) {
    std::string name = info.param.Fault;
    std::ranges::replace_if(
        name, [](char c) { return !std::isalnum(c); }, '_');
    return name;
});

TEST_F(SignIn, MaintenanceHidesTheErrorAndAnUnfinishedFirstLoginGoesOn) {
    Game.Servers.Configure("MaintainMsg", "Back at noon");
    Game.Servers.Fail("0/0=Refuse:41010001");
    ASSERT_TRUE(Game.StartIn("Login"));
    Game.Tap("Guest");
    Confirm("Back at noon");
    Game.TakeErrors("41010001");
    const std::string account = PlayerLogin::Instance().Info.Account.Account;

    BackAtTheLogin();
    Game.Tap("Enter");  // an account, but no member id
    Create("Annika");
    Entered();
    EXPECT_EQ(PlayerLogin::Instance().Info.Account.Account, account);
}

TEST_F(SignIn, AnAccountThatNobodyKnowsStaysUntilItIsCleared) {
    ASSERT_TRUE(Game.StartIn("Login"));
    PlayerLogin::Instance().Info.Account.SaveRecord("forgotten", "token");
    PlayerLogin::Instance().Info.Player.SaveMemberId(123456789);
    BackAtTheLogin();
    EXPECT_EQ(Game.TextOf("MemberId"), "123-456-789");
    Game.Tap("Enter");
    Confirm("錯誤碼");
    EXPECT_EQ(Game.TakeErrors("OnFinishLogin"), 1);

    // Nor does a test login that is refused take its place.
    Game.Tap("SwitchAccount");
    Game.Run(0.4);
    ScreenshotScreen(Game, "login_ways");
    Game.Tap("TestLogin");
    Fill("AccountScreen/Account", "nobody@example.org");
    Fill("AccountScreen/Password", "wrong");
    Game.Tap("SignIn");
    Confirm("錯誤碼");
    Game.TakeErrors("OnFinishedLoginEvent");
    BackAtTheLogin();
    EXPECT_EQ(PlayerLogin::Instance().Info.Account.Account, "forgotten");
    EXPECT_FALSE(PlayerLogin::Instance().Info.Login.IsTestLogin);

    Game.Tap("SwitchAccount");
    Game.Tap("Forget");
    Game.Tap("Guest");
    Create("Annika");
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));
}

TEST_F(SignIn, MigrationMovesUnnoticedAndALostServerLeadsBackToTheLogin) {
    const int64_t player = FirstStart("Annika");
    const Foundation::Guid firstKey = PlayerLogin::Instance().Info.Param()->AuthKey;
    Gameplay::Halvane::HVSimpleCmdAgent::Send("Migrate");
    ASSERT_TRUE(Game.RunUntil([&] { return PlayerLogin::Instance().Info.Param()->AuthKey != firstKey; }));
    Game.Run(2);
    EXPECT_TRUE(GameServerConnection::Instance()->IsAlive());
    EXPECT_FALSE(Game.ShowsText("Error/Login/GameServerConnectionFailed"));

    Game.Servers.Restart();
    ASSERT_TRUE(Game.RunUntilText("Error/Login/GameServerConnectionFailed", 120));
    Game.Confirm();
    ASSERT_TRUE(Game.RunUntilSettled("Login"));
    Game.Tap("Enter");
    EXPECT_EQ(Entered(), player);
    Game.TakeErrors();
}

TEST_F(SignIn, AMembersPasswordAndTokenReachNoLogAndNoPlainFile) {
    const std::string password = "correct horse";
    Game.Servers.Configure("LogLevel", "Debug");
    Game.Servers.AddMember("annika@example.org", password);
    ASSERT_TRUE(Game.StartIn("Login"));
    std::string written;
    const auto listening = Game.Game.Console.OnEntry.Add([&](const auto& entry) { written += entry.Text; });
    for (const std::string& typed : {std::string("wrong"), password}) {
        Game.Tap("SwitchAccount");
        Game.Tap("AccountLogin");
        Fill("AccountScreen/Account", "annika@example.org");
        Fill("AccountScreen/Password", typed);
        if (typed == password) ScreenshotScreen(Game, "login_account");
        Game.Tap("SignIn");
        if (typed != password) Confirm("11010003");
    }
    Game.TakeErrors();
    Create("Annika");
    Entered();
    const PlayerLoginInfo info = PlayerLogin::Instance().Info;
    Game.Game.Console.OnEntry.Remove(listening);
    BackAtTheLogin();

    ASSERT_NE(written.find("OnSessionStarted"), std::string::npos) << "everything is logged";
    for (const auto& file : std::filesystem::recursive_directory_iterator(Game.Data.Path()))
        written += file.is_regular_file() ? Foundation::ReadFile(file.path()).value_or("") : "";
    for (const std::string& secret :
         {password, info.Account.Token, Foundation::TextOf(info.Param()->AuthKey), Game.Servers.Access().AccountKey})
        EXPECT_EQ(written.find(secret), std::string::npos) << secret;
}

TEST_F(SignIn, AGuestOfTheMemberPlatformIsBoundAndFoundAgainByPassword) {
    UseMemberPlatform();
    ASSERT_TRUE(Game.RunUntilShown("AsGuest"));
    Game.Run(0.4);
    ScreenshotScreen(Game, "member_ways");
    Game.Tap("ByFacebook");
    ASSERT_TRUE(Game.RunUntilText("Facebook登入失敗")) << "a desktop has no such identity";
    Game.Tap("Understood");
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

}  // namespace
}  // namespace Tavro::GameModel::LoginSystem
