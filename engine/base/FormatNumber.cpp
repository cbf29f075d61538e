// Formats numbers with patterns such as "F2" or "#,##0.0#".
#include "engine/base/Format.h"

#include <fmt/format.h>

namespace {
// A decimal number with the value 0.DIGITS × 10^Point.
struct Decimal {
    std::string Digits;
    int Point = 0;
    bool Negative = false;

    // Anything that is not a finite number counts as 0.
    explicit Decimal(const Value& value) {
        if (const auto integer = value.ToInteger()) SetWhole(std::to_string(*integer));
        else if (const auto largeInteger = value.ToUnsigned()) SetWhole(std::to_string(*largeInteger));
        else if (const auto number = value.ToNumber(); number && std::isfinite(*number)) SetDouble(*number);
    }

    void Round(int decimals) {
        int digitCount = Point + decimals;
        if (digitCount >= int(Digits.size())) return;
        bool roundsUp = digitCount >= 0 && Digits[digitCount] >= '5';
        Digits.resize(std::max(digitCount, 0));
        if (roundsUp) IncrementLastDigit();
    }

    // Returns the digit with the value 10^place.
    char GetDigit(int place) const {
        int i = Point - 1 - place;
        return i < 0 || i >= int(Digits.size()) ? '0' : Digits[i];
    }

private:
    // Adds 1 to the last digit and carries over nines, so that 1299 becomes 1300.
    void IncrementLastDigit() {
        const bool areAllNines = Digits.find_first_not_of('9') == Digits.npos;
        if (areAllNines) PrependZero();
        const size_t incrementedDigit = Digits.find_last_not_of('9');
        Digits[incrementedDigit]++;
        std::fill(Digits.begin() + incrementedDigit + 1, Digits.end(), '0');
    }

    // Adds a leading zero, which does not change the value.
    void PrependZero() {
        Digits.insert(0, "0");
        Point++;
    }

    void SetWhole(const std::string& text) {
        Negative = text[0] == '-';
        Digits = text.substr(Negative);
        Point = int(Digits.size());
    }

    void SetDouble(double d) {
        // Use 15 digits, the precision of a double. So 1.005 rounds up, although its binary value is slightly lower.
        std::string text = fmt::format("{:.14e}", std::abs(d));  // such as 1.00500000000000e+00
        size_t exponent = text.find('e');
        Negative = d < 0;
        Digits = text[0] + text.substr(2, exponent - 2);
        Point = std::atoi(text.c_str() + exponent + 1) + 1;
    }
};

struct NumberFormat {
    int MinDigits = 1, MinDecimals = 0, MaxDecimals = 0;
    bool HasSeparators = false;

    explicit NumberFormat(std::string_view format) {
        constexpr char integerLetter = 'D';           // "D4" formats 7 as 0007
        constexpr char decimalLetter = 'F';           // "F2" formats 1234.5 as 1234.50
        constexpr char separatedDecimalLetter = 'N';  // "N2" formats 1234.5 as 1,234.50
        constexpr int defaultMinDigits = 1, defaultDecimals = 2;
        const char letter = format.empty() ? '\0' : char(std::toupper((unsigned char)format[0]));
        if (letter == integerLetter) {
            MinDigits = ReadCountAfterLetter(format, defaultMinDigits);
        } else if (letter == decimalLetter || letter == separatedDecimalLetter) {
            MinDecimals = ReadCountAfterLetter(format, defaultDecimals);
            MaxDecimals = MinDecimals;
            HasSeparators = letter == separatedDecimalLetter;
        } else {
            ReadPattern(format);
        }
    }

private:
    // Returns the number in a format such as "F2", or `defaultCount` if the format is only a letter.
    static int ReadCountAfterLetter(std::string_view format, int defaultCount) {
        int count = defaultCount;
        std::from_chars(format.data() + 1, format.data() + format.size(), count);
        return count;
    }

    // Reads a format such as "#,##0.0#".
    void ReadPattern(std::string_view pattern) {
        const size_t pointPosition = std::min(pattern.find('.'), pattern.size());
        const std::string_view integerPart = pattern.substr(0, pointPosition);
        const std::string_view decimals = pattern.substr(pointPosition);
        MinDigits = int(std::ranges::count(integerPart, '0'));
        HasSeparators = integerPart.find(',') != integerPart.npos;
        MinDecimals = int(std::ranges::count(decimals, '0'));
        MaxDecimals = MinDecimals + int(std::ranges::count(decimals, '#'));
    }
};

void InsertThousandsSeparators(std::string& digits) {
    for (int position = int(digits.size()) - 3; position > 0; position -= 3) digits.insert(position, ",");
}

std::string FormatIntegerPart(const Decimal& number, const NumberFormat& format) {
    std::string digits;
    for (int place = std::max(number.Point, format.MinDigits) - 1; place >= 0; place--) {
        const char digit = number.GetDigit(place);
        const bool isLeadingZero = digits.empty() && digit == '0';
        const bool isRequired = place < format.MinDigits;
        if (isRequired || !isLeadingZero) digits += digit;
    }
    if (format.HasSeparators) InsertThousandsSeparators(digits);
    return digits;
}

// Returns the digits after the decimal point, without optional zeros at the end.
std::string FormatDecimals(const Decimal& number, const NumberFormat& format) {
    std::string digits;
    for (int place = 1; place <= format.MaxDecimals; place++) digits += number.GetDigit(-place);
    while (int(digits.size()) > format.MinDecimals && digits.back() == '0') digits.pop_back();
    return digits;
}
}  // namespace

std::string FormatNumber(const Value& number, std::string_view formatText) {
    const NumberFormat format(formatText);
    Decimal rounded(number);
    rounded.Round(format.MaxDecimals);

    std::string result = FormatIntegerPart(rounded, format);
    const std::string decimals = FormatDecimals(rounded, format);
    if (!decimals.empty()) result += "." + decimals;

    const bool isZero = result.find_first_of("123456789") == result.npos;
    const bool hasMinusSign = rounded.Negative && !isZero;
    return hasMinusSign ? "-" + result : result;
}
