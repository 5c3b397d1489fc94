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
    types.Add<Core::GameFlows::StateEvent::LoginEvent, GameModel::LoginSystem::FastLoginOrEnterGameLoaderHelper,
              GameModel::LoginSystem::PlayerCreateLoadEvent, GameModel::LoginSystem::UILogin,
              GameModel::LoginSystem::UIPlayerCreate, Gameplay::Core::UI::Login::UIAccountLogin,
              Gameplay::Halvane::UI::Login::UIBackgroundSelector>();

    types.Add<Brakk::MemberConfig, Brakk::UI::MelkoLoginUIManager, Brakk::UI::AllLoginUIViewer,
              Brakk::UI::BindAccountUIViewer, Brakk::UI::MelkoLoginUIViewer, Brakk::UI::MelkoRegisterUIViewer,
              Brakk::UI::WaitUIViewer, Brakk::UI::SystemMessageUIViewer, Foundation::Satellite::LoginProviderMonitor>();

    // The older login.
    types.Add<Gameplay::GameFlows::StateEvent::LoginEvent, Gameplay::GameFlows::StateEvent::PlayerCreateEvent,
              Gameplay::GameFlows::StateEvent::EnterGameEvent, Gameplay::GameFlows::StateEvent::ReturnToGameFlowEvent,
              Gameplay::Core::Login::LoginController, Gameplay::Core::Login::UI::UILogin,
              Gameplay::Core::Login::UI::UILoginAid, Gameplay::Core::UI::Login::UIRegulation,
              Gameplay::Core::PlayerCreate::UIPlayerCreate, Gameplay::Core::PlayerCreate::UIObjectAnchorHelper,
              Gameplay::Halvane::UI::Login::UIAccountLogin>();

    types.Add<Gameplay::Core::AccountInfo::AccountInfoHelper, Gameplay::Core::AccountInfo::UIAccountTitle,
              Gameplay::Core::AccountInfo::UILvUpWindow, Gameplay::Core::AccountInfo::UIResourceCustom,
              Gameplay::Core::AccountInfo::UIResourceTitle, GameModel::LoginSystem::PlayerLoginTest>();
}

}  // namespace Tavro
