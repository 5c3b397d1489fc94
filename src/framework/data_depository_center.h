#pragma once

#include <any>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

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
/// scene that loads next. It survives every scene change. An object that something else owns travels as a Ref: one that
/// has ended reads as missing. Main thread only.
class DataDepositoryCenter {
public:
    template <class T>
    static void SetData(const DataKey<T>& key, std::type_identity_t<T> data) {
        _dataDict.insert_or_assign(std::string(key.Name), std::any(std::move(data)));
    }

    /// The value, if one of exactly that type is there; with `remove` it is taken out.
    template <class T>
    static std::optional<T> TryGetData(const DataKey<T>& key, bool remove = false) {
        const auto found = _dataDict.find(std::string(key.Name));
        T* data = found == _dataDict.end() ? nullptr : std::any_cast<T>(&found->second);
        if (!data || IsNone(*data)) return std::nullopt;
        if (!remove) return *data;
        std::optional<T> taken(std::move(*data));
        _dataDict.erase(found);
        return taken;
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
    static bool IsNone(const T& data) {
        if constexpr (requires { data == nullptr; }) {
            return data == nullptr;
        } else {
            return false;
        }
    }

    static inline std::unordered_map<std::string, std::any> _dataDict;
};

}  // namespace Tavro::Gameplay::Core::DataDepositorySystem
