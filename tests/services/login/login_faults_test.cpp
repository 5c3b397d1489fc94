#include "sign_in.h"

// Each step of the login refused, silent, malformed and cut.
namespace Tavro::GameModel::LoginSystem::LoginFaultsTests {

struct LoginFault {
    const char* Fault;
    const char* Message;  ///< null when nobody is bothered: a link that was cut is made anew in time
};

constexpr char TimedOut[] = "連線伺服器已逾時，請稍後再連線";

std::string NameOf(const testing::TestParamInfo<LoginFault>& info) {
    std::string name = info.param.Fault;
    std::ranges::replace_if(
        name, [](char c) { return !std::isalnum(c); }, '_');
    return name;
}

class Failing : public SignIn, public testing::WithParamInterface<LoginFault> {
protected:
    Failing() { Game.FrameTime = 0.05; }
    ~Failing() override { Game.TakeErrors(); }
};

using FailingReturn = Failing;

TEST_P(FailingReturn, IsToldKeepsTheAccountAndTheNextTrySucceeds) {
    const DevServer::SignIn saved = Game.Servers.AddPlayer("Annika");
    ASSERT_TRUE(Game.StartIn("Login"));
    PlayerLogin::Instance().Info.Account.SaveRecord(saved.Account, saved.Token);
    PlayerLogin::Instance().Info.Player.SaveMemberId(saved.MemberId);
    BackAtTheLogin();
    Game.Servers.Fail(GetParam().Fault);
    Game.Tap("Enter");
    if (GetParam().Message) {
        Confirm(GetParam().Message);
        Game.Run(0.5);
        EXPECT_EQ(AccountInfo::LoadAccount(), saved.Account);
        if (Game.State() == "Login") Game.Tap("Enter");  // the later steps try again by themselves
    }
    EXPECT_EQ(Entered(), Game.Servers.IdOf("Annika"));
}

constexpr LoginFault ReturnFaults[] = {
    {"account=Refuse:21020006", "21020006"},
    {"account=Refuse:503", "11000001"},
    {"account=Refuse:0", "11000001"},
    {"account=Silent", "11001000"},
    {"account=Malformed", "11000001"},
    {"account=Drop", "11001000"},
    {"0/0=Refuse:41040001", "41040001"},
    {"0/0=Silent", TimedOut},
    {"0/0=Malformed", "50000003"},
    {"0/0=Drop", nullptr},
    {"0/9=Refuse:3", "43020001"},
    {"0/9=Silent", TimedOut},
    {"0/9=Malformed", "50000004"},
    {"0/9=Drop", nullptr},
    {"0/11=Silent", TimedOut},
    {"0/11=Malformed", TimedOut},
    {"0/11=Drop", nullptr},
    {"0/15=Refuse:9", "51003009"},
    {"0/15=Silent", TimedOut},
    {"0/15=Malformed", "51003004"},
    {"0/15=Drop", nullptr},
};
INSTANTIATE_TEST_SUITE_P(Of, FailingReturn, testing::ValuesIn(ReturnFaults), NameOf);

using FailingCreation = Failing;

TEST_P(FailingCreation, IsToldAndTheNextTrySucceeds) {
    ASSERT_TRUE(Game.StartIn("Login"));
    Game.Servers.Fail(GetParam().Fault);
    Game.Tap("Guest");
    Create("Annika");
    if (GetParam().Message) {
        Confirm(GetParam().Message);
        Game.Tap("Create");
    }
    const int64_t player = Entered();
    EXPECT_EQ(player, Game.Servers.IdOf("Annika"));
}

constexpr LoginFault CreationFaults[] = {
    {"0/13=Refuse:8", "51002008"}, {"0/13=Silent", TimedOut}, {"0/13=Malformed", TimedOut}, {"0/13=Drop", nullptr}};
INSTANTIATE_TEST_SUITE_P(Of, FailingCreation, testing::ValuesIn(CreationFaults), NameOf);

using FailingPassword = Failing;

TEST_P(FailingPassword, IsToldAndTheNextTrySucceeds) {
    Game.Servers.AddMember("annika@example.org", "secret");
    ASSERT_TRUE(Game.StartIn("Login"));
    Game.Servers.Fail(GetParam().Fault);
    SignInByPassword("AccountLogin", "annika@example.org", "secret");
    Confirm(GetParam().Message);
    if (std::string_view(GetParam().Message) == "11010003") {  // the form comes back, filled in
        ASSERT_TRUE(Game.RunUntilShown("AccountScreen/Account"));
        Game.Tap("SignIn");
    } else {
        SignInByPassword("AccountLogin", "annika@example.org", "secret");
    }
    EXPECT_TRUE(Game.RunUntilShown("PlayerCreate/Name"));
}

constexpr LoginFault PasswordFaults[] = {{"member-login=Refuse:4", "11010003"},
                                         {"member-login=Silent", "11011408"},
                                         {"member-login=Malformed", "11010002"},
                                         {"member-login=Drop", "11011200"}};
INSTANTIATE_TEST_SUITE_P(Of, FailingPassword, testing::ValuesIn(PasswordFaults), NameOf);

class FailingSwitch : public Failing {
protected:
    /// A guest, in whose place a member signs in.
    void ReplaceIdaByAnnika() {
        Game.Servers.AddMember("annika@example.org", "secret");
        _ida = FirstStart("Ida");
        BackAtTheLogin();
        _memberId = Game.TextOf("MemberId");
        Game.Servers.Fail(GetParam().Fault);
        ASSERT_TRUE(Game.Tap("SwitchAccount") && Game.Tap("AccountLogin"));
        Confirm("UI/Login/ReplaceGuest");
        Fill("AccountScreen/Account", "annika@example.org");
        Fill("AccountScreen/Password", "secret");
        Game.Tap("SignIn");
    }
    void ExpectIda() {
        ASSERT_TRUE(Game.RunUntilSettled("Login"));
        EXPECT_EQ(Game.TextOf("MemberId"), _memberId);
        Game.Tap("Enter");
        EXPECT_EQ(Entered(), _ida);
    }

private:
    int64_t _ida = 0;
    std::string _memberId;
};

using FailingSwitchAtTheTitle = FailingSwitch;

TEST_P(FailingSwitchAtTheTitle, LeavesTheGuestThereAndAtTheNextStart) {
    ReplaceIdaByAnnika();
    Confirm(GetParam().Message);
    ExpectIda();
    BackAtTheLogin();
    ExpectIda();
}

constexpr LoginFault TitleFaults[] = {
    {"account=Refuse:503", "11000001"}, {"0/0=Refuse:41010001", "41010001"}, {"0/9=Refuse:3", "43020001"}};
INSTANTIATE_TEST_SUITE_P(Of, FailingSwitchAtTheTitle, testing::ValuesIn(TitleFaults), NameOf);

using FailingSwitchOfANewcomer = FailingSwitch;

TEST_P(FailingSwitchOfANewcomer, LeavesTheGuestUntilThereIsAPlayerWhoHasEntered) {
    ReplaceIdaByAnnika();
    ASSERT_TRUE(Game.RunUntilShown("PlayerCreate/Name"));
    if (GetParam().Message) {
        Create("Annika");
        Confirm(GetParam().Message);
        BackAtTheLogin();
    } else {
        Game.Servers.Restart();  // before there is a name; they know nothing of the session
        Confirm("Error/Login/GameServerConnectionFailed");
    }
    ExpectIda();
}

constexpr LoginFault NewcomerFaults[] = {
    {"0/13=Drop", nullptr}, {"0/13=Refuse:8", "51002008"}, {"0/15=Refuse:9", "51003009"}};
INSTANTIATE_TEST_SUITE_P(Of, FailingSwitchOfANewcomer, testing::ValuesIn(NewcomerFaults), NameOf);

using FailingMemberPlatform = Failing;

TEST_P(FailingMemberPlatform, IsToldAndTheNextTrySucceeds) {
    UseMemberPlatform();
    ASSERT_TRUE(Game.RunUntilShown("AsGuest"));
    Game.Servers.Fail(GetParam().Fault);
    Game.Tap("AsGuest");
    ASSERT_TRUE(Game.RunUntilText(GetParam().Message, 40));
    Game.Tap("Understood");
    Game.Tap("AsGuest");
    EXPECT_TRUE(Game.RunUntilShown("PlayerCreate/Name"));
}

constexpr char GuestFailed[] = "訪客登入失敗";
constexpr LoginFault MemberFaults[] = {{"member=Refuse:-1", GuestFailed},
                                       {"member=Silent", GuestFailed},
                                       {"member=Malformed", GuestFailed},
                                       {"member=Drop", GuestFailed}};
INSTANTIATE_TEST_SUITE_P(Of, FailingMemberPlatform, testing::ValuesIn(MemberFaults), NameOf);

}  // namespace Tavro::GameModel::LoginSystem::LoginFaultsTests
