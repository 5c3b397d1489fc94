#include "services/login/plugins/login_plugins.h"

#include <map>

#include "engine/core/game.h"

namespace Tavro::Foundation::Satellite {

namespace {

struct PluginRegistry {
    std::map<LoginSociety, std::shared_ptr<SatelliteLogin>> Plugins;
};

}  // namespace

void LoginPlugins::RegisterPlugin(LoginSociety society, std::shared_ptr<SatelliteLogin> plugin) {
    Engine::Game::Current().System<PluginRegistry>().Plugins.try_emplace(society, std::move(plugin));
}

std::shared_ptr<SatelliteLogin> LoginPlugins::GetInstance(LoginSociety society) {
    const auto& plugins = Engine::Game::Current().System<PluginRegistry>().Plugins;
    const auto found = plugins.find(society);
    return found != plugins.end() ? found->second : std::make_shared<NullLogin>();
}

}  // namespace Tavro::Foundation::Satellite
