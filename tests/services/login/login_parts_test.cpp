#include "services/login/account/account_service_agent.h"
#include "services/login/member/json_reader.h"
#include "services/login/member/member_viewers.h"
#include "services/login/member/varsk_login.h"
#include "services/login/pipeline/state_process.h"
#include "services/login/telemetry/install_attribution.h"
#include "support/headless_game.h"

namespace Tavro::LoginPartsTests {

using Foundation::Json;
using namespace GameModel::LoginSystem;
using namespace WebService::AccountSystem;

TEST(AccountService, SignsItsRequestAndTakesNoAnswerWithoutAStatus) {
    Foundation::ManualClock clock(Foundation::DateTime(1970, 1, 1, 0, 1, 40, Foundation::DateTimeKind::Utc));
    const Foundation::ClockScope scope(clock);
    std::string sent, answer;
    int sendStatus = 0;
    AccountServiceAgent agent(
        {}, 7, "url", "key",
        [&](const std::string&, const std::string& body, auto onAnswer) {
            sent = body;
            onAnswer(sendStatus, answer);
        },
        [] { return "a"; });
    const auto signIn = [&](int status, std::string text) {
        sendStatus = status;
        answer = std::move(text);
        std::string result;
        agent.GuestLogin([&](int32_t code, const std::string& account, const std::string& token) {
            result = Foundation::Format("{0} {1} {2}", code, account, token);
        });
        return result;
    };
    EXPECT_EQ(signIn(0, R"({"Status":0,"Account":"a","Token":"t"})"), "0 a t");
    EXPECT_EQ(
        sent,
        R"({"GameCode":7,"RequestNumber":1,"Account":"a","Data":"","Time":100,"CheckCode":"7216a683adc906484e803f5165788d1198b754d2"})");
    EXPECT_EQ(signIn(0, R"({"Status":5,"Account":"a"})"), "5 a ");
    EXPECT_EQ(signIn(0, R"({"Account":"a","Token":"t"})"), "11000001  ");
    EXPECT_EQ(signIn(408, "late"), "11001000 late ") << "what the sender says of it";

    EXPECT_EQ(AccountManager::StatusParser(11011408), WebService::ServiceError::Timeout);
    EXPECT_EQ(AccountManager::StatusParser(11001000), WebService::ServiceError::ConnectionFailed);
    EXPECT_EQ(VarskLogin().ToJson().Dump(),
              R"({"LoginWay":4,"GameCode":60,"IsDebug":1,"DeviceID":"","Account":"","Token":""})");
}

TEST(AccountService, CredentialsTravelInTheClearOnlyOnThisMachine) {
    for (const char* url : {"https://example.org/a", "http://127.0.0.1:80/a", "http://localhost", "http://[::1]:8/"})
        EXPECT_TRUE(WebService::MayCarrySecrets(url)) << url;
    for (const char* url : {"http://example.org", "http://127.0.0.1.example.org/", "http://127.0.0.1:80@example.org",
                            "http://localhost@example.org/", "ftp://127.0.0.1", ""})
        EXPECT_FALSE(WebService::MayCarrySecrets(url)) << url;
}

TEST(LoginMessages, NameTheFailureAndItsCode) {
    const LoginMessages messages;
    const std::pair<int32_t, const char*> cases[] = {
        {11020005, "使用者取消操作"},
        {11001408, "帳號伺服器沒有回應\n錯誤碼: 11001408"},
        {41040001, "遊戲伺服器沒有回應\n錯誤碼: 41040001"},
        {43020001, "登入伺服器驗證失敗\n錯誤碼: 43020001"},
        {43020002, "伺服器發生未知錯誤，請稍候再連線\n錯誤碼: 43020002"},
        {80000001, "伺服器發生未知錯誤，請稍候再連線\n錯誤碼: 80000001"},
    };
    for (const auto& [code, text] : cases)
        EXPECT_EQ(messages.GetMessageContent(code), text);
    EXPECT_EQ(messages.GetMessageContent(static_cast<Framework::StatusCode>(1041)),
              "遊戲伺服器連線失敗\n錯誤碼: 51011041");
}

TEST(SavedAccount, IsNeverFoundInPieces) {
    // A disk whose state after each write is what the next start finds.
    struct Disk final : SettingsStoreUtility {
        void DeleteKey(const std::string& key) override { Next.erase(key); }
        float GetFloat(const std::string&, float otherwise) override { return otherwise; }
        int32_t GetInt(const std::string& key, int32_t otherwise) override {
            return Next.contains(key) ? std::stoi(Next[key]) : otherwise;
        }
        std::string GetString(const std::string& key, const std::string& otherwise) override {
            return Next.contains(key) ? Next[key] : otherwise;
        }
        void SetFloat(const std::string&, float) override {}
        void SetInt(const std::string& key, int32_t value) override { Next[key] = std::to_string(value); }
        void SetString(const std::string& key, const std::string& value) override { Next[key] = value; }
        void Flush() override {
            std::string all;
            for (const auto& [key, value] : Next)
                all += value + " ";
            Written.push_back(all);
        }
        std::map<std::string, std::string> Next;
        std::vector<std::string> Written;
    };
    Engine::HeadlessGame game;
    Disk disk;
    PlayerLoginInfo guest, member;
    guest.Account = {"ida", "pass"};
    guest.Player = {3, 4};
    guest.SaveUnlessAnotherIs();
    member.Account = {"ann", "token"};
    member.Login.LoginWay = AccountServiceLoginWay::AccountPassword;
    member.Player = {5, 6};
    member.SaveUnlessAnotherIs();
    member.SaveRecord();
    member.ClearRecord();
    EXPECT_EQ(disk.Written, (std::vector<std::string>{"pass 0 0 0 3 4 ida ", "token 0 1 0 5 6 ann ", ""}));
}

TEST(StateProcess, StopsAtTheFirstFailureAndHearsNoReportOfAStateThatWasLeft) {
    struct Scripted : IState {
        std::string_view Name() const override { return "Scripted"; }
        void OnEnter(Report report) override { Say = report; }
        void OnUpdate(float) override {}
        void OnExit() override { ++Exits; }
        Report Say;
        int Exits = 0;
    };
    Engine::HeadlessGame game;
    const auto first = std::make_shared<Scripted>(), second = std::make_shared<Scripted>(),
               third = std::make_shared<Scripted>();
    IState* failed = nullptr;
    StateProcess process;
    auto run = process.StartStatesProcess([&](bool isSuccess, IState* state) { failed = isSuccess ? nullptr : state; },
                                          {first, second, third});
    run.Step();
    first->Say(true);
    run.Step();
    first->Say(false);  // its time-out message, confirmed late
    run.Step();
    EXPECT_EQ(second->Exits, 0);
    second->Say(false);
    run.Step();
    EXPECT_EQ(failed, second.get());
    EXPECT_FALSE(third->Say);
}

TEST(JsonReader, ReadsOnlyItsNarrowGrammar) {
    const std::pair<std::string, const char*> cases[] = {
        {R"( { "a" : [ 1 , -0 , 1.5 , -.5 , true , NULL ] } )", R"({"a":[1,0,1.5,-0.5,true,null]})"},
        {R"({"a":1 2})", R"({"a":12})"},
        {R"(["x\u0041\n\/"])", R"(["x\\u0041\n/"])"},
        {"{\"a\":1}\n", "null"},
        {"{\"a\":\t1}", "null"},
        {"{}", "null"},
        {R"({"a":[]})", "null"},
        {"[1][1]", "null"},
        {"1", "null"},
        {"[1e5]", "null"},
        {"[1-2]", "null"},
        {"[1.2.3]", "null"},
        {"[.5]", "null"},
        {"[Null]", "null"},
        {R"(["\b"])", "null"},
        {R"(["open)", "null"},
        {"[9223372036854775808]", "null"},
        {std::string(100000, '[') + "1" + std::string(100000, ']'), "null"},
    };
    for (const auto& [text, tree] : cases)
        EXPECT_EQ(Foundation::JsonReader::Deserialize(text).Dump(), tree) << text.substr(0, 40);
    EXPECT_THROW(Foundation::JsonReader::Deserialize(R"({"a":1,"a":2})"), Foundation::JsonError);
}

TEST(MemberScreens, TellAnAddressFromWhatIsNoneAtOnce) {
    for (const char* address : {"a@bc.de", "A.b-c_d@x-y.co.uk"})
        EXPECT_TRUE(Brakk::UI::IsEmailAddress(address)) << address;
    for (const std::string& text : {std::string("a.@bc.de"), std::string("a@b.de"), std::string("a@Bc.de"),
                                    std::string("a@bc"), std::string(200, 'a') + "!"})
        EXPECT_FALSE(Brakk::UI::IsEmailAddress(text)) << text;
}

TEST(Telemetry, PacksEachEventWithItsOwnValues) {
    using namespace Brakk::Varsk;
    using enum EventCode;
    const struct {
        EventCode Code;
        EventValues Values;
        const char* Packed;
    } cases[] = {
        {GamePlayStart, {"a", "b", "c"}, "GamePlayStart_a_b c"},
        {TutorialEnd, {"Valid"}, "TutorialEnd_Valid "},
        {ShopItem2, {"a", "b\"", "c"}, R"(ShopItem2_a ["a","b\"","c"])"},
        {Achievement, {"a"}, "Achievement a"},
        {Heart, {}, "Heart "},
        {GamePlayStart, {"a"}, "none"},
        {ReCharge, {"a", "b"}, "none"},
        {Reg, {"a"}, "none"},
    };
    for (const auto& test : cases) {
        const auto package = OperationSupportSender::PackEvent(test.Code, test.Values);
        EXPECT_EQ(package ? package->EventName + " " + package->EventExtra : "none", test.Packed);
    }
    Engine::HeadlessGame game;
    EXPECT_EQ(TallyoInterface::PackEvent(TutorialEnd, {"12.5"})->Fields["duration"].AsNumber(), 12.5);
    EXPECT_EQ(TallyoInterface::PackEvent(TutorialEnd, {"Valid"})->Fields["duration"].AsNumber(-1), 0);
    EXPECT_TRUE(TallyoInterface::PackEvent(Reg, {}));
    EXPECT_FALSE(TallyoInterface::PackEvent(Achievement, {}));
}

}  // namespace Tavro::LoginPartsTests
