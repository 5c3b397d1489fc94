/*
 * Puts a player's head icon on an image by looking up its id in the avatar table once that is
 * loaded.
 */
#include "screens/social/head_icon.h"

#include "framework/debug_logger.h"
#include "tables/account_rows.h"
#include "ui/pictures/set_picture.h"

namespace Tavro::Gameplay::Halvane {

void SetHeadIcon(const Engine::Ref<Engine::CanvasImage>& image, int32_t iconId) {
    // Without an image or with an id below 1 nothing is loaded and the present picture stays.
    if (!image || iconId < 1) return;
    // Captures copies, so the callback doesn't depend on the caller's reference still being alive.
    AttributeData::IconAvatarSoParser::LoadSO([iconId, image] {
        const auto* table = AttributeData::IconAvatarSoParser::Instance();
        const auto* row = table ? table->TryGetData(iconId) : nullptr;
        if (!row) return Framework::DebugLogger::LogError("Icon avatar attr data is null. Id:{0}", iconId);
        Core::UI::SetPicture(image, row->IconId, SpriteSystem::SpriteType::HeadIcon);
    });
}

}  // namespace Tavro::Gameplay::Halvane
