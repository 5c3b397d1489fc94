#include "battle/session/modes/battle_adapter.h"

#include <algorithm>

#include "battle/session/battle_agent.h"
#include "framework/message_cmd.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

using Framework::DebugLogger;

bool BattleAdapter::CheckOwnSide(HVCamp camp) const {
    if (camp == HVCamp::Player1 || camp == HVCamp::Player2) return camp == HVBattleAgent::Instance().OwnerCamp;
    DebugLogger::LogError("[BattleAdapter.CheckOwnSide] Undefine {0}'s side.", camp);
    return false;
}

// --- The result ---

void BattleAdapter::StartGame() {
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    PlayerRankScoreCache = record ? record->RankScore : 0;
    PlayerOrbCache = record ? record->Dust : 0;
}

void BattleAdapter::ResultGame() { PlayerBattleResultCache = HVBattleAgent::Instance().BattleResultCache(); }

std::optional<GameplayResultInfo> BattleAdapter::GetGameplayResultInfo() const {
    const auto& result = PlayerBattleResultCache;
    if (!result || result->RankScore <= 0) return std::nullopt;
    return GameplayResultInfo{PlayerRankScoreCache, result->RankScore, PlayerOrbCache, result->Orb};
}

// --- The hand ---

void BattleAdapter::StartGameSetting() {
    using Core::DataDepositorySystem::DataDepositoryCenter;
    EndGameSetting();
    const auto handView = DataDepositoryCenter::TryGetData(HandViewKey, /*remove=*/true).value_or(nullptr);
    const auto energyView = DataDepositoryCenter::TryGetData(EnergyViewKey, /*remove=*/true).value_or(nullptr);
    if (!handView) DebugLogger::LogError("Can't find HandCardUI!");
    if (!energyView) DebugLogger::LogError("Can't find EnergyUI!");

    auto& agent = HVBattleAgent::Instance();
    const auto* status = agent.PlayerBattleInfoData();
    if (!status) return;
    InitCards(*status);

    _cardGameMgr = std::make_unique<Halvane::CardGameManager>();
    _cardGameMgr->Init(handView.Get(), energyView.Get(), status->ManaMax);
    _cardGameMgr->TakeAim = [this](const ICard& card) {
        const auto* battleCard = dynamic_cast<const BattleCard*>(&card);
        return battleCard ? CardAim{GetMarkerPos(*battleCard), GetTargetUID(*battleCard)} : CardAim();
    };
    _cardGameMgr->OnUseCard.Add(this, &BattleAdapter::OnUseCard);
    _cardGameMgr->GameDeck()->OnDrawCards.Add(this, &BattleAdapter::DrawCards);
    if (energyView) Follow(energyView->OnValueChange, [this](int32_t energy) { OnEnergyChange(energy); });
    _cardGameMgr->GameStart(_cards);
    _cardGameMgr->Energy()->SetCurrentValue(status->FloatMana());  // the first tick is seconds away
    Follow(agent.OnManaRecoveryChangeEvent, [this](float regenFactor) { ManaRecoveryChange(regenFactor); });
    Follow(agent.OnHandCorrectedEvent, [this] { OnHandCorrected(); });
}

void BattleAdapter::EndGameSetting() {
    if (_cardGameMgr) {
        _cardGameMgr->Clear();
        _cardGameMgr->Release();
    }
    _cardGameMgr.reset();
    _cards.clear();
    _usedCardIndex.clear();
}

/// A card that the catalogue doesn't know keeps its place, so that the slots stay those of the status, which won't play
/// it.
void BattleAdapter::InitCards(const HVPlayerBattleStatus& status) {
    const HVCardData unknown;
    for (const HVCard& played : status.PlayCards) {
        const auto id = static_cast<int32_t>(played.Id);
        const auto* found = HVUnitDataMgr::GetCardData(id, played.Level, /*isStrictMode=*/true);
        const HVCardData& record = found ? *found : unknown;
        const auto index = static_cast<int32_t>(_cards.size());
        _cards.push_back(std::make_shared<BattleCard>(id, record.Cost, record.Rarity, record.UnitType, played.Level));
        _cards.back()->HandCardIndex = -1;
        if (index < DeckController::HandSize) _usedCardIndex.push_back(index);
    }
}

void BattleAdapter::DrawCards(const CardList& drawn) {
    for (const auto& card : drawn) {
        if (_usedCardIndex.empty()) return;
        card->HandCardIndex = _usedCardIndex.front();
        _usedCardIndex.pop_front();
    }
}

