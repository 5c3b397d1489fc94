#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/scene_object.h"
#include "foundation/date_time.h"

namespace Tavro::Gameplay::Core::Extensions {

/// The number with one bit set or cleared. An index counts modulo 32; a 16-bit number stays as it is above 15.
constexpr int32_t SetStatusByBit(int32_t source, int index, bool on) {
    const uint32_t bit = 1u << (index & 31);
    const auto bits = static_cast<uint32_t>(source);
    return static_cast<int32_t>(on ? bits | bit : bits & ~bit);
}
constexpr int16_t SetStatusByBit(int16_t source, int index, bool on) {
    return index > 15 ? source : static_cast<int16_t>(SetStatusByBit(int32_t{source}, index, on));
}
constexpr bool CheckStatusByBit(int32_t source, int index) {
    return (static_cast<uint32_t>(source) >> (index & 31) & 1) != 0;
}

/// From 0xRRGGBBAA.
Engine::Colour HexToColor(uint32_t hex);

/// Whether the date was ever set.
inline bool IsInitial(const Foundation::DateTime& time) { return time != Foundation::DateTime(); }

/// A copy of the component's object below `parent`, active and with its local values; returns the copy's component.
template <class T>
T* AddCloneChild(Engine::SceneObject& parent, const T& component) {
    Engine::SceneObject* clone = component.Object().Clone(&parent);
    clone->SetActive(true);
    return clone->template Get<T>();
}

/// Calls a handler that is kept in a field, and forgets it first: it runs once at most.
template <class... P, class... A>
void DoOnce(Foundation::Handler<void(P...)>& action, A&&... arguments) {
    std::exchange(action, nullptr).Notify(std::forward<A>(arguments)...);
}

/// The MD5 digest of a file as 32 upper-case hex digits; empty when there is no such file.
std::string GetMD5(const std::filesystem::path& path);

/// The path from its folder "Assets/" on; one without it stands below "Assets/Resources/".
std::string ResourceToAssetPath(std::string_view path);

}  // namespace Tavro::Gameplay::Core::Extensions
