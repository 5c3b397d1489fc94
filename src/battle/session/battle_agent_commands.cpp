#include <algorithm>

#include "battle/session/battle_agent.h"
#include "engine/core/guard.h"
#include "records/battle_payloads.h"
#include "services/console/console_line.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// In single precision and cut toward zero, as the server expects it. The limit only keeps the conversion defined.
int32_t Hundredths(float position) { return static_cast<int32_t>(std::clamp(position * 100.0f, -1e9f, 1e9f)); }

}  // namespace

void HVBattleAgent::SendReqDeploy(int32_t cardIndex, float posX, float posY, int32_t targetUid) {
    if (!IsBattleReady()) return Log().Error("[HVBattleAgent.SendReqDeploy] not _isBattle");
    const int32_t serial = _session->Deploys.Open(cardIndex);
    Request(BattleCode::ReqDeploy,
            HVBattlePayload::ReqDeploy::Create(cardIndex, Hundredths(posX), Hundredths(posY), targetUid,
                                               _battlefield->BattleFieldUid, serial),
            "[HVBattleAgent.SendReqDeploy] cardIndex = {0}, posX = {1}, posY = {2}, targetUid = {3}, tick = {4}",
            cardIndex, posX, posY, targetUid, _battlefield->CurTick);
}

void HVBattleAgent::OnRespDeploy(const Params& parameters) {
    HVBattleAck ack{};
    int64_t uid = 0;
    int32_t serial = 0, cardIndex = 0;
    HVBattlePayload::RespDeploy::Parse(parameters, ack, uid, serial, cardIndex);
    Log().Debug("[HVBattleAgent.OnRespDeploy] ackCode = {0}, battlefieldUid = {1}, serial = {2}, cardIndex = {3}", ack,
                uid, serial, cardIndex);
    if (!_battlefield) return Log().Warn("[HVBattleAgent.OnRespDeploy] _battlefield null");
    if (uid != _battlefield->BattleFieldUid)
        return Log().Warn("[HVBattleAgent.OnRespDeploy] battlefieldUid {0} != {1}", _battlefield->BattleFieldUid, uid);
    if (!_session) return;  // the card came too late for the battle
    const bool isAccepted = ack == HVBattleAck::Success;
    if (!_session->Deploys.Settle(serial, isAccepted))
        return Log().Error("[HVBattleAgent.OnRespDeploy] serial = {0} not exist!", serial);

    // Requests name cards by their slots, so both ends must have the same hand.
    auto* status = TryGetPlayerBattleStatusByCamp(OwnerCamp);
    const auto expected = _session->Deploys.Expected();
    if (!status || !expected) return;
    if (isAccepted && std::ranges::equal(status->PlayCards, expected->PlayCards, {}, &HVCard::Id, &HVCard::Id)) return;
    *status = *expected;
    Engine::RaiseGuarded(OnHandCorrectedEvent);
}

void HVBattleAgent::OnEventDeploy(HVCamp camp, int32_t cardIndex) {
    Log().Debug("[HVBattleAgent.OnEventDeploy] camp = {0}, cardIndex = {1}", camp, cardIndex);
    if (!_session || IsLocal() || camp == OwnerCamp) return;  // the hand has played the player's own
    auto* status = TryGetPlayerBattleStatusByCamp(camp);
    if (const auto card = status ? UseCardOnCredit(*status, cardIndex) : std::nullopt) {
        Log().Debug("[HVBattleAgent.OnEventDeploy] card.Id = {0} @ camp = {1}", card->Id, camp);
    } else {
        Log().Error("[HVBattleAgent.OnEventDeploy] UseCard failed @ camp = {0}", camp);
    }
}

void HVBattleAgent::OnEventDrop(HVCamp camp, int32_t cardIndex) {
    Log().Debug("[HVBattleAgent.OnEventDrop] camp = {0}, cardIndex = {1}", camp, cardIndex);
}

void HVBattleAgent::SendReqEmoji(int32_t emojiId) {
    Send(BattleCode::ReqEmoji, HVBattlePayload::EmojiId::Create(emojiId));
}

void HVBattleAgent::OnBattleEmoticon(HVCamp camp, int32_t emojiId) {
    Log().Debug("[HVBattleAgent.OnEventEmoji]");
    Log().Debug("[HVBattleAgent.OnBattleEmoticon] HVCamp = {0}, EmojiId = {1}", camp, emojiId);
    Engine::RaiseGuarded(OnPlayEmoticonEvent, camp, emojiId);
}

void HVBattleAgent::SendReqQuitObserver() { Send(BattleCode::ReqQuitObserver); }

void HVBattleAgent::OnEventQuitObserver() {
    Log().Debug("[HVBattleAgent.OnEventQuitObserver]");
    Engine::RaiseGuarded(OnQuitObserverEvent);
}

void HVBattleAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqDeploy", [this](int32_t cardIndex, float x, float y) { SendReqDeploy(cardIndex, x, y, 0); })
        .On("ReqEmoji", this, &HVBattleAgent::SendReqEmoji)
        .On("ReqQuitObserver", this, &HVBattleAgent::SendReqQuitObserver);
}

}  // namespace Tavro::Gameplay::Halvane
