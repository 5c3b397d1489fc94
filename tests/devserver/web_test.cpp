#include <future>
#include <thread>

#include "engine/device/device.h"
#include "foundation/crypto_helper.h"
#include "foundation/digest.h"
#include "foundation/files.h"
#include "service_world.h"
#include "support/net/raw_client.h"
#include "support/servers/server_process.h"
#include "support/temporary_folder.h"

namespace Tavro::DevServer {

class Web : public testing::Test {
protected:
    Web() {
        WriteFile(_folder.Path() / "secret", "no");
        WriteFile(_folder.Path() / "bundles/Android/cards", "0123456789");
    }

    static ServerSettings WithBundles(const std::filesystem::path& folder) {
        ServerSettings settings = LocalWorld::TestSettings();
        settings.Bundles = folder;
        return settings;
    }

    WebResponse Call(const std::string& path, const std::optional<std::string>& body = std::nullopt) {
        auto response = std::async(std::launch::async, Fetch, _world.Access().MemberUrl + path, body);
        while (response.wait_for(std::chrono::microseconds(200)) != std::future_status::ready) {
            _clock.AdvanceSeconds(0.1);
            _world.Service();
        }
        return response.get();
    }
    /// All that is answered to it.
    std::string Say(const std::string& text) {
        RawClient client(_world.Servers().Settings.HttpPort);
        client.Send(text);
        std::string answer;
        for (; client.IsOpen(); _world.Service())
            answer += client.Receive();
        return answer;
    }
    Json Post(const std::string& path, const Json& body) { return Json::Parse(Call(path, body.Dump()).Body); }

    Json AsGuest(const std::string& account) {
        return Post("account", AccountRequest(_world.Access().AccountKey, 1, account));
    }
    Json AsMember(const Json& user, const std::string& saved = "") {
        const std::string &account = user["game_account"].AsString(), &token = user["token"].AsString();
        const Json::Object data{{"LoginWay", 4},   {"GameCode", 60},     {"IsDebug", 1},
                                {"DeviceID", "d"}, {"Account", account}, {"Token", token}};
        return Post("account", AccountRequest(_world.Access().AccountKey, 3, saved, data, "4601d" + account + token));
    }
    /// A member platform's action with the fields that it has between the device and the game.
    Json Act(const std::string& action, const std::string& device, const Json::Object& fields = {}) {
        Json request = Json::Object{{"EventName", action}, {"device_id", device}, {"game_guid", "60"}, {"time", "100"}};
        std::string text = _world.Access().MemberKey + device;
        for (const auto& [name, value] : fields) {
            request.Set(name, value);
            text += value.AsString();
        }
        request.Set("token", Hex(Md5(AsBytes(text + "60100"))));
        return Post("member/V1/MemberAction.php", request);
    }

