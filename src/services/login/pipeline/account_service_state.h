#pragma once

#include <memory>

#include "services/login/account/account_service_agent.h"
#include "services/login/login_records.h"
#include "services/login/pipeline/state_process.h"

namespace Tavro::GameModel::LoginSystem {

/// Gets account and token for the login server, in the way that the records name.
class AccountServiceState final : public StateBase {
public:
    explicit AccountServiceState(PlayerLoginInfo& info) : _info(info) {}

    std::string_view Name() const override { return "AccountServiceState"; }
    /// Made on first use, and kept from run to run.
    WebService::AccountSystem::AccountServiceAgent& Agent();
    /// Whether the last run ended with a member's wrong account or password.
    bool WasMemberRefused() const { return _wasMemberRefused; }

private:
    void Begin() override;
    void OnExit() override { ++_entry; }
    /// In the way that the player has just chosen.
    void StartLogin(AccountServiceLoginWay loginWay);
    /// With the saved account.
    void DirectLogin(AccountServiceLoginWay loginWay);
    void Refuse(std::string_view step, AccountServiceLoginWay loginWay);

    /// The service's answer, unless the state has been left by then.
    WebService::AccountSystem::AccountServiceAgent::Callback Answer();
    void OnFinishLogin(int32_t status, const std::string& account, const std::string& token);
    void OnSkipLogin(bool isConfirmed, const std::string& account, const std::string& token);

    PlayerLoginInfo& _info;
    std::unique_ptr<WebService::AccountSystem::AccountServiceAgent> _agent;
    int _entry = 0;
    bool _wasMemberRefused = false;
};

}  // namespace Tavro::GameModel::LoginSystem
