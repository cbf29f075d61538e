#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// A duration in ticks of 100 nanoseconds.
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
    // The whole days of the duration, and the remaining hours, minutes and seconds. All are negative if the duration is
    // negative.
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

// A date and time in UTC. The default value, the start of year 1, means "never".
struct DateTime {
    int64_t Ticks = 0;  // units of 100 nanoseconds since the start of year 1

    DateTime() = default;
    explicit DateTime(int64_t ticks) : Ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    // Returns the whole seconds since 1970.
    int64_t ToUnixTime() const;
    static DateTime FromUnixTime(int64_t seconds);

    // Returns midnight at the start of this day.
    DateTime Date() const;
    // Returns the time since midnight.
    TimeSpan TimeOfDay() const { return *this - Date(); }
    int Year() const;
    int Month() const;
    int Day() const;
    DateTime AddDays(int days) const { return *this + TimeSpan::FromDays(1) * days; }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

    // Replaces yyyy, MM, dd, HH, mm and ss in `format`. All other characters are copied.
    std::string ToString(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;

    DateTime operator+(TimeSpan s) const { return DateTime(Ticks + s.Ticks); }
    DateTime operator-(TimeSpan s) const { return DateTime(Ticks - s.Ticks); }
    TimeSpan operator-(DateTime o) const { return {Ticks - o.Ticks}; }
    auto operator<=>(const DateTime&) const = default;
};

// Returns the number of midnights between two times, for example 1 from 23:59 to 00:01.
inline int MidnightsBetween(DateTime start, DateTime end) { return (end.Date() - start.Date()).Days(); }

// Parses "2026-03-01T08:00:00.0000000Z" and converts it to UTC. Time, seconds, fraction and time zone are optional.
// Also accepts "3/1/2026 08:00" (month first). Returns false if the text is invalid.
bool FromText(std::string_view text, DateTime& utcTime);
// Returns "2026-03-01T08:00:00.0000000Z", with all seven decimals.
std::string ToText(const DateTime& value);
