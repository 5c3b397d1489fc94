#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// The languages on offer, and which of them a device starts in.
class VocraLanguageConfig : public Framework::Config<VocraLanguageConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    struct VocraLanguageSet {
        std::string VocraLanguage;                    // as the texts name it
        std::string LanguageUIText;                   // as its button does
        std::vector<std::string> VexoSystemLanguage;  // as devices do

        static void Describe(Engine::Type<VocraLanguageSet>& type);
    };

    std::string Default_If_Not_Specify;
    /// For a device that doesn't know its language.
    std::string Unknown;
    std::vector<VocraLanguageSet> LanguageSet;

    /// The language of the first set that lists the device's; else the default.
    const std::string& LanguageFor(const std::string& systemLanguage) const;

    static void Describe(Engine::Type<VocraLanguageConfig>& type);
};

class VocraUtility {
public:
    static bool IsLanguageSaved();
    /// With `force` it is remembered, even where the texts remember nothing by themselves.
    static void SetLocalization(const std::string& language, bool force);
    /// False when no set has that text.
    static bool SetLocalizationByLanguageUIText(const std::string& languageUIText);
};

/// Gives the very first start the device's language.
class VocraDefaultLanguage : public Engine::Component {
public:
    static void Describe(Engine::Type<VocraDefaultLanguage>&) {}

private:
    void OnStart() override;
};

/// The language that the player has chosen, which decides at every start.
class LanguageSettingHelper : public Engine::Component {
public:
    static void Load();
    static void Save();
    static void SetLan(const std::string& lanKey);
    static std::string GetCurrentLan();
    static std::string FindDefaultLanKey();

    static void Describe(Engine::Type<LanguageSettingHelper>&) {}

private:
    void OnStart() override { Load(); }
};

}  // namespace Tavro::Gameplay::Halvane
