/*
 * Searches for the presence of players and merges each accepted answer into one cache, which
 * listeners then get as a whole, not only the players asked for. Counting references and dropping
 * entries are separate steps, so a player at 0 stays cached until CheckPlayerActivityReference
 * runs.
 */
#include "services/agents/player_activity_agent.h"

#include <algorithm>

#include "records/subsystem_category.h"
#include "services/console/console_line.h"

namespace Tavro::Gameplay::Halvane {

HVPlayerActivityAgent::HVPlayerActivityAgent() : GameAgent(SubsystemCategory::HVPlayerActivitySystem) {
    Handle({Answer<HVPlayerActivityRespSearchInfoData>(HVPlayerActivityProxyCommand::RespSearch, "OnRespPlayerSearch",
                                                       &HVPlayerActivityAgent::OnRespPlayerSearch)});
}

void HVPlayerActivityAgent::ForgetPlayer() {
    _isWaiting = false;
    _queriedPlayer.clear();
}

void HVPlayerActivityAgent::SendReqPlayerSearch(const std::vector<int64_t>& playerIds, bool imminent) {
    if (playerIds.empty()) return;
    HVPlayerActivityReqSearchInfoData search{.PlayerIds = playerIds};
    // The check for an empty list comes before this, so a search whose players are all cached
    // still goes out, with an empty list.
    if (!imminent) std::erase_if(search.PlayerIds, [this](int64_t id) { return Find(id) != _queriedPlayer.end(); });
    if (Request(search, "[HVPlayerActivityAgent.SendReqPlayerSearch]")) _isWaiting = true;
}

void HVPlayerActivityAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words).On("ReqPlayerSearch", [this](const std::vector<std::string>& rest) {
        std::vector<int64_t> playerIds;
        // Stops at the first word that cannot be read as a number: "12 34 x 56" searches for 12
        // and 34.
        for (int64_t id = 0; playerIds.size() < rest.size() && ConsoleLine::Read(rest[playerIds.size()], id);)
            playerIds.push_back(id);
        SendReqPlayerSearch(playerIds, /*imminent=*/false);
    });
}

std::vector<HVPlayerActivityAgent::Entry>::iterator HVPlayerActivityAgent::Find(int64_t playerId) {
    return std::ranges::find(_queriedPlayer, playerId, [](const Entry& entry) { return entry.Player.PlayerId; });
}

// A player counts once per call, even if listed twice, and the count stops at 0.
void HVPlayerActivityAgent::ModifyReference(const std::vector<int64_t>& playerIds, bool isAdded) {
    for (auto& [player, references] : _queriedPlayer) {
        if (std::ranges::count(playerIds, player.PlayerId) > 0)
            references = std::max(references + (isAdded ? 1 : -1), 0);
    }
}

void HVPlayerActivityAgent::CheckPlayerActivityReference() {
    std::erase_if(_queriedPlayer, [](const Entry& entry) { return entry.References == 0; });
}

// An answer that nobody waited for passes whatever its ack; after a search only Success does.
bool HVPlayerActivityAgent::CheckWaitingData(HVPlayerActivityProxyAck ack) {
    return !std::exchange(_isWaiting, false) || ack == HVPlayerActivityProxyAck::Success;
}

void HVPlayerActivityAgent::OnRespPlayerSearch(const HVPlayerActivityRespSearchInfoData& answer) {
    if (!CheckWaitingData(answer.AckCode) || answer.PlayerDatas.IsAbsent()) return;
    for (const auto& player : answer.PlayerDatas) {
        int32_t references = 1;
        // A known player keeps the count, say 2, and moves to the end with the new data. The count
        // is read first, because erase makes the iterator invalid.
        if (const auto known = Find(player.PlayerId); known != _queriedPlayer.end()) {
            references = known->References;
            _queriedPlayer.erase(known);
        }
        _queriedPlayer.push_back({player, references});
    }
    OnRespQueryPlayerActivityCallback(std::vector(_queriedPlayer));
}

}  // namespace Tavro::Gameplay::Halvane
