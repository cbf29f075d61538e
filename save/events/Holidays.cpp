// Holidays, which repeat every year. A holiday can include the new year.
#include "save/events/EventModeUtils.h"

namespace {
bool IsLeapYear(int year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }

// Returns the same day in another year. Returns 28 February for 29 February if `year` is not a leap year.
DateTime GetDayInYear(DateTime day, int year) {
    const bool isLeapDay = day.Month() == 2 && day.Day() == 29;
    const int dayOfMonth = isLeapDay && !IsLeapYear(year) ? 28 : day.Day();
    return DateTime(year, day.Month(), dayOfMonth);
}
}  // namespace

EventModeUtils::Holiday EventModeUtils::MoveHolidayToCurrentYear(DateTime firstDay, DateTime lastDay, DateTime today) {
    const int year = today.Year();
    const DateTime startThisYear = GetDayInYear(firstDay, year);
    const DateTime endThisYear = GetDayInYear(lastDay, year);
    const bool includesNewYear = lastDay.Month() < firstDay.Month();
    if (!includesNewYear) return {.Start = startThisYear, .End = endThisYear};
    const bool hasStartedThisYear = today >= startThisYear;
    if (hasStartedThisYear) return {.Start = startThisYear, .End = GetDayInYear(lastDay, year + 1)};
    return {.Start = GetDayInYear(firstDay, year - 1), .End = endThisYear};
}

bool EventModeUtils::IsInHoliday(DateTime firstDay, DateTime lastDay, DateTime today) {
    const Holiday holiday = MoveHolidayToCurrentYear(firstDay, lastDay, today);
    return today >= holiday.Start && today <= holiday.End;
}
