#pragma once

#include <optional>
#include <string>

#include "engine/core/scene_event.h"
#include "records/battle_records.h"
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
    /// For a battle that runs, as the player's presence names it. One for a page is left again if the page has gone by
    /// the time it comes; the console's has none.
    void SendReqJoin(int64_t playerId, int64_t battlefieldUid, const std::string& tarServerName,
                     const Foundation::Tracked* page = nullptr);
    void OnClientCommand(const ConsoleWords& words);

    /// Whose battles the player no longer wants to watch, as long as the servers may still reserve them; 0 for
    /// nobody's.
    int64_t GivenUpId = 0;
    /// A battle has come. False when it is one to watch for which nobody waits any more: spectators of a room always
    /// do, and so does who fights.
    bool TakeBattle(const HVInitInfoData& battle);

    Foundation::Event<HVObserverAck> OnRespRegisterAck, OnRespUnregisterAck, OnEventJoinAck;

private:
    using Page = std::optional<Foundation::Ref<const Foundation::Tracked>>;

    void ForgetPlayer() override;
    void OnRespRegister(const HVObserverPayloadResp& answer);
    void OnRespUnregister(const HVObserverPayloadResp& answer);
    void OnRespJoin(const HVObserverPayloadResp& answer);
    void OnEventJoin(const HVObserverPayloadResp& answer);

    Page _asking;  // for the last battle that was asked for
    Page _joined;  // for the next one that comes: the server has let the player in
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
