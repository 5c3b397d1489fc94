#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>

namespace Tavro::Foundation {

/// Shared ownership of something whose type only `destroy` knows.
std::shared_ptr<void> OwnErased(void* object, void (*destroy)(void*));

template <class Signature>
class Callable;

/// Like std::function, but its copies share one target, and each new kind of target costs the compiler three small
/// functions instead of thirty. For the templates that make one for every field and every handler of the game.
template <class R, class... A>
class Callable<R(A...)> {
public:
    Callable() = default;
    Callable(std::nullptr_t) {}
    template <class F>
    requires(!std::is_same_v<F, Callable>) Callable(F call)
        : _target(OwnErased(new F(static_cast<F&&>(call)), &Destroy<F>)), _invoke(&Invoke<F>) {}

    explicit operator bool() const { return _target != nullptr; }
    /// Only when it has a target.
    R operator()(A... args) const { return _invoke(_target.get(), static_cast<A&&>(args)...); }
    /// The same for all its copies, and for nothing else.
    const void* Identity() const { return _target.get(); }

private:
    template <class F>
    static R Invoke(void* target, A&&... args) {
        return static_cast<R>((*static_cast<F*>(target))(static_cast<A&&>(args)...));
    }
    template <class F>
    static void Destroy(void* target) {
        delete static_cast<F*>(target);
    }

    std::shared_ptr<void> _target;
    R (*_invoke)(void*, A&&...) = nullptr;
};

}  // namespace Tavro::Foundation
