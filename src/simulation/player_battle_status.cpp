/*
 * Keeps one player's energy and card order during a battle. PlayCards is a single list: the first
 * HandCardNum entries are the hand and the rest is a queue. UseCard checks the slot, pays, may
 * pull a matching card to the head of the queue, and then cycles the played card to the end.
 * Energy is split into whole units in _mana and thousandths in _manaTicking; Tick refills both
 * through AddMana, while the server's data overwrites them directly.
 */
#include "simulation/player_battle_status.h"

#include <algorithm>
#include <cmath>

#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::Gameplay::Halvane {

namespace {

std::vector<HVCard> CardsOf(const HVPlayerBattleStatusInfoData& info) {
    std::vector<HVCard> cards;
    // The record holds one level per card, which serves as both the current and the original
    // level; no card starts as a fake.
    for (const auto& card : info.CardList)
        cards.push_back({static_cast<HVCardId>(card.CardId), card.CardLevel, false, card.CardLevel});
    return cards;
}

/// The type of card that a card pulls forward from the end of those that wait.
std::optional<HVUnitType> PulledBy(HVCardId card) {
    switch (card) {
        case HVCardId::SpellRecycle: return HVUnitType::Spell;
        case HVCardId::TotemRecycle: return HVUnitType::Totem;
        case HVCardId::SummonPrepare: return HVUnitType::Monster;
        default: return std::nullopt;
    }
}

}  // namespace

int64_t HVPlayerBattleStatus::MiniManaRegenPerTick() {
    // The parameter counts tenths of energy: 5.5 gives 550 thousandths. Rounding keeps a product
    // that falls just below a whole number from losing one.
    return std::llround(HVParameterAttrDataPostLoader::Param10(ParamType::HVBattleFieldConst) * 100.0f);
}

int32_t HVPlayerBattleStatus::InitMana() {
    return HVParameterAttrDataPostLoader::Param(ParamType::HVBattleFieldConst, 3);
}

int32_t HVPlayerBattleStatus::InitManaMax() {
    return HVParameterAttrDataPostLoader::Param(ParamType::HVBattleFieldConst, 4);
}

HVPlayerBattleStatus::HVPlayerBattleStatus(const HVPlayerBattleStatusInfoData& info)
    : HVPlayerBattleStatus(info, CardsOf(info)) {}

// Takes the cards from the caller and ignores info.CardList; everything else comes from the
// record.
HVPlayerBattleStatus::HVPlayerBattleStatus(const HVPlayerBattleStatusInfoData& info, std::vector<HVCard> cards)
    : OwnCamp(static_cast<HVCamp>(info.CampId)),
      Profession(info.Profession),
      ManaMax(info.ManaMax),
      HandCardNum(info.HandCardNum),
      PlayCards(std::move(cards)),
      _mana(info.Mana),
      _manaTicking(info.ManaTicking),
      _randomSeed(info.RandomSeed),
      _randomTimes(info.RandomTimes) {}

HVPlayerBattleStatusInfoData HVPlayerBattleStatus::GenInfoData() const {
    HVPlayerBattleStatusInfoData info;
    info.CampId = static_cast<uint8_t>(OwnCamp);
    info.Profession = Profession;
    info.HandCardNum = HandCardNum;
    info.CardList = WireArray<HVBattleCardInfoData>::Empty();
    // Only the current level travels. IsFake and OriginLevel stay behind, so a status rebuilt from
    // this record takes a borrowed level for the original one.
    for (const auto& card : PlayCards)
        info.CardList.push_back({static_cast<int32_t>(card.Id), card.Level});
    info.Mana = _mana;
    info.ManaMax = ManaMax;
    info.ManaTicking = _manaTicking;
    info.RandomSeed = _randomSeed;
    info.RandomTimes = _randomTimes;
    return info;
}

// Energy.

void HVPlayerBattleStatus::UpdateFromPlayerTickInfoData(const HVPlayerTickInfoData& data) {
    _mana = data.Mana;
    _manaTicking = data.ManaTicking;
}

// The division comes last so that little is lost: 550 at a factor of 15000 gives 825. What remains
// below a thousandth is dropped.
void HVPlayerBattleStatus::Tick(int32_t regenFactor) { AddMana(MiniManaRegenPerTick() * regenFactor / 10000); }

void HVPlayerBattleStatus::AddMana(int64_t milliMana) {
    // Works on the sum in thousandths and splits it again, which carries between the two fields.
    // With 3 energy and 800 thousandths, adding 550 gives 4350, stored as 4 and 350; with a
    // ManaMax of 4 it is cut to 4000, stored as 4 and 0.
    const int64_t total = _manaTicking + milliMana + int64_t{_mana} * 1000;
    const int64_t limited = std::max<int64_t>(std::min(total, int64_t{ManaMax} * 1000), 0);
    _mana = static_cast<int32_t>(limited / 1000);
    _manaTicking = limited % 1000;
}

