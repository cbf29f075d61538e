#include "engine/base/DateTime.h"

#include <chrono>

using namespace std::chrono;

namespace {
constexpr sys_days FirstDay = year{1} / January / 1;
constexpr int64_t TicksPerDay = 86400 * TimeSpan::PerSecond;
const int64_t TicksAt1970 = (sys_days() - FirstDay).count() * TicksPerDay;

sys_days GetDay(int64_t ticks) { return FirstDay + days(ticks / TicksPerDay); }
year_month_day GetCalendarDate(int64_t ticks) { return GetDay(ticks); }
}  // namespace

DateTime::DateTime(int y, int month, int day, int hour, int minute, int second)
    : Ticks((sys_days(year{y} / month / day) - FirstDay).count() * TicksPerDay +
            (hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond) {}

int64_t DateTime::ToUnixTime() const { return (Ticks - TicksAt1970) / TimeSpan::PerSecond; }
DateTime DateTime::FromUnixTime(int64_t seconds) { return DateTime(TicksAt1970 + seconds * TimeSpan::PerSecond); }

DateTime DateTime::Date() const { return DateTime(Ticks / TicksPerDay * TicksPerDay); }
int DateTime::Year() const { return int(GetCalendarDate(Ticks).year()); }
int DateTime::Month() const { return int(unsigned(GetCalendarDate(Ticks).month())); }
int DateTime::Day() const { return int(unsigned(GetCalendarDate(Ticks).day())); }
