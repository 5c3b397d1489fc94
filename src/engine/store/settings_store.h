#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "foundation/files.h"

namespace Tavro::Engine {

/// Settings by key, kept in one file. A write is read back at once and reaches the file with the next Flush, or when
/// the store ends. Reading a missing key, or one of another kind, gives the default.
class SettingsStore {
public:
    /// The running game's, in the folder for persistent data.
    static SettingsStore& Current();

    /// A file that can't be read counts as empty and is replaced by the next write.
    explicit SettingsStore(std::filesystem::path file = Foundation::PersistentDataPath() / "settings.json");
    ~SettingsStore();
    SettingsStore(const SettingsStore&) = delete;

    int32_t GetInt(std::string_view key, int32_t otherwise = 0) const { return Get(key, otherwise); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return Get(key, otherwise); }
    std::string GetText(std::string_view key, std::string otherwise = {}) const {
        return Get(key, std::move(otherwise));
    }
    void SetInt(std::string key, int32_t value) { Set(std::move(key), value); }
    void SetFloat(std::string key, float value) { Set(std::move(key), value); }
    void SetText(std::string key, std::string value) { Set(std::move(key), std::move(value)); }

    bool Has(std::string_view key) const { return _values.find(key) != _values.end(); }
    void Delete(std::string_view key);

    /// Writes the file as a whole or not at all; false when it can't be written. What was changed then waits for the
    /// next call.
    bool Flush();
    /// Even a full disk allows that: what was deleted can't come back. All that is left waits for the next Flush.
    void RemoveFile();
    /// Whether something in the file could not be read when the store was made; there is a copy of it then.
    bool WasDamaged() const { return _wasDamaged; }

protected:
    using Value = std::variant<int32_t, float, std::string>;
    using ValueMap = std::map<std::string, Value, std::less<>>;

    struct Content {
        ValueMap Values{};
        bool WasDamaged = false;
    };

    /// For a store that keeps its file in a form of its own. The encoder gives none when that can't be written now.
    using Encoder = std::function<std::optional<std::string>(const ValueMap&)>;
    SettingsStore(std::filesystem::path file, Content content, Encoder encode);

private:
    template <class T>
    T Get(std::string_view key, T otherwise) const {
        const auto found = _values.find(key);
        if (found == _values.end()) return otherwise;
        const T* value = std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    void Set(std::string key, Value value);

    std::filesystem::path _file;
    ValueMap _values;
    Encoder _encode;
    bool _changed = false;
    bool _wasDamaged;
};

/// The same for what nobody else may read: account, token, password. Each value is sealed under a random key in a file
/// of its own that only the user can read; a value that was changed from outside reads as missing. The key is written
/// with the first values, so that neither is ever there without the other.
class ProtectedStore final : public SettingsStore {
public:
    static ProtectedStore& Current();

    explicit ProtectedStore(const std::filesystem::path& file = Foundation::PersistentDataPath() / "protected.json",
                            const std::filesystem::path& keyFile = Foundation::PersistentDataPath() / "protected.key");

private:
    ProtectedStore(const std::filesystem::path& file, const std::filesystem::path& keyFile, const std::string& key);
    static std::string LoadOrMakeKey(const std::filesystem::path& keyFile);
    static Content Open(const std::filesystem::path& file, const std::string& key);
    static std::string Seal(const ValueMap& values, const std::string& key);
};

}  // namespace Tavro::Engine
