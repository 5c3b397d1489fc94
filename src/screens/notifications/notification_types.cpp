#include "engine/core/type_registry.h"
#include "screens/notifications/local_notifications.h"
#include "screens/notifications/notification_tester.h"
#include "screens/notifications/push_messaging.h"

namespace Tavro::Gameplay::Halvane {

void RegisterNotificationTypes(Engine::TypeRegistry& types) {
    types.Add<NotificationSettingHelper, NotificationTester, PushServiceCheckHelper, PushServiceHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
