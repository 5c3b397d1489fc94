#pragma once

#include "flow/states/game_data_load_event.h"
#include "flow/states/game_data_loader_helper.h"
#include "services/login/pipeline/player_login.h"

// The login's states and steps in the game's flow.

namespace Tavro::Core::GameFlows::StateEvent {

/// Opens the login screen, or the scene that signs in without one.
class LoginEvent : public Gameplay::Core::LoadingSceneEvent {
public:
    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    static void Describe(Engine::Type<LoginEvent>& type);

private:
    bool _skipLogin = false;
};

}  // namespace Tavro::Core::GameFlows::StateEvent

namespace Tavro::GameModel::LoginSystem {

/// Signs in without a screen, with the saved account or in the way that it is told, until it has succeeded.
class FastLoginOrEnterGameLoaderHelper : public Gameplay::Core::GameDataLoaderHelper {
public:
    Engine::Routine PreloadHandler() override;
    static void Describe(Engine::Type<FastLoginOrEnterGameLoaderHelper>& type);

private:
    void CheckIsNeedClearRecord() const;
    Engine::Routine FastLoginBehaviour();
    Engine::Routine FirstLogin(PlayerLogin::Options options, PlayerLogin::Finished onFinish) const;
    void OnLoginFinish(bool isSuccess, IState*);

    AccountServiceLoginWay _loginWay = AccountServiceLoginWay::Guest;
    bool _isNeedClearRecord = false;
    bool _isCanShowUI = true;
    bool _isSucess = false;
};

/// Enters the game when the member has a player; else opens the state's scenes, in which one is created.
class PlayerCreateLoadEvent : public Gameplay::Core::GameDataLoadEvent {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    static void Describe(Engine::Type<PlayerCreateLoadEvent>& type) { type.Inherit<GameDataLoadEvent>(); }

private:
    Engine::Routine EnterOrCreate();
    void OpenCreation();

    Engine::Routine _enterGame;
};

}  // namespace Tavro::GameModel::LoginSystem
