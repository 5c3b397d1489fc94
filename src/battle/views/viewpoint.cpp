/*
 * Tells from which side and in which mode a battle is seen: the camp comes from the battle agent,
 * the AR mode from a flag of the flow, and AR support from a test kept with the current game.
 */
#include "battle/views/viewpoint.h"

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/core/game.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct ARSupport {
    bool (*Test)() = nullptr;
};

}  // namespace

std::optional<HVCamp> SeenFromCamp() {
    const HVCamp own = HVBattleAgent::Instance().OwnerCamp;
    // A watcher sits behind Player1 when the adapter's check holds, else behind Player2, so it
    // gets a side either way.
    if (own == HVCamp::Obeserver) return BaseAdapter::Instance().CheckOwnSide(own) ? HVCamp::Player1 : HVCamp::Player2;
    if (own == HVCamp::Player1 || own == HVCamp::Player2) return own;
    return std::nullopt;
}

bool IsSeenInAR() {
    const auto* flow = GameFlow::Controller();
    return flow && flow->GetBool(GameFlow::IsAR);
}

bool IsARSupported() {
    const auto test = Engine::Game::Current().System<ARSupport>().Test;
    return test && test();
}

void SetARSupportTest(bool (*isSupported)()) { Engine::Game::Current().System<ARSupport>().Test = isSupported; }

}  // namespace Tavro::Gameplay::Halvane
