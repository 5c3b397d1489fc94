#include "screens/social/player_info_link.h"

#include "engine/core/scene_object.h"
#include "framework/load_ui_scene_helper.h"
#include "screens/social/social_data_provider.h"

namespace Tavro::Gameplay::Halvane {

void ShowPlayerInfo(const std::string& sceneName, const HVPlayerOnQueryInfoData& profile, int32_t rank, int64_t guildId,
                    const Foundation::Handler<void()>& onShown) {
    using namespace Core::LoadUISceneSystem;
    if (sceneName.empty()) return;
    LoadUISceneHelper::GetUISceneInstance<UIScene>(sceneName, [=](UIScene* scene) {
        auto* screen = scene->Object().Get<IPlayerInfoScreen>();
        if (!screen) return;
        screen->SetOtherPlayerInfo(profile, rank, guildId);
        onShown.Notify();
    });
}

void OpenPlayerInfo(UISocialDataProvider& provider, const std::string& sceneName, int64_t playerId,
                    const Foundation::Handler<void()>& onShown) {
    if (sceneName.empty()) return;
    provider.StartQueryPlayerInfo(playerId, [=](const HVPlayerOnQueryInfoData& profile, int64_t guildId) {
        ShowPlayerInfo(sceneName, profile, /*rank=*/0, guildId, onShown);
    });
}

}  // namespace Tavro::Gameplay::Halvane
