#include "battle/session/battle_agent.h"
#include "battle/session/replay_agent.h"
#include "foundation/clock.h"
#include "services/agents/misc_data_agent.h"
#include "services/console/console_line.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleAgent::ReplayStart(const HVReplayInfoData& replay) {
    try {
        const HVInitInfoData init = HVReplayAgent::TryUnpack(replay.InitData);
        if (!LaunchBattlefieldDirectly(Unpack<HVDeployCmdQueue>(replay.ReplayData),
                                       GenBattleMiscInfoData(init, replay.BattleStage, DefaultHeadIcon),
                                       Unpack<HVAllPlayerBattleStatusInfoData>(replay.CardData), init,
                                       GameplayMode::Replay, Unpack<HVEmojiQueue>(replay.EmojiData)))
            return;
    } catch (const Payload::DecodeError& error) {
        return Log().Error("[HVBattleAgent.ReplayStart] The replay {0} is broken: {1}", replay.ReplayId, error.what());
    }
    EnterLocalBattle(&HVBattleAgent::TickReplayEnergy);
}

void HVBattleAgent::ArcadeStart(const HVInitInfoData& init, int32_t opponentIcon,
                                const HVAllPlayerBattleStatusInfoData& cards, HVDeployCmdQueue deploys) {
    if (!LaunchArcade(init, opponentIcon, cards, std::move(deploys))) return;
    HVMiscDataAgent::Instance().ConfirmValidPlayer();
    EnterLocalBattle(&HVBattleAgent::TickArcadeEnergy);
}

void HVBattleAgent::TutorialStart(const HVInitInfoData& init, const HVAllPlayerBattleStatusInfoData& cards,
                                  HVDeployCmdQueue deploys) {
    if (!LaunchArcade(init, DefaultHeadIcon, cards, std::move(deploys))) return;
    _session->IsFastForwarding = true;
    HVMatchAgent::Instance().BattleStart(Mode, {_session.get(), [this] {
                                                    _session->ServerTick = TutorialStartTick;
                                                    _session->Start(LocalTicking(&HVBattleAgent::TickArcadeEnergy));
                                                }});
}

bool HVBattleAgent::LaunchArcade(const HVInitInfoData& init, int32_t opponentIcon,
                                 const HVAllPlayerBattleStatusInfoData& cards, HVDeployCmdQueue deploys) {
    constexpr int32_t stage = 1;
    if (!LaunchBattlefieldDirectly(std::move(deploys), GenBattleMiscInfoData(init, stage, opponentIcon), cards, init,
                                   GameplayMode::Arcade))
        return false;
    _session->Start(CreateAiMachine());
    return true;
}

void HVBattleAgent::EnterLocalBattle(void (HVBattleAgent::*energy)()) {
    const auto tickOnceFighting = [this, energy] { _session->Start(WaitForFlow(LocalTicking(energy))); };
    HVMatchAgent::Instance().BattleStart(Mode, {_session.get(), tickOnceFighting});
}

Engine::Routine HVBattleAgent::CreateAiMachine() {
    while (!_session->IsBattleReady)
        co_await Engine::NextFrame();
    _session->AiMachine = std::make_unique<HVAIMachine>(*_battlefield, _battleLogger, Foundation::Random());
}

Engine::Routine HVBattleAgent::WaitForFlow(Engine::Routine then) {
    _session->IsWaitingForFlow = true;
    while (_session->IsWaitingForFlow)
        co_await Engine::NextFrame();
    co_await then;
}

Engine::Routine HVBattleAgent::LocalTicking(void (HVBattleAgent::*energy)()) {
    constexpr double interval = 1.0 / BattleRules::WorldStepHz;
    while (!_session->IsBattleReady)
        co_await Engine::NextFrame();
    double due = Foundation::Clock::Current().Time() + interval;
    while (_session->IsBattleReady) {
        if (Foundation::Clock::Current().Time() >= due) {
            ++_session->ServerTick;
            due += interval;
            (this->*energy)();
        }
        co_await Engine::NextFrame();
    }
}

void HVBattleAgent::TickReplayEnergy() {
    for (auto& status : _playerBattleStatusList)
        status.Tick(_battlefield->ManaRegenFactor());
}

/// The recorded opponent needs none.
void HVBattleAgent::TickArcadeEnergy() {
    auto* status = PlayerBattleInfoData();
    if (!status) return;
    if (_session->IsManaUnlimited) return status->UpdateFromPlayerTickInfoData({.Mana = status->ManaMax});
    if (_arcadeManaBoostMode) {
        _arcadeManaRegenFactor.reset();
    } else if (!_arcadeManaRegenFactor) {
        _arcadeManaRegenFactor = _battlefield->ManaRegenFactor();
    }
    status->Tick(_arcadeManaRegenFactor.value_or(_battlefield->ManaRegenFactor()));
}

// --- What scripts, the console and the quit button ask for ---

void HVBattleAgent::OnArcadeCommand(const ConsoleWords& words) {
    if (Mode != GameplayMode::Arcade || !_session) return;
    ConsoleLine(words, /*commandAt=*/0)
        .On("SetBattleEnd",
            [this](int32_t winner) { _battlefield->OnBattleEnd(static_cast<HVCamp>(winner), /*isCallGame=*/false); })
        .On("ManaFull", [this](bool on) { _session->IsManaUnlimited = on; })
        .On("ManaBoost", [this](bool on) { _arcadeManaBoostMode = on; })
        .On("SetWillEnd", [this](bool on) { _battlefield->SetWillEnd(on); })
        .On("Stop2PDeploy", [this](bool on) { _session->DisableAi = on; })
        .On("UnitDeploy", [this](int32_t camp, int32_t cardId, int32_t level, float x, float y) {
            HVDeployInfoTargetData order;
            order.OwnCamp = static_cast<HVCamp>(camp);
            order.DeployId = cardId;
            order.DeployLevel = level;
            order.PosX = x;
            order.PosY = y;
            if (order.OwnCamp == HVCamp::Player1 || order.OwnCamp == HVCamp::Player2)
                _battlefield->OwnAIMachine().CalcBestDeployPosition(order);
            HVBattleAck ack{};
            _battlefield->Deploy(order, ack);
        });
}

void HVBattleAgent::OnReplayCommand(const ConsoleWords& words) { QuitWatching(GameplayMode::Replay, words); }
void HVBattleAgent::OnObserverCommand(const ConsoleWords& words) { QuitWatching(GameplayMode::Observer, words); }

void HVBattleAgent::QuitWatching(GameplayMode mode, const ConsoleWords& words) {
    if (Mode == mode) ConsoleLine(words, /*commandAt=*/0).On("SetBattleEnd", this, &HVBattleAgent::OnBattleResult);
}

}  // namespace Tavro::Gameplay::Halvane
