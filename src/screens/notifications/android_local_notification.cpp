#include "screens/notifications/android_local_notification.h"

#include <limits>
#include <vector>

#include "engine/core/game.h"
#include "engine/device/notification_bridge.h"
#include "engine/store/settings_store.h"
#include "foundation/string_extension.h"
#include "framework/debug_logger.h"
#include "screens/notifications/local_noti_params_saver.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::TimeSpan;
using Framework::DebugLogger;

constexpr const char* IdsKey = "Android_LocalNotis_Ids";
constexpr const char* DisabledIdsKey = "Android_LocalNotis_Ids_Disabled";

TimeSpan SpanOf(LocalNotiParams::RepeatInteval interval) {
    using enum LocalNotiParams::RepeatInteval;
    switch (interval) {
        case OneMinute: return {TimeSpan::PerMinute};
        case TwoHour: return {2 * TimeSpan::PerHour};
        case FourHour: return {4 * TimeSpan::PerHour};
        case EightHour: return {8 * TimeSpan::PerHour};
        case Day: return {TimeSpan::PerDay};
    }
    return {};
}

Engine::Notification NotificationOf(int32_t id, const LocalNotiParams& params, TimeSpan delay) {
    return {.Id = id,
            .Delay = delay,
            .Title = params.Title,
            .Message = params.Context,
            .Ticker = params.Context,
            .Sound = true,
            .Vibrate = true,
            .Light = true,
            .SmallIcon = "bell",
            .LargeIcon = "app_icon",
            .SmallIconTint = {0.984f, 0.321f, 0.05f, 1},
            .Repeats = params.IsRepeat,
            .RepeatInterval = SpanOf(params.RepeatInterval)};
}

}  // namespace

AndroidLocalNotification::AndroidLocalNotification(IAppPause& appPause) {
    appPause.OnAppPauseEvent.Add(this, &AndroidLocalNotification::OnAppPause);
    Engine::NotificationBridge::Current();  // from now on it shows what an earlier run has scheduled
}

bool AndroidLocalNotification::IsPendingNoti(int32_t id) const {
    const auto found = _reminders.find(id);
    return found != _reminders.end() && found->second.FireDate > Foundation::Clock::Current().Now();
}

void AndroidLocalNotification::SetActive(int32_t id, bool isEnable) {
    if (isEnable) {
        _disabledIds.erase(id);
    } else {
        _disabledIds.insert(id);
    }
    const auto found = _reminders.find(id);
    if (found == _reminders.end()) return;
    if (isEnable) {
        Send(found->second, id);
    } else {
        DebugLogger::Log(
            "[AndroidLocalNotification][SetActive] id {0} , Cancel This Noti , Becase This Noti SetActive False.", id);
        Cancel(id, /*remove=*/false);
    }
}

int32_t AndroidLocalNotification::Send(const LocalNotiParams& params) {
    return Send(params, Foundation::Random().Below(std::numeric_limits<int32_t>::max()));
}

int32_t AndroidLocalNotification::Send(LocalNotiParams params, int32_t id) {
    const auto now = Foundation::Clock::Current().Now();
    if (params.FireDate < now) {
        DebugLogger::LogWarning(
            "[AndroidLocalNotification][Send] FireDate < DateTime Now . You Can't See This Notifaction");
        return -1;
    }
    const bool need = !_disabledIds.contains(id);
    if (!need) DebugLogger::Log("[AndroidLocalNotification][Send] key {0} This Noti Not Active.", id);
    if (_reminders.contains(id)) {
        DebugLogger::Log("[AndroidLocalNotification][Send] Try To Send Same Id Noti {0}, So Cancel Old Verstion", id);
        Cancel(id);
    }
    DebugLogger::Log("[AndroidLocalNotification][Send] key {0} need = {1}", id, need);
    _reminders[id] = params;
    if (need) Engine::NotificationBridge::Current().Schedule(NotificationOf(id, params, params.FireDate - now));
    return id;
}

