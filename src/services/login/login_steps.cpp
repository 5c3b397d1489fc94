#include "services/login/login_steps.h"

#include "engine/animation/animator.h"
#include "flow/machine/game_flow.h"
#include "framework/debug_logger.h"
#include "framework/singleton.h"
#include "services/login/pipeline/server_states.h"

namespace Tavro::Core::GameFlows::StateEvent {

void LoginEvent::Describe(Engine::Type<LoginEvent>& type) {
    type.Inherit<LoadingSceneEvent>();
    type.Fields(TAVRO_MEMBERS(LoginEvent, _skipLogin));
}

void LoginEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    if (_skipLogin) {
        UseLoadingUI = false;
        LoadScenes.resize(std::max<size_t>(LoadScenes.size(), 1));
        LoadScenes.front() = "UI_LoginSkip";
    }
    LoadingSceneEvent::OnStateEnter(machine, state, layer);
}

}  // namespace Tavro::Core::GameFlows::StateEvent

namespace Tavro::GameModel::LoginSystem {

using Engine::Routine;
using Gameplay::Core::GameFlow;

namespace {

constexpr float SecondsBetweenAttempts = 3;

}  // namespace

void FastLoginOrEnterGameLoaderHelper::Describe(Engine::Type<FastLoginOrEnterGameLoaderHelper>& type) {
    using Self = FastLoginOrEnterGameLoaderHelper;
    type.Fields(TAVRO_MEMBERS(Self, _loginWay, _isNeedClearRecord, _isCanShowUI));
}

Routine FastLoginOrEnterGameLoaderHelper::PreloadHandler() {
    PlayerLogin::Reloaded();
    CheckIsNeedClearRecord();
    co_await Engine::Hosted(FastLoginBehaviour());  // a frame for each of its frames: the loader itself is time-sliced
}

void FastLoginOrEnterGameLoaderHelper::CheckIsNeedClearRecord() const {
    if (!_isNeedClearRecord) return;
    PlayerLoginInfo::Unpublish();
    PlayerLogin::Instance().ClearRecord();
}

Routine FastLoginOrEnterGameLoaderHelper::FastLoginBehaviour() {
    const PlayerLogin::Options options{.IsSkipCreatePlayer = true, .IsCanShowUI = _isCanShowUI};
    const PlayerLogin::Finished onFinish(this, &FastLoginOrEnterGameLoaderHelper::OnLoginFinish);
    for (_isSucess = false;;) {
        auto& login = PlayerLogin::Instance();
        const Routine attempt = login.Info.IsExistAccountInfo() ? login.ResumeSavedAccount(options, onFinish)
                                                                : FirstLogin(options, onFinish);
        co_await attempt;
        if (_isSucess) co_return;
        co_await Engine::Seconds(SecondsBetweenAttempts);
    }
}

Routine FastLoginOrEnterGameLoaderHelper::FirstLogin(PlayerLogin::Options options,
                                                     PlayerLogin::Finished onFinish) const {
    using enum AccountServiceLoginWay;
    auto& login = PlayerLogin::Instance();
    if (_loginWay == Skip || _loginWay == Facebook) options.IsCanShowUI = false;
    switch (_loginWay) {
        case AccountPassword: return login.AccountLogin(options, onFinish);
        case SkipAndInputAccount:
        case Skip: return login.SkipAccountServiceLogin(options, onFinish);
        case Facebook: return login.FacebookLogin(options, onFinish);
        default: return login.FastLogin(options, onFinish);
    }
}

void FastLoginOrEnterGameLoaderHelper::OnLoginFinish(bool isSuccess, IState*) {
    _isSucess = isSuccess;
    if (!isSuccess) return;
    PlayerLogin::Instance().Info.Publish();
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

void PlayerCreateLoadEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    _enterGame = Framework::SingletonHost::StartRoutine(EnterOrCreate());
}

void PlayerCreateLoadEvent::OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    if (auto* host = Framework::SingletonHost::Helper()) host->StopRoutine(std::exchange(_enterGame, {}));
    GameDataLoadEvent::OnStateExit(machine, state, layer);
}

Routine PlayerCreateLoadEvent::EnterOrCreate() {
    // The driver's own state asks whether there is a player, and is told to stop when there is none.
    struct Outcome : Foundation::Tracked {
        bool HasNoPlayer = false, HasEntered = false;

        void OnHavePlayerInfo(bool isHavePlayer, PlayerCreateState::GoOn goOn) {
            HasNoPlayer = !isHavePlayer;
            goOn(isHavePlayer, isHavePlayer);
        }
        void OnStateFinish(bool isSuccess, IState*) { HasEntered = isSuccess; }
    } outcome;

    while (true) {
        auto& login = PlayerLogin::Instance();
        login.GetState<PlayerCreateState>()->OnHavePlayerInfo = {&outcome, &Outcome::OnHavePlayerInfo};
        const Routine attempt = login.CreatePlayer(login.Messages.IsCanShowUI, {&outcome, &Outcome::OnStateFinish});
        co_await attempt;
        if (outcome.HasNoPlayer) co_return OpenCreation();
        if (outcome.HasEntered) break;
        co_await Engine::Seconds(SecondsBetweenAttempts);
    }
    PlayerLogin::Instance().Info.Publish();
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

void PlayerCreateLoadEvent::OpenCreation() {
    PlayerLogin::Instance().GetState<PlayerCreateState>()->OnHavePlayerInfo = nullptr;
    if (!UseLoadingUI) return ChangeScene();
    if (!LoadingScene.empty()) return OpenLoadingScene();
    Framework::DebugLogger::LogWarning(
        "[PlayerCreateLoadEvent.OnGetHavePlayerInfo] UseLoadingUI is true but LoadingScene is empty, please enter loading scene name");
}

}  // namespace Tavro::GameModel::LoginSystem
