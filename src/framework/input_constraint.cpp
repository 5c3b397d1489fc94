/*
 * Locks the input by showing a blocker object, whose active state is itself the lock: no separate
 * flag exists. Lock creates the blocker when there is none, shows it and starts a coroutine that
 * checks the elapsed time frame by frame. Once the limit is reached, that coroutine raises
 * OnTimeout and ends; unlocking is up to the handlers, as the one from LockWithTimeout does. The
 * time-out and the handlers outlast a single lock.
 */
#include "framework/input_constraint.h"

#include <cmath>

#include "engine/core/game.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/scene_services.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Core::InputConstrainSystem {

namespace {

struct State {
    Engine::Ref<Engine::SceneObject> WaitingUI;
    Foundation::Event<> OnTimeout;
    float TimeoutSeconds = 0;
    Engine::Routine Watcher;

    static State& Current() { return Engine::Game::Current().System<State>(); }
};

Engine::Routine WatchTimeout() {
    const auto& clock = Foundation::Clock::Current();
    const auto start = clock.Monotonic();
    while (InputConstraint::IsLocked()) {
        const float elapsed = std::chrono::duration<float>(clock.Monotonic() - start).count();
        // The limit is read anew on each check, so SetTimeoutSeconds also affects a watch that is
        // already running.
        if (elapsed >= State::Current().TimeoutSeconds) {
            State::Current().OnTimeout();
            co_return;
        }
        co_await Engine::NextFrame();
    }
}

}  // namespace

void InputConstraint::Lock() {
    auto& state = State::Current();
    if (!state.WaitingUI) {
        const auto& spawn = Framework::SceneServices::Current().SpawnWaitingUI;
        state.WaitingUI = spawn ? spawn() : nullptr;
        // Without a blocker the input stays unlocked, and no watcher is started.
        if (!state.WaitingUI) {
            Framework::DebugLogger::LogError("The input can't be locked: there is no \"Waiting\" to show.");
            return;
        }
        state.WaitingUI->MoveToScene(*Engine::Game::Current().Scenes.Active());
    }
    state.WaitingUI->SetActive(true);

    // One watcher at a time: the handlers run once, however often the input was locked.
    if (auto* host = Framework::SingletonHost::Helper()) host->StopRoutine(state.Watcher);
    state.Watcher = {};
    // Anything within a millionth of zero counts as no time-out, and the blocker then stays until
    // Unlock. A negative value isn't zero: its watcher times out on the first check.
    if (std::abs(state.TimeoutSeconds) < 1e-6f) return;
    state.Watcher = Framework::SingletonHost::StartRoutine(WatchTimeout());
}

// Only hides the blocker, which is kept for the next Lock. The watcher isn't stopped here; it ends
// by itself when it next finds the input unlocked.
void InputConstraint::Unlock() {
    if (auto* waiting = State::Current().WaitingUI.Get()) waiting->SetActive(false);
}

void InputConstraint::LockWithTimeout(const TimeoutHandler& callback, float timeout) {
    // Must come before Lock, which reads the time-out to decide whether to start a watcher.
    SetTimeoutSeconds(timeout);
    SetLockTimeoutHandler([callback] {
        Unlock();
        callback.Notify();
    });
    Lock();
}

void InputConstraint::UnlockWithTimeout() {
    RemoveLockTimeoutHandler();
    Unlock();
}

void InputConstraint::SetLockTimeoutHandler(const TimeoutHandler& handler) { State::Current().OnTimeout.Add(handler); }
void InputConstraint::RemoveLockTimeoutHandler() { State::Current().OnTimeout.Clear(); }

float InputConstraint::TimeoutSeconds() { return State::Current().TimeoutSeconds; }
void InputConstraint::SetTimeoutSeconds(float seconds) { State::Current().TimeoutSeconds = seconds; }

bool InputConstraint::IsLocked() {
    const auto* waiting = State::Current().WaitingUI.Get();
    return waiting && waiting->IsActiveSelf();
}

}  // namespace Tavro::Gameplay::Core::InputConstrainSystem
