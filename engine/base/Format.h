#pragma once
#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

// A number in one of the forms that texts ask for:
//     "00", "D2"     at least two digits            "0.##"   at most two decimals, as many as are needed
//     "F1", "0.0"    exactly one decimal            "n0"     thousands apart: 1,234,567; "n" with two decimals
// Halves are rounded away from zero. "#" in place of the "0" before the point leaves out a lone zero.
std::string FormatNumber(const Value& number, std::string_view format);

// Puts the arguments where the text says "{0}", "{1}", or "{0:0.##}" with the form of a number. A missing argument
// leaves nothing behind.
std::string FormatText(std::string_view pattern, const Value::List& arguments);

template <class... T>
std::string Format(std::string_view pattern, const T&... arguments) {
    auto value = [](const auto& a) {
        if constexpr (std::convertible_to<decltype(a), std::string_view>)
            return Value(std::string(std::string_view(a)));
        else return WriteValue(a);
    };
    return FormatText(pattern, {value(arguments)...});
}