    ManualClock _clock;
    ClockScope _scope{_clock};
    TemporaryFolder _folder;
    LocalWorld _world{WithBundles(_folder.Path() / "bundles")};
};

TEST_F(Web, TheConfigurationLeadsToTheOtherServers) {
    _world.Configure("MaintainMsg", "Back soon");
    const std::string path = "config?version=" + Engine::DeviceProfile().Version + "&groupTag=dev";
    const Json document = Json::Parse(Call(path).Body);
    EXPECT_EQ(Json::Parse(Call(path, "").Body), document);
    EXPECT_EQ(document["Status"], Json(0));
    EXPECT_EQ(document["MaintainMsg"].AsString(), "Back soon");
    EXPECT_EQ(document["LoginServiceUDPPort"].AsString(),
              std::to_string(_world.Servers().Settings.Ports.at(ConnectionMode::UDP)));
    EXPECT_EQ(Json::Parse(Call("config").Body)["Status"], Json(-1));
    EXPECT_EQ(Json::Parse(Call("config?version=0.1.0&groupTag=dev").Body)["Status"], Json(-3))
        << "It is an older client.";
}

TEST_F(Web, GuestsNeedTheCheckCodeAndKeepTheirAccountsOverARestart) {
    const Json first = AsGuest("");
    const std::string key = _world.Access().AccountKey;
    _world.Restart();
    EXPECT_EQ(_world.Access().AccountKey, key);
    const Json again = AsGuest(first["Account"].AsString());
    EXPECT_EQ(again["Account"], first["Account"]);
    EXPECT_NE(again["Token"], first["Token"]);

    EXPECT_EQ(AsGuest("nobody")["Status"], Json(21020006));
    EXPECT_EQ(Post("account", AccountRequest("another key", 1, ""))["Status"], Json(21010002));
    for (const std::string& nonsense : {std::string("[]"), std::string("{"), std::string(5000, '[')})
        EXPECT_EQ(Json::Parse(Call("account", nonsense).Body)["Status"], Json(21010001));
}

TEST_F(Web, AGuestBindsAnAddressAndSignsInWithItOnAnotherDevice) {
    const Json::Object right{{"user_account", "ann@example.org"}, {"user_passwd", "sesame"}};
    const Json guest = Act("DeviceLogin", "phone");
    EXPECT_EQ(guest["Status"], Json(1));
    EXPECT_EQ(Act("Bind", "phone", right)["UserInfo"]["is_bind"], Json(1));
    EXPECT_EQ(Act("Reg", "tablet", right)["Status"], Json(-5));
    EXPECT_EQ(Act("Login", "tablet", {right[0], {"user_passwd", "wrong"}})["Status"], Json(-4));

    Json user = Act("Login", "tablet", right)["UserInfo"];
    EXPECT_EQ(user["game_account"], guest["UserInfo"]["game_account"]);
    EXPECT_EQ(Act("AppBoot", "tablet")["UserInfo"]["user_guid"], user["user_guid"]);
    EXPECT_EQ(AsMember(user)["Account"], user["game_account"]);
    user.Set("token", Act("DeviceLogin", "other")["UserInfo"]["token"]);
    EXPECT_EQ(AsMember(user)["Status"], Json(21020006));
    EXPECT_EQ(
        Post("member/V1/MemberAction.php", Json::Object{{"EventName", "AppBoot"}, {"device_id", "phone"}})["Status"],
        Json(-1));

    const Json::Object outside{{"openid", "42"}, {"platform", "Google"}};
    EXPECT_EQ(Act("OpenidBind", "phone", outside)["Status"], Json(0));
    EXPECT_EQ(Act("OpenidBind", "other", outside)["Status"], Json(-8));
    EXPECT_EQ(Act("OpenidLogin", "other", outside)["UserInfo"]["game_account"], user["game_account"]);

    EXPECT_EQ(Act("AppBoot", "phone")["UserInfo"]["game_account"], user["game_account"]);
    EXPECT_NE(Act("DeviceLogin", "phone")["UserInfo"]["game_account"], user["game_account"]) << "without its password";
}

TEST_F(Web, ADevicesSavedGuestBecomesItsGuestAtTheMemberPlatformUnlessItIsBound) {
    const std::string guest = AsGuest("")["Account"].AsString();
    const SignIn member = _world.AddMember("ann@example.org", "sesame");
    const Json made = Act("DeviceLogin", "d")["UserInfo"];
    EXPECT_EQ(AsMember(made, member.Account)["Account"], made["game_account"]);
    EXPECT_EQ(AsMember(made, guest)["Account"].AsString(), guest);
    for (const char* action : {"AppBoot", "DeviceLogin"})
        EXPECT_EQ(Act(action, "d")["UserInfo"]["game_account"].AsString(), guest) << action;

    // A member who signs in where a guest is saved stays a member, and the guest the device's.
    const std::string next = AsGuest("")["Account"].AsString();
    const Json ann = Act("Login", "d", {{"user_account", "ann@example.org"}, {"user_passwd", "sesame"}})["UserInfo"];
    EXPECT_EQ(AsMember(ann, next)["Account"].AsString(), member.Account);
    EXPECT_EQ(Act("AppBoot", "d")["UserInfo"]["game_account"].AsString(), member.Account);
    EXPECT_EQ(Act("DeviceLogin", "d")["UserInfo"]["game_account"].AsString(), next);

    // The guest before isn't lost by that: once the next one has a password, "as guest" leads back.
    EXPECT_EQ(Act("Bind", "d", {{"user_account", "bob@example.org"}, {"user_passwd", "sesame"}})["Status"], Json(0));
    EXPECT_EQ(Act("DeviceLogin", "d")["UserInfo"]["game_account"].AsString(), guest);
}

TEST_F(Web, PasswordsAndTokensAreCheckedAndNeverStoredAsTheyAre) {
    const SignIn member = _world.AddMember("ann@example.org", "sesame");
    _world.AddMember("bob@example.org", "sesame");
    const auto logIn = [this](const std::string& password, const std::string& key) {
        return Post("member-login",
                    Json::Object{{"Account", "ann@example.org"},
                                 {"Password", password},
                                 {"RequestNumber", 1},
                                 {"CheckCode", CryptoHelper::GetSHA1("ann@example.org", password, 1, key)}});
    };
    EXPECT_NE(logIn("wrong", _world.Access().MemberLoginKey)["Status"], Json(0));
    EXPECT_NE(logIn("sesame", "another key")["Status"], Json(0));
    const std::string token = logIn("sesame", _world.Access().MemberLoginKey)["Token"].AsString();
    const Json::Object data{{"LoginWay", 2}, {"Account", "ann@example.org"}, {"Password", "sesame"}, {"Token", token}};
    EXPECT_EQ(Post("account",
                   AccountRequest(_world.Access().AccountKey, 3, "", data, "2ann@example.orgsesame" + token))["Account"]
                  .AsString(),
              member.Account);

    _world.With([&token](World& world) {
        EXPECT_EQ(
            world.Store.Number("SELECT count(DISTINCT password) FROM accounts WHERE NOT instr(password, 'sesame')"), 2);
        EXPECT_EQ(world.Store.Number("SELECT count(*) FROM tokens WHERE instr(digest, ?)", {token}), 0);
    });
}

TEST_F(Web, ReportsAndTelemetryAreKeptWithoutTheAccount) {
    EXPECT_EQ(Post("report", Json::Object{{"GameAccount", "secret"}, {"Description", "壞了"}})["Status"], Json(1));
    EXPECT_EQ(Call("log/V1/log.php", R"({"EventName": "Heart"})").Status, 200);
    const auto& desk = _world.Servers().Web.Reports;
    EXPECT_EQ(desk.Received(ReportDesk::Problem).at(0)["Description"].AsString(), "壞了");
    EXPECT_FALSE(desk.Received(ReportDesk::Problem).at(0).Find("GameAccount"));
    EXPECT_EQ(desk.Received(ReportDesk::Telemetry).size(), 1u);
}

TEST_F(Web, EachRequestGetsItsStatusWhateverItIs) {
    const std::string post = "POST /account HTTP/1.1\r\n", unread = R"({"Status":21010001})";
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"GET /%62undles/Android/c%61rds?a=%&=&&b HTTP/1.0\r\n\r\n", "200", "\r\n\r\n0123456789"},
        {"HEAD /bundles/Android/cards HTTP/1.1\r\n\r\n", "200", "Content-Length: 10\r\n\r\n"},
        {"GET /bundles/%00 HTTP/1.1\r\n\r\n", "404", ""},
        {"GET % HTTP/1.1\r\n\r\n", "404", ""},
        {post + "Content-Length: 2\r\n\r\n{}", "200", unread},
        {post + "Transfer-Encoding: chunked\r\n\r\n2\r\n{}\r\n0\r\n\r\n", "200", unread},
        {post + "Content-Length: 2\r\nExpect: 100-continue\r\n\r\n{}", "100 Continue\r\n\r\nHTTP/1.1 200", unread},
        {post + "Content-Length: 65537\r\n\r\n", "413", ""},
        {post + "A: " + std::string(9000, 'a'), "431", ""},
        {"PUT /account HTTP/1.1\r\n\r\n", "405", ""},
        {"BREW /account HTTP/1.1\r\n\r\n", "501", ""},
        {"Good morning!\r\n\r\n", "400", ""},
        {std::string(100, '\0'), "400", ""}};
    for (const auto& [request, status, end] : cases) {
        const std::string answer = Say(request);
        EXPECT_TRUE(answer.starts_with("HTTP/1.1 " + status) && answer.ends_with(end)) << request << answer;
    }
}

