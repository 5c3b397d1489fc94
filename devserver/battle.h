#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "battle/simulation/ai_machine.h"
#include "battle/simulation/battle_field.h"
#include "battle/simulation/player_battle_status.h"
#include "devserver/player_store.h"
#include "foundation/clock.h"
#include "foundation/random.h"

namespace Tavro::DevServer {

using Gameplay::Halvane::HVBattleAck;
using Gameplay::Halvane::HVCamp;

/// One battle as its server runs it: it decides which cards are played in which tick, and tells the fighters, whose own
/// simulations do the rest. Against a single fighter a computer plays the second camp.
class Battle {
public:
    using Fighter = std::shared_ptr<Profile>;

    Battle(int64_t uid, std::vector<Fighter> fighters, bool isRanked);

    bool HasFighter(const Fighter& fighter) const { return CampOf(fighter) != HVCamp::Obeserver; }
    bool HasEnded() const { return _field.IsBattleEnd; }

    /// Runs the ticks that are due.
    void Run();

    // What the fighters ask for.

    /// Once all have loaded their scene, the battle begins.
    void OnLoaded(const Fighter& fighter);
    /// On Success the card is played in the next tick, if it can be, and the answer comes with it.
    HVBattleAck OnDeploy(const Fighter& fighter, const Foundation::Params& parameters);
    void OnEmoji(const Fighter& fighter, int32_t emojiId);
    /// Everything that a fighter needs to come back.
    Gameplay::Halvane::HVReinitInfoData GenReinitInfo() const;

private:
    struct Order {
        HVCamp Camp;
        int32_t CardIndex;
        float PosX, PosY;
        int32_t TargetUid;
        int32_t Serial;
    };

    void SendToAll(int16_t code, const std::optional<Foundation::Params>& parameters) const;
    HVCamp CampOf(const Fighter& fighter) const;
    Gameplay::Halvane::HVPlayerBattleStatus& StatusOf(HVCamp camp) { return _statuses[static_cast<size_t>(camp) - 1]; }

    void Begin();
    void Tick();
    void PlayOrders(Gameplay::Halvane::HVTickInfoData& tick);
    HVBattleAck Play(const Order& order, Gameplay::Halvane::HVTickInfoData& tick);
    void OrderForComputer();
    void SendResults();

    const std::vector<Fighter> _fighters;
    const bool _isRanked;
    Foundation::Random _random;
    Gameplay::Halvane::HVInitInfoData _init;
    Gameplay::Halvane::HVBattleMiscInfoData _details;
    Gameplay::Halvane::HVAllPlayerBattleStatusInfoData _cards;  ///< as the battle began
    Gameplay::Halvane::HVBattleField _field;
    Gameplay::Halvane::HVAIMachine _planner;
    std::vector<Gameplay::Halvane::HVPlayerBattleStatus> _statuses;  ///< by camp
    std::vector<Order> _orders;
    std::vector<Fighter> _loading;
    Foundation::Clock::Duration _nextTick{};
    int32_t _computerCard = 0;  ///< the place in the hand of the card for which the computer saves
};

}  // namespace Tavro::DevServer
