/*
 * Switches a component on and off and starts or ends its routines. The flags live here, while
 * enable and disable hooks are left to LifeCycle and the routines to the running game, which knows
 * them by their owner.
 */
#include "engine/core/component.h"

#include "engine/core/game.h"
#include "engine/core/life_cycle.h"

namespace Tavro::Engine {

Described::~Described() { EndLifetime(); }

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    // Stored before LifeCycle is told, so a hook that sets the same value again returns at once.
    _enabled = enabled;
    if (!_object) return;
    _object->MarkChanged();
    if (_object->Scene()) LifeCycle::Current().EnabledChanged(*this);
}

bool Component::IsActiveAndEnabled() const { return _enabled && !_destroyed && _object && _object->IsActive(); }

Routine Component::StartRoutine(Routine routine) {
    // A refused routine goes back to the caller unstarted, with a warning.
    if (_destroyed || !_object->IsRunning()) {
        Console::Current().Warn("\"{0}\" is inactive: a routine was not started on it.", _object->Name());
        return routine;
    }
    _hasRoutines = true;
    return Game::Current().Routines.Start(std::move(routine), this);
}

void Component::StopRoutine(const Routine& routine) { Game::Current().Routines.Stop(routine); }

void Component::StopAllRoutines() {
    _hasRoutines = false;
    Game::Current().Routines.StopOwnedBy(this);
}

void Component::Describe(Type<Component>& type) { type.Operation("SetEnabled", &Component::SetEnabled); }

}  // namespace Tavro::Engine