TEST_F(Web, WhoStopsReadingOrAsksByteByByteIsSentAway) {
    constexpr size_t size = 50'000'000;
    WriteFile(_folder.Path() / "bundles/large", std::string(size, 'x'));
    RawClient asking(_world.Servers().Settings.HttpPort), deaf(_world.Servers().Settings.HttpPort);
    deaf.Send("GET /bundles/large HTTP/1.1\r\n\r\n");
    for (int steps = 0; steps < 2100; ++steps) {
        if (steps % 20 == 0 && asking.IsOpen()) asking.Send("G");
        _world.Service();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_FALSE(asking.IsOpen());
    size_t received = 0;
    while (deaf.IsOpen())
        received += deaf.Receive().size();
    EXPECT_LT(received, size / 25) << "With so much on its way, a slow client would seem deaf, too.";
    EXPECT_EQ(Call("bundles/large").Body.size(), size);
}

TEST_F(Web, SlowClientsHoldUpNobody) {
    std::vector<RawClient> slow;
    for (; slow.size() < 300; _world.Service())
        slow.emplace_back(_world.Servers().Settings.HttpPort).Send("GET ");
    EXPECT_EQ(Call("config").Status, 200);
    slow.front().Receive();
    EXPECT_TRUE(slow.front().IsOpen()) << "The answer waited until they were given up.";
}

TEST_F(Web, FilesComeOnlyFromTheirFolderAndGoWrongWhenTold) {
    const std::string cards = "bundles/Android/cards";
    EXPECT_EQ(Call(cards).Body, "0123456789");
    for (const std::string& path : {std::string("bundles/../secret"), std::string("bundles/%2e%2e/secret"),
                                    "bundles/" + (_folder.Path() / "secret").string(), std::string("bundles/Android")})
        EXPECT_EQ(Call(path).Status, 404) << path;

    const std::tuple<const char*, long, const char*> faults[] = {
        {"bundles=Refuse:503", 503, ""},     {"bundles=Refuse:-3", 200, R"({"Status":-3})"},
        {"bundles=Malformed", 200, "01234"}, {"bundles=Drop", 0, "01234"},
        {"bundles=Silent", 500, ""},         {"bundles=Delay:3000", 200, "0123456789"}};
    for (const auto& [fault, status, body] : faults) {
        _world.Fail(fault);
        const WebResponse response = Call(cards);
        EXPECT_EQ(response.Status, status) << fault;
        EXPECT_EQ(response.Body, body) << fault;
    }
}

}  // namespace Tavro::DevServer
