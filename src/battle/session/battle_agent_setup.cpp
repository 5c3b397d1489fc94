#include <algorithm>

#include "battle/session/battle_agent.h"
#include "battle/session/observer_agent.h"
#include "battle/views/preload/art_scene_choice.h"
#include "engine/core/guard.h"
#include "records/battle_payloads.h"
#include "services/agents/misc_data_agent.h"
#include "services/keyed_list.h"
#include "services/session_owner.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Camps go by position, so a record that was left out keeps its place.
template <class R>
std::vector<R> BySlot(const WireArray<R>& records) {
    std::vector<R> list;
    for (size_t slot = 0; slot < records.SlotCount(); ++slot)
        list.push_back(records.Slot(slot) ? *records.Slot(slot) : R());
    return list;
}

}  // namespace

// --- A played battle: details, cards and fighters come in any order ---

void HVBattleAgent::OnEventBattleMiscData(const HVBattleMiscInfoData& details) {
    Log().Debug("[HVBattleAgent.OnEventBattleMiscData]");
    OnBattleMiscData(details);
}

void HVBattleAgent::OnEventInitCards(const HVAllPlayerBattleStatusInfoData& cards) {
    Log().Debug("[HVBattleAgent.OnEventInitCards]");
    OnInitCards(cards);
}

void HVBattleAgent::OnEventInitInfo(const HVInitInfoData& init) {
    Log().Debug("[HVBattleAgent.OnEventInitInfo]");
    NormalStart(init);
}

bool HVBattleAgent::LeavesAtOnce(const HVInitInfoData& init) {
    if (HVObserverAgent::Instance().TakeBattle(init)) return false;
    SendReqQuitObserver();
    return true;
}

void HVBattleAgent::NormalStart(const HVInitInfoData& init) {
    if (LeavesAtOnce(init)) return;
    _deployQueue.Clear();
    OnInitInfo(init, GameplayMode::Battle);
    HVMiscDataAgent::Instance().ConfirmValidPlayer();
    HVMatchAgent::Instance().BattleStart(Mode, {_session.get(), [] {}});
}

void HVBattleAgent::SendEventFromClientLoadDone() {
    Request(BattleCode::ReqClientLoadDone, "[HVBattleAgent.SendEventFromClientLoadDone]");
}

// --- Rejoining ---

void HVBattleAgent::SendReqCheckBattling() { Send(BattleCode::ReqCheckBattling); }

void HVBattleAgent::OnRespCheckBattling(HVBattleAck ack) {
    if (ack == HVBattleAck::Success) SendReqReinit();
}

void HVBattleAgent::SendReqReinit() { Request(BattleCode::ReqReinit, "[HVBattleAgent.SendReqReinit]"); }

void HVBattleAgent::OnEventReinit(const HVReinitInfoData& reinit) {
    Log().Debug("[HVBattleAgent.OnEventReinit]");
    ReinitStart(reinit);
}

void HVBattleAgent::ReinitStart(const HVReinitInfoData& reinit) {
    if (!reinit.InitData || !reinit.BattleMiscInfoData || !reinit.CardData)
        return Log().Error("[HVBattleAgent.OnEventReinit] HVReinitInfoDataPayloadPayloadHelper failed");
    if (LeavesAtOnce(*reinit.InitData)) return;
    HVDeployCmdQueue played;
    if (reinit.CmdQueue) played.Restore(*reinit.CmdQueue);
    if (!LaunchBattlefieldDirectly(std::move(played), *reinit.BattleMiscInfoData, *reinit.CardData, *reinit.InitData,
                                   GameplayMode::Reinit))
        return;
    for (const auto& [tick, commands] : _deployQueue) {
        for (const auto& command : commands) {
            auto* status = TryGetPlayerBattleStatusByCamp(static_cast<HVCamp>(command.OwnCamp));
            if (status && command.Card) PlayRecordedCard(*status, command.Card->CardId);
        }
    }
    _session->IsFastForwarding = true;
    HVMatchAgent::Instance().BattleStart(Mode, {_session.get(), [] {}});
}

