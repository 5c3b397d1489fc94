#include "flow/config/project_config.h"

#include <algorithm>

#include "flow/config/web_config_loader.h"

namespace Tavro::Gameplay::Core {

using Framework::KessarinConfig;

template <class T, class... Assets, class... Values>
bool ProjectConfig::OnSetValueR(const T& value, T& storage, void (Assets::*... receivers)(Values)) {
    const bool changed = storage != value;
    if (!changed && !ForceWrite) return false;
    storage = value;
    (((Assets::Instance().*receivers)(storage), Assets::Instance().HasChanged = true), ...);
    return changed;
}

bool ProjectConfig::SetAppIdentifierSuffix(const std::string& value) {
    return OnSetValueR(value, _appIdentifierSuffix);
}

bool ProjectConfig::SetVersion(const std::string& value) {
    return OnSetValueR(value, _version, &WebConfigSetting::OnSetVersion, &KessarinConfig::OnSetVersion);
}

bool ProjectConfig::SetLoadType(BuildLoadType value) {
    return OnSetValueR(value, _loadType, &GameFlowConfig::OnSetLoadType);
}

bool ProjectConfig::SetSkipWebConfig(bool value) {
    const bool changed = OnSetValueR(value, _skipWebConfig, &GameFlowConfig::OnSetSkipWebConfig);
    if (changed) UpdateSiteRelatedConfig(value);
    return changed;
}

bool ProjectConfig::SetWebConfigUrl(const std::string& value) {
    return OnSetValueR(value, _webConfigUrl, &WebConfigSetting::OnSetWebConfigUrl);
}

bool ProjectConfig::SetGroupTag(const std::string& value) {
    return OnSetValueR(value, _groupTag, &WebConfigSetting::OnSetGroupTag);
}

bool ProjectConfig::SetSkipLogin(bool value) { return OnSetValueR(value, _skipLogin, &GameFlowConfig::OnSetSkipLogin); }

bool ProjectConfig::SetUseVarsk(bool value) { return OnSetValueR(value, _useVarsk, &GameFlowConfig::OnSetUseVarsk); }

bool ProjectConfig::SetEditorBuildPlayerPrefix(const std::string& value) {
    return OnSetValueR(value, _editorBuildPlayerPrefix);
}

bool ProjectConfig::SetEditorBuildStaticScene(int32_t value) { return OnSetValueR(value, _editorBuildStaticScene); }

bool ProjectConfig::SetBundleDownloadMode(DownloadMode value) {
    return OnSetValueR(value, _bundleDownloadMode, &KessarinConfig::OnSetBundleDownloadMode);
}

bool ProjectConfig::SetBundleOutputPath(const std::string& value) {
    return OnSetValueR(value, _bundleOutputPath, &KessarinConfig::OnSetBundleOutputPath);
}

bool ProjectConfig::SetAccountServiceGameCode(int32_t value) {
    return OnSetValueR(value, _accountServiceGameCode, &AccountServiceConfig::OnSetAccountServiceGameCode);
}

bool ProjectConfig::SetAccountServiceHashKey(const std::string& value) {
    return OnSetValueR(value, _accountServiceHashKey, &AccountServiceConfig::OnSetAccountServiceHashKey);
}

bool ProjectConfig::SetAppStoreUrl(const std::string& value) {
    return OnSetValueR(value, _appStoreUrl, &UrlConfig::OnSetAppStoreUrl);
}

bool ProjectConfig::SetGooglePlayUrl(const std::string& value) {
    return OnSetValueR(value, _googlePlayUrl, &UrlConfig::OnSetGooglePlayUrl);
}

bool ProjectConfig::SetTermsOfServiceUrl(const std::string& value) { return OnSetValueR(value, _termsOfServiceUrl); }

bool ProjectConfig::SetPrivacyUrl(const std::string& value) { return OnSetValueR(value, _privacyUrl); }

bool ProjectConfig::SetMelkoLoginServiceUrl(const std::string& value) {
    return OnSetValueR(value, _melkoLoginServiceUrl, &MelkoLoginConfig::OnSetMelkoLoginServiceUrl);
}

bool ProjectConfig::SetMelkoLoginHashKey(const std::string& value) {
    return OnSetValueR(value, _melkoLoginHashKey, &MelkoLoginConfig::OnSetMelkoLoginHashKey);
}

void ProjectConfig::UpdateSiteRelatedConfig(bool skipWebConfig) {
    const int32_t selected = GetSelectedSiteIndex();
    if (skipWebConfig && selected < 0) return;
    const SiteContent& site = skipWebConfig ? _siteSetting[static_cast<size_t>(selected)] : WebConfigSite;

    auto& bundles = KessarinConfig::Instance();
    auto& account = AccountServiceConfig::Instance();
    auto& login = LoginServiceConfig::Instance();
    bundles.DownloadUrl = site.BundleUrl;
    account.ServiceUrl = site.AccountServiceUrl;
    login.Ip = site.LoginServiceIp;
    login.UDP = site.LoginServiceUDPPort;
    login.TCP = site.LoginServiceTCPPort;
    login.WebSocket = site.LoginServiceWebSocketPort;
    login.WebSocketSecure = site.LoginServiceWebSocketSecurePort;
    login.IsTCP = site.IsTCP;
    login.IsWebSocketSecure = site.IsWebSocketSecure;
    if (!skipWebConfig) login.MaintainMsg = site.MaintainMsg;
    bundles.HasChanged = account.HasChanged = login.HasChanged = true;
}

int32_t ProjectConfig::GetSelectedSiteIndex() const {
    const auto found = std::ranges::find(_siteSetting, SelectedSite, &SiteContent::Name);
    return found == _siteSetting.end() ? -1 : static_cast<int32_t>(found - _siteSetting.begin());
}

void ProjectConfig::SetSelectedSite(int32_t index) {
    if (!HasSite(index) || _siteSetting[static_cast<size_t>(index)].Name == SelectedSite) return;
    SelectedSite = _siteSetting[static_cast<size_t>(index)].Name;
    UpdateSiteRelatedConfig(/*skipWebConfig=*/true);
}

void ProjectConfig::UpdateLocalSite(int32_t index, const SiteContent& site) {
    if (!HasSite(index)) return;
    SiteContent& stored = _siteSetting[static_cast<size_t>(index)];
    SiteContent compared = site;
    compared.MaintainMsg = stored.MaintainMsg;  // of no use in a site of the list
    if (compared == stored) return;
    stored = site;
    if (index == GetSelectedSiteIndex() && _skipWebConfig) UpdateSiteRelatedConfig(/*skipWebConfig=*/true);
}

void ProjectConfig::DeleteSite(int32_t index) {
    if (!HasSite(index)) return;
    if (index == GetSelectedSiteIndex()) SetSelectedSite(0);
    _siteSetting.erase(_siteSetting.begin() + index);
}

void ProjectConfig::Describe(Engine::Type<ProjectConfig>& type) {
    type.Fields(TAVRO_MEMBERS(ProjectConfig, ForceWrite, BuildVersion));
    type.Field("AppIdentifierSuffix", &ProjectConfig::_appIdentifierSuffix);
    type.Field("Version", &ProjectConfig::_version);
    type.Field("LoadType", &ProjectConfig::_loadType);
    type.Field("SkipWebConfig", &ProjectConfig::_skipWebConfig);
    type.Fields(TAVRO_MEMBERS(ProjectConfig, ManualLoginUI));
    type.Field("WebConfigUrl", &ProjectConfig::_webConfigUrl);
    type.Field("GroupTag", &ProjectConfig::_groupTag);
    type.Fields(TAVRO_MEMBERS(ProjectConfig, SelectedSite, WebConfigSite));
    type.Field("SiteSetting", &ProjectConfig::_siteSetting);
    type.Field("SkipLogin", &ProjectConfig::_skipLogin);
    type.Field("UseVarsk", &ProjectConfig::_useVarsk);
    type.Field("EditorBuildPlayerPrefix", &ProjectConfig::_editorBuildPlayerPrefix);
    type.Field("EditorBuildStaticScene", &ProjectConfig::_editorBuildStaticScene);
    type.Field("BundleDownloadMode", &ProjectConfig::_bundleDownloadMode);
    type.Field("BundleOutputPath", &ProjectConfig::_bundleOutputPath);
    type.Field("AccountServiceGameCode", &ProjectConfig::_accountServiceGameCode);
    type.Field("AppStoreUrl", &ProjectConfig::_appStoreUrl);
    type.Field("GooglePlayUrl", &ProjectConfig::_googlePlayUrl);
    type.Field("TermsOfServiceUrl", &ProjectConfig::_termsOfServiceUrl);
    type.Field("PrivacyUrl", &ProjectConfig::_privacyUrl);
    type.Field("MelkoLoginServiceUrl", &ProjectConfig::_melkoLoginServiceUrl);
}

}  // namespace Tavro::Gameplay::Core
