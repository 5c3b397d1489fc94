/*
 * Keeps settings in a map in memory and carries them to and from a JSON file, either plain or
 * sealed value by value. Construction parses the file into the map, Set and Delete change the map
 * and raise _changed, and Flush runs the map through the store's encoder and writes the result.
 * The protected store differs in how it opens the values and in the encoder it hands to the base.
 * Both use one key, so that is loaded or made first. A file that doesn't parse is copied aside,
 * and the store starts empty.
 */
#include "engine/store/settings_store.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/core/game.h"
#include "foundation/digest.h"
#include "foundation/json.h"
#include "foundation/log.h"

namespace Tavro::Engine {

using Foundation::Json;

namespace {

using Value = std::variant<int32_t, float, std::string>;
using ValueMap = std::map<std::string, Value, std::less<>>;

/// A float is marked, so that one without a fraction stays a float.
Json ToJson(const Value& value) {
    if (const auto* number = std::get_if<int32_t>(&value)) return *number;
    if (const auto* number = std::get_if<float>(&value)) return Json::Object{{"float", static_cast<double>(*number)}};
    return std::get<std::string>(value);
}

// Reverses ToJson: 2 comes back as an int32_t, {"float": 2} as a float. Other kinds give false and
// leave the value as it was.
bool FromJson(const Json& json, Value& value) {
    if (json.IsInteger()) {
        value = static_cast<int32_t>(json.AsInteger());
    } else if (json.IsString()) {
        value = json.AsString();
    } else if (json["float"].IsNumber()) {
        value = static_cast<float>(json["float"].AsNumber());
    } else {
        return false;
    }
    return true;
}

/// The next write replaces the file; a copy stays for whoever can mend it.
void SetAside(const std::filesystem::path& file, std::string_view why) {
    Foundation::ShareLogger::Instance().Warn("The settings in {0} can't be read: {1}", file.filename().string(), why);
    // This copies and doesn't move, so the file itself stays until a Flush replaces it. A later
    // copy takes the place of an earlier one.
    if (const auto content = Foundation::ReadFile(file))
        Foundation::WriteFile(file.string() + ".damaged", *content, Foundation::FileAccess::OwnerOnly);
}

/// None when there is something that can't be read.
std::optional<Json> ParseFile(const std::filesystem::path& file) {
    std::error_code hidden;
    // A missing file is the normal first start and counts as an empty object, not as damage. If
    // the check itself fails, the file is read like an existing one.
    if (!std::filesystem::exists(file, hidden) && !hidden) return Json::Object{};
    // A file that can't be read goes to the parser as empty text.
    const auto content = Foundation::ReadFile(file);
    try {
        if (Json json = Json::Parse(content.value_or("")); json.IsObject()) return json;
        SetAside(file, "They are no object.");
    } catch (const Foundation::JsonError& error) {
        SetAside(file, error.what());
    }
    return std::nullopt;
}

std::string EncodePlain(const ValueMap& values) {
    Json json{Json::Object{}};
    for (const auto& [key, value] : values)
        json.Set(key, ToJson(value));
    return json.Dump(2) + "\n";
}

ValueMap ReadPlain(const Json& json) {
    ValueMap values;
    for (const auto& [key, item] : json.Members()) {
        Value value;
        if (FromJson(item, value)) values[key] = std::move(value);
    }
    return values;
}

constexpr size_t KeySize = 32;
constexpr size_t NonceSize = 12;
constexpr size_t TagSize = 16;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

/// AES-256-GCM with a fresh nonce; the name of the setting is bound to it, so that values can't be swapped.
std::string Encrypt(std::string_view key, std::string_view name, std::string_view plain) {
    // The layout is nonce, sealed text, tag. Five bytes of plain text give 12 + 5 + 16 = 33, with
    // the text at 12 and the tag at 17.
    std::string sealed(NonceSize + plain.size() + TagSize, '\0');
    auto* out = reinterpret_cast<uint8_t*>(sealed.data());
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int length = 0;
    // The order matters: the nonce must be in place before the cipher starts from it, the name
    // goes in ahead of the text, with no output buffer because it is authenticated but not stored,
    // and the tag exists only after the final step. The key is passed without a length, so it must
    // have KeySize bytes.
    const bool done =
        cipher && RAND_bytes(out, NonceSize) == 1 &&
        EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), out) == 1 &&
        EVP_EncryptUpdate(cipher.get(), nullptr, &length, Bytes(name), static_cast<int>(name.size())) == 1 &&
        EVP_EncryptUpdate(cipher.get(), out + NonceSize, &length, Bytes(plain), static_cast<int>(plain.size())) == 1 &&
        EVP_EncryptFinal_ex(cipher.get(), out + NonceSize + plain.size(), &length) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, out + NonceSize + plain.size()) == 1;
    if (!done) throw std::runtime_error("A protected setting could not be sealed.");
    return sealed;
}

