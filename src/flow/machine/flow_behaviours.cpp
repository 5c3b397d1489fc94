/*
 * Lets buttons, clips and states move the flow on by setting triggers on the machine that
 * GameFlow::Controller() gives. GameFlowRestartEvent goes the other way and clears triggers, on
 * the machine that entered its state. ScreenNeverSleepHelper touches only the device.
 */
#include "flow/machine/flow_behaviours.h"

#include "engine/device/device.h"
#include "engine/panels/panels.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/multi_scene_manager.h"

namespace Tavro::Gameplay::Core {

void GameFlowTrigger::Trigger() {
    if (Engine::Animator* flow = GameFlow::Controller()) flow->SetTrigger(Name);
}

void GameFlowTrigger::Describe(Engine::Type<GameFlowTrigger>& type) {
    type.Fields(TAVRO_MEMBERS(GameFlowTrigger, Name));
    type.Operation("Trigger", &GameFlowTrigger::Trigger);
}

void GameFlowFinishEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

void GameFlowFinishButton::OnGui() {
    auto& panels = Engine::Panels::Current();
    panels.Label({10, 50, 240, 40}, "GameFlow : Gameplay");
    // Until the button is pressed, OnGui draws and returns here.
    if (!panels.Button({10, 100, 240, 40}, "Return to Previous Flow")) return;
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    // The button goes with its first press, so it doesn't set the trigger again in a later state.
    Object().Destroy();
}

void ScreenNeverSleepHelper::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    Engine::Device::Current().ScreenMaySleep = false;
    Framework::DebugLogger::Log("[ScreenNeverSleepHelper.OnStateEnter] Done.");
}

void GameFlowRestartEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo&, int) {
    Framework::MultiSceneManager::Instance()->AbandonChange();
    // Booleans and integers, such as SkipLogin or NextStateType, keep their values in this loop.
    for (const Engine::AnimatorParameter& parameter : machine.Machine()->Parameters) {
        if (parameter.Kind == Engine::AnimatorParameterKind::Trigger) machine.ResetTrigger(parameter.Id);
    }
}

}  // namespace Tavro::Gameplay::Core
