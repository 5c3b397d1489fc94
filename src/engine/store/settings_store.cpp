#include "engine/store/settings_store.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <span>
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

/// Whole numbers, numbers with a fraction and texts stay apart in the file: floats always carry a point or exponent.
Json ToJson(const Value& value) {
    if (const auto* number = std::get_if<int32_t>(&value)) return *number;
    if (const auto* number = std::get_if<float>(&value)) return Json::Object{{"float", static_cast<double>(*number)}};
    return std::get<std::string>(value);
}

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
    if (const auto content = Foundation::ReadFile(file))
        Foundation::WriteFile(file.string() + ".damaged", *content, Foundation::FileAccess::OwnerOnly);
}

Json ParseFile(const std::filesystem::path& file) {
    const auto content = Foundation::ReadFile(file);
    if (!content) return {};
    try {
        if (Json json = Json::Parse(*content); json.IsObject()) return json;
        SetAside(file, "They are no object.");
    } catch (const Foundation::JsonError& error) {
        SetAside(file, error.what());
    }
    return {};
}

std::string EncodePlain(const ValueMap& values) {
    Json json{Json::Object{}};
    for (const auto& [key, value] : values)
        json.Set(key, ToJson(value));
    return json.Dump(2) + "\n";
}

ValueMap ReadPlain(const std::filesystem::path& file) {
    ValueMap values;
    const Json json = ParseFile(file);
    for (const auto& [key, item] : json.Members()) {
        Value value;
        if (FromJson(item, value)) values[key] = std::move(value);
    }
    return values;
}

constexpr size_t kNonceSize = 12;
constexpr size_t kTagSize = 16;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

/// AES-256-GCM with a fresh nonce; the name of the setting is bound to it, so that values can't be swapped.
std::string Encrypt(std::span<const uint8_t> key, std::string_view name, std::string_view plain) {
    std::string sealed(kNonceSize + plain.size() + kTagSize, '\0');
    auto* out = reinterpret_cast<uint8_t*>(sealed.data());
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int length = 0;
    const bool done =
        cipher && RAND_bytes(out, kNonceSize) == 1 &&
        EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), out) == 1 &&
        EVP_EncryptUpdate(cipher.get(), nullptr, &length, Bytes(name), static_cast<int>(name.size())) == 1 &&
        EVP_EncryptUpdate(cipher.get(), out + kNonceSize, &length, Bytes(plain), static_cast<int>(plain.size())) == 1 &&
        EVP_EncryptFinal_ex(cipher.get(), out + kNonceSize + plain.size(), &length) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, out + kNonceSize + plain.size()) == 1;
    if (!done) throw std::runtime_error("A protected setting could not be sealed.");
    return sealed;
}

bool Decrypt(std::span<const uint8_t> key, std::string_view name, std::string sealed, std::string& plain) {
    if (sealed.size() < kNonceSize + kTagSize) return false;
    const size_t size = sealed.size() - kNonceSize - kTagSize;
    auto* in = reinterpret_cast<uint8_t*>(sealed.data());
    plain.resize(size);
    auto* out = reinterpret_cast<uint8_t*>(plain.data());
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int length = 0;
    return cipher && EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), in) == 1 &&
           EVP_DecryptUpdate(cipher.get(), nullptr, &length, Bytes(name), static_cast<int>(name.size())) == 1 &&
           EVP_DecryptUpdate(cipher.get(), out, &length, in + kNonceSize, static_cast<int>(size)) == 1 &&
           EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, in + kNonceSize + size) == 1 &&
           EVP_DecryptFinal_ex(cipher.get(), out + size, &length) == 1;
}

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

SettingsStore::SettingsStore(std::filesystem::path file) : SettingsStore(file, ReadPlain(file), EncodePlain) {}

SettingsStore::SettingsStore(std::filesystem::path file, ValueMap values, Encoder encode)
    : _file(std::move(file)), _values(std::move(values)), _encode(std::move(encode)) {}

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

void SettingsStore::DeleteAll() {
    _changed = _changed || !_values.empty();
    _values.clear();
}

bool SettingsStore::Flush() {
    if (!_changed) return true;
    if (!Foundation::WriteFile(_file, _encode(_values), Foundation::FileAccess::OwnerOnly)) {
        Foundation::ShareLogger::Instance().Warn("The settings in {0} can't be written.", _file.filename().string());
        return false;
    }
    _changed = false;
    return true;
}

ProtectedStore::ProtectedStore(const std::filesystem::path& file, const std::filesystem::path& keyFile)
    : ProtectedStore(file, LoadOrMakeKey(keyFile)) {}

ProtectedStore::ProtectedStore(const std::filesystem::path& file, const Key& key)
    : SettingsStore(file, Open(file, key), [key](const ValueMap& values) { return Seal(values, key); }) {}

ProtectedStore& ProtectedStore::Current() { return Game::Current().System<ProtectedStore>(); }

ProtectedStore::Key ProtectedStore::LoadOrMakeKey(const std::filesystem::path& keyFile) {
    Key key;
    const auto content = Foundation::ReadFile(keyFile);
    if (content && content->size() == key.size()) {
        std::copy(content->begin(), content->end(), key.begin());
        return key;
    }
    if (content) SetAside(keyFile, "The key has the wrong length.");
    if (RAND_bytes(key.data(), static_cast<int>(key.size())) != 1) {
        throw std::runtime_error("The system gives no random numbers.");
    }
    if (!Foundation::WriteFile(keyFile, {reinterpret_cast<const char*>(key.data()), key.size()},
                               Foundation::FileAccess::OwnerOnly)) {
        Foundation::ShareLogger::Instance().Error("The key of the protected settings can't be written.");
    }
    return key;
}

SettingsStore::ValueMap ProtectedStore::Open(const std::filesystem::path& file, const Key& key) {
    ValueMap values;
    const Json json = ParseFile(file);
    for (const auto& [name, item] : json.Members()) {
        std::string sealed, plain;
        if (!FromHex(item.AsString(), sealed) || !Decrypt(key, name, std::move(sealed), plain)) continue;
        Value value;
        if (FromJson(Json::Parse(plain), value)) values[name] = std::move(value);
    }
    if (values.size() < json.Members().size()) SetAside(file, "Some are changed, or sealed with another key.");
    return values;
}

std::string ProtectedStore::Seal(const ValueMap& values, const Key& key) {
    Json json{Json::Object{}};
    for (const auto& [name, value] : values) {
        json.Set(name, Foundation::Hex(Foundation::AsBytes(Encrypt(key, name, ToJson(value).Dump()))));
    }
    return json.Dump(2) + "\n";
}

}  // namespace Tavro::Engine
