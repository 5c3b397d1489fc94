#pragma once

#include "engine/core/routine.h"
#include "records/match_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// What kind of battle runs. Reinit is a played battle that was rejoined; arcade covers story and tutorial too.
TAVRO_ENUM(GameplayMode, int32_t, Battle = 0, Reinit = 1, Observer = 2, Replay = 3, Arcade = 4)

/// Matchmaking, and the step that takes the game flow into a battle. The battle itself comes from the battle service.
class HVMatchAgent : public GameAgent<HVMatchAgent> {
public:
    using Callback = Foundation::Handler<void(HVMatchAck)>;

    HVMatchAgent();

    // While the callback of a request waits for its answer, no other request of that kind is sent.
    void SendReqMatchFree(Callback callback = {});
    void SendReqMatchRank(Callback callback = {});
    void SendReqCancelMatch(Callback callback = {});
    void OnClientCommand(const ConsoleWords& words);

    /// Once no scene change is under way, calls back and moves the flow into the battle's state. The tutorial moves the
    /// flow itself.
    void BattleStart(GameplayMode mode, Foundation::Handler<void()> onSceneLoaded = {});

    /// The search has found an opponent.
    Foundation::Event<> OnEventBattleStartCallback;
    /// The server has given up the search.
    Foundation::Event<HVMatchAck> OnEventBattleCanceledCallback;

private:
    void ForgetPlayer() override { _callbackReqMatchFree = _callbackReqMatchRank = _callbackReqCancelMatch = nullptr; }
    void Ask(CommandCode code, std::string_view kind, Callback& pending, Callback callback);
    void OnRespMatchFree(HVMatchAck ack);
    void OnRespMatchRank(HVMatchAck ack);
    void OnRespCancelMatch(HVMatchAck ack);
    void OnEventBattleStart();
    void OnEventBattleCanceled();
    static Engine::Routine WaitSceneStateAndBattleStart(GameplayMode mode, Foundation::Handler<void()> onSceneLoaded);

    Callback _callbackReqMatchFree, _callbackReqMatchRank, _callbackReqCancelMatch;
};

}  // namespace Tavro::Gameplay::Halvane
