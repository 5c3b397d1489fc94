#include <algorithm>

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/core/guard.h"
#include "foundation/clock.h"
#include "records/battle_payloads.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/unit_base.h"
#include "simulation/unit_factory.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr auto TickTime = Foundation::TimeSpan::FromMilliseconds(BattleRules::WorldStepDeltaMs);
/// So far behind the server, the loop no longer waits for the clock.
constexpr int32_t TicksBehindThreshold = 10;
/// A fast-forward runs so many ticks one in each frame, and all the others in the frame of the last of them.
constexpr int32_t FastForwardPerTick = 5;

/// Moves a card that is now on the field from where its player asked for it to where the field has let it land.
void MoveToLanding(HVDeployInfoData& command, const HVBattleField& field) {
    const auto* card = HVUnitDataMgr::GetCardData(command.Card->CardId, command.Card->CardLevel);
    if (!card) return;
    const auto* units = dynamic_cast<const HVMonsterCardData*>(card);
    HVUnitFactory::FindAvailablePos(
        command.PosX, command.PosY, field, card->UnitType, card->DeployInitPosType, card->DeployTerritoryType,
        static_cast<HVCamp>(command.OwnCamp),
        units ? UnitGroup{units->MonsterIds, units->MonsterLvs, units->PosXOffsets, units->PosYOffsets} : UnitGroup(),
        /*isAutoDeploy=*/false);
}

}  // namespace

void HVBattleAgent::StartBattleLoop() {
    if (!_session || (_session->Loop && !_session->Loop.IsDone())) return;
    _session->Loop = BattleLoop();
    _session->Start(_session->Loop);
}

bool HVBattleAgent::IsSync() const { return !_session || _battlefield->CurTick > _session->ServerTick; }

Engine::Routine HVBattleAgent::BattleLoop() {
    const Foundation::Ref<BattleSession> session = _session.get();  // a listener may end the battle
    HVMiscDataAgent::Instance().StartPing();
    session->LastTickTime = Foundation::Clock::Current().Now();
    session->Deploys = DeployLedger(TryGetPlayerBattleStatusByCamp(OwnerCamp));
    Log().Debug("[HVBattleAgent.BattleLoop] Start @ {0}", session->LastTickTime);
    Engine::RaiseGuarded(OnBattleStartEvent);
    if (session) session->IsBattleReady = true;

    while (session && session->IsBattleReady) {
        const bool hasServerEnded =
            session->BattleResultCache && _battlefield->CurTick >= session->BattleResultCache->Tick;
        // Whoever was cut off past the end would go on playing cards, in a battle that is over.
        if (session->BattleResultCache && session->ServerTick - _battlefield->CurTick >= TicksBehindThreshold)
            session->IsFastForwarding = true;
        if (_battlefield->IsBattleEnd || (hasServerEnded && IsSync())) {
            ApplyEndRule();
        } else if (IsSync()) {
            co_await Engine::NextFrame();
            session->IsFastForwarding = false;
            continue;
        } else if (IsTickDue()) {
            RunTick();
            if (session && session->IsFastForwarding && _battlefield->CurTick >= FastForwardPerTick) continue;
        }
        co_await Engine::NextFrame();
    }
    if (session) Engine::RaiseGuarded(OnBattleEndEvent);
}

bool HVBattleAgent::IsTickDue() const {
    return _session->IsFastForwarding || _session->ServerTick - _battlefield->CurTick >= TicksBehindThreshold ||
           Foundation::Clock::Current().Now() - _session->LastTickTime >= TickTime;
}

void HVBattleAgent::RunTick() {
    // Ticks that caught up were not waited for. Counted in full, they would hold back every later one.
    _session->LastTickTime = std::min(_session->LastTickTime + TickTime, Foundation::Clock::Current().Now());
    UpdateCmd();
    UpdatePlayerStatus();
    UpdateUnitMove();
    UpdateGridChange();
}