void AndroidLocalNotification::Cancel(int32_t id, bool remove) {
    Engine::Console::Current().Info("[AndroidLocalNotification][Cancel] id {0}", id);
    Engine::NotificationBridge::Current().Cancel(id);
    if (!_reminders.contains(id)) return DebugLogger::Log("[AndroidLocalNotification][Cancel] Not Found id {0}", id);
    if (!remove) return;
    _reminders.erase(id);
    LocalNotiParamsSaver::Delete(id, /*immediately=*/false);
}

void AndroidLocalNotification::CancelAll() {
    for (const auto& [id, params] : _reminders)
        LocalNotiParamsSaver::Delete(id, /*immediately=*/false);
    _reminders.clear();
    Engine::NotificationBridge::Current().CancelAll();
}

// ---- Keeping the table

void AndroidLocalNotification::OnAppPause(bool isPaused) {
    if (isPaused) {
        SaveNotis();
        SaveDisabledIds();
        LocalNotiParamsSaver::Execute();
    } else {
        LoadNotis();
        LoadDisabledIds();
    }
}

void AndroidLocalNotification::SaveNotis() const {
    DebugLogger::Log("[AndroidLocalNotification][SaveNotis] noti Count {0} ", _reminders.size());
    std::vector<int32_t> ids;
    for (const auto& [id, params] : _reminders) {
        ids.push_back(id);
        LocalNotiParamsSaver::Save(id, params, /*immediately=*/false);
        DebugLogger::Log("[AndroidLocalNotification][SaveNotis] key {0} , fireDate {1}", id,
                         params.FireDate.ToString("HH:mm"));
    }
    Engine::SettingsStore::Current().SetText(IdsKey, Foundation::StringExtension::ToStr(ids));
}

void AndroidLocalNotification::SaveDisabledIds() const {
    DebugLogger::Log("[AndroidLocalNotification][SaveDisabledIds]");
    const std::string ids = Foundation::StringExtension::ToStr(std::vector(_disabledIds.begin(), _disabledIds.end()));
    Engine::SettingsStore::Current().SetText(DisabledIdsKey, ids);
    DebugLogger::Log("[AndroidLocalNotification][SaveDisabledIds] disabledIdsStr {0}", ids);
}

void AndroidLocalNotification::LoadNotis() {
    const auto& store = Engine::SettingsStore::Current();
    if (!store.Has(IdsKey)) return _reminders.clear();
    for (const int32_t id : Foundation::StringExtension::ToIntAry(store.GetText(IdsKey))) {
        const LocalNotiParams params = LocalNotiParamsSaver::Load(id);
        if (params.IsRepeat || params.FireDate >= Foundation::Clock::Current().Now()) {
            _reminders[id] = params;
            continue;
        }
        DebugLogger::Log(
            "[AndroidLocalNotification][LoadNotis] key {0} it Not Repeat And firedate is Expired , So Remove It.{1}",
            id, params.FireDate);
        LocalNotiParamsSaver::Delete(id, /*immediately=*/false);
        // A game that runs on in the background may have sent a later one under that id.
        if (!IsPendingNoti(id)) _reminders.erase(id);
    }
}

void AndroidLocalNotification::LoadDisabledIds() {
    DebugLogger::Log("[AndroidLocalNotification][LoadDisabledIds]");
    const auto& store = Engine::SettingsStore::Current();
    if (!store.Has(DisabledIdsKey)) return _disabledIds.clear();
    const std::string ids = store.GetText(DisabledIdsKey);
    DebugLogger::Log("[AndroidLocalNotification][LoadDisabledIds] disabledIdsStr {0}", ids);
    for (const int32_t id : Foundation::StringExtension::ToIntAry(ids))
        _disabledIds.insert(id);
}

}  // namespace Tavro::Gameplay::Halvane
