/*
 * Registers the four announcement components with the type registry, the label and the article
 * included.
 */
#include "engine/core/type_registry.h"
#include "screens/announcements/announcements.h"

namespace Tavro::Gameplay::Halvane {

void RegisterAnnouncementTypes(Engine::TypeRegistry& types) {
    types.Add<UIAnnounceType, UIAnnounceArticle, UIAnnouncement, UIAnnounceButton>();
}

}  // namespace Tavro::Gameplay::Halvane
