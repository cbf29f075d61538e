#pragma once
#include <algorithm>
#include <string>

#include "engine/base/Value.h"

// A rounded number in decimal notation. Its value is 0.DIGITS × 10^point. For example, 12.5 has the digits "125" and
// the point 2.
class Decimal {
public:
    // Rounds halves away from zero. Anything that is not a finite number counts as 0.
    Decimal(const Value& value, int decimals);

    bool IsNegative() const { return isNegative; }
    // Returns the number of digits before the decimal point. Returns 0 for numbers below 1.
    int GetIntegerDigitCount() const { return std::max(point, 0); }
    // Returns the digit with the value 10^place: 12.5 has the digits '1' at 1, '2' at 0 and '5' at -1. All other digits
    // are '0'.
    char GetDigit(int place) const;

private:
    void SetInteger(const std::string& text);
    void SetDouble(double number);
    void Round(int decimals);
    void IncrementLastDigit();

    std::string digits;
    int point = 0;
    bool isNegative = false;
};
