#include "flow/config/project_config.h"

#include <algorithm>

namespace Tavro::Gameplay::Core {

using Framework::KessarinConfig;

void ProjectConfig::SetSkipWebConfig(bool value) {
    if (SkipWebConfig.Set(value)) UpdateSiteRelatedConfig(value);
}

void ProjectConfig::UpdateSiteRelatedConfig(bool skipWebConfig) {
    const int32_t selected = GetSelectedSiteIndex();
    if (skipWebConfig && selected < 0) return;
    const SiteContent& site = skipWebConfig ? SiteSetting[static_cast<size_t>(selected)] : WebConfigSite;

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
    const auto found = std::ranges::find(SiteSetting, SelectedSite, &SiteContent::Name);
    return found == SiteSetting.end() ? -1 : static_cast<int32_t>(found - SiteSetting.begin());
}

void ProjectConfig::SetSelectedSite(int32_t index) {
    if (!HasSite(index) || SiteSetting[static_cast<size_t>(index)].Name == SelectedSite) return;
    SelectedSite = SiteSetting[static_cast<size_t>(index)].Name;
    UpdateSiteRelatedConfig(/*skipWebConfig=*/true);
}

void ProjectConfig::UpdateLocalSite(int32_t index, const SiteContent& site) {
    if (!HasSite(index)) return;
    SiteContent& stored = SiteSetting[static_cast<size_t>(index)];
    SiteContent compared = site;
    compared.MaintainMsg = stored.MaintainMsg;  // of no use in a site of the list
    if (compared == stored) return;
    stored = site;
    if (index == GetSelectedSiteIndex() && SkipWebConfig()) UpdateSiteRelatedConfig(/*skipWebConfig=*/true);
}

void ProjectConfig::DeleteSite(int32_t index) {
    if (!HasSite(index)) return;
    if (index == GetSelectedSiteIndex()) SetSelectedSite(0);
    SiteSetting.erase(SiteSetting.begin() + index);
}

void ProjectConfig::Describe(Engine::Type<ProjectConfig>& type) {
    type.Fields(TAVRO_MEMBERS(ProjectConfig, ForceWrite, BuildVersion, AppIdentifierSuffix, Version, LoadType,
                              SkipWebConfig, ManualLoginUI, WebConfigUrl, GroupTag, SelectedSite, WebConfigSite,
                              SiteSetting, SkipLogin, UseVarsk, EditorBuildPlayerPrefix, EditorBuildStaticScene,
                              BundleDownloadMode, BundleOutputPath, AccountServiceGameCode, AppStoreUrl, GooglePlayUrl,
                              TermsOfServiceUrl, PrivacyUrl, MelkoLoginServiceUrl));
}

}  // namespace Tavro::Gameplay::Core
