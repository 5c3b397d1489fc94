#include "engine/device/notification_bridge.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/device/launch.h"
#include "foundation/files.h"
#include "foundation/json.h"
#include "foundation/text.h"

namespace Tavro::Engine {
namespace {

std::filesystem::path ScheduleFile() { return Foundation::PersistentDataPath() / "notifications.json"; }

bool IsOnPath(std::string_view program) {
    const char* path = std::getenv("PATH");
    return path && std::ranges::any_of(Foundation::Split(path, ':'), [program](const std::string& folder) {
               std::error_code unreadable;
               return std::filesystem::exists(std::filesystem::path(folder) / program, unreadable);
           });
}

}  // namespace

NotificationBridge::NotificationBridge(Game& game) {
    Read();
    game.During(FrameStep::Input).Add(this, &NotificationBridge::ShowDue);
}

NotificationBridge& NotificationBridge::Current() { return Game::Current().System<NotificationBridge>(); }

void NotificationBridge::Schedule(Notification notification) {
    Scheduled& entry = _schedule[notification.Id];
    entry.DueUtc = Foundation::Clock::Current().UtcNow() + notification.Delay;
    entry.What = std::move(notification);
    Write();
}

void NotificationBridge::Cancel(int32_t id) {
    if (_schedule.erase(id) > 0) Write();
    OnCancelled(id);
}

void NotificationBridge::CancelAll() {
    _schedule.clear();
    Write();
}

const Notification* NotificationBridge::Find(int32_t id) const {
    const auto found = _schedule.find(id);
    return found == _schedule.end() ? nullptr : &found->second.What;
}

void NotificationBridge::ShowOnDesktop(const Notification& notification) {
    constexpr const char* notifier = "notify-send";
    if (IsOnPath(notifier)) LaunchProgram({notifier, "--", notification.Title, notification.Message});
}

bool NotificationBridge::Scheduled::Repeat(const Foundation::DateTime& now) {
    const int64_t interval = What.RepeatInterval.Ticks;
    if (!What.Repeats || interval <= 0) return false;
    const int64_t left = interval - (now - DueUtc).Ticks % interval;
    if (left > Foundation::DateTime::MaxTicks - now.Ticks()) return false;
    DueUtc = now + Foundation::TimeSpan{left};
    return true;
}

void NotificationBridge::ShowDue() {
    const auto now = Foundation::Clock::Current().UtcNow();
    std::vector<Notification> due;
    for (auto at = _schedule.begin(); at != _schedule.end();) {
        Scheduled& entry = at->second;
        const bool isDue = entry.DueUtc <= now;
        if (isDue) due.push_back(entry.What);
        at = isDue && !entry.Repeat(now) ? _schedule.erase(at) : std::next(at);
    }
    if (due.empty()) return;
    Write();
    for (const Notification& notification : due) {
        Console::Current().Info("[Notification] {0}: {1}", notification.Title, notification.Message);
        RaiseGuarded(OnShown, notification);
    }
}

// The file keeps what a desktop can show: no icons, sound, vibration or light.
void NotificationBridge::Read() {
    const auto content = Foundation::ReadFile(ScheduleFile());
    if (!content) return;
    Foundation::Json all;
    try {
        all = Foundation::Json::Parse(*content);
    } catch (const Foundation::JsonError& error) {
        return Console::Current().Warn("The schedule of notifications can't be read: {0}", error.what());
    }
    const auto now = Foundation::Clock::Current().UtcNow();
    for (const Foundation::Json& json : all.Items()) {
        Scheduled entry;
        entry.What.Id = static_cast<int32_t>(json["id"].AsInteger());
        entry.What.Title = json["title"].AsString();
        entry.What.Message = entry.What.Ticker = json["message"].AsString();
        entry.What.RepeatInterval = {json["interval"].AsInteger()};
        entry.What.Repeats = entry.What.RepeatInterval.Ticks > 0;
        const int64_t due = std::clamp<int64_t>(json["due"].AsInteger(), 0, Foundation::DateTime::MaxTicks);
        entry.DueUtc = Foundation::DateTime(due, Foundation::DateTimeKind::Utc);
        if (entry.DueUtc > now || entry.Repeat(now)) _schedule[entry.What.Id] = entry;
    }
}

void NotificationBridge::Write() const {
    Foundation::Json::Array all;
    for (const auto& [id, entry] : _schedule) {
        Foundation::Json& json = all.emplace_back();
        json.Set("id", id);
        json.Set("due", entry.DueUtc.Ticks());
        json.Set("title", entry.What.Title);
        json.Set("message", entry.What.Message);
        if (entry.What.Repeats) json.Set("interval", entry.What.RepeatInterval.Ticks);
    }
    if (!Foundation::WriteFile(ScheduleFile(), Foundation::Json(std::move(all)).Dump(2)))
        Console::Current().Warn("The schedule of notifications can't be written.");
}

}  // namespace Tavro::Engine
