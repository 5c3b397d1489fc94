#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/callable.h"
#include "foundation/tracked.h"

namespace Tavro::Foundation {

template <class Signature>
class Handler;

/// A callable with an identity: two handlers made from the same object and member function, or from the same free
/// function, are equal; one made from a lambda equals only its own copies. With an owner it ends when the owner ends.
template <class R, class... A>
class Handler<R(A...)> {
public:
    Handler() = default;
    Handler(std::nullptr_t) {}

    /// A member function of an object. A Tracked object owns the handler.
    template <class T, class M>
    requires std::is_member_function_pointer_v<M> Handler(T* target, M method) : _target(target) {
        static_assert(sizeof(M) <= sizeof(_method));
        std::memcpy(_method.data(), &method, sizeof(M));
        if constexpr (std::is_convertible_v<T*, const Tracked*>) Own(static_cast<const Tracked*>(target)->Lifetime());
        _call = [target, method](A... args) -> R { return (target->*method)(std::forward<A>(args)...); };
    }

    /// A member function of a shared object, which owns the handler and is kept alive while it is called.
    template <class T, class M>
    requires std::is_member_function_pointer_v<M> Handler(const std::shared_ptr<T>& target, M method)
        : _target(target.get()) {
        static_assert(sizeof(M) <= sizeof(_method));
        std::memcpy(_method.data(), &method, sizeof(M));
        Own(target);
        _call = [weak = std::weak_ptr<T>(target), method](A... args) -> R {
            auto held = weak.lock();
            if (!held) throw std::logic_error("The target of a handler has ended.");
            return (held.get()->*method)(std::forward<A>(args)...);
        };
    }

    /// A callable that ends with its owner.
    template <class F>
    requires(std::is_invocable_r_v<R, F&, A...> && !std::is_member_function_pointer_v<F>)
        Handler(const Tracked* owner, F call)
        : Handler(static_cast<F&&>(call)) {
        Own(owner->Lifetime());
    }

    template <class F>
    requires(std::is_invocable_r_v<R, F&, A...> && !std::is_same_v<std::remove_cvref_t<F>, Handler>) Handler(F call) {
        if constexpr (std::is_pointer_v<F>) {
            if (!call) return;
            std::memcpy(_method.data(), &call, sizeof(call));
        } else if constexpr (requires { call.operator bool(); }) {
            if (!call) return;  // an empty std::function
        }
        _call = static_cast<F&&>(call);
        if constexpr (!std::is_pointer_v<F>) _target = _call.Identity();
    }

    explicit operator bool() const { return static_cast<bool>(_call); }

    /// Whether the owner has ended.
    bool IsGone() const { return _owned && _owner.expired(); }

    R operator()(A... args) const {
        if (!_call) throw std::bad_function_call();
        return _call(std::forward<A>(args)...);
    }

    /// Calls it unless it is empty or its owner has ended. The handler itself may be destroyed by the call.
    void Notify(A... args) const requires std::is_void_v<R> {
        if (const auto call = _call; call && !IsGone()) call(std::forward<A>(args)...);
    }

    friend bool operator==(const Handler& a, const Handler& b) {
        return a._target == b._target && a._method == b._method && !a._call == !b._call;
    }

private:
    void Own(std::weak_ptr<const void> owner) {
        _owner = std::move(owner);
        _owned = true;
    }

    const void* _target = nullptr;
    std::array<unsigned char, 2 * sizeof(void*)> _method{};
    Callable<R(A...)> _call;
    std::weak_ptr<const void> _owner;
    bool _owned = false;
};

/// An ordered list of handlers. Every change makes a new list, so whoever walks one is never disturbed.
template <class Signature>
class HandlerList {
public:
    using Handlers = std::vector<Handler<Signature>>;

    /// Appends a handler (see Handler for what makes one) and returns it, for a later Remove. An empty one is ignored.
    template <class... H>
    Handler<Signature> Add(H&&... what) {
        return Append(Handler<Signature>(std::forward<H>(what)...));
    }

    /// Takes out the latest equal handler; false when there is none.
    template <class... H>
    bool Remove(H&&... what) {
        return Erase(Handler<Signature>(std::forward<H>(what)...));
    }

    void Clear() { _handlers = None(); }

    /// Whether no living handler listens.
    bool IsEmpty() const {
        for (const auto& handler : *_handlers) {
            if (!handler.IsGone()) return false;
        }
        return true;
    }

    /// Whether there is nobody to call, gone or not. Costs next to nothing.
    bool HasNone() const { return _handlers->empty(); }

    /// The list as it stands; later changes don't touch it. Skip those whose owner is gone.
    std::shared_ptr<const Handlers> Snapshot() const { return _handlers; }

private:
    // Compiled once for each signature, whatever handlers are made of.
    Handler<Signature> Append(Handler<Signature> handler) {
        if (!handler) return handler;
        auto changed = std::make_shared<Handlers>();
        changed->reserve(_handlers->size() + 1);
        for (const auto& old : *_handlers) {
            if (!old.IsGone()) changed->push_back(old);
        }
        changed->push_back(handler);
        _handlers = std::move(changed);
        return handler;
    }

    bool Erase(const Handler<Signature>& handler) {
        for (size_t i = _handlers->size(); i-- > 0;) {
            if ((*_handlers)[i] != handler) continue;
            auto changed = std::make_shared<Handlers>(*_handlers);
            changed->erase(changed->begin() + static_cast<std::ptrdiff_t>(i));
            _handlers = std::move(changed);
            return true;
        }
        return false;
    }

    static const std::shared_ptr<const Handlers>& None() {
        static const std::shared_ptr<const Handlers> none = std::make_shared<Handlers>();
        return none;
    }

    std::shared_ptr<const Handlers> _handlers = None();
};

/// Tells its handlers, in the order in which they were added, of something that happened. The event itself may be
/// destroyed by one of them. An error that leaves a handler ends the raise.
template <class... A>
class Event : public HandlerList<void(A...)> {
public:
    void operator()(A... args) const {
        if (this->HasNone()) return;
        const auto handlers = this->Snapshot();
        for (const auto& handler : *handlers) {
            if (!handler.IsGone()) handler(args...);
        }
    }
};

}  // namespace Tavro::Foundation
