#include "services/login/login_types.h"

#include "engine/core/type_registry.h"
#include "services/login/header/account_title.h"
#include "services/login/header/resource_bars.h"
#include "services/login/login_steps.h"
#include "services/login/member/member_config.h"
#include "services/login/member/member_viewers.h"
#include "services/login/older/account_login_controller.h"
#include "services/login/older/login_controller.h"
#include "services/login/older/older_flow_states.h"
#include "services/login/plugins/outside_logins.h"
#include "services/login/screens/account_screen.h"
#include "services/login/screens/login_screen.h"
#include "services/login/screens/player_create_screen.h"
#include "services/login/tools/login_walkthrough.h"

namespace Tavro {

void RegisterLoginTypes(Engine::TypeRegistry& types) {
    types.Add<Core::GameFlows::StateEvent::LoginEvent>();
    types.Add<GameModel::LoginSystem::FastLoginOrEnterGameLoaderHelper>();
    types.Add<GameModel::LoginSystem::PlayerCreateLoadEvent>();
    types.Add<GameModel::LoginSystem::UILogin>();
    types.Add<GameModel::LoginSystem::UIPlayerCreate>();
    types.Add<Gameplay::Core::UI::Login::UIAccountLogin>();
    types.Add<Gameplay::Halvane::UI::Login::UIBackgroundSelector>();

    types.Add<Brakk::MemberConfig>();
    types.Add<Brakk::UI::MelkoLoginUIManager>();
    types.Add<Brakk::UI::AllLoginUIViewer>();
    types.Add<Brakk::UI::BindAccountUIViewer>();
    types.Add<Brakk::UI::MelkoLoginUIViewer>();
    types.Add<Brakk::UI::MelkoRegisterUIViewer>();
    types.Add<Brakk::UI::WaitUIViewer>();
    types.Add<Brakk::UI::SystemMessageUIViewer>();
    types.Add<Foundation::Satellite::LoginProviderMonitor>();

    // The older login.
    types.Add<Gameplay::GameFlows::StateEvent::LoginEvent>();
    types.Add<Gameplay::GameFlows::StateEvent::PlayerCreateEvent>();
    types.Add<Gameplay::GameFlows::StateEvent::EnterGameEvent>();
    types.Add<Gameplay::GameFlows::StateEvent::ReturnToGameFlowEvent>();
    types.Add<Gameplay::Core::Login::LoginController>();
    types.Add<Gameplay::Core::Login::UI::UILogin>();
    types.Add<Gameplay::Core::Login::UI::UILoginAid>();
    types.Add<Gameplay::Core::UI::Login::UIRegulation>();
    types.Add<Gameplay::Core::PlayerCreate::UIPlayerCreate>();
    types.Add<Gameplay::Core::PlayerCreate::UIObjectAnchorHelper>();
    types.Add<Gameplay::Halvane::UI::Login::UIAccountLogin>();

    types.Add<Gameplay::Core::AccountInfo::AccountInfoHelper>();
    types.Add<Gameplay::Core::AccountInfo::UIAccountTitle>();
    types.Add<Gameplay::Core::AccountInfo::UILvUpWindow>();
    types.Add<Gameplay::Core::AccountInfo::UIResourceCustom>();
    types.Add<Gameplay::Core::AccountInfo::UIResourceTitle>();
    types.Add<GameModel::LoginSystem::PlayerLoginTest>();
}

}  // namespace Tavro
