#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// How long something takes, in steps of 100 nanoseconds.
struct TimeSpan {
    int64_t Ticks = 0;

    static constexpr int64_t PerSecond = 10'000'000;
    static constexpr TimeSpan FromSeconds(double seconds) { return {int64_t(seconds * PerSecond)}; }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr double TotalSeconds() const { return double(Ticks) / PerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    // The parts of "2 days, 3 hours, 4 minutes and 5 seconds"; all negative where the span is.
    constexpr int Days() const { return int(Ticks / PerSecond / 86400); }
    constexpr int Hours() const { return int(Ticks / PerSecond / 3600 % 24); }
    constexpr int Minutes() const { return int(Ticks / PerSecond / 60 % 60); }
    constexpr int Seconds() const { return int(Ticks / PerSecond % 60); }

    constexpr TimeSpan operator+(TimeSpan o) const { return {Ticks + o.Ticks}; }
    constexpr TimeSpan operator-(TimeSpan o) const { return {Ticks - o.Ticks}; }
    constexpr TimeSpan operator-() const { return {-Ticks}; }
    constexpr TimeSpan operator*(int64_t n) const { return {Ticks * n}; }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

// A moment in UTC. The default is the first moment of year 1, which stands for "never".
struct DateTime {
    int64_t Ticks = 0;  // steps of 100 nanoseconds since then

    DateTime() = default;
    explicit DateTime(int64_t ticks) : Ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    // Seconds since 1970, fractions dropped.
    int64_t ToUnixTime() const;
    static DateTime FromUnixTime(int64_t seconds);

    // Midnight of the same day.
    DateTime Date() const;
    // How long ago that midnight was.
    TimeSpan TimeOfDay() const { return *this - Date(); }
    int Year() const;
    int Month() const;
    int Day() const;
    DateTime AddDays(int days) const { return *this + TimeSpan::FromDays(1) * days; }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

    // In any order of yyyy, MM, dd, HH, mm and ss; all else in the form stands for itself.
    std::string ToString(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;

    DateTime operator+(TimeSpan s) const { return DateTime(Ticks + s.Ticks); }
    DateTime operator-(TimeSpan s) const { return DateTime(Ticks - s.Ticks); }
    TimeSpan operator-(DateTime o) const { return {Ticks - o.Ticks}; }
    auto operator<=>(const DateTime&) const = default;
};

// How many calendar days one moment lies after the other: 1 from 23:59 to 00:01.
inline int MidnightsBetween(DateTime start, DateTime end) { return (end.Date() - start.Date()).Days(); }

// "2026-03-01T08:00:00.0000000Z" and shorter: a blank for the T, no fraction, seconds, time or zone; "+07:00" is
// brought to UTC. Also month, day and year as "3/1/2026 08:00".
bool FromText(std::string_view text, DateTime& result);
// The long form above, to the last tick.
std::string ToText(const DateTime& value);
