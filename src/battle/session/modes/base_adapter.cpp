/*
 * Links the running battle to its scene through one adapter per game mode. Instance picks the
 * adapter by the battle agent's mode from a pool kept in the game's systems. Init subscribes to
 * the agent's events, lets the mode set itself up, then runs the mode's init flow; Release undoes
 * this. In between, the events drive the unit managers and the mode's own hooks, and views ask the
 * adapter about sides, colours and cells.
 */
#include "battle/session/modes/base_adapter.h"

#include <map>

#include "battle/session/battle_agent.h"
#include "battle/session/modes/battle_adapter.h"
#include "battle/session/modes/init_flows.h"
#include "battle/session/modes/ui_color.h"
#include "battle/views/units/unit_managers.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

using Framework::DebugLogger;

BaseAdapter* AdapterPool::Get(GameplayMode mode) {
    auto& adapters = Engine::Game::Current().System<std::map<GameplayMode, std::unique_ptr<BaseAdapter>>>();
    // An unknown mode stores null, so its error is logged once and later calls return that null
    // quietly. Instance dereferences the result and needs a mode that Create knows.
    if (!adapters.contains(mode)) adapters[mode] = Create(mode);
    return adapters[mode].get();
}

std::unique_ptr<BaseAdapter> AdapterPool::Create(GameplayMode mode) {
    switch (mode) {
        case GameplayMode::Battle: return std::make_unique<BattleAdapter>();
        case GameplayMode::Reinit: return std::make_unique<ReinitAdapter>();
        case GameplayMode::Observer: return std::make_unique<ObserverAdapter>();
        case GameplayMode::Replay: return std::make_unique<ReplayAdapter>();
        case GameplayMode::Arcade: return std::make_unique<ArcadeAdapter>();
    }
    DebugLogger::LogError("[AdapterPool.Create] None Define Adapter!");
    return nullptr;
}

BaseAdapter& BaseAdapter::Instance() { return *AdapterPool::Get(HVBattleAgent::Instance().Mode); }

Engine::Routine BaseAdapter::Init() {
    // Subscribed before the flow runs, so that events raised while it waits are heard. IsReady
    // turns true only after AfterInit.
    RegistBattleAgentEvent();
    StartGameSetting();
    const auto flow = InitFlowFactory::Create(HVBattleAgent::Instance().Mode);
    flow->BeforeInit();
    co_await flow->WaitInit();
    flow->AfterInit();
    _isReady = true;
}

void BaseAdapter::Release() {
    _isReady = false;
    UnitBaseManager::ClearAll();
    EndGameSetting();
    // Ends the subscriptions, which are all tied to this object.
    _binding.reset();
}

void BaseAdapter::RegistBattleAgentEvent() {
    // A fresh binding replaces one left from an earlier Init, so handlers don't pile up on an
    // adapter that serves many battles.
    _binding.emplace();
    auto& agent = HVBattleAgent::Instance();
    Follow(agent.OnBattleStartEvent, [this] { StartGame(); });
    Follow(agent.OnBattleResultEvent, [this] { ResultGame(); });
    Follow(agent.OnPlayEmoticonEvent, [this](HVCamp camp, int32_t emojiId) { PlayEmoticon(camp, emojiId); });
    Follow(agent.OnBattleResultEvent, &EntityUnitManager::SetAllUnitsIdle);
    Follow(agent.OnUnitDeployEvent, &UnitBaseManager::SetDeploy);
    Follow(agent.OnUnitDeadEvent, &UnitBaseManager::SetDead);
    Follow(agent.OnUnitVanishEvent, &EntityUnitManager::SetVanish);
    Follow(agent.OnUnitTouchDownEvent, &EntityUnitManager::SetTouchDown);
    Follow(agent.OnUnitMissileEvent, &EntityUnitManager::FireMissile);
    Follow(agent.OnUnitScaleChangeEvent, &EntityUnitManager::ChangeScale);
    Follow(agent.OnUnitMoveEvent, &EntityUnitManager::SetMove);
    // The ticker of a replay or arcade battle starts with the fighting phase.
    MessageSystem::MessageCmd::OnBattleFighting.AddListener(
        &*_binding, [&agent](const MessageSystem::ReadyCollector&) { agent.FinishFlowWaiting(); });
}

void BaseAdapter::DisplayCard(const HVDeployInfoData& command) {
    MessageSystem::MessageCmd::DisplayCard.Broadcast(command);
}

void BaseAdapter::PlayEmoticon(HVCamp camp, int32_t emojiId) {
    MessageSystem::MessageCmd::PlayEmoticon.Broadcast(camp, emojiId);
}

Engine::Colour BaseAdapter::GetCampColor(HVCamp camp) const {
    return CheckOwnSide(camp) ? UIColor::Instance().HeadColorPlayer : UIColor::Instance().HeadColorEnemy;
}

GridShares BaseAdapter::GetGridPercent() const {
    const auto* field = HVBattleAgent::Instance().BattleField();
    // Without a field both shares are 0, but the total still comes from the rules.
    return {field ? field->GridP1() : 0, field ? field->GridP2() : 0, BattleRules::Get().GridTotalNum};
}

bool BaseAdapter::CheckPerfectWin() const {
    const auto* field = HVBattleAgent::Instance().BattleField();
    if (!field) return false;
    // If there were 100 cells, Player1 winning with 100 is perfect and with 99 is not. Holding all
    // cells without being the winner doesn't count.
    const auto [gridP1, gridP2, total] = GetGridPercent();
    return (field->Winner == HVCamp::Player1 && gridP1 == total) ||
           (field->Winner == HVCamp::Player2 && gridP2 == total);
}

// For a watcher who didn't fight, Player1 and the observers are the own side and Player2 is not.
// For one who fought in camp 2, only Player2 is.
bool WatchingAdapter::CheckOwnSide(HVCamp camp) const {
    if (camp > HVCamp::Player2) {
        DebugLogger::LogError("[{0}.CheckOwnSide] Undefine {1}'s side.", _name, camp);
        return false;
    }
    const auto* own = HVBattleAgent::Instance().TryGetPlayerInfoDataByID(OwnPlayerId());
    const auto seenFrom = own ? static_cast<HVCamp>(own->CampId) : HVCamp::Player1;
    if (camp != HVCamp::Obeserver) return camp == seenFrom;
    if (seenFrom == HVCamp::Obeserver) {
        // Here own can't be null, because a missing player is seen from Player1. The answer after
        // this error is false.
        DebugLogger::LogError("[{0}.CheckOwnSide] Player Camp Can't be Observer side. ID: {1}, Name: {2}.", _name,
                              own->PlayerId, own->PlayerName);
    }
    return seenFrom == HVCamp::Player1;  // the observers sit behind camp 1
}

}  // namespace Tavro::Gameplay::Halvane
