#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "foundation/log.h"
#include "records/battle_records.h"
#include "records/battle_values.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// One player's side of a battle: the cards, of which the first are the hand and the others wait, and the energy that
/// pays for them. Energy is counted in whole numbers, so that client and server agree on every thousandth.
class HVPlayerBattleStatus {
public:
    static constexpr int32_t DropCardCost = 2;

    /// Thousandths of energy that a tick brings at the normal rate.
    static int64_t MiniManaRegenPerTick();
    static int32_t InitMana();
    static int32_t InitManaMax();

    /// Where refusals are logged.
    static inline Foundation::ILogger* OwnLogger = &Foundation::NullLogger::Default();

    explicit HVPlayerBattleStatus(const HVPlayerBattleStatusInfoData& info);
    HVPlayerBattleStatus(const HVPlayerBattleStatusInfoData& info, std::vector<HVCard> cards);

    /// The status as it travels.
    HVPlayerBattleStatusInfoData GenInfoData() const;
    /// The server's energy takes the place of ours.
    void UpdateFromPlayerTickInfoData(const HVPlayerTickInfoData& data);

    float FloatMana() const { return static_cast<float>(_mana) + static_cast<float>(_manaTicking) / 1000.0f; }
    int32_t Mana() const { return _mana; }
    int64_t ManaTicking() const { return _manaTicking; }
    /// Refills for one tick; a factor of 10000 is the normal rate.
    void Tick(int32_t regenFactor);
    /// Adds thousandths of energy, or takes them away.
    void AddMana(int64_t milliMana);

    /// The card at that place of the hand, or none.
    const HVCard* CheckHandCardExist(int32_t index) const { return CheckCardExist(index, true); }
    const HVCard* CheckCardExist(int32_t index, bool isHandCard) const;
    /// Plays a card of the hand: pays for it, lets the next one take its place, and puts it at the end of those that
    /// wait. Returns it as it was played; none, and nothing has changed, when there is no such card or too little
    /// energy.
    std::optional<HVCard> UseCard(int32_t handIndex);
    /// Pays for a card that is played or dropped; false when there is too little energy.
    bool UpdateMana(bool isDrop, const HVCard& card);

    HVCamp OwnCamp;
    int32_t Profession;
    int32_t ManaMax;
    int32_t HandCardNum;
    std::vector<HVCard> PlayCards;

private:
    /// The last waiting card of that type, except the first that waits.
    std::optional<int32_t> FindCardRev(HVUnitType type) const;
    bool IsType(int32_t index, HVUnitType type) const;
    void PullCard(int32_t from, int32_t to);
    void CounterfeitCardLevel(int32_t index, const HVCard& source);
    void CycleCard(int32_t index);

    int32_t _mana;
    int64_t _manaTicking;  ///< thousandths beyond the whole energy
    int32_t _randomSeed;   ///< reported back as received, like the next
    int32_t _randomTimes;
};

}  // namespace Tavro::Gameplay::Halvane
