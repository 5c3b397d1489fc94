#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "framework/debug_logger.h"
#include "screens/social/social_data_provider.h"
#include "services/of_player.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Every profile that has arrived, the newest last.
std::vector<HVPlayerOnQueryInfoData>& QueriedProfiles() {
    struct Profiles {
        std::vector<HVPlayerOnQueryInfoData> List;
    };
    return Core::OfPlayer<Profiles>().List;
}

auto& OnPresence() { return HVPlayerActivityAgent::Instance().OnRespQueryPlayerActivityCallback; }

}  // namespace

// ---- One query at a time

bool UISocialDataProvider::MayQuery(const QueryCallback& callback) const {
    if (_isBound && !IsRetrieving()) return true;
    callback.Notify(nullptr);
    return false;
}

void UISocialDataProvider::BeginQuery(QueryCallback callback) {
    _gate.Begin([this, callback = std::move(callback)](bool isAnswered) {
        const Presence copy = _queriedPlayerData;
        callback.Notify(isAnswered ? &copy : nullptr);
    });
}

// ---- Presence

void UISocialDataProvider::SendQueryPlayerActivity(const std::vector<HVGuildPlayerInfoData>& members,
                                                   QueryCallback callback, bool imminent) {
    if (!MayQuery(callback)) return;
    HVPlayerActivityAgent& agent = HVPlayerActivityAgent::Instance();
    agent.ModifyReference(std::exchange(_lasttimeQueryPlayerId, {}), /*isAdded=*/false);
    for (const HVGuildPlayerInfoData& member : members)
        _lasttimeQueryPlayerId.push_back(member.PlayerId);
    agent.ModifyReference(_lasttimeQueryPlayerId, /*isAdded=*/true);
    BeginQuery(std::move(callback));
    _gate.WhileBusy(OnPresence(), std::bind_front(&UISocialDataProvider::PlayerActivityOnRespQueryPlayerHandler, this));
    agent.SendReqPlayerSearch(_lasttimeQueryPlayerId, imminent);
}

void UISocialDataProvider::PlayerActivityOnRespQueryPlayerHandler(const Cache& cache) {
    _queriedPlayerData.clear();
    for (const auto& entry : cache) {
        if (std::ranges::count(_lasttimeQueryPlayerId, entry.Player.PlayerId) > 0)
            _queriedPlayerData.push_back(entry.Player);
    }
    OnCallbackHandler();
}

void UISocialDataProvider::QueryPlayerActivity(int64_t playerId, const QueryCallback& callback) {
    if (!MayQuery(callback)) return;
    OnPresence().Remove(this, &UISocialDataProvider::PlayerActivityOnRespOneTimeQueryPlayerHandler);
    OnPresence().Add(this, &UISocialDataProvider::PlayerActivityOnRespOneTimeQueryPlayerHandler);
    HVPlayerActivityAgent::Instance().SendReqPlayerSearch({playerId}, /*imminent=*/true);
}

void UISocialDataProvider::PlayerActivityOnRespOneTimeQueryPlayerHandler(const Cache& cache) {
    OnPresence().Remove(this, &UISocialDataProvider::PlayerActivityOnRespOneTimeQueryPlayerHandler);
    for (const auto& entry : cache) {
        std::erase_if(_queriedPlayerData, [&](const auto& held) { return held.PlayerId == entry.Player.PlayerId; });
        _queriedPlayerData.push_back(entry.Player);
    }
    OnCallbackHandler();
}

const HVPlayerActivityData* UISocialDataProvider::PresenceOf(int64_t playerId) const {
    const auto found = std::ranges::find(_queriedPlayerData, playerId, &HVPlayerActivityData::PlayerId);
    return found == _queriedPlayerData.end() ? nullptr : &*found;
}

void UISocialDataProvider::ReleasePlayerActivityAgent() {
    OnPresence().Remove(this, &UISocialDataProvider::PlayerActivityOnRespOneTimeQueryPlayerHandler);
    HVPlayerActivityAgent::Instance().ModifyReference(std::exchange(_lasttimeQueryPlayerId, {}), /*isAdded=*/false);
    HVPlayerActivityAgent::Instance().CheckPlayerActivityReference();
}

// ---- Profiles

void UISocialDataProvider::QueryPlayerInfo(int64_t playerId, QueryCallback callback) {
    if (!MayQuery(callback)) return;
    BeginQuery(std::move(callback));
    _gate.WhileBusy(Records().OnRespQueryPlayerCallback,
                    std::bind_front(&UISocialDataProvider::MiscDataOnRespQueryPlayerHandler, this));
    _gate.WhileBusy(Records().OnEventQueryPlayerCallback,
                    std::bind_front(&UISocialDataProvider::MiscDataOnEventQueryPlayerHandler, this));
    Records().SendReqQueryPlayer(playerId);
}

void UISocialDataProvider::MiscDataOnRespQueryPlayerHandler(bool success) {
    if (success) return;  // the profile follows
    Framework::DebugLogger::LogError("[UISocialDataProvider.MiscDataOnRespQueryPlayerHandler] Failed to Query Player.");
    OnCallbackHandler();
}

void UISocialDataProvider::MiscDataOnEventQueryPlayerHandler(bool success, const HVPlayerOnQueryInfoData* profile) {
    if (success && profile) {
        std::erase_if(QueriedProfiles(), [&](const auto& held) { return held.PlayerId == profile->PlayerId; });
        QueriedProfiles().push_back(*profile);
    }
    OnCallbackHandler();
}

const HVPlayerOnQueryInfoData* UISocialDataProvider::GetPlayerOnQueryInfoData(int64_t playerId) {
    const auto found = std::ranges::find(QueriedProfiles(), playerId, &HVPlayerOnQueryInfoData::PlayerId);
    return found == QueriedProfiles().end() ? nullptr : &*found;
}

void UISocialDataProvider::StartQueryPlayerInfo(int64_t playerId, ProfileCallback callback) {
    const auto noted = std::make_shared<std::optional<HVPlayerOnQueryInfoData>>();
    const auto note = [noted, playerId] {
        if (const auto* profile = GetPlayerOnQueryInfoData(playerId)) *noted = *profile;
    };
    note();
    const HVPlayerActivityData* presence = PresenceOf(playerId);
    const int64_t guildId = presence ? presence->GuildId : 0;
    const auto onProfile = [note](const Presence* held) {
        if (held && !held->empty()) note();
    };
    StartRetrieveMultiDataHandler({[this, playerId, onProfile] { QueryPlayerInfo(playerId, onProfile); },
                                   [this, playerId] { QueryPlayerActivity(playerId, nullptr); },
                                   [noted, guildId, callback] {
                                       if (*noted) callback.Notify(**noted, guildId);
                                   }});
}

bool UISocialDataProvider::StartRetrieveMultiDataHandler(const std::vector<RequestGate::Task>& steps) {
    if (_gate.NumberOfTasks() > 0) return false;
    _gate.Enqueue(steps);
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
