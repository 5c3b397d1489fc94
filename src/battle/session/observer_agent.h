#pragma once

#include <string>

#include "engine/core/scene_event.h"
#include "records/match_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// Asks to watch the battles of others. Once the server lets the player in, the battle comes from the battle service.
class HVObserverAgent : public GameAgent<HVObserverAgent> {
public:
    HVObserverAgent();

    /// For that player's battles to come.
    void SendReqRegister(int64_t playerId);
    void SendReqUnregister();
    /// For a battle that runs, as the player's presence names it.
    void SendReqJoin(int64_t playerId, int64_t battlefieldUid, const std::string& tarServerName);
    void OnClientCommand(const ConsoleWords& words);

    Foundation::Event<HVObserverAck> OnRespRegisterAck, OnRespUnregisterAck, OnEventJoinAck;

private:
    void ForgetPlayer() override {}
    void OnRespRegister(const HVObserverPayloadResp& answer);
    void OnRespUnregister(const HVObserverPayloadResp& answer);
    void OnRespJoin(const HVObserverPayloadResp& answer);
    void OnEventJoin(const HVObserverPayloadResp& answer);
};

/// Buttons that put the player into the queue of observers and take them out. It shows which holds when it starts.
class ObserverRegister : public Engine::Component {
public:
    /// As far as these buttons know.
    static bool& IsObserverInQueue();

    void RegisterObserver();
    void UnregisterObserver();
    static void Describe(Engine::Type<ObserverRegister>& type);

    bool InitStart = true;

private:
    void OnStart() override;
    Engine::Routine Restore();

    Engine::SceneEvent<bool> _eventEnable, _eventDisable;
};

}  // namespace Tavro::Gameplay::Halvane
