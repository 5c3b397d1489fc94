#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "devserver/rules/tables.h"
#include "net/schedule/activity_checker.h"
#include "tables/routine_kind.h"

namespace Tavro::DevServer {

using Foundation::DateTime;

using Activity = Rows::RoutineKind;

/// The table of routines: what runs when.
class Calendar {
public:
    struct Window {
        DateTime Start, End;
        bool Holds(DateTime time) const { return Start <= time && time < End; }
    };
    struct Season : Window {
        int32_t Number = 0;
    };

    explicit Calendar(const Tables& tables);

    /// The window that runs at that time, or else the next one.
    std::optional<Window> From(Activity activity, int32_t subId, DateTime time) const;
    bool IsRunning(Activity activity, int32_t subId, DateTime time) const;
    std::optional<Season> SeasonAt(DateTime time) const;

private:
    Framework::ActivityManager::Client::ActivityChecker _activities;
    std::vector<Season> _seasons;
};

}  // namespace Tavro::DevServer
