/*
 * Feeds single rows of an activity table to an ActivityChecker and compares the execution windows
 * and running states that come back. The window tests go through the fixture's Windows, which
 * turns a row, a moment and a count into text, so an expected result reads as one line per window.
 * Tests start from the shared row _hourly and change a few fields, and later steps of a test build
 * on the fields that earlier steps left changed.
 */
#include <gtest/gtest.h>

#include "foundation/clock.h"
#include "foundation/internal_logger.h"
#include "net/schedule/activity_checker.h"
#include "support/recording_logger.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Framework::ActivityManager;
using Client::ActivityChecker;
using enum ActivityRepeatType;

DateTime At(std::string_view text) {
    DateTime time;
    EXPECT_TRUE(RepositoryHelper::ParseStringToDateTime(text, time)) << text;
    return time;
}

class Activities : public testing::Test {
protected:
    // The members exist before this body runs and outlive the destructor's body, so the default
    // logger points to _log only while _log is alive.
    Activities() { InternalLoggerHelper::SetDefault(&_log); }
    ~Activities() override { InternalLoggerHelper::SetDefault(nullptr); }

    /// The next windows as "start - end" lines, seen from a moment.
    std::string Windows(const RawActivityData& raw, std::string_view from, int count) {
        ActivityChecker checker;
        EXPECT_TRUE(checker.AddRawActivityData(raw));
        auto windows = checker.TryGetActivityDataExecutionInfo(raw.Id, raw.SubId, At(from));
        std::string text;
        DateTime start, end;
        while (count-- > 0 && windows->TryGetNextExecutionTime(start, end))
            text += start.ToString("yyyy-MM-dd HH:mm") + end.ToString(" - yyyy-MM-dd HH:mm\n");
        return text;
    }

    RecordingLogger _log;
    ManualClock _clock{DateTime(2020, 1, 1, 0, 0, 0, DateTimeKind::Utc)};
    ClockScope _scope{_clock};
    RawActivityData _hourly{IntervalRepeatly,          1,  2, 0, At("2020-01-01 00:00:00"), At("2030-01-01 00:00:00"),
                            At("2020-03-01 10:00:00"), 30, 60};
};

TEST_F(Activities, IntervalWindowsFollowTheGrid) {
    const std::string first = "2020-03-01 10:00 - 2020-03-01 10:30\n";
    const std::string second = "2020-03-01 11:00 - 2020-03-01 11:30\n";
    EXPECT_EQ(Windows(_hourly, "2020-02-01 00:00:00", 1), first);
    EXPECT_EQ(Windows(_hourly, "2020-03-01 10:00:00", 1), first);
    // A window that is still open counts as the next one: at 10:15 the 10:00 window comes first,
    // at 10:45 it has closed and 11:00 follows.
    EXPECT_EQ(Windows(_hourly, "2020-03-01 10:15:00", 2), first + second);
    EXPECT_EQ(Windows(_hourly, "2020-03-01 10:45:00", 1), second);

    _hourly.Duration = 0;
    EXPECT_EQ(Windows(_hourly, "2020-03-01 11:00:00", 1), "2020-03-01 11:00 - 2020-03-01 11:00\n");
    // With a spacing of 60 minutes a window may last up to 60; at 61 it would run into the next
    // one, and the row gives nothing.
    _hourly.Duration = 60;
    EXPECT_EQ(Windows(_hourly, "2020-03-01 11:00:00", 1), "2020-03-01 11:00 - 2020-03-01 12:00\n");
    _hourly.Duration = 61;
    EXPECT_EQ(Windows(_hourly, "2020-03-01 11:00:00", 1), "");

    _hourly.Duration = 30;
    // The grid still counts from 10:00, so an activity that begins at 12:30 has its first window
    // at 13:00.
    _hourly.InitiateTime = At("2020-03-01 12:30:00");
    EXPECT_EQ(Windows(_hourly, "2020-02-01 00:00:00", 1), "2020-03-01 13:00 - 2020-03-01 13:30\n");
    _hourly.TerminateTime = At("2020-03-01 14:30:00");
    EXPECT_EQ(Windows(_hourly, "2020-03-01 14:00:00", 9), "2020-03-01 14:00 - 2020-03-01 14:30\n");
    // A window has to end by TerminateTime: one minute less drops the 14:00 window altogether, it
    // is not cut short.
    _hourly.TerminateTime = At("2020-03-01 14:29:00");
    EXPECT_EQ(Windows(_hourly, "2020-03-01 14:00:00", 9), "");
}

