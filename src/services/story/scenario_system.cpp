/*
 * Mirrors the player's story progress from the misc data agent's events and sends the story's
 * requests through that same agent. The free functions and the switcher bracket the story mode:
 * entering stores the selected deck and sets the flow's flag, leaving clears the flag. Leaving
 * doesn't bring the deck back; that takes a call of SelectKeptDeck.
 */
#include "services/story/scenario_system.h"

#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"
#include "foundation/format.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

ScenarioSystem::ScenarioSystem() {
    auto& agent = HVMiscDataAgent::Instance();
    agent.MiscInfoDataCallback.Add(this, &ScenarioSystem::OnMiscInitHandler);
    agent.OnEventScenarioStateCallback.Add(this, &ScenarioSystem::UpdateState);
    agent.ScenarioRewardCallback.Add(this, &ScenarioSystem::OnGetRewardResp);
    Core::IGameServerConnection::OnForgetPlayer().Add(this, &ScenarioSystem::ForgetPlayer);
}

// ChapterProfessionTable stays as it is. Handlers still waiting for a reward are dropped without
// being called, and no event is raised.
void ScenarioSystem::ForgetPlayer() {
    CharProfession = {};
    SelectedChapter = SelectedSection = 0;
    CacheScenarioAttr = nullptr;
    _infoData = {};
    _callback = {};
}

ScenarioSystem& ScenarioSystem::Instance() {
    HVMiscDataAgent::Init();  // which makes this one, so it must not happen in the constructor
    return Engine::Game::Current().System<ScenarioSystem>();
}

void ScenarioSystem::OnMiscInitHandler() {
    // Relies on the agent holding its record by the time it raises this callback.
    const auto& record = *HVMiscDataAgent::Instance().MiscInfoData();
    _infoData = {record.ScenarioProgressMain, record.ScenarioProgressSub, record.ScenarioProgressState};
}

void ScenarioSystem::UpdateState(const HVScenarioInfoData& state) {
    // The new state is stored before anyone hears of it. Going from chapter 2 to 3 raises both
    // events, a step within chapter 2 only OnStateChanged.
    const int32_t chapterBefore = std::exchange(_infoData, state).ProgressMain;
    OnStateChanged();
    if (state.ProgressMain != chapterBefore) OnNewChapterUnlocked();
}

void ScenarioSystem::SendPassScenario() { HVMiscDataAgent::Instance().SendReqPassScenarioLevel(); }

void ScenarioSystem::SendGetReward(Foundation::Handler<void(HVMiscDataAck)> callback) {
    auto& agent = HVMiscDataAgent::Instance();
    // Those whose request was lost needn't hear of this one.
    if (!agent.IsAwaited(MiscDataCode::ReqGetScenarioLevelReward)) _callback = {};
    _callback.Add(std::move(callback));
    agent.SendReqGetScenarioLevelReward();
}

// The list is emptied before it is called, so a handler that asks again lands in the new list and
// waits for the next answer.
void ScenarioSystem::OnGetRewardResp(HVMiscDataAck ack) { std::exchange(_callback, {})(ack); }

namespace {

/// Each player of this device has their own.
std::string KeptDeckKey() { return Foundation::Format("DeckBeforeStory{0}", HVMiscDataAgent::Instance().PlayerID()); }

void SetInStory(bool isInside) {
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterScenario, isInside);
}

/// Not the component's own: its scene is gone long before the story mode is left.
void LeaveStory() {
    // Both ways out come through here, so a later re-login no longer touches the flag.
    Core::IGameServerConnection::OnReLogin().Remove(&LeaveStory);
    SetInStory(false);
}

}  // namespace

void KeepSelectedDeck() {
    auto& store = Engine::SettingsStore::Current();
    store.SetInt(KeptDeckKey(), HVCardAgent::Instance().SelectedDeckID());
    store.Flush();
}

void SelectKeptDeck() {
    auto& store = Engine::SettingsStore::Current();
    if (!store.Has(KeptDeckKey())) return;
    HVCardAgent::Instance().SendReqSelectDeck(store.GetInt(KeptDeckKey()));
    // Removed once used, or the next return would override a deck picked in the meantime.
    store.Delete(KeptDeckKey());
    store.Flush();
}

void ScenarioStateSwitcher::EnterScenario() {
    // Read before the flow is told, as the story has decks of its own.
    KeepSelectedDeck();
    Core::IGameServerConnection::OnReLogin().Add(&LeaveStory);
    SetInStory(true);
}

void ScenarioStateSwitcher::LeaveScenario() { LeaveStory(); }

void ScenarioStateSwitcher::Describe(Engine::Type<ScenarioStateSwitcher>& type) {
    type.Operation("EnterScenario", &ScenarioStateSwitcher::EnterScenario);
    type.Operation("LeaveScenario", &ScenarioStateSwitcher::LeaveScenario);
}

}  // namespace Tavro::Gameplay::Halvane
