#include "battle/session/battle_agent.h"

#include "battle/session/modes/base_adapter.h"
#include "engine/core/guard.h"
#include "framework/data_keys.h"
#include "framework/singleton.h"
#include "records/battle_payloads.h"
#include "records/subsystem_category.h"
#include "services/agents/misc_data_agent.h"
#include "services/keyed_list.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"

namespace Tavro::Gameplay::Halvane {

namespace {

template <class List>
auto* OfCamp(List& list, HVCamp camp) {
    const auto index = static_cast<size_t>(HVBattleAgent::GetDataIndexByCamp(camp));
    return index < list.size() ? &list[index] : nullptr;
}

}  // namespace

bool HVBattleFieldLogger::Passes(Foundation::LogLevel level) const {
    return (IsDebug || level != Foundation::LogLevel::Debug) && Foundation::ShareLogger::Instance().Passes(level);
}

void HVBattleFieldLogger::Write(Foundation::LogLevel level, std::string_view text) {
    Foundation::ShareLogger::Instance().Write(level, text);
}

HVBattleAgent::HVBattleAgent() : GameAgent(SubsystemCategory::HVBattleSystem) {
    using namespace BattleCode;
    using HVBattlePayload::Resp;
    using Self = HVBattleAgent;
    Handle({
        Signal(RespDeploy, &Self::OnRespDeploy),
        Answer<Resp>(RespDropCard, "OnRespDropCard"),
        Answer<Resp>(RespReinit, "OnRespRespReinit"),
        Answer<Resp>(RespCheckBattling, "OnRespCheckBattling", &Self::OnRespCheckBattling),
        Answer<Resp>(RespEmoji, "OnRespEmoji"),
        Answer<Resp>(RespTickComplement, "OnRespTickComplement", &Self::OnRespTickComplement),
        Answer<Resp>(RespQuitObserver, "OnRespQuitObserver"),

        Values(EventDeploy, "OnEventDeploy", &HVBattlePayload::EventDeploy::Parse, &Self::OnEventDeploy),
        Values(EventDrop, "OnEventDrop", &HVBattlePayload::EventDrop::Parse, &Self::OnEventDrop),
        Record(EventInitInfo, "OnEventInitInfo", &Self::OnEventInitInfo),
        Record(EventReinit, "OnEventReinit", &Self::OnEventReinit),
        Record(EventInitCards, "OnEventInitCards", &Self::OnEventInitCards),
        Record(EventTickSync, "OnEventTickSync", &Self::OnEventTickSync),
        Signal(EventAllFightersReady, &Self::StartBattleLoop),
        Values(EventEmoji, "OnEventEmoji", &HVBattlePayload::EventEmoji::Parse, &Self::OnBattleEmoticon)
            .Complaining("HVBattlePayload.EmojiId.Parse failed"),
        Record(EventBattleResult, "OnEventBattleResult", &Self::OnEventBattleResult),
        Record(EventTickComplement, "OnEventTickComplement", &Self::OnEventTickComplement).Otherwise([this] {
            if (_session) _session->TickComplementUntil.reset();  // the next tick asks again
        }),
        Record(EventBattleMiscData, "OnEventBattleMiscData", &Self::OnEventBattleMiscData),
        Signal(EventQuitObserver, &Self::OnEventQuitObserver),
    });
}

HVBattleAgent::~HVBattleAgent() = default;

HVBattleAgent::BattleSession::~BattleSession() {
    for (const auto& routine : Routines)
        Engine::Game::Current().Routines.Stop(routine);
}

Engine::Routine HVBattleAgent::BattleSession::Start(Engine::Routine routine) {
    Routines.push_back(routine);
    return Framework::SingletonHost::StartRoutine(std::move(routine));
}

// --- Camps ---

HVCamp HVBattleAgent::PlayerCamp() const {
    if (OwnerCamp != HVCamp::Obeserver) return OwnerCamp;
    return BaseAdapter::Instance().CheckOwnSide(OwnerCamp) ? HVCamp::Player1 : HVCamp::Player2;
}

HVCamp HVBattleAgent::EnemyCamp() const { return HVUtility::GetOppositeCamp(PlayerCamp()); }

const HVPlayerInfoData* HVBattleAgent::TryGetPlayerInfoDataByCamp(HVCamp camp) const {
    return OfCamp(_playerInfoDataList, camp);
}

const HVBattlePlayerMiscInfoData* HVBattleAgent::TryGetPlayerBattleMiscInfoDataByCamp(HVCamp camp) const {
    return OfCamp(_playerBattleMiscInfoData, camp);
}

HVPlayerBattleStatus* HVBattleAgent::TryGetPlayerBattleStatusByCamp(HVCamp camp) {
    return OfCamp(_playerBattleStatusList, camp);
}

const HVPlayerInfoData* HVBattleAgent::TryGetPlayerInfoDataByID(int64_t playerId) const {
    return KeyedList::Find(_playerInfoDataList, playerId, &HVPlayerInfoData::PlayerId);
}

const HVBattlePlayerMiscInfoData* HVBattleAgent::PlayerBattleMiscInfoData() const {
    return TryGetPlayerBattleMiscInfoDataByCamp(PlayerCamp());
}

const HVBattlePlayerMiscInfoData* HVBattleAgent::EnemyBattleMiscInfoData() const {
    return TryGetPlayerBattleMiscInfoDataByCamp(EnemyCamp());
}

// --- The end ---

void HVBattleAgent::OnBattleResult() {
    if (_battlefield) {
        Log().Debug("[HVBattleAgent.OnBattleResult] winner is {0} @ total tick = {1}", _battlefield->Winner,
                    _battlefield->CurTick);
    }
    Engine::RaiseGuarded(OnBattleResultEvent);
    ClearBattleState();
}

void HVBattleAgent::ClearBattleState() {
    _session.reset();
    IsMiscInfoReady = IsFighterInfoReady = IsCardInfoReady = false;
    // Its arena may never have been loaded, as in the tutorial, and the next battle would be fought there.
    Core::DataDepositorySystem::DataDepositoryCenter::Remove(Core::DataDepositorySystem::DataKeys::ArtSceneName.Name);
    HVMiscDataAgent::Instance().StopPing();
    _deployQueue.Clear();
}

}  // namespace Tavro::Gameplay::Halvane