// The plain text is written before the tag is checked in the last step, so on false its content
// must not be used. The sealed text is taken by value because OpenSSL wants a writable pointer for
// the tag.
bool Decrypt(std::string_view key, std::string_view name, std::string sealed, std::string& plain) {
    // Below 28 bytes there is no room for nonce and tag, and the subtraction that follows would
    // wrap around. Exactly 28 is an empty text.
    if (sealed.size() < NonceSize + TagSize) return false;
    const size_t size = sealed.size() - NonceSize - TagSize;
    auto* in = reinterpret_cast<uint8_t*>(sealed.data());
    plain.resize(size);
    auto* out = reinterpret_cast<uint8_t*>(plain.data());
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int length = 0;
    return cipher && EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), in) == 1 &&
           EVP_DecryptUpdate(cipher.get(), nullptr, &length, Bytes(name), static_cast<int>(name.size())) == 1 &&
           EVP_DecryptUpdate(cipher.get(), out, &length, in + NonceSize, static_cast<int>(size)) == 1 &&
           EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, in + NonceSize + size) == 1 &&
           EVP_DecryptFinal_ex(cipher.get(), out + size, &length) == 1;
}

// Takes lower-case digits only: "4f" becomes 4 << 4 | 15 = 79. On false the output may hold the
// bytes read so far.
bool FromHex(std::string_view hex, std::string& bytes) {
    if (hex.size() % 2 != 0) return false;
    const auto digit = [](char c) { return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1; };
    bytes.clear();
    for (size_t i = 0; i < hex.size(); i += 2) {
        const int high = digit(hex[i]), low = digit(hex[i + 1]);
        if (high < 0 || low < 0) return false;
        bytes += static_cast<char>(high << 4 | low);
    }
    return true;
}

}  // namespace

// The path is copied into the first argument, not moved: the order in which arguments are
// evaluated is open, and the lambda beside it still reads the path.
SettingsStore::SettingsStore(std::filesystem::path file)
    : SettingsStore(
          file,
          [&file]() -> Content {
              const auto json = ParseFile(file);
              return {ReadPlain(json.value_or(Json())), !json};
          }(),
          EncodePlain) {}

// _changed starts out false, so a store that was only read leaves its file alone, even a damaged
// one.
SettingsStore::SettingsStore(std::filesystem::path file, Content content, Encoder encode)
    : _file(std::move(file)),
      _values(std::move(content.Values)),
      _encode(std::move(encode)),
      _wasDamaged(content.WasDamaged) {}

// By now a derived store is already gone, so its way of encoding has to be a stored function; a
// virtual call would no longer reach it.
SettingsStore::~SettingsStore() { Flush(); }

SettingsStore& SettingsStore::Current() { return Game::Current().System<SettingsStore>(); }

void SettingsStore::Set(std::string key, Value value) {
    _values[std::move(key)] = std::move(value);
    _changed = true;
}

