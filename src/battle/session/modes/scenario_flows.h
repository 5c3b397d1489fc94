#pragma once

#include <vector>

#include "battle/session/modes/phase_flows.h"

// A battle of the story stands between two scenes of it.
namespace Tavro::Gameplay::Halvane {

class ScenarioBattleOpenFlow : public BattleOpenFlow {
public:
    static void Describe(Engine::Type<ScenarioBattleOpenFlow>& type) { type.Inherit<BattleOpenFlow>(); }

private:
    Messages PreRunEventNames() const override;
};

class ScenarioBattleEndFlow : public BattleEndFlow {
public:
    static void Describe(Engine::Type<ScenarioBattleEndFlow>& type) { type.Inherit<BattleEndFlow>(); }

private:
    Messages PostRunEventNames() const override;
};

TAVRO_ENUM(ScenarioState, int32_t, None = 0, PlayingOp = 1, PlayingEd = 2)

/// Plays the picked section's opening and, after a win, its ending; and tells the server of a section newly passed.
class ScenarioFlowEventDispatcher : public Engine::Component, public MessageSystem::ICheckReady {
public:
    /// A scene of the story begins; the opening one is over; the battle's own opening is there.
    Engine::SceneEvent<> OnScenario, OnBattle, OnOpenUIReady;

    /// For the scene that plays, when it has reached its end.
    void ScenarioFinish();
    bool IsReady() const override { return _state == ScenarioState::None; }
    static void Describe(Engine::Type<ScenarioFlowEventDispatcher>& type);

private:
    using Scenarios = std::vector<Engine::Ref<Engine::SceneObject>>;  // of section 1 first

    void OnCreate() override;
    void OnOpeningScenario(const MessageSystem::ReadyCollector& collector);
    void OnEndingScenario(const MessageSystem::ReadyCollector& collector);
    void DeactivateScenarioScene(const MessageSystem::ReadyCollector&) { OnOpenUIReady(); }
    void SendScenarioBattleResult(const MessageSystem::ReadyCollector&);
    void Play(ScenarioState state, const Scenarios& scenarios, const MessageSystem::ReadyCollector& collector);

    Scenarios _openingScenarios, _endingScenarios;
    ScenarioState _state = ScenarioState::None;
};

}  // namespace Tavro::Gameplay::Halvane
