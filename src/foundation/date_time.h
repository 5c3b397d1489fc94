#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

/// A length of time in units of 100 ns.
struct TimeSpan {
    static constexpr int64_t PerMillisecond = 10'000;
    static constexpr int64_t PerSecond = 1000 * PerMillisecond;
    static constexpr int64_t PerMinute = 60 * PerSecond;
    static constexpr int64_t PerHour = 60 * PerMinute;
    static constexpr int64_t PerDay = 24 * PerHour;

    int64_t Ticks = 0;

    static TimeSpan FromSeconds(double seconds) { return {static_cast<int64_t>(seconds * PerSecond)}; }
    static constexpr TimeSpan FromMilliseconds(int64_t ms) { return {ms * PerMillisecond}; }
    static constexpr TimeSpan FromDays(int64_t days) { return {days * PerDay}; }
    double TotalSeconds() const { return static_cast<double>(Ticks) / PerSecond; }

    friend auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.Ticks + b.Ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.Ticks - b.Ticks}; }
};

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

/// A moment as a count of 100 ns since 0001-01-01, marked as local, UTC or neither. Comparing looks at the count only.
class DateTime {
public:
    static constexpr int64_t MaxTicks = 3'155'378'975'999'999'999;
    static constexpr int64_t UnixEpochTicks = 621'355'968'000'000'000;

    constexpr DateTime() = default;
    /// Throws std::out_of_range for a count outside the years 1 to 9999.
    explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);

    int64_t Ticks() const { return _ticks; }
    DateTimeKind Kind() const { return _kind; }

    int Year() const { return Calendar().Year; }
    int Month() const { return Calendar().Month; }
    int Day() const { return Calendar().Day; }
    int Hour() const { return static_cast<int>(_ticks / TimeSpan::PerHour % 24); }
    int Minute() const { return static_cast<int>(_ticks / TimeSpan::PerMinute % 60); }
    int Second() const { return static_cast<int>(_ticks / TimeSpan::PerSecond % 60); }
    int Millisecond() const { return static_cast<int>(_ticks / TimeSpan::PerMillisecond % 1000); }
    DateTime Date() const { return DateTime(_ticks - _ticks % TimeSpan::PerDay, _kind); }
    TimeSpan TimeOfDay() const { return {_ticks % TimeSpan::PerDay}; }

    /// The day is cut to the length of the month reached.
    DateTime AddMonths(int months) const;
    DateTime AddYears(int years) const { return AddMonths(12 * years); }

    /// With the device's time zone. An unmarked time counts as local for ToUtc and as UTC for ToLocal.
    DateTime ToUtc() const;
    DateTime ToLocal() const;
    DateTime WithKind(DateTimeKind kind) const { return DateTime(_ticks, kind); }

    /// 64 bits: the kind in the top two, the count below; a local time is stored as UTC.
    int64_t ToBinary() const;
    static DateTime FromBinary(int64_t binary);

    /// A pattern such as "yyyy/MM/dd HH:mm"; without one "MM/dd/yyyy HH:mm:ss".
    std::string ToString(std::string_view pattern = {}) const;

    friend std::strong_ordering operator<=>(const DateTime& a, const DateTime& b) { return a._ticks <=> b._ticks; }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a._ticks == b._ticks; }
    friend DateTime operator+(const DateTime& a, TimeSpan b) { return DateTime(a._ticks + b.Ticks, a._kind); }
    friend DateTime operator-(const DateTime& a, TimeSpan b) { return DateTime(a._ticks - b.Ticks, a._kind); }
    friend TimeSpan operator-(const DateTime& a, const DateTime& b) { return {a._ticks - b._ticks}; }

private:
    struct YearMonthDay {
        int Year, Month, Day;
    };
    YearMonthDay Calendar() const;

    int64_t _ticks = 0;
    DateTimeKind _kind = DateTimeKind::Unspecified;
};

int DaysInMonth(int year, int month);

std::string ToText(const DateTime& time);
std::string ToText(TimeSpan span);

}  // namespace Tavro::Foundation
