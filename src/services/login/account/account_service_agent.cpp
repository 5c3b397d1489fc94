#include "services/login/account/account_service_agent.h"

#include <algorithm>

#include "engine/store/settings_store.h"
#include "flow/config/service_configs.h"
#include "foundation/clock.h"
#include "foundation/crypto_helper.h"
#include "foundation/log.h"
#include "foundation/unix_timestamp.h"
#include "services/login/account/melko_login.h"
#include "services/login/login_records.h"
#include "services/login/member/varsk_login.h"

namespace Tavro::WebService::AccountSystem {

using Engine::ProtectedStore;
using Foundation::Json;
using Foundation::ShareLogger;
using GameModel::LoginSystem::AccountInfo;
using Gameplay::Core::AccountServiceConfig;

namespace {

AccountServiceAgent::Plugins PluginsOfTheGame() {
    AccountServiceAgent::Plugins plugins;
    plugins.push_back(std::make_unique<MelkoLogin>());
    plugins.push_back(std::make_unique<GameModel::LoginSystem::VarskLogin>());
    return plugins;
}

/// An answer may hold a token, so a log line tells only how long it is.
Json ReadAnswer(const std::string& text) {
    try {
        return Json::Parse(text);
    } catch (const Foundation::JsonError&) {
        ShareLogger::Instance().Error("Excepption : {0}, Data {1}", "no JSON",
                                      Foundation::Format("{0} bytes", text.size()));
        return {};
    }
}

}  // namespace

Foundation::Ref<AccountServiceAgent> AccountServiceAgent::Instance;

AccountServiceAgent::AccountServiceAgent(std::function<std::string()> getAccount)
    : AccountServiceAgent(PluginsOfTheGame(), AccountServiceConfig::Instance().GameCode,
                          AccountServiceConfig::Instance().ServiceUrl, AccountServiceConfig::Instance().HashKey,
                          &PostCredentials, std::move(getAccount)) {}

AccountServiceAgent::AccountServiceAgent(Plugins plugins, int32_t gameCode, std::string serviceUrl, std::string hashKey,
                                         WebService::SendWebRequest sendWebRequest,
                                         std::function<std::string()> getAccount)
    : ServiceUrl(std::move(serviceUrl)),
      HashKey(std::move(hashKey)),
      SendWebRequest(std::move(sendWebRequest)),
      _loginPlugins(std::move(plugins)),
      _gameCode(gameCode),
      _getAccountHandler(std::move(getAccount)) {
    Instance = this;
}

void AccountServiceAgent::GuestLogin(Callback callback) {
    Send(RequestCode::GuestLogin, PluginBase(), std::move(callback));
}

void AccountServiceAgent::ThirdPartyLogin(LoginWay loginWay, Callback callback) {
    const auto found = std::ranges::find(_loginPlugins, loginWay, &LoginBase::LoginWayNumber);
    if (found == _loginPlugins.end()) return callback.Notify(AccountStatus::NoSuchPlugin, "", "");
    LoginBase* plugin = found->get();
    plugin->Login({this, [this, plugin, callback](int32_t status) {
                       if (status != 0) return callback.Notify(status, "", "");
                       Send(RequestCode::ThirdPartyLogin, *plugin, callback);
                   }});
}

std::string AccountServiceAgent::PackRequest(RequestCode request, const PluginBase& data) const {
    const auto number = static_cast<int32_t>(request);
    const std::string account = _getAccountHandler();
    const int64_t time = Foundation::UnixTimestampHelper::ToUnixTimeSeconds(Foundation::Clock::Current().UtcNow());
    const std::string checkCode =
        Foundation::CryptoHelper::GetSHA1(_gameCode, number, account, data.ToString(), time, HashKey);
    return Json(Json::Object{{"GameCode", _gameCode},
                             {"RequestNumber", number},
                             {"Account", account},
                             {"Data", data.ToJson()},
                             {"Time", time},
                             {"CheckCode", checkCode}})
        .Dump();
}

void AccountServiceAgent::Send(RequestCode request, const PluginBase& data, Callback callback) {
    const auto onAnswer = [this, request, callback](int status, const std::string& text) {
        if (status != 0) {
            ShareLogger::Instance().Warn("AccountServiceAgent.{0} NetworkError : {1}, {2}", request, ServiceUrl, text);
            return callback.Notify(AccountStatus::NetworkError, text, "");
        }
        const Json answer = ReadAnswer(text);
        // A yes without an account would erase the saved one.
        const bool isEmptyYes = answer["Status"].AsInteger() == 0 && answer["Account"].AsString().empty();
        if (!answer["Status"].IsInteger() || isEmptyYes) {
            ShareLogger::Instance().Error("AccountServiceAgent.{0} JsonError : {1}, {2} bytes", request, ServiceUrl,
                                          text.size());
            return callback.Notify(AccountStatus::Unreadable, "", "");
        }
        callback.Notify(static_cast<int32_t>(answer["Status"].AsInteger()), answer["Account"].AsString(),
                        answer["Token"].AsString());
    };
    SendWebRequest(ServiceUrl, PackRequest(request, data), {this, onAnswer});
}

AccountManager::AccountManager()
    : _account(ProtectedStore::Current().GetText(AccountInfo::AccountKey)), _agent([this] { return _account; }) {}

void AccountManager::GuestLogin(AccountServiceAgent::Callback callback) {
    _agent.GuestLogin(SavingTheAccount(std::move(callback)));
}

void AccountManager::ThirdPartyLogin(LoginWay loginWay, AccountServiceAgent::Callback callback) {
    _agent.ThirdPartyLogin(loginWay, SavingTheAccount(std::move(callback)));
}

AccountServiceAgent::Callback AccountManager::SavingTheAccount(AccountServiceAgent::Callback callback) {
    return {this, [this, callback](int32_t status, const std::string& account, const std::string& token) {
                if (status == 0 && _account.empty()) SetAccount(account);
                callback.Notify(status, account, token);
            }};
}

void AccountManager::SetAccount(std::string account) {
    _account = std::move(account);
    ProtectedStore::Current().SetText(AccountInfo::AccountKey, _account);
    ProtectedStore::Current().Flush();
}

void AccountManager::ResetAccount() {
    _account.clear();
    ProtectedStore::Current().Delete(AccountInfo::AccountKey);
    ProtectedStore::Current().Flush();
}

ServiceError AccountManager::StatusParser(int32_t status) {
    if (status % 10000 / 1000 == 1)
        return status % 1000 == 408 ? ServiceError::Timeout : ServiceError::ConnectionFailed;
    switch (status) {
        case AccountStatus::MemberRefused:
        case 21020006: return ServiceError::VerificationFailed;
        case AccountStatus::MemberCancelled:
        case AccountStatus::PluginCancelled: return ServiceError::UserCancel;
        default: return ServiceError::Others;
    }
}

}  // namespace Tavro::WebService::AccountSystem
