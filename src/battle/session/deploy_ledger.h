#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "simulation/player_battle_status.h"

namespace Tavro::Gameplay::Halvane {

/// Plays a card that the server has accepted or is about to judge. Its count of the energy is the one that holds, so a
/// lack of it here doesn't keep the cards from moving on.
std::optional<HVCard> UseCardOnCredit(HVPlayerBattleStatus& status, int32_t handIndex);

/// The same for a recorded command, which names no place in the hand. Returns the place that the card had.
std::optional<size_t> PlayRecordedCard(HVPlayerBattleStatus& status, int32_t cardId);

/// The player's deploy requests that the server has not answered yet, and the hand as far as it has. The client plays a
/// card before the answer comes (prediction); after a refusal this tells what the hand really is.
class DeployLedger {
public:
    /// From the player's status as it is now; an observer has none.
    explicit DeployLedger(const HVPlayerBattleStatus* status = nullptr);

    /// Notes a request and gives its serial, counted from 1.
    int32_t Open(int32_t handIndex);
    /// False when no request has that serial.
    bool Settle(int32_t serial, bool isAccepted);
    bool IsSettled() const { return _open.empty(); }

    void TakeEnergy(const HVPlayerTickInfoData& energy);
    /// The status once the server has accepted all that is open.
    std::optional<HVPlayerBattleStatus> Expected() const;

private:
    struct Play {
        int32_t Serial;
        int32_t HandIndex;
    };

    std::optional<HVPlayerBattleStatus> _confirmed;
    std::vector<Play> _open;
    int32_t _lastSerial = 0;
};

}  // namespace Tavro::Gameplay::Halvane