TEST_F(Activities, CalendarWindowsSkipYearsAndMonthsWithoutTheirDay) {
    RawActivityData raw = _hourly;
    raw.RepeatType = RepeatAnnually;
    raw.InitiateTime = At("2019-01-01 00:00:00");
    raw.ExecutionStartTime = At("2020-02-29 08:00:00");
    EXPECT_EQ(Windows(raw, "2021-01-01 00:00:00", 9),
              "2024-02-29 08:00 - 2024-02-29 08:30\n2028-02-29 08:00 - 2028-02-29 08:30\n");
    // 367 days is longer than any year, so each window would overlap the next. The day moves to 28
    // February so that a missing date cannot be the cause.
    raw.Duration = 367 * 24 * 60;
    raw.ExecutionStartTime = At("2020-02-28 08:00:00");
    EXPECT_EQ(Windows(raw, "2021-01-01 00:00:00", 1), "");
    EXPECT_NE(_log.Count(LogLevel::Warn,
                         "[RepeatAnnuallyActivityData.CalculateNextNearestYearPass] Next Activity will "
                         "start before pre-activity end. ActivityId = 1 ActivitySubId = 2"),
              0);

    raw.RepeatType = RepeatMonthly;
    raw.ExecutionStartTime = At("2020-01-31 08:00:00");
    raw.Duration = 24 * 60;
    EXPECT_EQ(Windows(raw, "2020-02-05 00:00:00", 2),
              "2020-03-31 08:00 - 2020-04-01 08:00\n2020-05-31 08:00 - 2020-06-01 08:00\n");
    // A window that opened last month still runs.
    EXPECT_EQ(Windows(raw, "2020-04-01 07:00:00", 1), "2020-03-31 08:00 - 2020-04-01 08:00\n");
    raw.InitiateTime = At("2021-03-01 00:00:00");
    EXPECT_EQ(Windows(raw, "2020-02-05 00:00:00", 1), "");
    EXPECT_NE(_log.Count(LogLevel::Warn, "No activity can be found in next 12 months."), 0);
}

TEST_F(Activities, AnActivityThatRunsOnceIsOverForGood) {
    RawActivityData raw = _hourly;
    raw.RepeatType = OnceOnly;
    ActivityChecker checker;
    ASSERT_TRUE(checker.AddRawActivityData(raw));
    EXPECT_FALSE(checker.AddRawActivityData(_hourly));
    const auto running = [&](std::string_view now) { return checker.IsActivityRunning(1, 2, At(now)); };
    EXPECT_EQ(running("2020-03-01 09:59:59"), false);
    EXPECT_EQ(running("2020-03-01 10:00:00"), true);
    // The end is exclusive. At 10:30:00 the activity is merely not running; one second later the
    // checker gives it up, which is why going back to 10:00:00 no longer finds it.
    EXPECT_EQ(running("2020-03-01 10:30:00"), false);
    EXPECT_EQ(running("2020-03-01 10:30:01"), std::nullopt);
    EXPECT_EQ(running("2020-03-01 10:00:00"), std::nullopt);
    EXPECT_EQ(checker.IsActivityRunning(1, 3, At("2020-03-01 10:00:00")), std::nullopt);

    DateTime start, end;
    auto windows = checker.TryGetActivityDataExecutionInfo(1, 2, At("2020-02-01 00:00:00"));
    EXPECT_TRUE(windows->TryGetNextExecutionTime(start, end));
    EXPECT_FALSE(windows->TryGetNextExecutionTime(start, end));
    EXPECT_EQ(end, DateTime());
}

TEST_F(Activities, BrokenTableRowsNeverThrow) {
    RawActivityData raw = _hourly;
    // 30 minutes after 23:50 on this last day lies past what a DateTime can hold, so no repeat
    // type gives a window.
    raw.TerminateTime = DateTime(DateTime::MaxTicks);
    raw.ExecutionStartTime = At("9999-12-31 23:50:00");
    for (const auto type : {OnceOnly, IntervalRepeatly, RepeatAnnually, RepeatMonthly}) {
        raw.RepeatType = type;
        EXPECT_EQ(Windows(raw, "2020-02-05 00:00:00", 1), "");
    }
    raw.RepeatType = OnceOnly;
    raw.Duration = 0;
    raw.ExecutionStartTime = At("9999-12-31 23:59:59");
    EXPECT_EQ(Windows(raw, "2020-02-05 00:00:00", 2), "9999-12-31 23:59 - 9999-12-31 23:59\n");
    ActivityChecker checker;
    for (const int type : {0, 5}) {
        raw.RepeatType = static_cast<ActivityRepeatType>(type);
        EXPECT_FALSE(checker.AddRawActivityData(raw));
    }
    // The first id fills the upper 32 bits and the second the lower 32: -1 adds 0xFFFFFFFF and
    // must not spread its sign over the 1 above.
    EXPECT_EQ(ActivityChecker::CreateActivityKey(1, -1), 0x1FFFFFFFF);
}

TEST_F(Activities, ReadsTheTimesOfTheTable) {
    // Blanks around the text and single digits are accepted, except in the hour, which needs two:
    // 8:05:07 is refused below.
    EXPECT_EQ(At(" 2020-2-9 08:5:7 "), DateTime(2020, 2, 9, 8, 5, 7));
    const std::string endless(1'000'000, ' ');
    for (const std::string_view text : std::initializer_list<std::string_view>{
             "2020-2-9 8:05:07", "2020-2-30 08:05:07", "2020-2-9", "", "2020-2-9 24:00:00", endless}) {
        // Starts from a real date to show that a failed parse resets the output.
        DateTime time(2020, 1, 1);
        EXPECT_FALSE(RepositoryHelper::ParseStringToDateTime(text, time)) << text;
        EXPECT_EQ(time, DateTime());
    }
}

}  // namespace