RefreshedDeck BattleAdapter::RefreshDeck() {
    const auto* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    if (!status) return {.Cards = _cards};

    RefreshedDeck deck;
    const auto count = static_cast<int32_t>(std::min(status->PlayCards.size(), _cards.size()));
    for (int32_t i = 0; i < count; ++i) {
        const auto id = static_cast<int32_t>(status->PlayCards[static_cast<size_t>(i)].Id);
        const auto place = _cards.begin() + i;
        if (const auto found = std::ranges::find(place, _cards.end(), id, &ICard::ID); found != _cards.end()) {
            std::rotate(place, found, found + 1);
        } else {
            DebugLogger::LogError("[BattleAdapter.RefreshDeck] no index @ unitId = {0}", id);
        }
        const bool isInHand = i < DeckController::HandSize;
        (*place)->HandCardIndex = isInHand ? i : -1;
        if (isInHand) deck.HandCards.push_back(*place);
        if (std::ranges::count(_usedCardIndex, i) > 0) deck.DrawnCards.push_back(*place);
    }
    _usedCardIndex.clear();
    deck.Cards = _cards;
    return deck;
}

/// Playing a card may lend its level to another one.
void BattleAdapter::TakeLevels() {
    for (const HVCard& played : HVBattleAgent::Instance().PlayerBattleInfoData()->PlayCards) {
        const auto card = std::ranges::find(_cards, static_cast<int32_t>(played.Id), &ICard::ID);
        if (card != _cards.end()) (*card)->Level = played.Level;
    }
}

void BattleAdapter::OnHandCorrected() {
    TakeLevels();
    const RefreshedDeck deck = RefreshDeck();
    _cardGameMgr->Restore(deck.Cards, deck.HandCards);
}

void BattleAdapter::ManaRecoveryChange(float regenFactor) {
    const auto* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    if (status) ShowEnergyOfTick(*_cardGameMgr->Energy(), *status, regenFactor);
}

// --- A played card ---

Engine::Vec3 BattleAdapter::GetMarkerPos(const BattleCard& card) const {
    const auto markers = GetMarkerPosition.Snapshot();
    for (const auto& marker : *markers) {
        if (marker.IsGone()) continue;
        if (const Engine::Vec3 position = marker(card.UnitType); position != Engine::Vec3(0)) return position;
    }
    return Engine::Vec3(0);
}

int32_t BattleAdapter::GetTargetUID(const BattleCard& card) const {
    if (card.UnitType != HVUnitType::Spell || !GetSingleSkillTarget || GetSingleSkillTarget.IsGone()) return 0;
    const auto* spell =
        dynamic_cast<const HVSpellCardData*>(HVUnitDataMgr::GetCardData(card.ID, card.Level, /*isStrictMode=*/true));
    const auto* skill = spell ? HVUnitDataMgr::GetSkillData(spell->SkillRef, spell->Level) : nullptr;
    return skill && skill->OwnRangeType == HVAffectRangeType::SingleTarget ? GetSingleSkillTarget() : 0;
}

void BattleAdapter::OnUseCard(const CardPtr& card, CardAim aim) {
    _usedCardIndex.push_back(card->HandCardIndex);
    // The target of a card that waited for energy may have died meanwhile.
    if (!HVBattleAgent::Instance().BattleField()->FindUnit(aim.TargetUid)) aim.TargetUid = 0;
    UseCardAction(*card, aim);
    TakeLevels();  // the played card has gone out at the level that it had
    MessageSystem::MessageCmd::UseCard.Broadcast(card.get(), aim.Position);
}

void BattleAdapter::UseCardAction(const ICard& card, const CardAim& aim) {
    if (!HVBattleAgent::Instance().IsBattleReady()) return;  // it was still in the fingers at the end
    HVBattleAgent::Instance().SendReqDeploy(card.HandCardIndex, aim.Position.x, aim.Position.z, aim.TargetUid);
}

void ArcadeAdapter::UseCardAction(const ICard& card, const CardAim& aim) {
    auto& agent = HVBattleAgent::Instance();
    if (!agent.IsBattleReady())
        return DebugLogger::LogWarning("[ArcadeAdapter][GenCmdAndSyncTick] Game not ready, operation refused.");
    auto& field = *agent.BattleField();
    HVDeployInfoTargetData order;
    order.OwnCamp = HVCamp::Player1;
    order.DeployId = card.ID;
    order.DeployLevel = card.Level;
    order.PosX = aim.Position.x;
    order.PosY = aim.Position.z;
    order.TargetUid = aim.TargetUid;
    field.OwnAIMachine().CalcBestSpellSingleTarget(order);

    const HVDeployInfoData command{static_cast<uint8_t>(order.OwnCamp), HVBattleCardInfoData{card.ID, card.Level},
                                   order.PosX, order.PosY, order.TargetUid};
    field.CmdQueue.Add(field.CurTick, command);
    agent.OnEventTickSync(
        {.BattlefieldUid = field.BattleFieldUid, .TickData = HVTickInfoData{field.CurTick, {command}}});
}

}  // namespace Tavro::Gameplay::Halvane