// --- What every start does ---

bool HVBattleAgent::LaunchBattlefieldDirectly(HVDeployCmdQueue deploys, const HVBattleMiscInfoData& details,
                                              const HVAllPlayerBattleStatusInfoData& cards, const HVInitInfoData& init,
                                              GameplayMode mode, std::optional<HVEmojiQueue> emojis) {
    if (!OnInitCards(cards)) return false;
    OnBattleMiscData(details);
    OnInitInfo(init, mode);
    SetDeployQueue(std::move(deploys));
    if (emojis) SetEmojiQueue(std::move(*emojis));
    return true;
}

bool HVBattleAgent::OnInitCards(const HVAllPlayerBattleStatusInfoData& cards) {
    Log().Debug("[HVBattleAgent.OnInitCards]");
    const auto& statuses = cards.PlayerStatusArray;
    if (statuses.empty() || statuses.size() != statuses.SlotCount()) {
        Log().Error("[HVBattleAgent.OnInitCards] The cards of a fighter are missing.");
        return false;
    }
    _playerBattleStatusList.clear();
    for (const auto& status : statuses)
        _playerBattleStatusList.emplace_back(status);
    if (statuses.size() == 1) _playerBattleStatusList.emplace_back(statuses.front());
    IsCardInfoReady = true;
    return true;
}

void HVBattleAgent::OnBattleMiscData(const HVBattleMiscInfoData& details) {
    Log().Debug("[HVBattleAgent.OnBattleMiscData] BattleStage = {0}", details.BattleStage);
    _playerBattleMiscInfoData = BySlot(details.PlayerDataArray);
    for (const auto& player : _playerBattleMiscInfoData)
        Log().Debug("[HVBattleAgent.OnBattleMiscData] {0}", player);
    BattleArtSceneUtility::AssignNextArtSceneByBattleStage(details.BattleStage, /*isForce=*/false);
    IsMiscInfoReady = true;
}

void HVBattleAgent::OnInitInfo(const HVInitInfoData& init, GameplayMode mode) {
    InitFighters(init, mode);
    GenBattleField(init.BattlefieldUid);
}

void HVBattleAgent::InitFighters(const HVInitInfoData& init, GameplayMode mode) {
    HVPlayerBattleStatus::OwnLogger = &Log();
    Log().Debug("[HVBattleAgent.InitFighters] MiniManaRegenPerTick = {0}",
                HVPlayerBattleStatus::MiniManaRegenPerTick());
    _playerInfoDataList = BySlot(init.Fighters);
    if (_playerInfoDataList.size() <= 1)
        _playerInfoDataList.push_back({"NeedNotToKnow", 0, static_cast<uint8_t>(HVCamp::Player2), "BotEmpire", 9999});

    const auto* own = TryGetPlayerInfoDataByID(OwnPlayerId());
    OwnerCamp = own ? static_cast<HVCamp>(own->CampId) : HVCamp::Obeserver;
    if (mode == GameplayMode::Replay) {
        OwnerCamp = HVCamp::Obeserver;
    } else if (mode == GameplayMode::Arcade) {
        if (!own) OwnerCamp = HVCamp::Player1;  // nobody else is there to play it
    } else if (!own) {
        mode = GameplayMode::Observer;
    } else if (mode != GameplayMode::Reinit) {
        mode = GameplayMode::Battle;
    }
    Mode = mode;

    Log().Debug("[HVBattleAgent.InitFighters] Mode = {0}, OwnerCamp = {1}, PlayerCamp = {2}, EnemyCamp = {3}.", Mode,
                OwnerCamp, PlayerCamp(), EnemyCamp());
    for (const auto& fighter : _playerInfoDataList)
        Log().Debug("[HVBattleAgent.InitFighters] Fighter = {0}.", fighter);
    IsFighterInfoReady = true;
}

