#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assets/bundles/kessarin_config.h"
#include "flow/config/service_configs.h"
#include "flow/config/web_config_loader.h"
#include "flow/machine/game_flow_config.h"

namespace Tavro::Gameplay::Core {

/// The parts of a build's command-line arguments, "groupTag=dev".
namespace BuildArguments {
inline constexpr std::string_view Separator = "=", GroupTagLabel = "groupTag", VersionLabel = "version";
}

/// A value of the master build settings, and the configuration assets that receive it.
template <class T, auto... Receivers>
class MasterSetting {
public:
    MasterSetting(T value = {}) : _value(std::move(value)) {}
    const T& operator()() const { return _value; }

    /// Stores a new value, passes it on and marks the assets as changed; tells whether it was new.
    bool Set(const T& value);

private:
    friend Engine::FieldTraits<MasterSetting>;

    template <class Asset, class Value>
    static void Tell(void (Asset::*receiver)(Value), const T& value) {
        (Asset::Instance().*receiver)(value);
        Asset::Instance().HasChanged = true;
    }

    T _value;
};

/// The master build settings: the one place where a value is set that several configuration assets need.
class ProjectConfig : public Framework::Config<ProjectConfig> {
public:
    using DownloadMode = Framework::AssetBundleDownloadMode;
    using Text = std::string;
    static constexpr std::string_view Folder = "Core";
    static constexpr std::string_view AppIdentifierPrefix = "example.tavro";

    /// Values are passed on also when they aren't new.
    bool ForceWrite = false;
    Text BuildVersion = "0";
    bool ManualLoginUI = false;
    Text SelectedSite;
    /// What the remote configuration has told.
    SiteContent WebConfigSite;

    MasterSetting<Text> AppIdentifierSuffix{"GameModel"};
    MasterSetting<Text, &WebConfigSetting::OnSetVersion, &Framework::KessarinConfig::OnSetVersion> Version;
    MasterSetting<BuildLoadType, &GameFlowConfig::OnSetLoadType> LoadType{BuildLoadType::resources};
    /// Set it by SetSkipWebConfig.
    MasterSetting<bool, &GameFlowConfig::OnSetSkipWebConfig> SkipWebConfig{true};
    MasterSetting<Text, &WebConfigSetting::OnSetWebConfigUrl> WebConfigUrl;
    MasterSetting<Text, &WebConfigSetting::OnSetGroupTag> GroupTag;
    MasterSetting<bool, &GameFlowConfig::OnSetSkipLogin> SkipLogin{true};
    MasterSetting<bool, &GameFlowConfig::OnSetUseVarsk> UseVarsk;
    MasterSetting<Text> EditorBuildPlayerPrefix;
    MasterSetting<int32_t> EditorBuildStaticScene{-1};
    MasterSetting<DownloadMode, &Framework::KessarinConfig::OnSetBundleDownloadMode> BundleDownloadMode{
        DownloadMode::FromDownloadUrl};
    MasterSetting<Text, &Framework::KessarinConfig::OnSetBundleOutputPath> BundleOutputPath;
    MasterSetting<int32_t, &AccountServiceConfig::OnSetAccountServiceGameCode> AccountServiceGameCode;
    MasterSetting<Text, &AccountServiceConfig::OnSetAccountServiceHashKey> AccountServiceHashKey;
    MasterSetting<Text, &UrlConfig::OnSetAppStoreUrl> AppStoreUrl;
    MasterSetting<Text, &UrlConfig::OnSetGooglePlayUrl> GooglePlayUrl;
    MasterSetting<Text> TermsOfServiceUrl, PrivacyUrl;
    MasterSetting<Text, &MelkoLoginConfig::OnSetMelkoLoginServiceUrl> MelkoLoginServiceUrl;
    MasterSetting<Text, &MelkoLoginConfig::OnSetMelkoLoginHashKey> MelkoLoginHashKey;

    /// A change also changes the site that is in use.
    void SetSkipWebConfig(bool value);

    /// Gives the bundle, account and login configurations the addresses of the selected site, if there is one, or those
    /// of the remote configuration.
    void UpdateSiteRelatedConfig(bool skipWebConfig);

    // The list of sites, for the build tooling.
    std::vector<SiteContent> SiteSetting;
    /// -1 when none has the selected name.
    int32_t GetSelectedSiteIndex() const;
    void SetSelectedSite(int32_t index);
    void UpdateLocalSite(int32_t index, const SiteContent& site);
    void DeleteSite(int32_t index);

    // What only the build tooling does; nothing in the running game.
    void SetVersionInPlayerSettings() {}
    void SetiOSBuildVersionInPlayerSettings() {}
    void SetAndroidBundleVersionCodeInPlayerSettings() {}
    void SetAppIdentifierInPlayerSettings() {}
    void SaveConfig() {}

    /// Stores a value that differs, and then tells the receiver.
    template <class T>
    static void OnSetValue(const T& value, const std::function<void(const T&)>& receiver, T& storage) {
        if (storage == value) return;
        storage = value;
        receiver(storage);
    }

    static void Describe(Engine::Type<ProjectConfig>& type);

private:
    bool HasSite(int32_t index) const { return index >= 0 && index < std::ssize(SiteSetting); }
};

template <class T, auto... Receivers>
bool MasterSetting<T, Receivers...>::Set(const T& value) {
    const bool isNew = _value != value;
    if (!isNew && !ProjectConfig::Instance().ForceWrite) return false;
    _value = value;
    (Tell(Receivers, value), ...);
    return isNew;
}

}  // namespace Tavro::Gameplay::Core

namespace Tavro::Engine {

template <class T, auto... Receivers>
struct FieldTraits<Gameplay::Core::MasterSetting<T, Receivers...>> : PlainField {
    static void Read(Gameplay::Core::MasterSetting<T, Receivers...>& setting, const Foundation::Json& json,
                     FieldReader& reader) {
        FieldTraits<T>::Read(setting._value, json, reader);
    }
};

}  // namespace Tavro::Engine
