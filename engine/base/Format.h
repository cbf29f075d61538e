#pragma once
#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

// Formats a number, for example:
//     "00" or "D2"     5        → 05         at least two digits
//     "0.0" or "F1"    5        → 5.0        exactly one decimal
//     "0.##"           5.50     → 5.5        at most two decimals, without trailing zeros
//     "#.0"            0.5      → .5         no zero before the decimal point
//     "n0"             1234567  → 1,234,567  thousands separators
//     "n"              1234.5   → 1,234.50   thousands separators and two decimals
// Halves are rounded away from zero.
std::string FormatNumber(const Value& number, std::string_view format);

// Replaces placeholders such as "{0}" and "{1:0.##}" with the arguments. The part after the colon is a number format. A
// placeholder without an argument is removed.
std::string FormatText(std::string_view pattern, const Value::List& arguments);

template <class... T>
std::string Format(std::string_view pattern, const T&... arguments) {
    auto value = [](const auto& a) {
        if constexpr (std::convertible_to<decltype(a), std::string_view>)
            return Value(std::string(std::string_view(a)));
        else return MakeValue(a);
    };
    return FormatText(pattern, {value(arguments)...});
}
