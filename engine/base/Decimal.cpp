// Converts a number into decimal digits, and rounds them as people do on paper.
#include "engine/base/Decimal.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

Decimal::Decimal(const Value& value, int decimals) {
    if (const auto integer = value.ToInteger()) SetInteger(std::to_string(*integer));
    else if (const auto largeInteger = value.ToUnsigned()) SetInteger(std::to_string(*largeInteger));
    else if (const auto number = value.ToNumber(); number && std::isfinite(*number)) SetDouble(*number);
    Round(decimals);
}

char Decimal::GetDigit(int place) const {
    const int index = point - 1 - place;
    return index < 0 || index >= int(digits.size()) ? '0' : digits[index];
}

void Decimal::SetInteger(const std::string& text) {
    isNegative = text.starts_with('-');
    digits = isNegative ? text.substr(1) : text;
    point = int(digits.size());
}

// Uses 15 digits, the precision of a double. So 1.005 rounds up, although its binary value is slightly lower.
void Decimal::SetDouble(double number) {
    const std::string text = fmt::format("{:.14e}", std::abs(number));  // such as 1.00500000000000e+00
    const size_t exponentMark = text.find('e');
    isNegative = number < 0;
    digits = text[0] + text.substr(2, exponentMark - 2);
    point = std::atoi(text.c_str() + exponentMark + 1) + 1;
}

// Examples with the digits before and after rounding to an integer:
//     12.5   "125" → "13"
//     0.5    "5"   → ""  → "1"     the only remaining digit is the one that is carried over
//     0.04   "4"   → ""            no digits mean 0
void Decimal::Round(int decimals) {
    const int digitCount = point + decimals;
    if (digitCount >= int(digits.size())) return;
    const bool roundsUp = digitCount >= 0 && digits[digitCount] >= '5';
    digits.resize(std::max(digitCount, 0));
    if (roundsUp) IncrementLastDigit();
}

// Adds 1 to the last digit and carries over nines, so that 1299 becomes 1300.
void Decimal::IncrementLastDigit() {
    const bool needsAnotherDigit = digits.find_first_not_of('9') == digits.npos;  // such as 99, which becomes 100
    if (needsAnotherDigit) {
        digits.insert(0, "0");  // a leading zero does not change the value
        point++;
    }
    const size_t incrementedDigit = digits.find_last_not_of('9');
    digits[incrementedDigit]++;
    std::fill(digits.begin() + incrementedDigit + 1, digits.end(), '0');
}
