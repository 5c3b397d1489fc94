#pragma once

#include "net/schedule/activity_checker.h"

namespace Tavro::Gameplay::AttributeData {
struct RoutineAttrData;
}

namespace Tavro::Gameplay::Halvane {

/// The game's timed activities, from the routine table: seasons, shop refreshes, events.
class CalendarChecker {
public:
    /// The running game's; it may be replaced as a whole.
    static Framework::ActivityManager::Client::ActivityChecker& Checker();
    /// Of two rows for one activity the first stays. A time that can't be read is the earliest.
    static void Add(const AttributeData::RoutineAttrData& row);
};

}  // namespace Tavro::Gameplay::Halvane
