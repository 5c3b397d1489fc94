#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/routine.h"
#include "foundation/event.h"

namespace Tavro::Gameplay {

/// What a caller wants done with something that arrives later: a lambda, `{this, &Unit::OnModel}` or `{this, lambda}`.
/// With an owner it ends with that one. It may return a routine, which is then run as a part of the load.
template <class A>
class Continuation {
public:
    Continuation() = default;
    Continuation(std::nullptr_t) {}

    template <std::invocable<A> F>
    requires(!std::is_same_v<F, Continuation>) Continuation(F call) {
        if constexpr (requires { call.operator bool(); }) {
            if (!call) return;
        }
        _call = Returning(std::move(call));
    }

    template <class Owner, class F>
    Continuation(Owner* owner, F call) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            _call = {owner, Returning([owner, call](A arrived) { return (owner->*call)(std::move(arrived)); })};
        } else {
            _call = {owner, Returning(std::move(call))};
        }
    }

    /// Whether its owner has ended.
    bool IsGone() const { return _call.IsGone(); }

    Engine::Routine operator()(A arrived) const {
        return _call && !IsGone() ? _call(std::move(arrived)) : Engine::Routine();
    }

private:
    template <class F>
    static auto Returning(F call) {
        return [call](A arrived) mutable -> Engine::Routine {
            if constexpr (std::is_same_v<std::invoke_result_t<F&, A>, Engine::Routine>) {
                return call(std::move(arrived));
            } else {
                if constexpr (requires { call.IsGone(); }) {  // a Handler brings its own owner
                    if (call.IsGone()) return {};
                }
                call(std::move(arrived));
                return {};
            }
        };
    }

    Foundation::Handler<Engine::Routine(A)> _call;
};

}  // namespace Tavro::Gameplay