void SettingsStore::Delete(std::string_view key) {
    const auto found = _values.find(key);
    if (found == _values.end()) return;
    _values.erase(found);
    _changed = true;
}

// Only a successful write clears _changed, so a failed one is tried again at the next call. When
// the encoder gives none, the old file stays untouched.
bool SettingsStore::Flush() {
    if (!_changed) return true;
    const auto encoded = _encode(_values);
    if (!encoded || !Foundation::WriteFile(_file, *encoded, Foundation::FileAccess::OwnerOnly)) {
        Foundation::ShareLogger::Instance().Warn("The settings in {0} can't be written.", _file.filename().string());
        return false;
    }
    _changed = false;
    return true;
}

void SettingsStore::RemoveFile() {
    std::error_code hidden;
    std::filesystem::remove(_file, hidden);
    // The values in memory remain, and this makes the next Flush write them even if none was
    // changed since.
    _changed = true;
}

ProtectedStore::ProtectedStore(const std::filesystem::path& file, const std::filesystem::path& keyFile)
    : ProtectedStore(file, keyFile, LoadOrMakeKey(keyFile)) {}

// The encoder holds copies of the key and its path, because it still runs in the base's
// destructor.
ProtectedStore::ProtectedStore(const std::filesystem::path& file, const std::filesystem::path& keyFile,
                               const std::string& key)
    : SettingsStore(file, Open(file, key), [keyFile, key](const ValueMap& values) -> std::optional<std::string> {
          // The key file is checked at every write and restored if it is missing or different.
          // Without it on disk the values aren't written, since nothing could open them later.
          const bool hasKey = Foundation::ReadFile(keyFile) == key ||
                              Foundation::WriteFile(keyFile, key, Foundation::FileAccess::OwnerOnly);
          return hasKey ? std::optional(Seal(values, key)) : std::nullopt;
      }) {}

ProtectedStore& ProtectedStore::Current() { return Game::Current().System<ProtectedStore>(); }

// A new key is only returned here; the encoder writes it to disk. Values sealed under an earlier
// key then fail to open.
std::string ProtectedStore::LoadOrMakeKey(const std::filesystem::path& keyFile) {
    auto content = Foundation::ReadFile(keyFile);
    if (content && content->size() == KeySize) return *content;
    if (content) SetAside(keyFile, "The key has the wrong length.");
    std::string key(KeySize, '\0');
    if (RAND_bytes(reinterpret_cast<uint8_t*>(key.data()), static_cast<int>(key.size())) != 1)
        throw std::runtime_error("The system gives no random numbers.");
    return key;
}

SettingsStore::Content ProtectedStore::Open(const std::filesystem::path& file, const std::string& key) {
    const auto json = ParseFile(file);
    if (!json) return {.WasDamaged = true};
    Content content;
    for (const auto& [name, item] : json->Members()) {
        std::string sealed, plain;
        // An entry that doesn't open is skipped, and the others are still read.
        if (!FromHex(item.AsString(), sealed) || !Decrypt(key, name, std::move(sealed), plain)) continue;
        Value value;
        if (FromJson(Json::Parse(plain), value)) content.Values[name] = std::move(value);
    }
    // Each skipped entry leaves the map smaller than the file: with three entries and two opened,
    // 2 < 3 reports damage.
    content.WasDamaged = content.Values.size() < json->Members().size();
    if (content.WasDamaged) SetAside(file, "Some are changed, or sealed with another key.");
    return content;
}

std::string ProtectedStore::Seal(const ValueMap& values, const std::string& key) {
    Json json{Json::Object{}};
    for (const auto& [name, value] : values) {
        // The value is sealed as JSON text, which keeps its kind; the name stays readable. The
        // number 7 is one byte, sealed 12 + 1 + 16 = 29, and so 58 hex digits.
        json.Set(name, Foundation::Hex(Foundation::AsBytes(Encrypt(key, name, ToJson(value).Dump()))));
    }
    return json.Dump(2) + "\n";
}

}  // namespace Tavro::Engine
