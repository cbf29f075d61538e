#include "engine/base/DateTime.h"

#include <chrono>

#include "engine/base/Format.h"

using namespace std::chrono;

namespace {
constexpr sys_days FirstDay = year{1} / January / 1;
constexpr int64_t TicksPerDay = 86400 * TimeSpan::PerSecond;
const int64_t TicksAt1970 = (sys_days() - FirstDay).count() * TicksPerDay;

sys_days DayOf(int64_t ticks) { return FirstDay + days(ticks / TicksPerDay); }
year_month_day CalendarOf(int64_t ticks) { return DayOf(ticks); }

// Reads an unsigned integer of at most `maxDigits` digits and removes it from the text.
bool TakeNumber(std::string_view& text, int& out, size_t digits) {
    auto [end, fault] = std::from_chars(text.data(), text.data() + std::min(digits, text.size()), out);
    if (fault != std::errc() || out < 0) return false;
    text.remove_prefix(end - text.data());
    return true;
}

bool Take(std::string_view& text, std::string_view anyOf) {
    if (text.empty() || anyOf.find(text[0]) == anyOf.npos) return false;
    text.remove_prefix(1);
    return true;
}

// Reads "2026-03-01" or "3/1/2026" and removes it from the text.
bool TakeDate(std::string_view& text, DateTime& to) {
    int y, m, d;
    auto take = [&text](int& part, size_t digits) { return TakeNumber(text, part, digits); };
    bool beginsWithMonth = text.substr(0, 3).find('/') != text.npos;
    bool isDate = beginsWithMonth ? take(m, 2) && Take(text, "/") && take(d, 2) && Take(text, "/") && take(y, 4)
                                  : take(y, 4) && Take(text, "-/") && take(m, 2) && Take(text, "-/") && take(d, 2);
    if (!isDate || y < 1 || !(year{y} / m / d).ok()) return false;
    to = DateTime(y, m, d);
    return true;
}

// Reads "08:00", "08:00:05" or "08:00:05.1234567" and removes it from the text.
bool TakeTime(std::string_view& text, TimeSpan& to) {
    int hour, minute, second = 0;
    if (!TakeNumber(text, hour, 2) || !Take(text, ":") || !TakeNumber(text, minute, 2)) return false;
    if (Take(text, ":") && !TakeNumber(text, second, 2)) return false;
    if (hour > 23 || minute > 59 || second > 59) return false;
    to = {(hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond};
    if (!Take(text, ".")) return true;
    for (int64_t worth = TimeSpan::PerSecond / 10; !text.empty() && isdigit((unsigned char)text[0]); worth /= 10) {
        to.Ticks += (text[0] - '0') * worth;
        text.remove_prefix(1);
    }
    return true;
}

// Reads a UTC offset such as "+07:00". "Z" and an empty text mean UTC.
bool TakeZone(std::string_view& text, TimeSpan& ahead) {
    bool isEast = text.starts_with('+');
    if (!isEast && !text.starts_with('-')) {
        Take(text, "Z");
        return true;
    }
    int hours, minutes;
    text.remove_prefix(1);
    if (!TakeNumber(text, hours, 2) || !Take(text, ":") || !TakeNumber(text, minutes, 2)) return false;
    ahead = TimeSpan::FromMinutes(hours * 60 + minutes);
    if (!isEast) ahead = -ahead;
    return true;
}
}  // namespace

DateTime::DateTime(int y, int month, int day, int hour, int minute, int second)
    : Ticks((sys_days(year{y} / month / day) - FirstDay).count() * TicksPerDay +
            (hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond) {}

int64_t DateTime::ToUnixTime() const { return (Ticks - TicksAt1970) / TimeSpan::PerSecond; }
DateTime DateTime::FromUnixTime(int64_t seconds) { return DateTime(TicksAt1970 + seconds * TimeSpan::PerSecond); }

DateTime DateTime::Date() const { return DateTime(Ticks / TicksPerDay * TicksPerDay); }
int DateTime::Year() const { return int(CalendarOf(Ticks).year()); }
int DateTime::Month() const { return int(unsigned(CalendarOf(Ticks).month())); }
int DateTime::Day() const { return int(unsigned(CalendarOf(Ticks).day())); }

std::string DateTime::ToString(std::string_view format) const {
    TimeSpan time = TimeOfDay();
    const std::pair<std::string_view, std::string> parts[] = {
        {"yyyy", Format("{0:0000}", Year())},     {"MM", Format("{0:00}", Month())},
        {"dd", Format("{0:00}", Day())},          {"HH", Format("{0:00}", time.Hours())},
        {"mm", Format("{0:00}", time.Minutes())}, {"ss", Format("{0:00}", time.Seconds())},
    };
    std::string out;
    while (!format.empty()) {
        auto part =
            std::find_if(std::begin(parts), std::end(parts), [&](auto& p) { return format.starts_with(p.first); });
        bool isPart = part != std::end(parts);
        out += isPart ? part->second : std::string(1, format[0]);
        format.remove_prefix(isPart ? part->first.size() : 1);
    }
    return out;
}

std::string ToText(const DateTime& value) {
    return Format("{0}.{1:0000000}Z", value.ToString("yyyy-MM-ddTHH:mm:ss"), value.Ticks % TimeSpan::PerSecond);
}

bool FromText(std::string_view text, DateTime& result) {
    DateTime date;
    TimeSpan time, ahead;
    if (!TakeDate(text, date)) return false;
    if (Take(text, "T ") && !TakeTime(text, time)) return false;
    if (!TakeZone(text, ahead) || !text.empty()) return false;
    DateTime read = date + time - ahead;
    if (read.Ticks < 0) return false;
    result = read;
    return true;
}
