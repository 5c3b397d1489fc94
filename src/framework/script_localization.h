#pragma once

#include <string>
#include <string_view>

/// The texts that code shows by itself, by their terms.
namespace Tavro::Framework::ScriptLocalization {

/// The term's text in the current language; empty when there is none.
std::string Get(std::string_view term);

/// A term that reads as its text, in whatever language is current then:
///     popup->SetInfo(UI_Popup::Prompt, Error_Login::Disconnected);
struct Term {
    std::string_view Path;
    operator std::string() const { return Get(Path); }
};
inline std::string ToText(const Term& term) { return term; }

namespace Error_BundleLoading {
inline constexpr Term CantLoadBundle{"Error/BundleLoading/CantLoadBundle"};
inline constexpr Term CantLoadBundleList{"Error/BundleLoading/CantLoadBundleList"};
}  // namespace Error_BundleLoading

namespace Error_CreatePlayer {
inline constexpr Term NameInvalidFormat{"Error/CreatePlayer/NameInvalidFormat"};
inline constexpr Term NameInvalidSymbol{"Error/CreatePlayer/NameInvalidSymbol"};
inline constexpr Term NameUsed{"Error/CreatePlayer/NameUsed"};
}  // namespace Error_CreatePlayer

namespace Error_Loading {
inline constexpr Term ServerError{"Error/Loading/ServerError"};
}  // namespace Error_Loading

namespace Error_Login {
inline constexpr Term AccountServiceAuthenticationFailed{"Error/Login/AccountServiceAuthenticationFailed"};
inline constexpr Term AccountServiceConnectionFailed{"Error/Login/AccountServiceConnectionFailed"};
inline constexpr Term AccountServiceTimeout{"Error/Login/AccountServiceTimeout"};
inline constexpr Term AccountServiceUnknownError{"Error/Login/AccountServiceUnknownError"};
inline constexpr Term Disconnected{"Error/Login/Disconnected"};
inline constexpr Term GameServerAuthenticationFailed{"Error/Login/GameServerAuthenticationFailed"};
inline constexpr Term GameServerConnectionFailed{"Error/Login/GameServerConnectionFailed"};
inline constexpr Term GameServerTimeout{"Error/Login/GameServerTimeout"};
inline constexpr Term LoginServerAuthenticationFailed{"Error/Login/LoginServerAuthenticationFailed"};
inline constexpr Term LoginServerTimeout{"Error/Login/LoginServerTimeout"};
inline constexpr Term GameServerFull{"Error/Loading/GameServerFull"};
}  // namespace Error_Login

namespace Error_WebConfig {
inline constexpr Term PleaseUpdate{"Error/WebConfig/PleaseUpdate"};
inline constexpr Term VersionError{"Error/WebConfig/VersionError"};
inline constexpr Term WebConfigError{"Error/WebConfig/WebConfigError"};
inline constexpr Term WebConfigServerIpError{"Error/WebConfig/WebConfigServerIpError"};
inline constexpr Term WebConfigVersionError{"Error/WebConfig/WebConfigVersionError"};
}  // namespace Error_WebConfig

namespace UI_BundleLoading {
inline constexpr Term BundleInfor{"UI/BundleLoading/BundleInfor"};
inline constexpr Term ConfirmDownload{"UI/BundleLoading/ConfirmDownload"};
}  // namespace UI_BundleLoading

namespace UI_Common {
inline constexpr Term Tips{"UI/Common/Tips"};
}  // namespace UI_Common

namespace UI_Login {
inline constexpr Term AccountLost{"UI/Login/AccountLost"};
inline constexpr Term AccountNotForgotten{"UI/Login/AccountNotForgotten"};
inline constexpr Term AccountNotSaved{"UI/Login/AccountNotSaved"};
inline constexpr Term ClearDataWarning{"UI/Login/ClearDataWarning"};
}  // namespace UI_Login

namespace UI_Popup {
inline constexpr Term Prompt{"UI/Popup/Prompt"};
}  // namespace UI_Popup

}  // namespace Tavro::Framework::ScriptLocalization
