#include "battle/session/modes/phase_flows.h"

#include <algorithm>

#include "battle/session/battle_agent.h"
#include "engine/core/guard.h"
#include "engine/input/event_system.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/additive_scenes.h"
#include "flow/scenes/multi_scene_manager.h"

namespace Tavro::Gameplay::Halvane {

using Engine::NextFrame;
using Engine::Routine;

void BaseFlow::Describe(Engine::Type<BaseFlow>& type) {
    type.Fields(TAVRO_MEMBERS(BaseFlow, _sceneNameList, _sceneNameListAR));
}

Routine BaseFlow::Run() {
    co_await BroadcastMessageEvent(PreRunEventNames());
    co_await LoadScene();
    co_await BroadcastMessageEvent(OnRunEventNames());
    co_await UnloadScene();
    co_await BroadcastMessageEvent(PostRunEventNames());
}

Routine BaseFlow::BroadcastMessageEvent(Messages messages) {
    const MessageSystem::ReadyCollector collector(this, &BaseFlow::CollectCheckReadyAction);
    const auto isReady = [](const auto& member) { return !member || member->IsReady(); };
    for (const auto& message : messages) {
        CheckReadyList.clear();
        Engine::Guard(this, [&] { message.Broadcast(collector); });  // one broken panel must not hold the player here
        while (!std::ranges::all_of(CheckReadyList, isReady))
            co_await NextFrame();
    }
}

void BaseFlow::CollectCheckReadyAction(MessageSystem::ICheckReady* member) {
    if (member) CheckReadyList.emplace_back(member);
}

const std::vector<std::string>& BaseFlow::SceneNames() const {
    const auto* flow = GameFlow::Controller();
    return flow && flow->GetBool(GameFlow::IsAR) ? _sceneNameListAR : _sceneNameList;
}

Routine BaseFlow::LoadScene() { return Framework::LoadSceneAdditiveUtility::ILoadSceneAdditive(SceneNames()); }

Routine BaseFlow::UnloadScene() {
    Framework::LoadSceneAdditiveUtility::UnloadScenes(SceneNames());
    co_await NextFrame();
}

Routine BattleOpenFlow::LoadScene() { co_await NextFrame(); }
Routine BattleEndFlow::UnloadScene() { co_await NextFrame(); }

void BattleFightFlow::OnCreate() {
    MessageSystem::MessageCmd::OnBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector& collector) { collector(this); });
}

bool BattleFightFlow::IsReady() const { return !HVBattleAgent::Instance().IsBattleReady(); }

// --- The order of the phases ---

void BattleFlowHelper::Describe(Engine::Type<BattleFlowHelper>& type) {
    type.Required(TAVRO_MEMBERS(BattleFlowHelper, _openFlow, _fightFlow, _endFlow));
}

void BattleFlowHelper::OnStart() { StartRoutine(RunPhases()); }

Routine BattleFlowHelper::RunPhases() {
    const auto& agent = HVBattleAgent::Instance();
    while (!agent.IsBattleReady())
        co_await NextFrame();
    while (agent.IsFastForwarding() || Framework::MultiSceneManager::Instance()->Progress() < 1)
        co_await NextFrame();

    BlockInput(true);
    co_await _openFlow->Run();
    BlockInput(false);
    co_await _fightFlow->Run();
    // Another battle that has come in the middle of this one has taken its place: this one has no result.
    if (!agent.IsFighterInfoReady) co_await _endFlow->Run();
    LeaveBattle();
}

void BattleFlowHelper::BlockInput(bool block) {
    if (std::exchange(_blocksInput, block) != block) Engine::EventSystem::Current().SetEnabled(!block);
}

void BattleFlowHelper::LeaveBattle() {
    auto* flow = GameFlow::Controller();
    if (!flow) return;
    flow->SetBool(GameFlow::EnterGameplay, false);
    if (flow->GetBool(GameFlow::EnterBroadcastRoom)) flow->SetBool(GameFlow::EnterBroadcast, false);
}

// --- Joining from a scene ---

void BattleFlowMessageReceivor::OnReceiverAction(const MessageSystem::ReadyCollector& collector) {
    MessageReceivorBase::OnReceiverAction(collector);
    collector(this);
    StartRoutine(RunWaitActions());
}

Routine BattleFlowMessageReceivor::RunWaitActions() {
    _isReady = false;
    const auto actions = WaitActionList;
    for (const auto& action : actions)
        co_await action();
    _isReady = true;
}

}  // namespace Tavro::Gameplay::Halvane
