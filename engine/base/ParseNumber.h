#pragma once
#include <charconv>
#include <optional>
#include <string_view>

// Parses a text that contains only a number. Returns nullopt if it contains anything else.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    const char* textEnd = text.data() + text.size();
    const auto [parsedEnd, error] = std::from_chars(text.data(), textEnd, number);
    const bool isNumber = error == std::errc() && parsedEnd == textEnd;
    return isNumber ? std::optional(number) : std::nullopt;
}
