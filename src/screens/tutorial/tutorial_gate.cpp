#include "screens/tutorial/tutorial_gate.h"

#include <algorithm>
#include <utility>

#include "battle/session/battle_agent.h"
#include "engine/animation/animator.h"
#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"
#include "framework/delay_do_helper.h"
#include "framework/input_constraint.h"
#include "framework/singleton.h"
#include "screens/tutorial/tutorial_enter.h"
#include "services/agents/account_info_agent.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/login/game_server_connection.h"
#include "services/login/member/tavro_member.h"
#include "services/request_guard.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

struct TutorialEnterEvent::Visit : Foundation::Tracked {
    bool AwaitsRecord = false, AwaitsName = false, AwaitsCards = false;
    std::shared_ptr<Core::PlayerAccount::AccountInfoAgent> AccountAgent;
    int AskedTimes = 0;

    bool IsWaiting() const { return AwaitsRecord || AwaitsName || AwaitsCards; }
};

namespace {

constexpr float AskAgainAfterSecs = 5;
constexpr int MostAsks = 6;

void LetThrough() { GameFlow::Controller()->SetTrigger(Core::GameFlow::IsFinished); }

Engine::Routine RunLoader(std::shared_ptr<Framework::Loader> loader) { co_await loader->Load(); }

}  // namespace

void TutorialEnterEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    using Store = Core::DataDepositorySystem::DataDepositoryCenter;
    HVSendReqHelper::Start();
    const bool fromLogin = Store::TryGetData(UITutorialDef::TutorialFromLoginKey, /*remove=*/true).has_value();
    _visit = std::make_shared<Visit>();
    _visit->AwaitsRecord = fromLogin || !HVMiscDataAgent::Instance().MiscInfoData();
    _visit->AwaitsName = fromLogin || HVMiscDataAgent::Instance().PlayerName.empty();
    _visit->AwaitsCards = fromLogin || !HVCardAgent::Instance().IsReady();
    if (!_visit->IsWaiting()) return StartTutorial();
    Core::InputConstrainSystem::InputConstraint::Lock();
    if (_visit->AwaitsRecord) AwaitRecord();
    if (_visit->AwaitsName) AwaitName();
    if (_visit->AwaitsCards) AwaitCards();
    Ask();
}

void TutorialEnterEvent::OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    GameDataLoadEvent::OnStateExit(machine, state, layer);
    _visit.reset();
    Core::InputConstrainSystem::InputConstraint::Unlock();
}

// A refused or broken answer brings none of the values, and without them there is no game.
void TutorialEnterEvent::Ask() {
    if (!_visit->IsWaiting()) return;
    if (++_visit->AskedTimes > MostAsks) {
        // Signed in without a tap, the account would only be refused again, and no other could be chosen.
        using namespace GameModel::LoginSystem;
        GameServerConnection::Instance()->DestroyAgent();
        return GameServerConnection::Instance()->ShowDisconnectMessages(ReloginFor::Restarting);
    }
    if (_visit->AwaitsRecord) HVMiscDataAgent::Instance().SendReqRetrieve();
    if (_visit->AwaitsName) _visit->AccountAgent->SendPlayerInfoRequest();
    if (_visit->AwaitsCards) {
        HVCardAgent::Instance().SendReqRetrive();
        HVCardAgent::Instance().SendReqRetriveSelectedDeckId();
    }
    Framework::DelayDoHelper::DelayDoAction({_visit.get(), [this] { Ask(); }}, AskAgainAfterSecs);
}

void TutorialEnterEvent::AwaitRecord() {
    auto& agent = HVMiscDataAgent::Instance();
    agent.MiscInfoDataCallback.Add(_visit.get(), [this, &agent] {
        const bool earnsReward =
            Brakk::Member::TavroMember::Current().IsBind && !agent.MiscInfoData()->IsGiveVarskBoundReward;
        if (_visit->AwaitsRecord && earnsReward) agent.SendReqSetVarskBound();
        CountDown(_visit->AwaitsRecord);
    });
}

