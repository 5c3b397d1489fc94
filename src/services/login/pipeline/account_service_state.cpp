#include "services/login/pipeline/account_service_state.h"

#include "framework/debug_logger.h"
#include "services/login/screens/account_screen.h"

namespace Tavro::GameModel::LoginSystem {

using Framework::DebugLogger;
using WebService::LoginWay;
using WebService::AccountSystem::AccountServiceAgent;
namespace AccountStatus = WebService::AccountSystem::AccountStatus;

AccountServiceAgent& AccountServiceState::Agent() {
    if (!_agent) _agent = std::make_unique<AccountServiceAgent>([this] { return _info.Account.Account; });
    return *_agent;
}

void AccountServiceState::Begin() {
    if (_info.Gameplay.IsDirectLogin) return DirectLogin(_info.Login.LoginWay);
    StartLogin(_info.Login.LoginWay);
}

void AccountServiceState::StartLogin(AccountServiceLoginWay loginWay) {
    using enum AccountServiceLoginWay;
    const bool playerTypes = loginWay == AccountPassword || loginWay == SkipAndInputAccount;
    if (!playerTypes) LoginMessages::Instance().IfCanShowUIWaiting(true);
    switch (loginWay) {
        case Guest: return Agent().GuestLogin(Answer());
        case AccountPassword: return Agent().ThirdPartyLogin(LoginWay::AccountPassword, Answer());
        case SkipAndInputAccount:
            return Gameplay::Core::UI::Login::AccountUIHelper::Open({this, &AccountServiceState::OnSkipLogin});
        case Skip: return Finish(true);
        case Facebook: return Agent().ThirdPartyLogin(LoginWay::Facebook, Answer());
        case Varsk: return Agent().ThirdPartyLogin(LoginWay::Varsk, Answer());
    }
    Refuse("StartLogin", loginWay);
}

void AccountServiceState::DirectLogin(AccountServiceLoginWay loginWay) {
    using enum AccountServiceLoginWay;
    LoginMessages::Instance().IfCanShowUIWaiting(true);
    switch (loginWay) {
        case Guest:
        case AccountPassword:
        case Facebook: return Agent().GuestLogin(Answer());
        case SkipAndInputAccount:
        case Skip: return Finish(true);
        default: return Refuse("DirectLogin", loginWay);
    }
}

void AccountServiceState::Refuse(std::string_view step, AccountServiceLoginWay loginWay) {
    DebugLogger::LogError("[AccountServiceState.{0}] Not support LoginWay: {1}({2})", step, loginWay,
                          static_cast<int32_t>(loginWay));
    Finish(false);
}

AccountServiceAgent::Callback AccountServiceState::Answer() {
    return {this, [this, entry = _entry](int32_t status, const std::string& account, const std::string& token) {
                if (entry == _entry) OnFinishLogin(status, account, token);
            }};
}

void AccountServiceState::OnFinishLogin(int32_t status, const std::string& account, const std::string& token) {
    _wasMemberRefused = status == AccountStatus::MemberRefused;
    if (status == AccountStatus::MemberCancelled || status == AccountStatus::PluginCancelled) return Finish(false);
    if (status == 0) return OnSkipLogin(true, account, token);
    DebugLogger::LogError("[AccountServiceState.OnFinishLogin] Failure. status: {0}, account: {1}", status,
                          MaskedAccount(account));
    Fail(MessageTitle::Login, LoginMessages::Instance().GetMessageContent(status));
}

void AccountServiceState::OnSkipLogin(bool isConfirmed, const std::string& account, const std::string& token) {
    LoginMessages::Instance().IfCanShowUIWaiting(true);
    if (isConfirmed) {
        _info.Account = {account, token};
        if (!_info.Login.IsTestLogin) _info.SaveUnlessAnotherIs();  // a typed one may be refused yet
    }
    Finish(isConfirmed);
}

}  // namespace Tavro::GameModel::LoginSystem
