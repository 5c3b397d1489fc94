#pragma once

#include <array>
#include <optional>
#include <set>
#include <vector>

#include "devserver/battles/battle_report.h"
#include "devserver/battles/computer_player.h"
#include "devserver/world/world.h"
#include "foundation/clock.h"
#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/player_battle_status.h"

namespace Tavro::DevServer {

class Faults;

/// One battle as its server runs it: it decides which cards are played in which tick, and tells fighters and observers,
/// whose own simulations do the rest.
class Battle {
public:
    static constexpr size_t MostObservers = 8;

    /// With the players' selected decks. Inside a transaction, like Report and SendResults; the ticks need none.
    Battle(World& world, MatchType type, std::array<int64_t, 2> playerIds);

    int64_t Uid() const { return _field.BattleFieldUid; }
    const HV::HVBattleField& Field() const { return _field; }
    bool HasEnded() const { return _field.IsBattleEnd; }
    bool HasFighter(int64_t playerId) const { return SideOf(playerId) != nullptr; }
    const std::set<int64_t>& Observers() const { return _observers; }

    /// Runs the ticks that are due.
    void Run(Faults& faults);
    /// All at once, for a battle of computers.
    void RunToEnd();

    BattleReport Report() const;
    /// With what the battle has brought each fighter by then.
    void SendResults();

    // What fighters and observers ask for.

    /// Once all have loaded their scene, the battle begins.
    void OnLoaded(int64_t playerId);
    /// On Success the card is played in the next tick, if it can be, and the answer comes with it.
    HV::HVBattleAck OnDeploy(int64_t playerId, const Params& parameters);
    void OnEmoji(int64_t playerId, int32_t emojiId);
    /// For the console: a card that costs nothing and comes from no hand. False when the battle takes none now.
    bool Conjure(const HV::HVDeployInfoData& deploy);

    /// Sends a fighter who comes back, or an observer, all that has happened; and from then on the ticks.
    void Welcome(int64_t playerId);
    /// Sends that player nothing more. A fighter's camp stays, and may be taken up again.
    void Dismiss(int64_t playerId);
    /// The ticks from that one on in which something was played.
    HV::HVDeployCmdQueueInfoData PlayedSince(int32_t firstTick) const;

private:
    struct Side {
        HV::HVPlayerBattleStatus Status;
        BattleReport::Fighter Score;
        bool IsPresent = false;  ///< has a client that follows this battle
        bool HasLoaded = false;  ///< nobody need wait for it
        ComputerPlayer Computer{};
        Tools::EnergyPace Pace{};
    };
    struct Order {
        HV::HVCamp Camp;
        int32_t CardIndex;
        float PosX, PosY;
        int32_t TargetUid;
        int32_t Serial;
    };

    void AddSide(const Player& player, const Player& opponent);
    const Side* SideOf(int64_t playerId) const;
    Side* SideOf(int64_t playerId) { return const_cast<Side*>(std::as_const(*this).SideOf(playerId)); }
    Side& SideOf(HV::HVCamp camp) { return _sides[static_cast<size_t>(camp) - 1]; }

    void Send(const Side& side, int16_t code, const Switchboard::Parameters& parameters) const;
    void SendToAll(int16_t code, const Switchboard::Parameters& parameters) const;
    /// Fighters and observers who follow the battle.
    std::vector<int64_t> Audience() const;

    /// Somebody has loaded, and whoever has not has lost the link.
    bool WaitsInVain() const;
    void Begin();
    HV::HVTickFullInfoData Tick();
    void OrderForComputer(Side& side);
    HV::HVBattleAck Play(const Order& order, HV::HVTickInfoData& tick);

    World& _world;
    const MatchType _type;
    Foundation::Random _random;
    HV::HVBattleField _field;
    HV::HVAIMachine _planner;
    HV::HVInitInfoData _init;
    HV::HVBattleMiscInfoData _details;
    HV::HVAllPlayerBattleStatusInfoData _cards;  ///< as the battle began
    std::vector<Side> _sides;                    ///< by camp
    std::set<int64_t> _observers;
    std::vector<Order> _orders;
    std::vector<HV::HVDeployInfoData> _conjured;
    HV::HVEmojiQueue _emojis;
    int32_t _emojiCount = 0;
    bool _hasBegun = false;
    Foundation::Clock::Duration _nextTick{};
};

}  // namespace Tavro::DevServer
