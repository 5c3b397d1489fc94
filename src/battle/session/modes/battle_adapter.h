#pragma once

#include <deque>
#include <memory>

#include "battle/session/hand/card_game_manager.h"
#include "battle/session/modes/base_adapter.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;
class HVPlayerBattleStatus;

/// Of a battle that the player fights: it links the hand to the battle.
class BattleAdapter : public BaseAdapter {
public:
    bool CheckOwnSide(HVCamp camp) const override;
    std::optional<GameplayResultInfo> GetGameplayResultInfo() const override;
    RefreshedDeck RefreshDeck() override;

    /// Null outside a battle.
    Halvane::CardGameManager* CardGameManager() const { return _cardGameMgr.get(); }

    // For the result screens, until the next battle: what the player had at the start, and the server's result.
    int32_t PlayerRankScoreCache = 0;
    int64_t PlayerOrbCache = 0;
    std::optional<HVBattleResultInfoData> PlayerBattleResultCache;

protected:
    /// Sends a played card on its way to the field.
    virtual void UseCardAction(const ICard& card, const CardAim& aim);

private:
    void StartGameSetting() override;
    void EndGameSetting() override;
    void StartGame() override;
    void ResultGame() override;

    void InitCards(const HVPlayerBattleStatus& status);
    Engine::Vec3 GetMarkerPos(const BattleCard& card) const;
    int32_t GetTargetUID(const BattleCard& card) const;
    void OnUseCard(const CardPtr& card, CardAim aim);
    void DrawCards(const CardList& drawn);
    void ManaRecoveryChange(float regenFactor);
    void TakeLevels();
    void OnHandCorrected();

    std::unique_ptr<Halvane::CardGameManager> _cardGameMgr;
    CardList _cards;
    std::deque<int32_t> _usedCardIndex;  // the slots that wait for a card, in the order in which they were freed
};

class ReinitAdapter final : public BattleAdapter {};

/// Without a server, a played card goes straight into the next tick.
class ArcadeAdapter final : public BattleAdapter {
private:
    void UseCardAction(const ICard& card, const CardAim& aim) override;
};

}  // namespace Tavro::Gameplay::Halvane
