#include "login/login_types.h"

#include "engine/core/type_registry.h"
#include "login/login_steps.h"
#include "login/member/member_config.h"
#include "login/member/member_viewers.h"
#include "login/screens/account_screen.h"
#include "login/screens/login_screen.h"
#include "login/screens/player_create_screen.h"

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
}

}  // namespace Tavro
