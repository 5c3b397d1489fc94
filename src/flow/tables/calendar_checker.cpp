/*
 * Turns a routine table row into a raw activity, with its three time texts parsed, and adds it to
 * the activity checker, which is looked up in the current game at every call.
 */
#include "flow/tables/calendar_checker.h"

#include "engine/core/game.h"
#include "tables/activity_rows.h"

namespace Tavro::Gameplay::Halvane {

namespace Activities = Framework::ActivityManager;

Activities::Client::ActivityChecker& CalendarChecker::Checker() {
    return Engine::Game::Current().System<Activities::Client::ActivityChecker>();
}

void CalendarChecker::Add(const AttributeData::RoutineAttrData& row) {
    using Activities::RepositoryHelper::ParseStringToDateTime;
    // Only the low byte of RepeatType chooses the type, so 0x0102 counts as 2. SystemCategory is
    // cut to a byte as well: 256 would become 0.
    Activities::RawActivityData raw{.RepeatType = static_cast<Activities::ActivityRepeatType>(row.RepeatType & 0xFF),
                                    .Id = row.Id,
                                    .SubId = row.SubId,
                                    .SystemCategory = static_cast<uint8_t>(row.SystemCategory),
                                    .Duration = row.Duration,
                                    .Period = row.Period};
    ParseStringToDateTime(row.InitiateTime, raw.InitiateTime);
    ParseStringToDateTime(row.TerminateTime, raw.TerminateTime);
    ParseStringToDateTime(row.ExecutionStartTime, raw.ExecutionStartTime);
    Checker().AddRawActivityData(raw);
}

}  // namespace Tavro::Gameplay::Halvane
