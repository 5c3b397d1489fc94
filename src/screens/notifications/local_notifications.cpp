#include "screens/notifications/local_notifications.h"

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "engine/store/settings_store_extension.h"
#include "screens/notifications/android_local_notification.h"

namespace Tavro::Gameplay::Halvane {
namespace {

struct NotificationState {
    NotificationSettingHelper::Switches IsOpen{{NotiType::RewardNoti, true},
                                               {NotiType::MissionNoti, true},
                                               {NotiType::GuildNoti, true},
                                               {NotiType::LoginNoti, true}};
    std::shared_ptr<ILocalNotification> Service;
};

NotificationState& TheNotifications() { return Engine::Game::Current().System<NotificationState>(); }
std::string SwitchKeyOf(NotiType type) { return "NotificationSettingHelper_Open_" + Foundation::EnumName(type); }

}  // namespace

ILocalNotification* NotificationSettingHelper::LocalNotification() { return TheNotifications().Service.get(); }

NotificationSettingHelper::Switches& NotificationSettingHelper::GetNotisIsOpen() { return TheNotifications().IsOpen; }

void NotificationSettingHelper::SetActive(NotiType type, bool isActive) {
    GetNotisIsOpen()[type] = isActive;
    if (type != NotiType::RewardNoti || !LocalNotification()) return;
    using enum LocalNotiKey;
    for (const LocalNotiKey key : {DailyReward1, DailyReward2, DailyReward3, QuestOnMax, GridReward})
        LocalNotification()->SetActive(key, isActive);
}

void NotificationSettingHelper::Save() {
    for (const auto& [type, isOpen] : GetNotisIsOpen())
        Engine::SettingsStoreExtension::SetBool(SwitchKeyOf(type), isOpen);
    Engine::SettingsStore::Current().Flush();
}

void NotificationSettingHelper::Load() {
    for (auto& [type, isOpen] : GetNotisIsOpen()) {
        const std::string key = SwitchKeyOf(type);
        if (Engine::SettingsStore::Current().Has(key)) isOpen = Engine::SettingsStoreExtension::GetBool(key);
    }
}

void NotificationSettingHelper::OnStart() {
    Load();
    TheNotifications().Service = _service = std::make_shared<AndroidLocalNotification>(*this);
    Engine::Device::Current().OnPause.Add(this, [this](bool isPaused) { OnAppPauseEvent(isPaused); });
    OnAppPauseEvent(false);  // the device has said so before anything started
}

void Remind(LocalNotiKey key, const Foundation::DateTime& fireDate, std::string title, std::string text) {
    if (auto* service = NotificationSettingHelper::LocalNotification())
        service->Send(key, {.FireDate = fireDate, .Title = std::move(title), .Context = std::move(text)});
}

}  // namespace Tavro::Gameplay::Halvane
