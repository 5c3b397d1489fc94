#include "screens/social/player_info_link.h"

#include "engine/core/scene_object.h"
#include "framework/load_ui_scene_helper.h"
#include "screens/social/social_data_provider.h"

namespace Tavro::Gameplay::Halvane {

void OpenPlayerInfo(UISocialDataProvider& provider, const std::string& sceneName, int64_t playerId,
                    const Foundation::Handler<void()>& onShown) {
    using namespace Core::LoadUISceneSystem;
    if (sceneName.empty()) return;
    provider.StartQueryPlayerInfo(playerId, [=](const HVPlayerOnQueryInfoData& profile, int64_t guildId) {
        LoadUISceneHelper::GetUISceneInstance<UIScene>(sceneName, [=](UIScene* scene) {
            auto* screen = scene->Object().Get<IPlayerInfoScreen>();
            if (!screen) return;
            screen->SetOtherPlayerInfo(profile, /*rank=*/0, guildId);
            onShown.Notify();
        });
    });
}

}  // namespace Tavro::Gameplay::Halvane
