#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "devserver/server.h"

namespace Tavro::DevServer {

/// The local servers inside a test's own process: on free ports, with a store in memory, by whatever clock is current.
/// They do nothing but in Service, so call that in every frame.
class LocalWorld {
public:
    /// Free ports, the built content, cheap passwords, and the same chances in every run.
    static ServerSettings TestSettings();

    /// Loads the game's tables unless that was done.
    explicit LocalWorld(ServerSettings settings = TestSettings());

    /// Does nothing while the servers are stopped.
    void Service();

    /// Addresses and keys, as the program leaves them for the client. They stay the same over a restart.
    const Framework::LocalServers& Access() const { return _access; }
    /// Only while they run.
    Server& Servers() { return *_servers; }

    /// As the program's --fault: "28/2=Refuse:14", "config=Silent*-1". Throws for a text that is none.
    void Fail(std::string_view fault);
    /// Sets a member of the remote configuration.
    void Configure(const std::string& name, std::string value);

    /// Ends the servers without a word to anybody. The store stays.
    void Stop();
    /// At the same ports.
    void Start();
    void Restart();

private:
    ServerSettings _settings;
    Database _store;
    std::unique_ptr<Server> _servers;
    Framework::LocalServers _access;
};

}  // namespace Tavro::DevServer
