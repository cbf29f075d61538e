#include "engine/base/DateTime.h"

#include <chrono>

#include "engine/base/Format.h"

using namespace std::chrono;

namespace {
constexpr sys_days FirstDay = year{1} / January / 1;
constexpr int64_t TicksPerDay = 86400 * TimeSpan::PerSecond;
const int64_t TicksAt1970 = (sys_days() - FirstDay).count() * TicksPerDay;

sys_days GetDay(int64_t ticks) { return FirstDay + days(ticks / TicksPerDay); }
year_month_day GetCalendarDate(int64_t ticks) { return GetDay(ticks); }

// Reads an unsigned integer of at most `maxDigits` digits and removes it from the text.
bool ReadNumber(std::string_view& text, int& result, size_t maxDigits) {
    auto [end, error] = std::from_chars(text.data(), text.data() + std::min(maxDigits, text.size()), result);
    if (error != std::errc() || result < 0) return false;
    text.remove_prefix(end - text.data());
    return true;
}

bool ReadCharacter(std::string_view& text, std::string_view accepted) {
    if (text.empty() || accepted.find(text[0]) == accepted.npos) return false;
    text.remove_prefix(1);
    return true;
}

// Reads a date such as "2026-03-01" or "3/1/2026" and removes it from the text.
bool ReadDate(std::string_view& text, DateTime& result) {
    int y, m, d;
    auto readPart = [&text](int& part, size_t maxDigits) { return ReadNumber(text, part, maxDigits); };
    auto readSeparator = [&text](std::string_view accepted) { return ReadCharacter(text, accepted); };
    bool startsWithMonth = text.substr(0, 3).find('/') != text.npos;
    bool isDate = false;
    if (startsWithMonth) {
        isDate = readPart(m, 2) && readSeparator("/") && readPart(d, 2) && readSeparator("/") && readPart(y, 4);
    } else {
        isDate = readPart(y, 4) && readSeparator("-/") && readPart(m, 2) && readSeparator("-/") && readPart(d, 2);
    }
    if (!isDate || y < 1 || !(year{y} / m / d).ok()) return false;
    result = DateTime(y, m, d);
    return true;
}

// Reads a time such as "08:00", "08:00:05" or "08:00:05.1234567" and removes it from the text.
bool ReadTime(std::string_view& text, TimeSpan& result) {
    int hour, minute, second = 0;
    if (!ReadNumber(text, hour, 2) || !ReadCharacter(text, ":") || !ReadNumber(text, minute, 2)) return false;
    if (ReadCharacter(text, ":") && !ReadNumber(text, second, 2)) return false;
    if (hour > 23 || minute > 59 || second > 59) return false;
    result = {(hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond};
    if (!ReadCharacter(text, ".")) return true;
    int64_t digitValue = TimeSpan::PerSecond / 10;
    while (!text.empty() && isdigit((unsigned char)text[0])) {
        result.Ticks += (text[0] - '0') * digitValue;
        digitValue /= 10;
        text.remove_prefix(1);
    }
    return true;
}

// Reads a UTC offset such as "+07:00". "Z" and an empty text mean UTC.
bool ReadUtcOffset(std::string_view& text, TimeSpan& utcOffset) {
    bool isPositive = text.starts_with('+');
    if (!isPositive && !text.starts_with('-')) {
        ReadCharacter(text, "Z");
        return true;
    }
    int hours, minutes;
    text.remove_prefix(1);
    if (!ReadNumber(text, hours, 2) || !ReadCharacter(text, ":") || !ReadNumber(text, minutes, 2)) return false;
    utcOffset = TimeSpan::FromMinutes(hours * 60 + minutes);
    if (!isPositive) utcOffset = -utcOffset;
    return true;
}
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

std::string DateTime::ToString(std::string_view format) const {
    TimeSpan time = TimeOfDay();
    const std::pair<std::string_view, std::string> parts[] = {
        {"yyyy", Format("{0:0000}", Year())},     {"MM", Format("{0:00}", Month())},
        {"dd", Format("{0:00}", Day())},          {"HH", Format("{0:00}", time.Hours())},
        {"mm", Format("{0:00}", time.Minutes())}, {"ss", Format("{0:00}", time.Seconds())},
    };
    std::string result;
    while (!format.empty()) {
        auto part =
            std::find_if(std::begin(parts), std::end(parts), [&](auto& p) { return format.starts_with(p.first); });
        bool isPart = part != std::end(parts);
        result += isPart ? part->second : std::string(1, format[0]);
        format.remove_prefix(isPart ? part->first.size() : 1);
    }
    return result;
}

std::string ToText(const DateTime& value) {
    return Format("{0}.{1:0000000}Z", value.ToString("yyyy-MM-ddTHH:mm:ss"), value.Ticks % TimeSpan::PerSecond);
}

bool FromText(std::string_view text, DateTime& result) {
    DateTime date;
    TimeSpan time, utcOffset;
    if (!ReadDate(text, date)) return false;
    if (ReadCharacter(text, "T ") && !ReadTime(text, time)) return false;
    if (!ReadUtcOffset(text, utcOffset) || !text.empty()) return false;
    DateTime utc = date + time - utcOffset;
    if (utc.Ticks < 0) return false;
    result = utc;
    return true;
}
