/*
 * Starts the devserver program as a child process and takes a client all the way into its game
 * server. ServerProcess has to be built first: it waits for the child's "Ready" line, then keeps
 * the access data and the configuration from which RemotePlayer reads its addresses. RemotePlayer
 * gets an account and token from the account service, exchanges them at the login service for a
 * server address and a key, and enters the game with these. Its later steps wait in Until, which
 * keeps updating the game connection while it polls.
 */
#include "support/servers/server_process.h"

#include <curl/curl.h>

#include <thread>

#include "foundation/crypto_helper.h"
#include "foundation/files.h"
#include "net/session/entry_commands.h"
#include "net/session/login_service_agent.h"
#include "support/paths.h"

namespace Tavro::DevServer {

using namespace Foundation;

// The body fills as bytes arrive, so after a transfer that broke off it can hold a part of the
// answer while Status is still 0.
WebResponse Fetch(const std::string& url, const std::optional<std::string>& body) {
    WebResponse response;
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    // The declared type turns the lambda into a plain function pointer, which the variadic
    // curl_easy_setopt needs. libcurl may call it several times for one answer, and any result
    // other than `size` makes it abort the transfer.
    const curl_write_callback append = [](char* bytes, size_t, size_t size, void* text) {
        static_cast<std::string*>(text)->append(bytes, size);
        return size;
    };
    curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
    // Without this libcurl would resolve "/../" and "/./" in the path before sending it.
    curl_easy_setopt(curl.get(), CURLOPT_PATH_AS_IS, 1L);
    // An empty string turns proxies off, even one named by an environment variable.
    curl_easy_setopt(curl.get(), CURLOPT_PROXY, "");
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, append);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &response.Body);
    // libcurl doesn't copy this text, so `body` has to live until the transfer is over. Its length
    // is taken up to the first zero byte.
    if (body) curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, body->c_str());
    if (curl_easy_perform(curl.get()) == CURLE_OK)
        curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &response.Status);
    return response;
}

Json AccountRequest(const std::string& key, int number, const std::string& account, const Json& data,
                    const std::string& signedData) {
    constexpr int gameCode = 7, time = 100;
    // The hash has to cover the same values as the fields beside it, in this order. The key goes
    // only into the hash and isn't sent.
    return Json::Object{
        {"GameCode", gameCode}, {"RequestNumber", number},
        {"Account", account},   {"Data", data},
        {"Time", time},         {"CheckCode", CryptoHelper::GetSHA1(gameCode, number, account, signedData, time, key)}};
}

// --- The program ---

ServerProcess::ServerProcess(const std::filesystem::path& data, const std::filesystem::path& errorFile)
    : _process({BinaryDir() / "bin/devserver", "--data", data, "--http", "0", "--udp", "0", "--tcp", "0", "--ws", "0",
                "--wss", "0"},
               {.ErrorFile = errorFile}) {
    std::optional<std::string> said;
    // Lines before "Ready" are read and dropped. If the output ends first, `said` is left empty
    // and the check below throws.
    while ((said = _process.ReadLine()) && said != "Ready") {
    }

    // The data path is global to this process. It points at the child's folder just for Load and
    // is put back before the check that can throw, so a failed start leaves the caller's path as
    // it was.
    const auto own = PersistentDataPath();
    SetPersistentDataPath(data);
    const auto access = Framework::LocalServers::Load();
    SetPersistentDataPath(own);
    if (!said || !access) throw std::runtime_error("The servers didn't start.");
    Access = *access;
    Configuration = Json::Parse(Fetch(Access.ConfigUrl + "?version=1&groupTag=test").Body);
}

// --- Its client ---

