#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assets/bundles/kessarin_config.h"
#include "flow/config/service_configs.h"
#include "flow/machine/game_flow_config.h"

namespace Tavro::Gameplay::Core {

/// The parts of a build's command-line arguments, "groupTag=dev".
namespace BuildArguments {
inline constexpr std::string_view Separator = "=", GroupTagLabel = "groupTag", VersionLabel = "version";
}

/// The master build settings: the one place where a value is set that several configuration assets need. A setter
/// passes a changed value on to the assets that receive it, marks them as changed, and tells whether it was new.
class ProjectConfig : public Framework::Config<ProjectConfig> {
public:
    using DownloadMode = Framework::AssetBundleDownloadMode;
    static constexpr std::string_view Folder = "Core";
    static constexpr std::string_view AppIdentifierPrefix = "example.tavro";

    /// Setters pass their value on also when it isn't new.
    bool ForceWrite = false;
    std::string BuildVersion = "0";
    bool ManualLoginUI = false;
    std::string SelectedSite;
    /// What the remote configuration has told.
    SiteContent WebConfigSite;

    const std::string& AppIdentifierSuffix() const { return _appIdentifierSuffix; }
    const std::string& Version() const { return _version; }
    BuildLoadType LoadType() const { return _loadType; }
    bool SkipWebConfig() const { return _skipWebConfig; }
    const std::string& WebConfigUrl() const { return _webConfigUrl; }
    const std::string& GroupTag() const { return _groupTag; }
    const std::vector<SiteContent>& SiteSetting() const { return _siteSetting; }
    bool SkipLogin() const { return _skipLogin; }
    bool UseVarsk() const { return _useVarsk; }
    const std::string& EditorBuildPlayerPrefix() const { return _editorBuildPlayerPrefix; }
    int32_t EditorBuildStaticScene() const { return _editorBuildStaticScene; }
    DownloadMode BundleDownloadMode() const { return _bundleDownloadMode; }
    const std::string& BundleOutputPath() const { return _bundleOutputPath; }
    int32_t AccountServiceGameCode() const { return _accountServiceGameCode; }
    const std::string& AccountServiceHashKey() const { return _accountServiceHashKey; }
    const std::string& AppStoreUrl() const { return _appStoreUrl; }
    const std::string& GooglePlayUrl() const { return _googlePlayUrl; }
    const std::string& TermsOfServiceUrl() const { return _termsOfServiceUrl; }
    const std::string& PrivacyUrl() const { return _privacyUrl; }
    const std::string& MelkoLoginServiceUrl() const { return _melkoLoginServiceUrl; }
    const std::string& MelkoLoginHashKey() const { return _melkoLoginHashKey; }

    bool SetAppIdentifierSuffix(const std::string& value);
    bool SetVersion(const std::string& value);
    bool SetLoadType(BuildLoadType value);
    /// A change also changes the site that is in use.
    bool SetSkipWebConfig(bool value);
    bool SetWebConfigUrl(const std::string& value);
    bool SetGroupTag(const std::string& value);
    bool SetSkipLogin(bool value);
    bool SetUseVarsk(bool value);
    bool SetEditorBuildPlayerPrefix(const std::string& value);
    bool SetEditorBuildStaticScene(int32_t value);
    bool SetBundleDownloadMode(DownloadMode value);
    bool SetBundleOutputPath(const std::string& value);
    bool SetAccountServiceGameCode(int32_t value);
    bool SetAccountServiceHashKey(const std::string& value);
    bool SetAppStoreUrl(const std::string& value);
    bool SetGooglePlayUrl(const std::string& value);
    bool SetTermsOfServiceUrl(const std::string& value);
    bool SetPrivacyUrl(const std::string& value);
    bool SetMelkoLoginServiceUrl(const std::string& value);
    bool SetMelkoLoginHashKey(const std::string& value);

    /// Gives the bundle, account and login configurations the addresses of the selected site, if there is one, or those
    /// of the remote configuration.
    void UpdateSiteRelatedConfig(bool skipWebConfig);

    // The list of sites, for the build tooling.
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
    template <class T, class... Assets, class... Values>
    bool OnSetValueR(const T& value, T& storage, void (Assets::*... receivers)(Values));
    bool HasSite(int32_t index) const { return index >= 0 && index < std::ssize(_siteSetting); }

    std::string _appIdentifierSuffix = "GameModel";
    std::string _version;
    BuildLoadType _loadType = BuildLoadType::resources;
    bool _skipWebConfig = true;
    std::string _webConfigUrl, _groupTag;
    std::vector<SiteContent> _siteSetting;
    bool _skipLogin = true;
    bool _useVarsk = false;
    std::string _editorBuildPlayerPrefix;
    int32_t _editorBuildStaticScene = -1;
    DownloadMode _bundleDownloadMode = DownloadMode::FromDownloadUrl;
    std::string _bundleOutputPath;
    int32_t _accountServiceGameCode = 0;
    std::string _accountServiceHashKey;
    std::string _appStoreUrl, _googlePlayUrl, _termsOfServiceUrl, _privacyUrl;
    std::string _melkoLoginServiceUrl, _melkoLoginHashKey;
};

}  // namespace Tavro::Gameplay::Core
