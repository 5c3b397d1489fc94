#include "battle/session/deploy_ledger.h"

#include <algorithm>

#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

std::optional<HVCard> UseCardOnCredit(HVPlayerBattleStatus& status, int32_t handIndex) {
    const HVCard* card = status.CheckHandCardExist(handIndex);
    if (!card) return std::nullopt;
    const auto* record = HVUnitDataMgr::GetCardData(static_cast<int32_t>(card->Id), card->Level);
    if (record && status.Mana() < record->Cost) status.UpdateFromPlayerTickInfoData({.Mana = record->Cost});
    return status.UseCard(handIndex);
}

std::optional<size_t> PlayRecordedCard(HVPlayerBattleStatus& status, int32_t cardId) {
    const auto played = std::ranges::find(status.PlayCards, static_cast<HVCardId>(cardId), &HVCard::Id);
    if (played == status.PlayCards.end()) return std::nullopt;
    const auto place = static_cast<size_t>(played - status.PlayCards.begin());
    // A card that was played the moment it could be paid for comes a tick before its energy does here.
    return UseCardOnCredit(status, static_cast<int32_t>(place)) ? std::optional(place) : std::nullopt;
}

DeployLedger::DeployLedger(const HVPlayerBattleStatus* status) {
    if (status) _confirmed = *status;
}

int32_t DeployLedger::Open(int32_t handIndex) {
    _open.push_back({++_lastSerial, handIndex});
    return _lastSerial;
}

bool DeployLedger::Settle(int32_t serial, bool isAccepted) {
    const auto play = std::ranges::find(_open, serial, &Play::Serial);
    if (play == _open.end()) return false;
    if (isAccepted && _confirmed) UseCardOnCredit(*_confirmed, play->HandIndex);
    _open.erase(play);
    return true;
}

void DeployLedger::TakeEnergy(const HVPlayerTickInfoData& energy) {
    if (_confirmed) _confirmed->UpdateFromPlayerTickInfoData(energy);
}

std::optional<HVPlayerBattleStatus> DeployLedger::Expected() const {
    auto status = _confirmed;
    if (status) {
        for (const Play& play : _open)
            UseCardOnCredit(*status, play.HandIndex);
    }
    return status;
}

}  // namespace Tavro::Gameplay::Halvane
