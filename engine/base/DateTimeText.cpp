// Conversions between dates and texts. All functions called Read…() read the start of a text and remove it from the
// text, so that the next function reads what follows. They return false if the text starts with anything else.
#include "engine/base/DateTime.h"

#include <chrono>

#include "engine/base/Format.h"

namespace {
// Reads an unsigned integer of at most `maxDigits` digits.
bool ReadNumber(std::string_view& text, int& result, size_t maxDigits) {
    auto [end, error] = std::from_chars(text.data(), text.data() + std::min(maxDigits, text.size()), result);
    if (error != std::errc() || result < 0) return false;
    text.remove_prefix(end - text.data());
    return true;
}

// Reads one character, which must be one of `acceptedCharacters`.
bool ReadAnyOf(std::string_view& text, std::string_view acceptedCharacters) {
    const bool isAccepted = !text.empty() && acceptedCharacters.find(text[0]) != acceptedCharacters.npos;
    if (!isAccepted) return false;
    text.remove_prefix(1);
    return true;
}

struct DateParts {
    int Year = 0, Month = 0, Day = 0;
};

// Reads a date such as "2026-03-01".
bool ReadYearMonthDay(std::string_view& text, DateParts& date) {
    return ReadNumber(text, date.Year, 4) && ReadAnyOf(text, "-/") && ReadNumber(text, date.Month, 2) &&
           ReadAnyOf(text, "-/") && ReadNumber(text, date.Day, 2);
}

// Reads a date such as "3/1/2026".
bool ReadMonthDayYear(std::string_view& text, DateParts& date) {
    return ReadNumber(text, date.Month, 2) && ReadAnyOf(text, "/") && ReadNumber(text, date.Day, 2) &&
           ReadAnyOf(text, "/") && ReadNumber(text, date.Year, 4);
}

bool IsInCalendar(const DateParts& date) {
    return date.Year >= 1 && (std::chrono::year{date.Year} / date.Month / date.Day).ok();
}

// Reads a date such as "2026-03-01" or "3/1/2026".
bool ReadDate(std::string_view& text, DateTime& result) {
    const bool startsWithMonth = text.substr(0, 3).find('/') != text.npos;  // a year has four digits before the slash
    DateParts date;
    const bool hasAllParts = startsWithMonth ? ReadMonthDayYear(text, date) : ReadYearMonthDay(text, date);
    if (!hasAllParts || !IsInCalendar(date)) return false;
    result = DateTime(date.Year, date.Month, date.Day);
    return true;
}

// Reads two numbers such as "08:00".
bool ReadHoursAndMinutes(std::string_view& text, int& hours, int& minutes) {
    return ReadNumber(text, hours, 2) && ReadAnyOf(text, ":") && ReadNumber(text, minutes, 2);
}

// Reads the digits after the decimal point of a second.
TimeSpan ReadFractionOfSecond(std::string_view& text) {
    int64_t ticks = 0;
    int64_t ticksPerDigit = TimeSpan::PerSecond / 10;
    while (!text.empty() && isdigit((unsigned char)text[0])) {
        ticks += (text[0] - '0') * ticksPerDigit;
        ticksPerDigit /= 10;
        text.remove_prefix(1);
    }
    return {ticks};
}

// Reads a time such as "08:00", "08:00:05" or "08:00:05.1234567".
bool ReadTimeOfDay(std::string_view& text, TimeSpan& result) {
    int hour = 0, minute = 0, second = 0;
    if (!ReadHoursAndMinutes(text, hour, minute)) return false;
    const bool hasSeconds = ReadAnyOf(text, ":");
    if (hasSeconds && !ReadNumber(text, second, 2)) return false;
    if (hour > 23 || minute > 59 || second > 59) return false;
    result = {(hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond};
    const bool hasFraction = ReadAnyOf(text, ".");
    if (hasFraction) result = result + ReadFractionOfSecond(text);
    return true;
}

// Reads a UTC offset such as "+07:00". "Z" and an empty string mean UTC.
bool ReadUtcOffset(std::string_view& text, TimeSpan& utcOffset) {
    const bool isEastOfUtc = ReadAnyOf(text, "+");
    const bool isWestOfUtc = !isEastOfUtc && ReadAnyOf(text, "-");
    if (!isEastOfUtc && !isWestOfUtc) {
        ReadAnyOf(text, "Z");
        return true;
    }
    int hours = 0, minutes = 0;
    if (!ReadHoursAndMinutes(text, hours, minutes)) return false;
    const TimeSpan difference = TimeSpan::FromMinutes(hours * 60 + minutes);
    utcOffset = isEastOfUtc ? difference : -difference;
    return true;
}
}  // namespace

std::string DateTime::ToString(std::string_view format) const {
    const TimeSpan time = TimeOfDay();
    std::string result(format);
    ReplaceAll(result, "yyyy", Format("{0:0000}", Year()));
    ReplaceAll(result, "MM", Format("{0:00}", Month()));
    ReplaceAll(result, "dd", Format("{0:00}", Day()));
    ReplaceAll(result, "HH", Format("{0:00}", time.Hours()));
    ReplaceAll(result, "mm", Format("{0:00}", time.Minutes()));
    ReplaceAll(result, "ss", Format("{0:00}", time.Seconds()));
    return result;
}

std::string ToText(const DateTime& value) {
    return Format("{0}.{1:0000000}Z", value.ToString("yyyy-MM-ddTHH:mm:ss"), value.Ticks % TimeSpan::PerSecond);
}

bool FromText(std::string_view text, DateTime& utcTime) {
    DateTime date;
    if (!ReadDate(text, date)) return false;

    TimeSpan timeOfDay;
    const bool hasTime = ReadAnyOf(text, "T ");
    if (hasTime && !ReadTimeOfDay(text, timeOfDay)) return false;

    TimeSpan utcOffset;
    if (!ReadUtcOffset(text, utcOffset)) return false;

    const DateTime parsedTime = date + timeOfDay - utcOffset;
    const bool isBeforeYear1 = parsedTime.Ticks < 0;
    const bool isFullyRead = text.empty();
    if (!isFullyRead || isBeforeYear1) return false;
    utcTime = parsedTime;
    return true;
}
