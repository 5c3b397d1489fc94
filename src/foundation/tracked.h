#pragma once

#include <compare>
#include <memory>
#include <stdexcept>
#include <type_traits>

namespace Tavro::Foundation {

/// Something that others may outlive. Whoever keeps hold of it keeps a Ref, which reads as none once it has ended.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}  // a copy has a life of its own
    Tracked& operator=(const Tracked&) { return *this; }

    /// Expires when the object ends.
    std::weak_ptr<const void> Lifetime() const {
        if (!_life && !_ended) _life = std::make_shared<const char>('\0');
        return _life;
    }

protected:
    ~Tracked() = default;

    /// Ends the life before the memory goes: from now on every Ref reads as none.
    void EndLifetime() {
        _ended = true;
        _life.reset();
    }

private:
    mutable std::shared_ptr<const void> _life;
    bool _ended = false;
};

/// The way to keep hold of a Tracked object, also through an interface that it implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(U* target) : _target(target) {
        if (!target) return;
        if constexpr (std::is_convertible_v<U*, const Tracked*>) {
            _life = static_cast<const Tracked*>(target)->Lifetime();
        } else {
            const auto* tracked = dynamic_cast<const Tracked*>(target);
            if (!tracked) throw std::logic_error("A Ref needs a tracked object.");
            _life = tracked->Lifetime();
        }
    }

    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
        : _target(other.Get()), _life(other._life) {}

    /// The object, or null when there is none or it has ended.
    T* Get() const { return _life.expired() ? nullptr : _target; }
    explicit operator bool() const { return Get() != nullptr; }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = Get()) return *target;
        throw std::logic_error("A reference to none was used.");
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    template <class U>
    friend class Ref;

    T* _target = nullptr;
    std::weak_ptr<const void> _life;
};

}  // namespace Tavro::Foundation
