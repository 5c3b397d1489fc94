#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/core/component.h"
#include "foundation/date_time.h"
#include "foundation/enum_names.h"
#include "foundation/event.h"

// The reminders that reach the player while the game is closed or in the background.
//     Remind(LocalNotiKey::QuestOnMax, when, title, text);
namespace Tavro::Gameplay::Halvane {

/// The fixed ids of reminders.
TAVRO_ENUM(LocalNotiKey, int32_t, Test2 = -2, Test1 = -1, None = 0, DailyReward1, DailyReward2, DailyReward3,
           GridReward, QuestOnMax = 6, OfflineTooLong = 8)
/// The player's switches.
TAVRO_ENUM(NotiType, int32_t, RewardNoti = 1, MissionNoti, GuildNoti, LoginNoti)

/// A reminder.
struct LocalNotiParams {
    enum class RepeatInteval : int32_t { OneMinute = 1, TwoHour = 2, FourHour = 4, EightHour = 8, Day = 24 };

    /// On the device's clock; the first time, if it repeats.
    Foundation::DateTime FireDate;
    std::string Title, Context;
    int32_t BadgeNum = 0;  // neither saved nor shown
    bool IsRepeat = false;
    RepeatInteval RepeatInterval{};
};

class ILocalNotification {
public:
    virtual ~ILocalNotification() = default;

    virtual bool IsPendingNoti(LocalNotiKey key) const = 0;
    virtual void SetActive(LocalNotiKey key, bool isActive) = 0;
    /// In place of an earlier one with that key. One whose time has passed changes nothing.
    virtual void Send(LocalNotiKey key, const LocalNotiParams& params) = 0;
    virtual void Cancel(LocalNotiKey key) = 0;

    /// Whether its time is still ahead, also when it is switched off.
    virtual bool IsPendingNoti(int32_t id) const = 0;
    /// A reminder that is switched off is held back until it is switched on again.
    virtual void SetActive(int32_t id, bool isEnable) = 0;
    /// Under a new id, which it returns; -1 when its time has passed.
    virtual int32_t Send(const LocalNotiParams& params) = 0;
    virtual void Cancel(int32_t id) = 0;
    virtual void CancelAll() = 0;
};

class IAppPause {
public:
    virtual ~IAppPause() = default;

    /// True when the game goes to the background, false when it runs.
    Foundation::Event<bool> OnAppPauseEvent;
};

/// Makes the service when it starts, and keeps the player's switches. One stands in the game for its whole run.
class NotificationSettingHelper : public Engine::Component, public IAppPause {
public:
    using NotiType = Halvane::NotiType;
    using Switches = std::map<NotiType, bool>;

    /// Null until one has started.
    static ILocalNotification* LocalNotification();
    static Switches& GetNotisIsOpen();
    /// Only the switch of rewards has reminders to act on.
    static void SetActive(NotiType type, bool isActive);
    /// Flushes the settings.
    static void Save();
    static void Load();

    static void Describe(Engine::Type<NotificationSettingHelper>&) {}

private:
    void OnStart() override;

    std::shared_ptr<ILocalNotification> _service;  // it follows this one's pauses, also once another has replaced it
};

/// Sends a reminder that shows once, if the service is there.
void Remind(LocalNotiKey key, const Foundation::DateTime& fireDate, std::string title, std::string text);

}  // namespace Tavro::Gameplay::Halvane
