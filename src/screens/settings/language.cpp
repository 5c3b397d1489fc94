/*
 * Picks the language of the texts from the player's choice, the device's language or the
 * configured default. Two records are kept apart in the store: VocraDefaultLanguage checks and
 * fills the one of the localisation, and LanguageSettingHelper has its own under LanguageKey. Both
 * end in VocraUtility::SetLocalization, but only the former asks it to store the name. The
 * helper's current key lives in ChosenLanguage until Save writes it.
 */
#include "screens/settings/language.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/store/settings_store.h"
#include "engine/text/localisation.h"

namespace Tavro::Gameplay::Halvane {
namespace {

constexpr const char* LanguageKey = "LanSettingHelper.Lan";

struct ChosenLanguage {
    std::string Key;
};

const std::string& DeviceLanguage() { return Engine::Device::Current().Profile().SystemLanguage; }

}  // namespace

void VocraLanguageConfig::VocraLanguageSet::Describe(Engine::Type<VocraLanguageSet>& type) {
    type.Fields(TAVRO_MEMBERS(VocraLanguageSet, VocraLanguage, LanguageUIText, VexoSystemLanguage));
}

const std::string& VocraLanguageConfig::LanguageFor(const std::string& systemLanguage) const {
    for (const VocraLanguageSet& set : LanguageSet) {
        // A set without a language name is passed over, so that a later set listing the same
        // device language can still match. The comparison is exact, including case.
        if (!set.VocraLanguage.empty() && std::ranges::count(set.VexoSystemLanguage, systemLanguage) > 0)
            return set.VocraLanguage;
    }
    return Default_If_Not_Specify;
}

void VocraLanguageConfig::Describe(Engine::Type<VocraLanguageConfig>& type) {
    type.Fields(TAVRO_MEMBERS(VocraLanguageConfig, Default_If_Not_Specify, Unknown, LanguageSet));
}

bool VocraUtility::IsLanguageSaved() {
    return Engine::SettingsStore::Current().Has(Engine::Localisation::SavedLanguageKey);
}

void VocraUtility::SetLocalization(const std::string& language, bool force) {
    auto& texts = Engine::Localisation::Current();
    texts.SetLanguage(language);
    // Stores the name the texts report after the switch, which needn't be the string passed in.
    if (force)
        Engine::SettingsStore::Current().SetText(Engine::Localisation::SavedLanguageKey, texts.CurrentLanguage().Name);
}

bool VocraUtility::SetLocalizationByLanguageUIText(const std::string& languageUIText) {
    const auto& sets = VocraLanguageConfig::Instance().LanguageSet;
    const auto set = std::ranges::find(sets, languageUIText, &VocraLanguageConfig::VocraLanguageSet::LanguageUIText);
    if (set == sets.end()) return false;
    SetLocalization(set->VocraLanguage, /*force=*/false);
    return true;
}

void VocraDefaultLanguage::OnStart() {
    if (VocraUtility::IsLanguageSaved()) return;
    const auto& config = VocraLanguageConfig::Instance();
    // An empty device language with no Unknown configured goes through LanguageFor like any other,
    // and so normally ends at the default.
    const bool takesUnknown = DeviceLanguage().empty() && !config.Unknown.empty();
    const std::string& language = takesUnknown ? config.Unknown : config.LanguageFor(DeviceLanguage());
    if (!language.empty()) VocraUtility::SetLocalization(language, /*force=*/true);
}

void LanguageSettingHelper::Load() {
    const std::string saved = Engine::SettingsStore::Current().GetText(LanguageKey);
    SetLan(saved.empty() ? FindDefaultLanKey() : saved);
}

// Writes the key last given to SetLan. Before any SetLan that key is empty, and Load takes an
// empty one for no choice. The store isn't flushed here.
void LanguageSettingHelper::Save() { Engine::SettingsStore::Current().SetText(LanguageKey, GetCurrentLan()); }

void LanguageSettingHelper::SetLan(const std::string& lanKey) {
    Engine::Game::Current().System<ChosenLanguage>().Key = lanKey;
    VocraUtility::SetLocalization(lanKey, /*force=*/false);
}

std::string LanguageSettingHelper::GetCurrentLan() { return Engine::Game::Current().System<ChosenLanguage>().Key; }

std::string LanguageSettingHelper::FindDefaultLanKey() {
    return VocraLanguageConfig::Instance().LanguageFor(DeviceLanguage());
}

}  // namespace Tavro::Gameplay::Halvane