bool HVPlayerBattleStatus::UpdateMana(bool isDrop, const HVCard& card) {
    int32_t cost = DropCardCost;
    // A dropped card costs the fixed DropCardCost; a played one costs what its record for the
    // current level says, and is refused when there is no such record.
    if (!isDrop) {
        const auto* record = HVUnitDataMgr::GetCardData(static_cast<int32_t>(card.Id), card.Level, true);
        if (!record) return false;
        cost = record->Cost;
    }
    // Only whole energy pays: 2 and 999 thousandths don't buy a card that costs 3. The thousandths
    // are left untouched by the payment.
    if (_mana < cost) {
        OwnLogger->Error("[HVPlayerBattleStatus.UpdateMana.{0}] Mana not enough", OwnCamp);
        return false;
    }
    _mana -= cost;
    return true;
}

// Cards.

const HVCard* HVPlayerBattleStatus::CheckCardExist(int32_t index, bool isHandCard) const {
    const auto count = static_cast<int32_t>(PlayCards.size());
    // The hand can be larger than the list, so its bound is the smaller of the two.
    if (index >= 0 && index < (isHandCard ? std::min(HandCardNum, count) : count)) {
        return &PlayCards[static_cast<size_t>(index)];
    }
    OwnLogger->Error("[HVPlayerBattleStatus.CheckCardExist] invalid index = {0}, isHandCard = {1}", index, isHandCard);
    return nullptr;
}

std::optional<HVCard> HVPlayerBattleStatus::UseCard(int32_t handIndex) {
    const auto* found = CheckHandCardExist(handIndex);
    // Paying is the last check that can fail, and a failed payment takes nothing, so a refusal
    // leaves the status as it was.
    if (!found || !UpdateMana(false, *found)) return std::nullopt;
    // Copied, because the steps below move and overwrite the entries to which found points.
    const HVCard card = *found;
    if (const auto pulled = PulledBy(card.Id)) {
        if (const auto from = FindCardRev(*pulled)) {
            // HandCardNum is the head of the queue, so the pulled card is the one that CycleCard
            // puts into the hand right after. It must get its level after the pull, when it is at
            // that index.
            PullCard(*from, HandCardNum);
            CounterfeitCardLevel(HandCardNum, card);
        }
    }
    CycleCard(handIndex);
    return card;
}

std::optional<int32_t> HVPlayerBattleStatus::FindCardRev(HVUnitType type) const {
    // Stops before the head of the queue: that card comes next anyway, so it is neither moved nor
    // given a borrowed level.
    for (auto index = static_cast<int32_t>(PlayCards.size()) - 1; index > HandCardNum; --index) {
        if (IsType(index, type)) return index;
    }
    return std::nullopt;
}

bool HVPlayerBattleStatus::IsType(int32_t index, HVUnitType type) const {
    const auto& card = PlayCards[static_cast<size_t>(index)];
    const auto* record = HVUnitDataMgr::GetCardData(static_cast<int32_t>(card.Id), card.Level);
    return record && record->UnitType == type;
}

void HVPlayerBattleStatus::PullCard(int32_t from, int32_t to) {
    // Expects from to be no less than to. Moving 6 to 4 turns the entries E, F, G at 4 to 6 into
    // G, E, F, and the order of the others is kept.
    std::rotate(PlayCards.begin() + to, PlayCards.begin() + from, PlayCards.begin() + from + 1);
}

void HVPlayerBattleStatus::CounterfeitCardLevel(int32_t index, const HVCard& source) {
    auto& card = PlayCards[static_cast<size_t>(index)];
    card.IsFake = true;
    // A fake source passes on the level that it borrowed, any other source its original one.
    card.Level = source.IsFake ? source.Level : source.OriginLevel;
}

/// The played card goes to the end; the first that waits takes its slot. When none waits, the card stays in its slot.
void HVPlayerBattleStatus::CycleCard(int32_t handIndex) {
    auto& slot = PlayCards[static_cast<size_t>(handIndex)];
    HVCard card = slot;
    // A card of original level 3 that borrowed level 5 goes into the queue no longer fake but
    // still at 5. The next time it is played it goes back at 3.
    if (card.IsFake) {
        card.IsFake = false;  // it keeps the borrowed level once more through the queue
    } else {
        card.Level = card.OriginLevel;
    }
    if (HandCardNum >= static_cast<int32_t>(PlayCards.size())) {
        slot = card;
        return;
    }
    // With a hand of 4 among 8 cards, playing slot 1 puts card 4 there, moves cards 5 to 7 forward
    // by one, and leaves the played card at index 7. The list keeps its length.
    const auto next = PlayCards.begin() + HandCardNum;
    slot = *next;
    PlayCards.erase(next);
    PlayCards.push_back(card);
}

}  // namespace Tavro::Gameplay::Halvane
