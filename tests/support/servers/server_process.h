#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "foundation/json.h"
#include "net/local_servers.h"
#include "net/session/service_agent.h"
#include "support/servers/child_process.h"
#include "support/servers/local_world.h"

namespace Tavro::DevServer {

struct WebResponse {
    long Status = 0;  ///< 0 when no whole answer came
    std::string Body;
};

/// Waits for the answer. With a body it is a POST.
WebResponse Fetch(const std::string& url, const std::optional<std::string>& body = std::nullopt);
/// A request to the account service with its check code; `signedData` is the text of `data` that it covers.
Foundation::Json AccountRequest(const std::string& key, int number, const std::string& account,
                                const Foundation::Json& data = "", const std::string& signedData = "");

/// The program devserver, on free ports and by the real clock.
class ServerProcess {
public:
    /// Returns once it listens; throws std::runtime_error when it ends instead.
    explicit ServerProcess(const std::filesystem::path& data, const std::filesystem::path& errorFile = {});

    /// With signal 9.
    void Kill() { _process.Kill(); }

    Framework::LocalServers Access;
    Foundation::Json Configuration;

private:
    ChildProcess _process;
};

/// A client of that program, which goes the whole way in: configuration, account service, login server, game server.
/// Whatever fails throws std::runtime_error.
class RemotePlayer {
public:
    /// As a new guest, or with the account of an earlier one.
    RemotePlayer(const ServerProcess& servers, const std::string& name, const std::string& account = "");

    void Update() { _game.Update(); }
    void Until(const std::function<bool()>& test);

    void Send(SubsystemCategory category, int16_t code, std::optional<Params> parameters = std::nullopt);
    void On(SubsystemCategory category, int16_t code, std::function<void(const Params&)> handle);
    /// Sends, and waits for the message of the other code.
    Params Ask(SubsystemCategory category, int16_t code, int16_t awaited,
               std::optional<Params> parameters = std::nullopt);

    std::string Account;

private:
    Gameplay::Core::ServiceSystem::GameServiceAgent _game;
};

}  // namespace Tavro::DevServer
