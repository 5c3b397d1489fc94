#pragma once

#include <string>

#include "foundation/event.h"
#include "records/player_records.h"

namespace Tavro::Gameplay::Halvane {

class UISocialDataProvider;

/// What lists of players ask of the screen that shows one of them. It stands on that screen's root object.
class IPlayerInfoScreen {
public:
    virtual ~IPlayerInfoScreen() = default;
    /// Rank 0 shows no place.
    virtual void SetOtherPlayerInfo(const HVPlayerOnQueryInfoData& profile, int32_t rank, int64_t guildId) = 0;
};

/// Opens that scene and fills it. Without a scene's name it does nothing.
void ShowPlayerInfo(const std::string& sceneName, const HVPlayerOnQueryInfoData& profile, int32_t rank, int64_t guildId,
                    const Foundation::Handler<void()>& onShown = nullptr);

/// Fetches a player's profile and shows it in that scene. Without a scene's name it does nothing.
void OpenPlayerInfo(UISocialDataProvider& provider, const std::string& sceneName, int64_t playerId,
                    const Foundation::Handler<void()>& onShown = nullptr);

}  // namespace Tavro::Gameplay::Halvane
