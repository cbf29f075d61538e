#include "engine/base/Format.h"

#include <fmt/format.h>

namespace {
// A decimal number with the value 0.DIGITS × 10^Point.
struct Decimal {
    std::string Digits;
    int Point = 0;
    bool Negative = false;

    explicit Decimal(const Value& number) {
        int64_t whole;
        uint64_t large;
        double d;
        if (number.ToInteger(whole)) SetWhole(std::to_string(whole));
        else if (number.ToUnsigned(large)) SetWhole(std::to_string(large));
        else if (number.ToNumber(d) && std::isfinite(d)) SetDouble(d);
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
    void IncrementLastDigit() {
        // Trailing nines become zeros, and the digit before them is incremented.
        size_t length = Digits.size();
        while (length > 0 && Digits[length - 1] == '9') {
            Digits[length - 1] = '0';
            length--;
        }
        if (length > 0) {
            Digits[length - 1]++;
        } else {
            Digits.insert(0, "1");
            Point++;
        }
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
        char kind = format.empty() ? '0' : char(std::toupper((unsigned char)format[0]));
        if (kind == 'D' || kind == 'F' || kind == 'N') {
            int count = kind == 'D' ? 1 : 2;
            std::from_chars(format.data() + 1, format.data() + format.size(), count);
            if (kind == 'D') MinDigits = count;
            else MinDecimals = count;
            MaxDecimals = MinDecimals;
            HasSeparators = kind == 'N';
            return;
        }
        size_t point = std::min(format.find('.'), format.size());
        std::string_view whole = format.substr(0, point), decimals = format.substr(point);
        MinDigits = int(std::count(whole.begin(), whole.end(), '0'));
        HasSeparators = whole.find(',') != whole.npos;
        MinDecimals = int(std::count(decimals.begin(), decimals.end(), '0'));
        MaxDecimals = MinDecimals + int(std::count(decimals.begin(), decimals.end(), '#'));
    }
};
}  // namespace

std::string FormatNumber(const Value& number, std::string_view formatText) {
    NumberFormat format(formatText);
    Decimal decimal(number);
    decimal.Round(format.MaxDecimals);

    std::string result;
    for (int place = std::max(decimal.Point, format.MinDigits) - 1; place >= 0; place--) {
        if (result.empty() && place >= format.MinDigits && decimal.GetDigit(place) == '0') continue;
        result += decimal.GetDigit(place);
        if (format.HasSeparators && place > 0 && place % 3 == 0) result += ',';
    }
    int decimals = format.MaxDecimals;
    while (decimals > format.MinDecimals && decimal.GetDigit(-decimals) == '0') decimals--;
    if (decimals > 0) result += '.';
    for (int place = 1; place <= decimals; place++) result += decimal.GetDigit(-place);

    bool isZero = result.find_first_of("123456789") == result.npos;
    return decimal.Negative && !isZero ? "-" + result : result;
}

std::string FormatText(std::string_view pattern, const Value::List& arguments) {
    std::string result;
    size_t position = 0;
    while (position < pattern.size()) {
        size_t open = std::min(pattern.find('{', position), pattern.size());
        result += pattern.substr(position, open - position);
        size_t close = pattern.find('}', open);
        if (close == pattern.npos) {
            result += pattern.substr(open);
            return result;
        }
        size_t index;
        const char* first = pattern.data() + open + 1;
        auto [end, error] = std::from_chars(first, pattern.data() + close, index);
        bool isPlaceholder = error == std::errc() && (*end == ':' || *end == '}');
        if (!isPlaceholder) {
            result += '{';
            position = open + 1;
            continue;
        }
        position = close + 1;
        if (index >= arguments.size()) continue;
        const Value& argument = arguments[index];
        double number;
        bool hasFormat = *end == ':' && !argument.AsText() && argument.ToNumber(number);
        result += hasFormat ? FormatNumber(argument, {end + 1, pattern.data() + close}) : argument.ToText();
    }
    return result;
}