void HVBattleAgent::UpdateCmd() {
    const int32_t tick = _battlefield->CurTick;
    if (const auto* commands = _deployQueue.Query(tick)) {
        for (const auto& command : std::vector(*commands))
            Deploy(command);
    }
    if (const auto* emojis = _emojiQueue.Query(tick)) {
        for (const auto& emoji : *emojis)
            Log().Debug("[HVBattleAgent.UpdateCmd] Emoji: {0}-{1}", emoji.OwnCamp, emoji.EmojiId);
    }
}

void HVBattleAgent::Deploy(HVDeployInfoData command) {
    if (!command.Card || !_session) return;
    HVDeployInfoTargetData order;
    order.OwnCamp = static_cast<HVCamp>(command.OwnCamp);
    order.DeployId = command.Card->CardId;
    order.DeployLevel = command.Card->CardLevel;
    order.PosX = command.PosX;
    order.PosY = command.PosY;
    order.TargetUid = command.TargetUid;
    if (_session->AiMachine && order.OwnCamp != HVCamp::Player1) {
        if (_session->DisableAi || !_session->AiMachine->CalcBestDeployPosition(order)) return;
        command.PosX = order.PosX;
        command.PosY = order.PosY;
        command.TargetUid = order.TargetUid;
    }

    if (HVBattleAck ack{}; _battlefield->Deploy(order, ack)) {
        Log().Debug("[HVBattleAgent.UpdateCmd] cardId = {0}", order.DeployId);
        MoveToLanding(command, *_battlefield);
    } else {
        Log().Error("[HVBattleAgent.UpdateCmd] Deploy failed @ outTick = {0}, outAck = {1}", _battlefield->CurTick,
                    ack);
    }
    Engine::Guard([&] { BaseAdapter::Instance().DisplayCard(command); });
}

void HVBattleAgent::UpdatePlayerStatus() {
    _battlefield->Step();
    Engine::RaiseGuarded(OnManaRecoveryChangeEvent, static_cast<float>(_battlefield->ManaRegenFactor()));
}

void HVBattleAgent::UpdateUnitMove() {
    if (OnUnitMoveEvent.HasNone()) return;
    for (const auto& [uid, unit] : _battlefield->UnitMap()) {
        if (unit->UnitData->UnitType != HVUnitType::Monster) continue;
        const Vector2 position = unit->GetPos();
        Engine::RaiseGuarded(OnUnitMoveEvent, uid, position.X, position.Y);
    }
}

void HVBattleAgent::UpdateGridChange() {
    if (!_session) return;
    for (const auto& [cell, value] : std::exchange(_session->GridChanges, {})) {
        Engine::RaiseGuarded(OnGridChangeEvent, static_cast<uint8_t>(cell.X), static_cast<uint8_t>(cell.Y),
                             static_cast<uint8_t>(value));
    }
}

/// The own simulation has ended, or the server's without it. Where there is a server, its result is waited for, and its
/// winner holds.
void HVBattleAgent::ApplyEndRule() {
    if (IsLocal()) return OnBattleResult();
    if (!_session->BattleResultCache) return;
    const int32_t ownTick = _battlefield->CurTick, resultTick = _session->BattleResultCache->Tick;
    Log().Debug("[HVBattleAgent.BattleLoop] OnBattleResult Check, tickCur = {0} vs tickCur = {1}", ownTick, resultTick);
    if (!_battlefield->IsBattleEnd) {
        Log().Warn("[HVBattleAgent.BattleLoop] Desync: the battle ended at tick {0} only on the server.", resultTick);
    } else if (ownTick < resultTick) {
        Log().Warn("[HVBattleAgent.BattleLoop] Desync: the battle ended at tick {0} here, at {1} on the server.",
                   ownTick, resultTick);
    }
    Log().Debug("[HVBattleAgent.BattleLoop] OnBattleResult start");
    _battlefield->OnForceBattleEnd(_session->BattleResultCache->Winner);
    OnBattleResult();
}

