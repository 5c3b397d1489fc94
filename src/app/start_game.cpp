/*
 * Takes a game that has only its content to a built first scene. Types are registered first; then
 * the requested scene and the first scene's content are checked, and either check throws before a
 * server setting is changed or a hook has run. The hooks stand on both sides of the build, and a
 * request for a developer scene comes last, because it needs an object of the built scene.
 */
#include "app/start_game.h"

#include <malloc.h>

#include "app/game_types.h"
#include "app/start_hooks.h"
#include "engine/core/guard.h"
#include "flow/config/project_config.h"
#include "flow/machine/game_flow.h"
#include "framework/data_keys.h"
#include "screens/report/report_agent.h"
#include "services/login/member/member_config.h"

namespace Tavro {

namespace {

constexpr char FirstScene[] = "Main";

// Keeps the whole set as a system of the game and spreads its parts over the settings that other
// code reads. It runs before the hooks, so that whatever they start already finds these addresses
// and keys.
void UseServers(Engine::Game& game, const Framework::LocalServers& servers) {
    game.System<Framework::LocalServers>() = servers;
    Framework::SetDefaultClientFactory(Framework::RealtimeClients(servers.Trust));
    auto& project = Gameplay::Core::ProjectConfig::Instance();
    project.WebConfigUrl.Set(servers.ConfigUrl);
    project.AccountServiceHashKey.Set(servers.AccountKey);
    project.MelkoLoginServiceUrl.Set(servers.MemberLoginUrl);
    project.MelkoLoginHashKey.Set(servers.MemberLoginKey);
    auto& members = Brakk::MemberConfig::Instance();
    // Both addresses get the same server, so that neither keeps an earlier value.
    members.MemberUrl = members.AlternateMemberUrl = servers.MemberUrl;
    members.HashKey = servers.MemberKey;
    Gameplay::Halvane::ReportAgent::Endpoint::Current().Url = servers.ReportUrl;
}

// Works only once the first scene is built, since the flow is looked up there and used without a
// check. The name is stored before the flag is set, so that it is there when the animator reacts.
void LeadToDeveloperScene(Engine::Game& game, const std::string& scene) {
    using namespace Gameplay::Core::DataDepositorySystem;
    DataDepositoryCenter::SetData(DataKeys::CustomStateLoadScene, {scene});
    game.Scenes.FindFirst<Gameplay::Core::GameFlow>()->Animator()->SetBool("OpenDeveloperScene", true);
}

}  // namespace

void StartGame(Engine::Game& game, const StartSettings& settings) {
    // Each thread that loads something would get a heap of its own, and keep what it has freed there.
    mallopt(M_ARENA_MAX, 2);

    RegisterGameTypes(game.Types);
    if (!settings.Scene.empty() && !game.Scenes.CanLoad(settings.Scene))
        throw std::invalid_argument("There is no scene \"" + settings.Scene + "\".");
    const std::string file = std::string("Scenes/") + FirstScene + ".json";
    const auto firstScene = game.Content.ReadJson(file);
    if (!firstScene) throw std::runtime_error("The game's content is missing.");

    if (settings.Servers) UseServers(game, *settings.Servers);
    RunHooksBeforeFirstScene();
    game.Scenes.Build(FirstScene, *firstScene, file);
    RunHooksAfterFirstScene();
    if (!settings.Scene.empty()) LeadToDeveloperScene(game, settings.Scene);
}

}  // namespace Tavro
