#include "battle/session/modes/init_flows.h"

#include "assets/frame_waits.h"
#include "battle/session/battle_agent.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// The server starts the loop, once both fighters have loaded.
class BattleFlow : public IInitFlow {
    void BeforeInit() override { HVBattleAgent::Instance().SendEventFromClientLoadDone(); }
};

class ReplayFlow : public IInitFlow {
protected:
    void BeforeInit() override { HVBattleAgent::Instance().StartBattleLoop(); }
};

/// Comes into a battle that may have units already.
class ObserverFlow : public ReplayFlow {
    void AfterInit() override { HVBattleAgent::Instance().SpawnAllUnit(); }
};

class ReinitFlow : public ObserverFlow {
    void BeforeInit() override {
        HVBattleAgent::Instance().SendEventFromClientLoadDone();
        ReplayFlow::BeforeInit();
    }
};

using ArcadeFlow = ReinitFlow;

}  // namespace

Engine::Routine IInitFlow::WaitInit() { co_await Framework::LaterFrame(); }

std::unique_ptr<IInitFlow> InitFlowFactory::Create(GameplayMode mode) {
    switch (mode) {
        case GameplayMode::Battle: return std::make_unique<BattleFlow>();
        case GameplayMode::Reinit: return std::make_unique<ReinitFlow>();
        case GameplayMode::Observer: return std::make_unique<ObserverFlow>();
        case GameplayMode::Replay: return std::make_unique<ReplayFlow>();
        case GameplayMode::Arcade: return std::make_unique<ArcadeFlow>();
    }
    Framework::DebugLogger::LogError("[InitFlowFactory.Create] None Define InitFlow!");
    return nullptr;
}

}  // namespace Tavro::Gameplay::Halvane