void HVBattleAgent::OnEventBattleResult(const HVBattleResultInfoData& result) {
    Log().Debug("[HVBattleAgent.OnEventBattleResult]");
    if (!_session || IsLocal()) return;  // of a battle that the player has left
    _session->BattleResultCache = result;
    Log().Debug("[HVBattleAgent.OnEventBattleResult] BattleResultCache.Tick = {0}", result.Tick);
}

// --- The announcements of ticks ---

void HVBattleAgent::OnEventTickSync(const HVTickFullInfoData& news) {
    if (!_session) return;
    if (!news.TickData)
        return Log().Error("[HVBattleAgent.OnEventTickSync] HVTickFullInfoDataPayloadPayloadHelper failed");
    if (news.BattlefieldUid != _battlefield->BattleFieldUid) {
        return Log().Error("[HVBattleAgent.OnEventTickSync] BattlefieldUid received {0} != {1}", news.BattlefieldUid,
                           _battlefield->BattleFieldUid);
    }
    const int32_t tick = news.TickData->Tick;
    int32_t& serverTick = _session->ServerTick;
    if (IsLocal()) {
        // The player's own card, for the tick that runs next, whether or not the ticker has announced that yet.
        QueueDeploys(*news.TickData);
        serverTick = std::max(serverTick, tick);
    } else if (auto& until = _session->TickComplementUntil) {
        until = std::max(*until, tick);
    } else if (tick <= serverTick) {
        Log().Error("[HVBattleAgent.OnEventTickSync] tick reverse, tick receive = {0}, tick now = {1}", tick,
                    serverTick);
    } else if (serverTick >= 0 && tick - 1 > serverTick) {
        Log().Error("[HVBattleAgent.OnEventTickSync] tick receive = {0}, tick expect = {1}", tick, serverTick + 1);
        SendReqTickComplement(serverTick + 1);
        until = tick;
    } else {
        QueueDeploys(*news.TickData);
        serverTick = tick;
        TakeEnergy(news);
    }
}

void HVBattleAgent::QueueDeploys(const HVTickInfoData& tick) {
    for (const auto& command : tick.DeployList) {
        Log().Debug("[HVBattleAgent.OnEventTickSync] cardId = {0} @ tick = {1}",
                    command.Card ? command.Card->CardId : 0, tick.Tick);
        _deployQueue.Add(tick.Tick, command);
    }
}

/// While a card of the player's is on its way, the server's energy would give back what it cost.
void HVBattleAgent::TakeEnergy(const HVTickFullInfoData& news) {
    for (size_t i = 0; i < _playerBattleStatusList.size(); ++i) {
        const auto* energy = news.PlayerDataList.Slot(i);
        if (!energy) continue;
        if (std::cmp_equal(i, GetDataIndexByCamp(OwnerCamp))) _session->Deploys.TakeEnergy(*energy);
        if (_session->Deploys.IsSettled()) _playerBattleStatusList[i].UpdateFromPlayerTickInfoData(*energy);
    }
}

void HVBattleAgent::SendReqTickComplement(int32_t firstMissingTick) {
    if (!_session) return;
    _session->TickComplementUntil = _session->ServerTick;
    Send(BattleCode::ReqTickComplement, HVBattlePayload::ReqTickComplement::Create(firstMissingTick));
}

void HVBattleAgent::OnRespTickComplement(HVBattleAck ack) {
    if (_session && ack != HVBattleAck::Success) _session->TickComplementUntil.reset();  // the next tick asks again
}

/// The answer covers all that was announced before it; it may leave out the ticks in which nothing was played.
void HVBattleAgent::OnEventTickComplement(const HVDeployCmdQueueInfoData& ticks) {
    Log().Debug("[HVBattleAgent.OnEventTickComplement]");
    if (!_session || !_session->TickComplementUntil) return;
    int32_t highest = *std::exchange(_session->TickComplementUntil, std::nullopt);
    for (const auto& tick : ticks.TickInfoDataList) {
        if (tick.Tick > _session->ServerTick) QueueDeploys(tick);
        highest = std::max(highest, tick.Tick);
    }
    _session->ServerTick = highest;
}

}  // namespace Tavro::Gameplay::Halvane
