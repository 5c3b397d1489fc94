#include "services/story/scenario_system.h"

#include "flow/machine/game_flow.h"
#include "services/agents/misc_data_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

ScenarioSystem::ScenarioSystem() {
    auto& agent = HVMiscDataAgent::Instance();
    agent.MiscInfoDataCallback.Add(this, &ScenarioSystem::OnMiscInitHandler);
    agent.OnEventScenarioStateCallback.Add(this, &ScenarioSystem::UpdateState);
    agent.ScenarioRewardCallback.Add(this, &ScenarioSystem::OnGetRewardResp);
}

ScenarioSystem& ScenarioSystem::Instance() {
    HVMiscDataAgent::Init();  // which makes this one, so it must not happen in the constructor
    return Engine::Game::Current().System<ScenarioSystem>();
}

void ScenarioSystem::OnMiscInitHandler() {
    const auto& record = *HVMiscDataAgent::Instance().MiscInfoData();
    _infoData = {record.ScenarioProgressMain, record.ScenarioProgressSub, record.ScenarioProgressState};
}

void ScenarioSystem::UpdateState(const HVScenarioInfoData& state) {
    const int32_t chapterBefore = std::exchange(_infoData, state).ProgressMain;
    OnStateChanged();
    if (state.ProgressMain != chapterBefore) OnNewChapterUnlocked();
}

void ScenarioSystem::SendPassScenario() { HVMiscDataAgent::Instance().SendReqPassScenarioLevel(); }

void ScenarioSystem::SendGetReward(Foundation::Handler<void(HVMiscDataAck)> callback) {
    _callback.Add(std::move(callback));
    HVMiscDataAgent::Instance().SendReqGetScenarioLevelReward();
}

void ScenarioSystem::OnGetRewardResp(HVMiscDataAck ack) { std::exchange(_callback, {})(ack); }

namespace {

void SetInStory(bool isInside) {
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterScenario, isInside);
}

/// Not the component's own: its scene is gone long before the story mode is left.
void LeaveStory() {
    Core::IGameServerConnection::OnReLogin().Remove(&LeaveStory);
    SetInStory(false);
}

}  // namespace

void ScenarioStateSwitcher::EnterScenario() {
    Core::IGameServerConnection::OnReLogin().Add(&LeaveStory);
    SetInStory(true);
}

void ScenarioStateSwitcher::LeaveScenario() { LeaveStory(); }

void ScenarioStateSwitcher::Describe(Engine::Type<ScenarioStateSwitcher>& type) {
    type.Operation("EnterScenario", &ScenarioStateSwitcher::EnterScenario);
    type.Operation("LeaveScenario", &ScenarioStateSwitcher::LeaveScenario);
}

}  // namespace Tavro::Gameplay::Halvane
