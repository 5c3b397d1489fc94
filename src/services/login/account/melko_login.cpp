#include "services/login/account/melko_login.h"

#include "flow/config/service_configs.h"
#include "foundation/crypto_helper.h"
#include "foundation/log.h"
#include "services/login/screens/account_screen.h"

namespace Tavro::WebService::AccountSystem {

using Foundation::Json;
using Gameplay::Core::MelkoLoginConfig;

MelkoLoginBase::MelkoLoginBase(std::string serviceUrl, std::string hashKey, SendWebRequest sendWebRequest)
    : _serviceUrl(std::move(serviceUrl)), _hashKey(std::move(hashKey)), _sendWebRequest(std::move(sendWebRequest)) {}

void MelkoLoginBase::Login(const std::string& account, const std::string& password, Callback callback) {
    constexpr int32_t requestNumber = 1;
    const Json request(
        Json::Object{{"Account", account},
                     {"Password", password},
                     {"RequestNumber", requestNumber},
                     {"CheckCode", Foundation::CryptoHelper::GetSHA1(account, password, requestNumber, _hashKey)}});
    const auto onAnswer = [this, account, password, callback](int status, const std::string& text) {
        if (status != 0) return callback.Notify(AccountStatus::MemberNetworkError + status);
        Json answer;
        try {
            answer = Json::Parse(text);
        } catch (const Foundation::JsonError&) {
        }
        if (!answer.IsObject()) return callback.Notify(AccountStatus::MemberUnreadable);
        if (!answer["Status"].IsInteger() || answer["Status"].AsInteger() != 0) {
            Foundation::ShareLogger::Instance().Error("MelkoLogin Error : {0}", answer["Status"].AsInteger(-1));
            return callback.Notify(AccountStatus::MemberRefused);
        }
        _account = account;
        _password = password;
        _token = answer["Token"].AsString();
        callback.Notify(0);
    };
    _sendWebRequest(_serviceUrl, request.Dump(), {this, onAnswer});
}

std::string MelkoLoginBase::ToString() const {
    return std::to_string(static_cast<int32_t>(LoginWayNumber())) + _account + _password + _token;
}

Json MelkoLoginBase::ToJson() const {
    return Json::Object{{"LoginWay", static_cast<int32_t>(LoginWayNumber())},
                        {"Account", _account},
                        {"Password", _password},
                        {"Token", _token}};
}

MelkoLogin::MelkoLogin()
    : MelkoLoginBase(MelkoLoginConfig::Instance().ServiceUrl, MelkoLoginConfig::Instance().HashKey, &PostCredentials) {}

void MelkoLogin::Login(Callback callback) {
    Gameplay::Core::UI::Login::AccountUIHelper::Open(
        {this, [this, callback](bool isConfirmed, const std::string& account, const std::string& password) {
             if (!isConfirmed) return callback.Notify(AccountStatus::MemberCancelled);
             MelkoLoginBase::Login(account, password, callback);
         }});
}

}  // namespace Tavro::WebService::AccountSystem
