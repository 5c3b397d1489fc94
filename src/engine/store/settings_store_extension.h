#pragma once

#include "engine/store/settings_store.h"

/// Switches in the running game's settings, as 1 and 0.
namespace Tavro::Engine::SettingsStoreExtension {

inline void SetBool(std::string key, bool value) { SettingsStore::Current().SetInt(std::move(key), value ? 1 : 0); }
inline bool GetBool(std::string_view key) { return SettingsStore::Current().GetInt(key) == 1; }

}  // namespace Tavro::Engine::SettingsStoreExtension
