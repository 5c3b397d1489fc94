#pragma once

#include <memory>

#include "flow/states/game_data_load_event.h"
#include "services/login/older/player_creator.h"

// The states of the older login's flow, content/Flow/OlderLogin.json.

namespace Tavro::Gameplay::Core::PlayerInfo {

TAVRO_ENUM(DataStatus, int32_t, Unget = 0, Processing = 1, Ready = 2)

/// Enters the game, and leaves the ids in the data store.
class PlayerInfoManager : public Foundation::Tracked {
public:
    PlayerInfoManager();

    DataStatus PlayerDataStatus = DataStatus::Unget;  ///< for its owner to keep

    void EnterGame(Foundation::Handler<void(bool isSuccess)> callback);

private:
    void OnEnterGame(Common::EnterGameRespCmdHelper::EnterGameResult result, int64_t memberId, int64_t playerId);

    EnterGameAgent _agent;
    Login::AnswerDeadline _deadline;
    Foundation::Handler<void(bool)> _callback;
};

}  // namespace Tavro::Gameplay::Core::PlayerInfo

namespace Tavro::Gameplay::GameFlows::StateEvent {

/// Opens the login screen, and has its buttons lock the input.
class LoginEvent : public Core::LoadMultiSceneEvent {
public:
    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnFinishLoginHandler(bool connectionSuceeded);
    static void Describe(Engine::Type<LoginEvent>& type) { type.Inherit<LoadMultiSceneEvent>(); }

private:
    void OnLoadingFinished();
};

/// Ends at once when the account has a player; else opens the creation screen, its first scene.
class PlayerCreateEvent : public Core::GameDataLoadEvent {
public:
    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<PlayerCreateEvent>& type) { type.Inherit<GameDataLoadEvent>(); }

private:
    void OnSceneLoaded();
    void Finish();

    std::shared_ptr<Core::PlayerCreate::PlayerCreator> _creator;
};

class EnterGameEvent : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    static void Describe(Engine::Type<EnterGameEvent>&) {}

private:
    static Engine::Routine ReloginWhenRead();
    void OnEnterGame(bool isSuccess);

    std::shared_ptr<Core::PlayerInfo::PlayerInfoManager> _manager;
};

/// Ends a flow that has stood in for the game's own, and sets a trigger of that one.
class ReturnToGameFlowEvent : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo&, int) override;
    static void Describe(Engine::Type<ReturnToGameFlowEvent>& type);

private:
    std::string _trigger = "IsFinished";
};

}  // namespace Tavro::Gameplay::GameFlows::StateEvent
