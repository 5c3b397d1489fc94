#pragma once

#include <string>
#include <vector>

#include "engine/animation/state_behaviour.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "framework/message_cmd.h"
#include "framework/state_event.h"

namespace Tavro::Engine {

class Animator;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The triggers of the pack show's machine.
TAVRO_ENUM(AnimParams, int32_t, OpenPack, ClosePack, StateGetReady, PlayPackOpening, SkipPackOpening)

/// Moves the pack show's machine on, and holds a state until all who take part in it are ready.
class BoosterPackFlowHelper : public Engine::Component {
public:
    /// Broadcasts the command with a collector, waits for all who join, and sets StateGetReady.
    Engine::Routine Run(std::string command);
    void CollectCheckReadyAction(MessageSystem::ICheckReady* member);
    bool CheckReady() const;

    void TriggerOpenPack() { Trigger(AnimParams::OpenPack); }
    void TriggerClosePack() { Trigger(AnimParams::ClosePack); }
    void CurrentStateGetReady() { Trigger(AnimParams::StateGetReady); }
    void TriggerPlayPackOpening() { Trigger(AnimParams::PlayPackOpening); }
    void TriggerSkipPackOpening() { Trigger(AnimParams::SkipPackOpening); }

    static void Describe(Engine::Type<BoosterPackFlowHelper>& type);

private:
    void Trigger(AnimParams trigger);

    Engine::Ref<Engine::Animator> _flowAnimator;
    std::vector<Engine::Ref<MessageSystem::ICheckReady>> _members;
};

/// Makes its state a step of the pack show.
class BoosterPackFlowTrigger : public Core::StateEvent {
public:
    static void Describe(Engine::Type<BoosterPackFlowTrigger>& type);

private:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    std::string _command;
};

}  // namespace Tavro::Gameplay::Halvane
