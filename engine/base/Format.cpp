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
        int keep = Point + decimals;
        if (keep >= int(Digits.size())) return;
        bool up = keep >= 0 && Digits[keep] >= '5';
        Digits.resize(std::max(keep, 0));
        for (int i = keep - 1; up; i--) {
            if (i < 0) {
                Digits.insert(0, "1");
                Point++;
                break;
            }
            up = Digits[i] == '9';
            Digits[i] = up ? '0' : char(Digits[i] + 1);
        }
    }

    // Returns the digit with the value 10^place.
    char At(int place) const {
        int i = Point - 1 - place;
        return i < 0 || i >= int(Digits.size()) ? '0' : Digits[i];
    }

private:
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

struct Form {
    int Whole = 1, Decimals = 0, MaxDecimals = 0;
    bool Thousands = false;

    explicit Form(std::string_view form) {
        char kind = form.empty() ? '0' : char(std::toupper((unsigned char)form[0]));
        if (kind == 'D' || kind == 'F' || kind == 'N') {
            int count = kind == 'D' ? 1 : 2;
            std::from_chars(form.data() + 1, form.data() + form.size(), count);
            (kind == 'D' ? Whole : Decimals) = count;
            MaxDecimals = Decimals;
            Thousands = kind == 'N';
            return;
        }
        size_t point = std::min(form.find('.'), form.size());
        std::string_view whole = form.substr(0, point), decimals = form.substr(point);
        Whole = int(std::count(whole.begin(), whole.end(), '0'));
        Thousands = whole.find(',') != whole.npos;
        Decimals = int(std::count(decimals.begin(), decimals.end(), '0'));
        MaxDecimals = Decimals + int(std::count(decimals.begin(), decimals.end(), '#'));
    }
};
}  // namespace

std::string FormatNumber(const Value& number, std::string_view text) {
    Form form(text);
    Decimal n(number);
    n.Round(form.MaxDecimals);

    std::string out;
    for (int place = std::max(n.Point, form.Whole) - 1; place >= 0; place--) {
        if (out.empty() && place >= form.Whole && n.At(place) == '0') continue;
        out += n.At(place);
        if (form.Thousands && place > 0 && place % 3 == 0) out += ',';
    }
    int decimals = form.MaxDecimals;
    while (decimals > form.Decimals && n.At(-decimals) == '0') decimals--;
    if (decimals > 0) out += '.';
    for (int place = 1; place <= decimals; place++) out += n.At(-place);

    bool isZero = out.find_first_of("123456789") == out.npos;
    return n.Negative && !isZero ? "-" + out : out;
}

std::string FormatText(std::string_view pattern, const Value::List& arguments) {
    std::string out;
    for (size_t at = 0; at < pattern.size();) {
        size_t open = std::min(pattern.find('{', at), pattern.size());
        out += pattern.substr(at, open - at);
        size_t close = pattern.find('}', open);
        size_t index;
        const char* first = pattern.data() + open + 1;
        if (close == pattern.npos) return out += pattern.substr(open);
        auto [end, fault] = std::from_chars(first, pattern.data() + close, index);
        bool isPlace = fault == std::errc() && (*end == ':' || *end == '}');
        if (!isPlace) {  // not a placeholder
            out += '{';
            at = open + 1;
            continue;
        }
        at = close + 1;
        if (index >= arguments.size()) continue;
        const Value& argument = arguments[index];
        double number;
        bool hasForm = *end == ':' && !argument.AsText() && argument.ToNumber(number);
        out += hasForm ? FormatNumber(argument, {end + 1, pattern.data() + close}) : argument.ToText();
    }
    return out;
}
