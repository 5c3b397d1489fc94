#include "support/servers/local_world.h"

#include "battle/simulation/catalogue/catalogue.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace Tavro::DevServer {

ServerSettings LocalWorld::TestSettings() {
    ServerSettings settings{.HttpPort = 0, .Content = BinaryDir() / "content", .PasswordRounds = 10, .Seed = 1};
    for (auto& [mode, port] : settings.Ports)
        port = 0;
    return settings;
}

LocalWorld::LocalWorld(ServerSettings settings) : _settings(std::move(settings)) { Start(); }

void LocalWorld::Service() {
    if (_servers) _servers->Service();
}

void LocalWorld::Fail(std::string_view fault) {
    const auto read = Fault::Parse(fault);
    if (!read) throw std::invalid_argument("No such fault: " + std::string(fault));
    _servers->Faults.Add(*read);
}

void LocalWorld::Configure(const std::string& name, std::string value) {
    if (_servers) _servers->Settings.Configuration[name] = value;
    _settings.Configuration[name] = std::move(value);
}

void LocalWorld::Stop() { _servers.reset(); }

void LocalWorld::Start() {
    if (_servers) return;
    if (Gameplay::Halvane::HVUnitDataMgr::CardData().empty()) {
        const auto errors = Gameplay::AttributeData::LoadGameData(_settings.Content / "tables");
        if (!errors.empty()) throw std::runtime_error(errors.front());
    }
    _servers = std::make_unique<Server>(_settings, _store);
    _settings = _servers->Settings;
    _access = _servers->Access();
}

void LocalWorld::Restart() {
    Stop();
    Start();
}

}  // namespace Tavro::DevServer