void TutorialEnterEvent::AwaitName() {
    _visit->AccountAgent =
        std::make_shared<Core::PlayerAccount::AccountInfoAgent>(Core::IGameServerConnection::GameServicePeer());
    _visit->AccountAgent->StringInfoRefresh.Add(_visit.get(), [this](auto property, const std::string& value) {
        if (property != Common::PlayerInfoDataPropertyStringType::PlayerName) return;
        HVBattleAgent::Instance().PlayerName = HVMiscDataAgent::Instance().PlayerName = value;
        CountDown(_visit->AwaitsName);
    });
}

void TutorialEnterEvent::AwaitCards() {
    HVCardAgent::Instance().OnInitReadyEvent.Add(_visit.get(), [this] { CountDown(_visit->AwaitsCards); });
}

void TutorialEnterEvent::CountDown(bool& isAwaited) {
    if (std::exchange(isAwaited, false) && !_visit->IsWaiting()) StartTutorial();
}

void TutorialEnterEvent::StartTutorial() {
    auto& settings = Engine::SettingsStore::Current();
    const std::string player = std::to_string(HVMiscDataAgent::Instance().PlayerID());
    settings.SetText(UITutorialDef::TutorialLastPlayerIDKey, player);
    if (settings.GetText(UITutorialDef::TutorialSkipKey) == player) return Finish();

    const auto steps = Core::DataDepositorySystem::DataDepositoryCenter::TryGetData(UITutorialDef::TutorialInitDataKey);
    if (!steps) {
        LetThrough();
        return Framework::DebugLogger::LogError("[TutorialEnterEvent.StartTutorial] Tutorial initial data not found.");
    }
    const int32_t completed = TutorialProgress::CompletedSteps(TutorialProgress::Stored());
    const int32_t most = UITutorialEnter::GetMaxProgress(*steps);
    Framework::DebugLogger::Log("[TutorialEnterEvent.StartTutorial] Tutorial Progress: {0}, {1}/{2}",
                                TutorialProgress::Stored(), completed, most);
    if (completed >= most) return Finish();

    settings.Delete(UITutorialDef::TutorialFinishKey);
    const auto loader = std::make_shared<GameDataLoader>(_dataLoaderHelpers);
    loader->OnFinish = {_visit.get(), [all = *steps, completed](Framework::Loader&) { StartStep(all, completed); }};
    Framework::SingletonHost::StartRoutine(RunLoader(loader));
}

// A step that can't be played lets the player through for this time, and is tried again at the next.
void TutorialEnterEvent::StartStep(const UITutorialDef::Steps& steps, int32_t completed) {
    const auto step = std::ranges::find(steps, completed + 1, &UITutorialDef::ProgressEnterEvent::Progress);
    if (step == steps.end()) {
        Framework::DebugLogger::LogError("[TutorialEnterEvent.StartTutorial] There is no step {0}.", completed + 1);
        return LetThrough();
    }
    const bool isBattle = step->TutorialType == TutorialType::Battle;
    if (isBattle && !UITutorialEnter::EnterTutorial(completed, steps)) return LetThrough();
    GameFlow::Controller()->SetBool(GameFlow::EnterTutorial, true);
    GameFlow::Controller()->SetTrigger(isBattle ? GameFlow::EnterTutorialBattle : GameFlow::EnterTutorialLobby);
}

void TutorialEnterEvent::Finish() {
    auto& settings = Engine::SettingsStore::Current();
    if (TutorialProgress::Report(TutorialProgress::Finished))
        settings.SetText(UITutorialDef::TutorialSkipKey, std::to_string(HVMiscDataAgent::Instance().PlayerID()));
    settings.SetInt(UITutorialDef::TutorialFinishKey, 1);
    LetThrough();
}

void TutorialEnterEvent::Describe(Engine::Type<TutorialEnterEvent>& type) {
    type.Inherit<GameDataLoadEvent>();
    type.Fields(TAVRO_MEMBERS(TutorialEnterEvent, _dataLoaderHelpers));
}

}  // namespace Tavro::Gameplay::Halvane
