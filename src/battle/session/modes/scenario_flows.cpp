/*
 * Puts a story scene before a battle and, after a win, another behind it. The two flows add a
 * scenario message ahead of the battle's own opening and after its own ending. The dispatcher
 * hears these messages, hands itself to the collector as not yet ready, and becomes ready again
 * when the scene calls ScenarioFinish. _state carries this: Play sets it, ScenarioFinish clears it
 * and IsReady reads it.
 */
#include "battle/session/modes/scenario_flows.h"

#include "battle/session/battle_agent.h"
#include "services/story/scenario_system.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

namespace MessageCmd = MessageSystem::MessageCmd;
using MessageSystem::ReadyCollector;

namespace {

bool HasPlayerWon() {
    const auto* field = HVBattleAgent::Instance().BattleField();
    return field && field->Winner == HVCamp::Player1;
}

}  // namespace

BaseFlow::Messages ScenarioBattleOpenFlow::PreRunEventNames() const {
    return {MessageCmd::OpeningScenario, MessageCmd::PreBattleOpening};
}

BaseFlow::Messages ScenarioBattleEndFlow::PostRunEventNames() const {
    return {MessageCmd::PostBattleEnding, MessageCmd::EndingScenario};
}

void ScenarioFlowEventDispatcher::Describe(Engine::Type<ScenarioFlowEventDispatcher>& type) {
    using Self = ScenarioFlowEventDispatcher;
    type.Fields(TAVRO_MEMBERS(Self, OnScenario, OnBattle, OnOpenUIReady, _openingScenarios, _endingScenarios));
    type.Operation("ScenarioFinish", &Self::ScenarioFinish);
}

void ScenarioFlowEventDispatcher::OnCreate() {
    MessageCmd::OpeningScenario.AddListener(this, &ScenarioFlowEventDispatcher::OnOpeningScenario);
    MessageCmd::OnBattleOpening.AddListener(this, &ScenarioFlowEventDispatcher::DeactivateScenarioScene);
    MessageCmd::EndingScenario.AddListener(this, &ScenarioFlowEventDispatcher::OnEndingScenario);
    MessageCmd::OnBattleEnding.AddListener(this, &ScenarioFlowEventDispatcher::SendScenarioBattleResult);
}

void ScenarioFlowEventDispatcher::OnOpeningScenario(const ReadyCollector& collector) {
    Play(ScenarioState::PlayingOp, _openingScenarios, collector);
}

void ScenarioFlowEventDispatcher::OnEndingScenario(const ReadyCollector& collector) {
    // Without a win, this object never joins the collector and _state stays as it is, so no ending
    // is waited for.
    if (HasPlayerWon()) Play(ScenarioState::PlayingEd, _endingScenarios, collector);
}

void ScenarioFlowEventDispatcher::Play(ScenarioState state, const Scenarios& scenarios,
                                       const ReadyCollector& collector) {
    // Set before the collector gets this object: IsReady would still say yes with None.
    _state = state;
    collector(this);
    OnScenario();
    const int32_t section = ScenarioSystem::Instance().SelectedSection;
    // Sections count from 1 and the vector from 0: with three scenes, section 3 shows
    // scenarios[2], while 0 and 4 show none.
    if (section < 1 || std::cmp_greater(section, scenarios.size())) return;
    if (const auto& scenario = scenarios[static_cast<size_t>(section - 1)]) scenario->SetActive(true);
}

void ScenarioFlowEventDispatcher::ScenarioFinish() {
    // Only the opening leads into the battle, so the state has to be read before it is reset.
    if (_state == ScenarioState::PlayingOp) OnBattle();
    _state = ScenarioState::None;
}

void ScenarioFlowEventDispatcher::SendScenarioBattleResult(const ReadyCollector&) {
    auto& story = ScenarioSystem::Instance();
    if (HasPlayerWon() && story.IsSelectingLatest()) story.SendPassScenario();
}

}  // namespace Tavro::Gameplay::Halvane
