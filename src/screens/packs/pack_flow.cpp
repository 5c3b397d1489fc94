#include "screens/packs/pack_flow.h"

#include <algorithm>
#include <string>

#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"
#include "foundation/message_manager.h"
#include "framework/message_cmd.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {

Engine::Routine BoosterPackFlowHelper::Run(std::string command) {
    const Engine::Ref<BoosterPackFlowHelper> self = this;  // the routine may outlive its scene
    _members.clear();
    MessageSystem::Message<MessageSystem::ReadyCollector>(command).Broadcast(
        {this, &BoosterPackFlowHelper::CollectCheckReadyAction});
    while (self && !CheckReady())
        co_await Engine::NextFrame();
    if (self) CurrentStateGetReady();
}

void BoosterPackFlowHelper::CollectCheckReadyAction(MessageSystem::ICheckReady* member) {
    if (member) _members.emplace_back(member);
}

bool BoosterPackFlowHelper::CheckReady() const {
    return std::ranges::all_of(_members, [](const auto& member) { return !member || member->IsReady(); });
}

void BoosterPackFlowHelper::Trigger(AnimParams trigger) { _flowAnimator->SetTrigger(Foundation::EnumName(trigger)); }

void BoosterPackFlowHelper::Describe(Engine::Type<BoosterPackFlowHelper>& type) {
    type.Required(TAVRO_MEMBERS(BoosterPackFlowHelper, _flowAnimator));
    type.Operation("TriggerOpenPack", &BoosterPackFlowHelper::TriggerOpenPack);
    type.Operation("TriggerClosePack", &BoosterPackFlowHelper::TriggerClosePack);
    type.Operation("CurrentStateGetReady", &BoosterPackFlowHelper::CurrentStateGetReady);
    type.Operation("TriggerPlayPackOpening", &BoosterPackFlowHelper::TriggerPlayPackOpening);
    type.Operation("TriggerSkipPackOpening", &BoosterPackFlowHelper::TriggerSkipPackOpening);
}

void BoosterPackFlowTrigger::OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) {
    if (auto* flow = animator.Object().Get<BoosterPackFlowHelper>())
        Framework::SingletonHost::StartRoutine(flow->Run(_command));
}

void BoosterPackFlowTrigger::Describe(Engine::Type<BoosterPackFlowTrigger>& type) {
    type.Inherit<Core::StateEvent>();
    type.Fields(TAVRO_MEMBERS(BoosterPackFlowTrigger, _command));
}

}  // namespace Tavro::Gameplay::Halvane
