// Formats amounts and prices for players. Durations.cpp formats durations.
#include "framework/Texts.h"

#include <cmath>

#include "engine/base/Format.h"

namespace {
// Returns the suffix for a power of 1000: "k" for 1, "M" for 2, "B" for 3 and "T" for 4. Then follow "aa", "ab", "ac".
std::string GetSuffix(int powerOf1000) {
    constexpr std::string_view singleLetters = "kMBT";
    const int index = powerOf1000 - 1;
    if (index < int(singleLetters.size())) return std::string(1, singleLetters[index]);
    const int pairIndex = index - int(singleLetters.size());
    return {char('a' + pairIndex / 26), char('a' + pairIndex % 26)};
}

// Keeps one decimal. Rounds down, so that players never see more than they have.
double DivideBy1000AndRoundDown(double amount) { return std::floor(amount / 100) / 10; }

// Formats an amount of at least 1000. Omits the decimal of large numbers, so that the text has at most six characters:
// "1.2k", "100.0k", "101k", "10.0aa", "11aa".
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

std::string MathExtension::FormatAmount(double amount) {
    if (!std::isfinite(amount)) return "0";
    if (amount < 10) return FormatNumber(amount, "0.##");
    if (amount < 100) return FormatNumber(amount, "0.#");
    if (amount < 1000) return std::to_string(int(amount));
    return FormatWithSuffix(amount);
}

std::string MathHelper::FormatPrice(double price) {
    const bool isWholeNumber = price == std::trunc(price);
    return FormatNumber(price, isWholeNumber ? "n0" : "n");
}

std::string TextMeshUtility::ChangeColor(const std::string& textToTag, const std::string& hexColor) {
    return "<color=" + hexColor + ">" + textToTag + "</color>";
}

std::string TextMeshUtility::ChangeColor(const std::string& textToTag, Color color) {
    return ChangeColor(textToTag, ToText(color));
}