RemotePlayer::RemotePlayer(const ServerProcess& servers, const std::string& name, const std::string& account)
    : _game("", ConnectionMode::UDP, Framework::RealtimeClients(servers.Access.Trust)) {
    using namespace Gameplay::Common;
    using namespace Gameplay::Core::LoginSystem;
    const Json& configuration = servers.Configuration;
    const Json signIn = Json::Parse(Fetch(configuration["AccountServiceUrl"].AsString(),
                                          AccountRequest(servers.Access.AccountKey, 1, account).Dump())
                                        .Body);
    // For a new guest the request carried an empty account. The one in the answer is kept, so that
    // a later RemotePlayer can be given it.
    Account = signIn["Account"].AsString();

    // Declared before `login`, whose handler writes here by reference: locals are destroyed in
    // reverse order.
    std::optional<LoginFinishedParam> way;
    LoginServiceAgent login(configuration["LoginServiceIp"].AsString(),
                            static_cast<uint16_t>(std::stoi(configuration["LoginServiceUDPPort"].AsString())),
                            ConnectionMode::UDP, Framework::RealtimeClients(servers.Access.Trust));
    login.OnFinishedLoginEvent.Add([&way](int32_t, const auto& given) { way = given; });
    login.Start(/*isTestLogin=*/false, Account, signIn["Token"].AsString(), nullptr);
    // Until updates only the game connection, so the test has to update the login connection
    // itself.
    Until([&] {
        login.Update();
        return way.has_value();
    });

    // The handler stays with `_game` after this constructor has returned, so it shares the flag
    // instead of referring to a local.
    const auto hasStarted = std::make_shared<bool>();
    _game.OnStarted.Add([hasStarted](const auto&) { *hasStarted = true; });
    _game.Start(way->ServerAddress, std::nullopt, std::nullopt);
    Until([&hasStarted] { return *hasStarted; });
    constexpr auto entry = SubsystemCategory::PeerManager;
    // Each Ask returns only once its answer is there, which keeps the order: authenticate with the
    // key from the login, create a player if the account is new, then enter.
    Ask(entry, AuthenticateReqCmdHelper::Code, AuthenticateRespCmdHelper::Code,
        AuthenticateReqCmdHelper::CreatePayload(way->AuthKey));
    if (account.empty())
        Ask(entry, CreatePlayerReqCmdHelper::Code, CreatePlayerRespCmdHelper::Code,
            CreatePlayerReqCmdHelper::CreatePayload(name, Gender::Female, 0, 0));
    Ask(entry, EnterGameReqCmdHelper::Code, EnterGameRespCmdHelper::Code,
        EnterGameReqCmdHelper::CreatePayload(Platform::Standalone, "", "", ""));
}

// Updates at least once before the first test. The deadline is looked at only after a test has
// failed, so a condition that holds in the end never throws, however late it is.
void RemotePlayer::Until(const std::function<bool()>& test) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(5);
    for (Update(); !test(); Update()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("The servers don't answer.");
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
}

void RemotePlayer::Send(SubsystemCategory category, int16_t code, std::optional<Params> parameters) {
    _game.GameServicePeer()->SendCommand(static_cast<uint8_t>(category), code, std::move(parameters), true);
}

void RemotePlayer::On(SubsystemCategory category, int16_t code, std::function<void(const Params&)> handle) {
    _game.GameServicePeer()->AddCommandHandler(
        static_cast<uint8_t>(category), code,
        [handle = std::move(handle)](auto&, const Params& parameters) { handle(parameters); });
}

Params RemotePlayer::Ask(SubsystemCategory category, int16_t code, int16_t awaited, std::optional<Params> parameters) {
    const auto answer = std::make_shared<std::optional<Params>>();
    // The handler is added before the command goes out, so the answer can't come too early for it.
    // It isn't removed afterwards, hence the shared optional. Any message with the awaited code
    // ends the wait, whether or not it belongs to this command.
    On(category, awaited, [answer](const Params& given) { *answer = given; });
    Send(category, code, std::move(parameters));
    Until([&answer] { return answer->has_value(); });
    return **answer;
}

}  // namespace Tavro::DevServer