void HVBattleAgent::GenBattleField(int64_t battlefieldUid) {
    // A battle that never reached its end leaves nothing behind either.
    _session = std::make_unique<BattleSession>();
    _emojiQueue.Clear();

    _battlefield.reset();
    _battlefield = std::make_unique<HVBattleField>(std::make_shared<HVInitData>(), battlefieldUid,
                                                   /*recordReplay=*/false, IsBattlefiledNeedDump, &_battleLogger);
    BridgeFieldEvents();
    Core::IGameServerConnection::OnReLogin().Add(_session.get(), [this] { OnBattleResult(); });
}

HVBattleMiscInfoData HVBattleAgent::GenBattleMiscInfoData(const HVInitInfoData& init, int32_t battleStage,
                                                          int32_t opponentIcon) {
    auto fighters = BySlot(init.Fighters);
    fighters.resize(BattleRules::PlayerNum);
    HVBattleMiscInfoData details{.BattleStage = battleStage};
    details.PlayerDataList = {{fighters[0].PlayerId, fighters[0].CampId, DefaultHeadIcon},
                              {fighters[1].PlayerId, fighters[1].CampId, opponentIcon}};
    details.Build();
    return details;
}

// --- The simulation's events, passed on to the views ---

void HVBattleAgent::BridgeFieldEvents() {
    using Engine::RaiseGuarded;
    const auto* owner = _session.get();
    const auto passOn = [owner]<class... A>(Foundation::Event<A...>& from, const Foundation::Event<A...>& to) {
        from.Add(owner, [&to](A... arguments) { RaiseGuarded(to, arguments...); });
    };
    auto& field = *_battlefield;
    passOn(field.OnUnitAutoDeployEvent, OnUnitDeployEvent);
    passOn(field.OnUnitVanishEvent, OnUnitVanishEvent);
    passOn(field.OnUnitTouchDownEvent, OnUnitTouchDownEvent);
    passOn(field.OnMissileEvent, OnUnitMissileEvent);
    passOn(field.OnUnitModelScaleChangeEvent, OnUnitScaleChangeEvent);
    field.OnUnitDeployEvent.Add(owner, [this](int32_t uid, HVUnitBase& unit, float deploySecs) {
        RaiseGuarded(OnUnitDeployEvent, uid, unit, deploySecs, 0);
    });
    field.OnUnitDeadEvent.Add(owner, [this](int32_t uid) { RaiseGuarded(OnUnitDeadEvent, uid, false); });
    field.OnUnitTimeoutEvent.Add(owner, [this](int32_t uid) { RaiseGuarded(OnUnitDeadEvent, uid, true); });
    field.OnGridChangeEvent.Add(owner, [this](HVGridPos cell, HVGridValue value) { OnGridChange(cell, value); });
    if (Mode == GameplayMode::Arcade) {
        field.OnPlayerManaChangeEvent.Add(
            owner, [this](HVCamp camp, float change, HVEntityUnit*) { OnArcadeManaChangeEvent(camp, change); });
    }
}

void HVBattleAgent::OnGridChange(HVGridPos cell, HVGridValue value) {
    KeyedList::Merge(_session->GridChanges, {cell, value}, &std::pair<HVGridPos, HVGridValue>::first);
}

void HVBattleAgent::OnArcadeManaChangeEvent(HVCamp camp, float change) {
    auto* status = PlayerBattleInfoData();
    if (status && camp == PlayerCamp()) status->AddMana(static_cast<int64_t>(change * 1000.0f));
}

void HVBattleAgent::SpawnAllUnit() {
    if (!_battlefield) return;
    for (const auto& [uid, unit] : _battlefield->UnitMap())
        Engine::RaiseGuarded(OnUnitDeployEvent, uid, *unit, 0.0f, 0);
}

}  // namespace Tavro::Gameplay::Halvane
