#include "foundation/date_time.h"

#include <time.h>

#include <chrono>
#include <cstdio>
#include <stdexcept>

namespace Tavro::Foundation {

namespace {

constexpr int64_t DaysToUnixEpoch = DateTime::UnixEpochTicks / TimeSpan::PerDay;

int64_t DayNumber(int year, int month, int day) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    if (year < 1 || year > 9999 || !date.ok()) throw std::out_of_range("There is no such date.");
    return std::chrono::sys_days(date).time_since_epoch().count() + DaysToUnixEpoch;
}

/// How far local time is ahead of UTC at a UTC moment.
int64_t OffsetAtUtc(int64_t utcTicks) {
    const time_t seconds = (utcTicks - DateTime::UnixEpochTicks) / TimeSpan::PerSecond;
    tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * TimeSpan::PerSecond;
}

int64_t Clamp(int64_t ticks) { return ticks < 0 ? 0 : ticks > DateTime::MaxTicks ? DateTime::MaxTicks : ticks; }

}  // namespace

int DaysInMonth(int year, int month) {
    const auto last = std::chrono::year(year) / std::chrono::month(static_cast<unsigned>(month)) / std::chrono::last;
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

DateTime::DateTime(int64_t ticks, DateTimeKind kind) : _ticks(ticks), _kind(kind) {
    if (ticks < 0 || ticks > MaxTicks) throw std::out_of_range("The date-time lies outside the years 1 to 9999.");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : DateTime(DayNumber(year, month, day) * TimeSpan::PerDay + hour * TimeSpan::PerHour +
                   minute * TimeSpan::PerMinute + second * TimeSpan::PerSecond,
               kind) {}

DateTime::YearMonthDay DateTime::Calendar() const {
    const std::chrono::year_month_day date{
        std::chrono::sys_days(std::chrono::days(_ticks / TimeSpan::PerDay - DaysToUnixEpoch))};
    return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day()))};
}

DateTime DateTime::AddMonths(int months) const {
    const auto [year, month, day] = Calendar();
    const int total = year * 12 + month - 1 + months;
    const int newYear = total / 12;
    const int newMonth = total % 12 + 1;
    if (newYear < 1 || newYear > 9999) throw std::out_of_range("The date-time lies outside the years 1 to 9999.");
    const int newDay = std::min(day, DaysInMonth(newYear, newMonth));
    return DateTime(DayNumber(newYear, newMonth, newDay) * TimeSpan::PerDay + TimeOfDay().Ticks, _kind);
}

DateTime DateTime::ToUtc() const {
    if (_kind == DateTimeKind::Utc) return *this;
    // The offset is known for a UTC moment; one correction settles all but the hour that a clock change skips.
    int64_t utc = _ticks - OffsetAtUtc(_ticks);
    utc = _ticks - OffsetAtUtc(utc);
    return DateTime(Clamp(utc), DateTimeKind::Utc);
}

DateTime DateTime::ToLocal() const {
    if (_kind == DateTimeKind::Local) return *this;
    return DateTime(Clamp(_ticks + OffsetAtUtc(_ticks)), DateTimeKind::Local);
}

int64_t DateTime::ToBinary() const {
    const int64_t ticks = _kind == DateTimeKind::Local ? ToUtc()._ticks : _ticks;
    return static_cast<int64_t>(static_cast<uint64_t>(ticks) | static_cast<uint64_t>(_kind) << 62);
}

DateTime DateTime::FromBinary(int64_t binary) {
    const auto bits = static_cast<uint64_t>(binary);
    const auto ticks = static_cast<int64_t>(bits & ~(uint64_t{3} << 62));
    switch (bits >> 62) {
        case 0: return DateTime(ticks, DateTimeKind::Unspecified);
        case 1: return DateTime(ticks, DateTimeKind::Utc);
        default: return DateTime(ticks, DateTimeKind::Utc).ToLocal();
    }
}

std::string DateTime::ToString(std::string_view pattern) const {
    if (pattern.empty()) pattern = "MM/dd/yyyy HH:mm:ss";
    std::string text;
    for (size_t at = 0; at < pattern.size();) {
        const char letter = pattern[at];
        size_t run = 1;
        while (at + run < pattern.size() && pattern[at + run] == letter)
            ++run;
        int value = -1;
        switch (letter) {
            case 'y': value = run <= 2 ? Year() % 100 : Year(); break;
            case 'M': value = Month(); break;
            case 'd': value = Day(); break;
            case 'H': value = Hour(); break;
            case 'h': value = (Hour() + 11) % 12 + 1; break;
            case 'm': value = Minute(); break;
            case 's': value = Second(); break;
            case 'f': value = Millisecond(); break;
            default: break;
        }
        if (value < 0) {
            text.append(pattern.substr(at, run));
        } else {
            const std::string digits = std::to_string(value);
            if (digits.size() < run) text.append(run - digits.size(), '0');
            text += digits;
        }
        at += run;
    }
    return text;
}

std::string ToText(const DateTime& time) { return time.ToString(); }

std::string ToText(TimeSpan span) {
    const int64_t ticks = span.Ticks < 0 ? -span.Ticks : span.Ticks;
    char text[48];
    int length = std::snprintf(text, sizeof(text), "%s", span.Ticks < 0 ? "-" : "");
    const auto append = [&](const char* format, auto... values) {
        length += std::snprintf(text + length, sizeof(text) - static_cast<size_t>(length), format, values...);
    };
    if (ticks >= TimeSpan::PerDay) append("%lld.", static_cast<long long>(ticks / TimeSpan::PerDay));
    append("%02d:%02d:%02d", static_cast<int>(ticks / TimeSpan::PerHour % 24),
           static_cast<int>(ticks / TimeSpan::PerMinute % 60), static_cast<int>(ticks / TimeSpan::PerSecond % 60));
    if (ticks % TimeSpan::PerSecond) append(".%07d", static_cast<int>(ticks % TimeSpan::PerSecond));
    return text;
}

}  // namespace Tavro::Foundation
