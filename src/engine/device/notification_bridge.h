#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/math.h"
#include "foundation/date_time.h"
#include "foundation/event.h"

namespace Tavro::Engine {

class Game;

/// A local notification, as the device takes it.
struct Notification {
    int32_t Id = 0;
    Foundation::TimeSpan Delay;
    std::string Title, Message, Ticker;
    bool Sound = false, Vibrate = false, Light = false;
    std::string SmallIcon, LargeIcon;
    Colour SmallIconTint{1};
    bool Repeats = false;
    Foundation::TimeSpan RepeatInterval;
};

/// The device's local notifications. A desktop has nobody to keep them, so they stand in a file of their own and are
/// shown while the game runs; a single one that fell due between two runs is dropped.
class NotificationBridge {
public:
    explicit NotificationBridge(Game& game);
    /// The running game's.
    static NotificationBridge& Current();

    /// In place of one with the same id.
    void Schedule(Notification notification);
    void Cancel(int32_t id);
    void CancelAll();

    /// Null when none waits under that id.
    const Notification* Find(int32_t id) const;

    Foundation::Event<const Notification&> OnShown;
    /// Also for an id under which nothing waited.
    Foundation::Event<int32_t> OnCancelled;

    /// Hands it to the desktop's own notifications, where there are any.
    static void ShowOnDesktop(const Notification& notification);

private:
    struct Scheduled {
        Notification What;
        Foundation::DateTime DueUtc;

        /// Moves a repeating one to its first time after `now`; false for one that is over.
        bool Repeat(const Foundation::DateTime& now);
    };

    void ShowDue();
    void Read();
    void Write() const;

    std::map<int32_t, Scheduled> _schedule;
};

}  // namespace Tavro::Engine
