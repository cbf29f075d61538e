// Formats numbers with patterns such as "F2" or "#,##0.0#":
//
//   1. NumberFormat reads the pattern.
//   2. Decimal rounds the number and splits it into digits.
//   3. FormatIntegerPart() and FormatDecimals() choose the digits to show.
#include <algorithm>
#include <charconv>

#include "engine/base/Decimal.h"
#include "engine/base/Format.h"

namespace {
// How many digits to show, and whether commas separate thousands.
struct NumberFormat {
    int MinDigits = 1, MinDecimals = 0, MaxDecimals = 0;
    bool HasSeparators = false;

    explicit NumberFormat(std::string_view format) {
        constexpr char integerLetter = 'D';           // "D4" formats 7 as 0007
        constexpr char decimalLetter = 'F';           // "F2" formats 1234.5 as 1234.50
        constexpr char separatedDecimalLetter = 'N';  // "N2" formats 1234.5 as 1,234.50
        constexpr int defaultDecimals = 2;
        const char letter = format.empty() ? '\0' : char(std::toupper((unsigned char)format[0]));
        if (letter == integerLetter) {
            MinDigits = ReadCountAfterLetter(format, MinDigits);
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

    // Reads a format such as "#,##0.0#". Only "0" requires a digit, so "#" formats 0 as an empty text.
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
    for (int place = std::max(number.GetIntegerDigitCount(), format.MinDigits) - 1; place >= 0; place--) {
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
    const Decimal rounded(number, format.MaxDecimals);
    std::string result = FormatIntegerPart(rounded, format);
    const std::string decimals = FormatDecimals(rounded, format);
    if (!decimals.empty()) result += "." + decimals;

    const bool isZero = result.find_first_of("123456789") == result.npos;  // for example, -0.04 is shown as 0.0
    const bool hasMinusSign = rounded.IsNegative() && !isZero;
    return hasMinusSign ? "-" + result : result;
}
