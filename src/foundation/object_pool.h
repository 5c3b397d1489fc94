#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "foundation/type_name.h"

namespace Tavro::Foundation {

/// How a pool holds and makes its objects. Specialised for objects that something else owns, such as a scene.
template <class T>
struct Pooled {
    using Handle = std::unique_ptr<T>;
    static Handle Make() { return std::make_unique<T>(); }
};

/// The process-wide pool of idle objects of one type. What is spawned keeps the values it came back with, unless a
/// reset action is set. Safe from any thread.
template <class T>
class ObjectPool {
public:
    using Handle = typename Pooled<T>::Handle;
    using Action = std::function<void(T&)>;

    /// Runs on every object that comes back. Only one may be set.
    static void SetResetAction(Action resetAction) {
        SetOnce(State()._resetAction, std::move(resetAction), " is already had Reset Action.");
    }
    /// Runs on every object that Clear lets go. Only one may be set.
    static void SetClearAction(Action clearAction) {
        SetOnce(State()._clearAction, std::move(clearAction), " is already had a Pre-Clear Action.");
    }

    /// The object that has been idle longest, or a new one.
    static Handle Spawn() {
        Handle idle = TakeOldest();
        return idle ? std::move(idle) : Pooled<T>::Make();
    }

    static void Despawn(Handle object) {
        if (!object) return;
        auto& state = State();
        if (const auto reset = Read(state._resetAction)) (*reset)(*object);
        const std::lock_guard guard(state._lock);
        state._queue.push_back(std::move(object));
    }

    /// Lets all idle objects go, oldest first.
    static void Clear() {
        const auto clear = Read(State()._clearAction);
        while (Handle idle = TakeOldest()) {
            if (clear) (*clear)(*idle);
        }
    }

private:
    using SharedAction = std::shared_ptr<const Action>;
    struct Shared {
        std::mutex _lock;
        std::deque<Handle> _queue;
        SharedAction _resetAction, _clearAction;
    };

    static Shared& State() {
        static auto& state = *new Shared;  // outlives every static that gives objects back while it ends
        return state;
    }

    /// Skips those that have ended while they were idle; none when the pool is empty.
    static Handle TakeOldest() {
        auto& state = State();
        const std::lock_guard guard(state._lock);
        while (!state._queue.empty()) {
            Handle oldest = std::move(state._queue.front());
            state._queue.pop_front();
            if (oldest) return oldest;
        }
        return nullptr;
    }

    static SharedAction Read(const SharedAction& action) {
        const std::lock_guard guard(State()._lock);
        return action;
    }

    static void SetOnce(SharedAction& place, Action action, const char* complaint) {
        const std::lock_guard guard(State()._lock);
        if (place) throw std::logic_error(TypeName<T>() + complaint);
        place = std::make_shared<const Action>(std::move(action));
    }
};

}  // namespace Tavro::Foundation
