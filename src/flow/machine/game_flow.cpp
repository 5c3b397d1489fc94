/*
 * Finds the animator on a holder's object, enables it and publishes it for the static Controller()
 * calls. The core holder also copies two start-up switches into the machine.
 */
#include "flow/machine/game_flow.h"

#include "engine/core/game.h"
#include "flow/machine/game_flow_config.h"

namespace Tavro::Gameplay {

namespace {

// Holder only keeps the slots apart: the core and the Halvane GameFlow publish separately, even
// when both name the same machine.
template <class Holder>
struct PublishedMachine {
    Engine::Ref<Engine::Animator> Machine;

    static Engine::Ref<Engine::Animator>& Current() {
        return Engine::Game::Current().System<PublishedMachine>().Machine;
    }
};

template <class Holder>
Engine::Animator& Publish(Holder& holder) {
    Engine::Animator* machine = holder.Animator();
    if (!machine) throw std::logic_error("The object of a GameFlow has no Animator.");
    machine->SetEnabled(true);
    PublishedMachine<Holder>::Current() = machine;
    return *machine;
}

}  // namespace

Engine::Animator* Core::GameFlow::Controller() { return PublishedMachine<GameFlow>::Current().Get(); }

void Core::GameFlow::TakeOver() {
    Engine::Animator& machine = Publish(*this);
    // These are copies: a later change in the configuration isn't passed on here until TakeOver
    // runs again.
    machine.SetBool(SkipLogin, GameFlowConfig::Instance().SkipLogin);
    machine.SetBool(SkipWebConfig, GameFlowConfig::Instance().SkipWebConfig);
}

Engine::Animator* Halvane::GameFlow::Controller() { return PublishedMachine<GameFlow>::Current().Get(); }

void Halvane::GameFlow::OnStart() { Publish(*this); }

}  // namespace Tavro::Gameplay
