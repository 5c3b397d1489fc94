#pragma once

#include <any>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/core/described.h"
#include "foundation/type_name.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core::DataDepositorySystem {

/// The name of something in the store, and its type, so that writer and readers agree at compile time:
///     inline constexpr DataKey<std::string> ArtSceneName{"ArtSceneName"};
template <class T>
struct DataKey {
    std::string_view Name;
};

/// The key of something that there is one of: the full name of its type.
template <class T>
DataKey<T> DataKeyOf() {
    return {Foundation::TypeName<T>()};
}

/// Hands values from one step of the game to a later one: a login to the connection that follows it, a screen to the
/// scene that loads next. It survives every scene change. An object that something else owns travels as a Ref: it reads
/// as any class or interface that it has, and as missing once it has ended. Main thread only.
class DataDepositoryCenter {
public:
    template <class T>
    static void SetData(const DataKey<T>& key, std::type_identity_t<T> data) {
        _dataDict.insert_or_assign(std::string(key.Name), ToStored(std::move(data)));
    }

    /// The value, if one of that type is there; with `remove` it is taken out. Nothing is converted: a 32-bit number
    /// doesn't read as a 64-bit one.
    template <class T>
    static std::optional<T> TryGetData(const DataKey<T>& key, bool remove = false) {
        const auto found = _dataDict.find(std::string(key.Name));
        if (found == _dataDict.end()) return std::nullopt;
        T data{};
        if (!FromStored(found->second, data)) return std::nullopt;
        if (remove) _dataDict.erase(found);
        return data;
    }

    /// The same for a value that should be there: a missing one is logged and reads as empty.
    template <class T>
    static T GetData(const DataKey<T>& key, bool remove = false) {
        if (auto data = TryGetData(key, remove)) return std::move(*data);
        Framework::DebugLogger::LogError("The data of key:[{0}] is missing in data depository.", key.Name);
        return T{};
    }

    static bool Contains(std::string_view key) { return _dataDict.contains(std::string(key)); }
    static void Remove(std::string_view key) { _dataDict.erase(std::string(key)); }
    static void ClearData() { _dataDict.clear(); }

private:
    template <class T>
    static std::any ToStored(T data) {
        return std::any(std::move(data));
    }
    template <class T>
    static std::any ToStored(Engine::Ref<T> object) {
        auto* described = dynamic_cast<Engine::Described*>(object.Get());
        if (object && !described) throw std::logic_error("Only what the engine owns is handed over by reference.");
        return std::any(Engine::Ref<Engine::Described>(described));
    }

    template <class T>
    static bool FromStored(const std::any& stored, T& data) {
        const T* held = std::any_cast<T>(&stored);
        if (held) data = *held;
        if constexpr (requires { data == nullptr; }) return data != nullptr;
        return held != nullptr;
    }
    template <class T>
    static bool FromStored(const std::any& stored, Engine::Ref<T>& object) {
        const auto* held = std::any_cast<Engine::Ref<Engine::Described>>(&stored);
        object = held ? dynamic_cast<T*>(held->Get()) : nullptr;
        return object != nullptr;
    }

    static inline std::unordered_map<std::string, std::any> _dataDict;
};

}  // namespace Tavro::Gameplay::Core::DataDepositorySystem
