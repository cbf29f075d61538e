#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Geometry.h"

// Formats numbers, times and prices for players.
namespace MathExtension {

// Formats a number like "2.5", "12.3", "999", "1.2k" or "3.4M". Further suffixes are "B", "T" and "aa" to "dz".
std::string FormatAmount(double amount);
inline std::string Show(double amountToFormat) { return FormatAmount(amountToFormat); }
// Formats a duration like "2h 5m 7s" or "0m 45s". From one day on, the text contains no seconds and ends with a space:
// "1d 3h 4m ". Negative durations become "0m 0s".
std::string FormatDuration(TimeSpan duration);
inline std::string Show(TimeSpan durationToFormat) { return FormatDuration(durationToFormat); }
// Formats a duration like "01d 03h 04m". Negative durations become "00d 00h 00m".
std::string FormatDurationWithoutSeconds(TimeSpan duration);

}  // namespace MathExtension

namespace MathHelper {

// Formats a price like "1,234" or "1,234.50".
std::string FormatPrice(double price);
inline std::string PriceShow(double priceToFormat) { return FormatPrice(priceToFormat); }
// Formats a duration like "01:02:05".
std::string FormatHoursMinutesAndSeconds(int totalSeconds);
inline std::string TimeShowHourAndMinute(int totalSeconds) { return FormatHoursMinutesAndSeconds(totalSeconds); }
// Formats a duration like "02:05".
std::string FormatMinutesAndSeconds(int totalSeconds);

}  // namespace MathHelper

namespace TextMeshUtility {

constexpr const char* CountdownColor = "#51FCC6";

// Encloses the text in tags that set its color.
std::string ChangeColor(const std::string& textToTag, const std::string& hexColor);
std::string ChangeColor(const std::string& textToTag, Color color);

}  // namespace TextMeshUtility
