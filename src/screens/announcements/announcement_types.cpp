#include "engine/core/type_registry.h"
#include "screens/announcements/announcements.h"

namespace Tavro::Gameplay::Halvane {

void RegisterAnnouncementTypes(Engine::TypeRegistry& types) {
    types.Add<UIAnnounceType>();
    types.Add<UIAnnounceArticle>();
    types.Add<UIAnnouncement>();
    types.Add<UIAnnounceButton>();
}

}  // namespace Tavro::Gameplay::Halvane
