#pragma once
#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

// Formats a number:
//     "00", "D2"     at least two digits            "0.##"   at most two decimals, without trailing zeros
//     "F1", "0.0"    exactly one decimal            "n0"     thousands separators: 1,234,567; "n": also two decimals
// Halves are rounded away from zero. "#" instead of "0" before the decimal point omits a single zero.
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
