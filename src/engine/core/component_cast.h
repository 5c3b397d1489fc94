#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <typeinfo>

#include "engine/core/component.h"

namespace Tavro::Engine {

/// dynamic_cast for components, many times as fast: whether a component of some type is a T, and where in it the T
/// lies, is the same for all of that type, so it is found out once.
template <class T>
T* ComponentCast(Component* component) {
    struct Answer {
        const std::type_info* Of = nullptr;
        std::ptrdiff_t Offset = 0;
    };
    constexpr std::ptrdiff_t isNone = std::numeric_limits<std::ptrdiff_t>::min();
    static std::array<Answer, 128> answers;  // a type that finds its place taken takes it over

    if (!component) return nullptr;
    const std::type_info* type = &typeid(*component);
    Answer& answer = answers[(reinterpret_cast<uintptr_t>(type) >> 4) % answers.size()];
    auto* start = reinterpret_cast<std::byte*>(component);
    if (answer.Of != type) {
        T* cast = dynamic_cast<T*>(component);
        answer = {type, cast ? reinterpret_cast<std::byte*>(cast) - start : isNone};
    }
    return answer.Offset == isNone ? nullptr : reinterpret_cast<T*>(start + answer.Offset);
}

}  // namespace Tavro::Engine
