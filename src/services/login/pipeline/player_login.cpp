#include "services/login/pipeline/player_login.h"

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "flow/config/project_config.h"
#include "flow/config/service_configs.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "services/login/pipeline/account_service_state.h"
#include "services/login/pipeline/server_states.h"
#include "services/login/pipeline/web_config_state.h"

namespace Tavro::GameModel::LoginSystem {

using Engine::Routine;
using Framework::DebugLogger;

namespace {

struct DriverOfTheGame {
    std::unique_ptr<PlayerLogin> Driver;
};

std::unique_ptr<PlayerLogin>& TheDriver() { return Engine::Game::Current().System<DriverOfTheGame>().Driver; }

Routine Nothing() { co_return; }

Routine FailAtOnce(PlayerLogin::Finished onFinish) {
    onFinish.Notify(false, nullptr);
    co_return;
}

void TakePort(const std::string& text, uint16_t& port) {
    int32_t number = 0;
    if (!Foundation::ParseNumber(text, number) || number < 0 || number > 65535)
        return DebugLogger::LogError("[PlayerLogin.OnUpdateConfig] \"{0}\" is no port: it stays {1}.", text, port);
    port = static_cast<uint16_t>(number);
}

void OnUpdateConfig(const WebConfig& document) {
    auto& project = Gameplay::Core::ProjectConfig::Instance();
    auto& site = project.WebConfigSite;
    site.AccountServiceUrl = document.AccountServiceUrl.value_or("");
    site.LoginServiceIp = document.LoginServiceIp.value_or("");
    TakePort(document.LoginServiceUDPPort.value_or(""), site.LoginServiceUDPPort);
    TakePort(document.LoginServiceWSPort.value_or(""), site.LoginServiceWebSocketPort);
    TakePort(document.LoginServiceWSSPort.value_or(""), site.LoginServiceWebSocketSecurePort);
    if (!document.BundleUrl.value_or("").empty()) {
        project.BundleDownloadMode.Set(Gameplay::Core::ProjectConfig::DownloadMode::FromDownloadUrl);
        site.BundleUrl = *document.BundleUrl;
    }
    project.UpdateSiteRelatedConfig(/*skipWebConfig=*/false);
}

void OnPleaseUpdate() { Engine::Device::Current().OpenAddress(Gameplay::Core::UrlConfig::Instance().GooglePlay); }

}  // namespace

Routine PlayerLoginBase::StartStatesProcess(Finished onFinish, const std::vector<LoginStep>& stateIndexs) {
    std::vector<std::shared_ptr<IState>> states;
    for (const LoginStep key : stateIndexs) {
        if (static_cast<int32_t>(key) < 0) {
            DebugLogger::LogError("[PlayerLoginBase.StartStatesProcess] index can't less than the 0.");
            return Nothing();
        }
        if (!_states.contains(key)) {
            DebugLogger::LogError("[PlayerLoginBase.StartStatesProcess] Not found index: {0}, order: {1}",
                                  static_cast<int32_t>(key), states.size());
            return Nothing();
        }
        states.push_back(_states[key]);
    }
    return _stateProcess.StartStatesProcess(std::move(onFinish), std::move(states));
}

PlayerLogin::PlayerLogin() {
    LoadRecord();
    InitializeStates();
}

void PlayerLogin::InitializeStates() {
    const auto webConfig = std::make_shared<LoadWebConfigState>();
    webConfig->OnUpdateConfig.Add(&OnUpdateConfig);
    webConfig->OnPleaseUpdate.Add(&OnPleaseUpdate);
    _states = {{LoginStep::WebConfig, webConfig},
               {LoginStep::AccountService, std::make_shared<AccountServiceState>(Info)},
               {LoginStep::LoginService, std::make_shared<LoginServiceState>(Info)},
               {LoginStep::GameService, std::make_shared<GameServiceState>(Info)},
               {LoginStep::PlayerCreate, std::make_shared<PlayerCreateState>(Info)},
               {LoginStep::EnterGame, std::make_shared<EnterGameState>(Info)}};
}

PlayerLogin& PlayerLogin::Instance() {
    if (!TheDriver()) TheDriver() = std::make_unique<PlayerLogin>();
    return *TheDriver();
}

bool PlayerLogin::IsInstanceExist() { return TheDriver() != nullptr; }

void PlayerLogin::DestroyLogin() { TheDriver().reset(); }

PlayerLogin& PlayerLogin::Reloaded() {
    if (IsInstanceExist()) Instance().LoadRecord();
    return Instance();
}

Routine PlayerLogin::FastLogin(Options options, Finished onFinish) {
    return SignIn(AccountServiceLoginWay::Guest, options, std::move(onFinish));
}

Routine PlayerLogin::AccountLogin(Options options, Finished onFinish) {
    return SignIn(AccountServiceLoginWay::AccountPassword, options, std::move(onFinish));
}

Routine PlayerLogin::SkipAccountServiceLogin(Options options, Finished onFinish) {
    return SignIn(AccountServiceLoginWay::SkipAndInputAccount, options, std::move(onFinish));
}

Routine PlayerLogin::FacebookLogin(Options options, Finished onFinish) {
    return SignIn(AccountServiceLoginWay::Facebook, options, std::move(onFinish));
}

Routine PlayerLogin::VarskLogin(Options options, Finished onFinish) {
    return SignIn(AccountServiceLoginWay::Varsk, options, std::move(onFinish));
}

Routine PlayerLogin::SignIn(AccountServiceLoginWay loginWay, Options options, Finished onFinish) {
    Info.LoadRecord();  // an attempt that was given up may have left another account there
    Info.Login = {loginWay, /*IsTestLogin=*/loginWay == AccountServiceLoginWay::SkipAndInputAccount};
    Info.Gameplay.IsDirectLogin = false;
    const auto finished = [this, onFinish](bool isSuccess, IState* state) {
        if (!isSuccess) Info.LoadRecord();
        onFinish.Notify(isSuccess, state);
    };
    return StartLoginProcess(options, {this, finished});
}

Routine PlayerLogin::EnterGame(Options options, Finished onFinish) {
    if (!Info.IsExistAccountInfo() || !Info.IsExistMemberId()) return FailAtOnce(std::move(onFinish));
    Info.Gameplay.IsDirectLogin = true;
    return StartLoginProcess(options, std::move(onFinish));
}

Routine PlayerLogin::ResumeSavedAccount(Options options, Finished onFinish) {
    if (Info.Login.LoginWay == AccountServiceLoginWay::Varsk) return FastLogin(options, std::move(onFinish));
    Info.Gameplay.IsDirectLogin = true;
    return StartLoginProcess(options, std::move(onFinish));
}

Routine PlayerLogin::LoadWebConfig(bool isCanShowUI, Finished onFinish) {
    Messages.IsCanShowUI = isCanShowUI;
    return StartStatesProcess(std::move(onFinish), {LoginStep::WebConfig});
}

Routine PlayerLogin::CreatePlayer(bool isCanShowUI, Finished onFinish) {
    Messages.IsCanShowUI = isCanShowUI;
    return StartStatesProcess(std::move(onFinish), {LoginStep::PlayerCreate, LoginStep::EnterGame});
}

Routine PlayerLogin::StartLoginProcessFormGameService(bool isCanShowUI, Finished onFinish) {
    Messages.IsCanShowUI = isCanShowUI;
    return StartStatesProcess(std::move(onFinish),
                              {LoginStep::GameService, LoginStep::PlayerCreate, LoginStep::EnterGame});
}

Routine PlayerLogin::StartLoginProcess(Options options, Finished onFinish) {
    Info.IsSkipCreatePlayer = options.IsSkipCreatePlayer;
    Messages.IsCanShowUI = options.IsCanShowUI;
    std::vector steps{LoginStep::AccountService, LoginStep::LoginService, LoginStep::GameService};
    if (!options.IsStopBeforeCreatePlayer) steps.insert(steps.end(), {LoginStep::PlayerCreate, LoginStep::EnterGame});
    return StartStatesProcess(std::move(onFinish), steps);
}

}  // namespace Tavro::GameModel::LoginSystem
