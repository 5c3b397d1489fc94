#include "screens/lobby/waiting_blocker.h"

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

void WaitingBlocker::OnCreate() {
    MessageSystem::MessageCmd::ActivateWaitingUI.AddListener(this, &WaitingBlocker::Show);
    MessageSystem::MessageCmd::InactivateWaitingUI.AddListener(this, &WaitingBlocker::Hide);
}

void WaitingBlocker::Show() {
    StopAllRoutines();
    _cover->SetActive(true);
    StartRoutine(GiveUp());
}

void WaitingBlocker::Hide() {
    StopAllRoutines();
    _cover->SetActive(false);
}

Engine::Routine WaitingBlocker::GiveUp() {
    co_await Engine::Seconds(Patience);
    Framework::DebugLogger::LogWarning("[WaitingBlocker] No answer after {0} s.", Patience);
    _cover->SetActive(false);
}

void WaitingBlocker::Describe(Engine::Type<WaitingBlocker>& type) {
    type.Required(TAVRO_MEMBERS(WaitingBlocker, _cover));
    type.Operation("Show", &WaitingBlocker::Show).Operation("Hide", &WaitingBlocker::Hide);
}

}  // namespace Tavro::Gameplay::Halvane
