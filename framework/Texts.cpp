// Formats amounts, prices and durations for players.
#include "framework/Texts.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/device/Language.h"

namespace {
// Returns the suffix for a power of 1000: "k" for 1, "M" for 2, and so on. After "T", continues with "aa", "ab", "ac".
std::string GetSuffix(int powerOf1000) {
    constexpr std::string_view oneLetter = " kMBT";
    if (powerOf1000 < int(oneLetter.size())) return std::string(1, oneLetter[powerOf1000]);
    int i = powerOf1000 - int(oneLetter.size());
    return {char('a' + i / 26), char('a' + i % 26)};
}

// Keeps one decimal. Rounds down, so that players never see more than they have.
double DivideBy1000AndRoundDown(double amount) { return std::floor(amount / 100) / 10; }

// Formats an amount of at least 1000. Numbers up to 100 have a decimal, such as "1.2k" and "100.0k", and larger ones
// have none, such as "101k". With a suffix of two letters, only numbers up to 10 have a decimal, such as "1.2aa" and
// "12aa".
std::string FormatWithSuffix(double amount) {
    int powerOf1000 = 0;
    while (amount >= 1000) {
        amount = DivideBy1000AndRoundDown(amount);
        powerOf1000++;
    }
    const std::string suffix = GetSuffix(powerOf1000);
    const int largestNumberWithDecimal = suffix.size() == 1 ? 100 : 10;
    const bool hasDecimal = amount <= largestNumberWithDecimal;
    const std::string number = hasDecimal ? FormatNumber(amount, "0.0") : std::to_string(int(amount));
    return number + suffix;
}
}  // namespace

namespace MathExtension {

std::string Show(double amountToFormat) {
    if (!std::isfinite(amountToFormat)) return "0";
    if (amountToFormat < 10) return FormatNumber(amountToFormat, "0.##");
    if (amountToFormat < 100) return FormatNumber(amountToFormat, "0.#");
    if (amountToFormat < 1000) return std::to_string(int(amountToFormat));
    return FormatWithSuffix(amountToFormat);
}

std::string Show(TimeSpan durationToFormat) {
    durationToFormat = std::max(durationToFormat, TimeSpan());
    std::string text;
    if (durationToFormat.Days() >= 1) text += Tr("{0}d", durationToFormat.Days()) + " ";
    if (durationToFormat.Hours() > 0 || durationToFormat.Days() >= 1)
        text += Tr("{0}h", durationToFormat.Hours()) + " ";
    text += Tr("{0}m", durationToFormat.Minutes()) + " ";
    if (durationToFormat.Days() == 0) text += Tr("{0}s", durationToFormat.Seconds());
    return text;
}

std::string FormatDurationWithoutSeconds(TimeSpan duration) {
    if (duration < TimeSpan::FromMinutes(1)) return "";
    return Tr("{0:D2}d {1:D2}h {2:D2}m", duration.Days(), duration.Hours(), duration.Minutes());
}

}  // namespace MathExtension

namespace MathHelper {

std::string PriceShow(double priceToFormat) {
    return FormatNumber(priceToFormat, priceToFormat == std::trunc(priceToFormat) ? "n0" : "n");
}

std::string FormatHoursMinutesAndSeconds(int totalSeconds) {
    return Format("{0:00}:{1:00}:{2:00}", totalSeconds / 3600, totalSeconds % 3600 / 60, totalSeconds % 60);
}

std::string FormatMinutesAndSeconds(int totalSeconds) {
    return Format("{0:00}:{1:00}", totalSeconds / 60, totalSeconds % 60);
}

}  // namespace MathHelper

namespace TextMeshUtility {

std::string ChangeColor(const std::string& textToTag, const std::string& hexColor) {
    return "<color=" + hexColor + ">" + textToTag + "</color>";
}

std::string ChangeColor(const std::string& textToTag, Color color) { return ChangeColor(textToTag, ToText(color)); }

}  // namespace TextMeshUtility
