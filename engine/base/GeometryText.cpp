// Converts sizes, positions and colors to texts such as "2;5.5" and "#FFC93A", and back.
#include <cstdio>

#include "engine/base/Fields.h"
#include "engine/base/ParseNumber.h"

namespace {
// Converts two hexadecimal digits to a number from 0 to 1.
std::optional<float> ParseColorChannel(std::string_view digits) {
    unsigned channel = 0;
    const char* digitsEnd = digits.data() + digits.size();
    // Parsing stops at the first character that is not a hexadecimal digit, so "8G" yields 8
    // without an error and is rejected only because the ends differ.
    const auto [parsedEnd, error] = std::from_chars(digits.data(), digitsEnd, channel, 16);
    const bool isNumber = error == std::errc() && parsedEnd == digitsEnd;
    return isNumber ? std::optional(float(channel) / 255.f) : std::nullopt;
}
}  // namespace

// Parses two numbers, such as "2;5.5" or "332x640". A single number sets both coordinates.
bool FromText(std::string_view text, Vec& result) {
    const size_t separator = text.find_first_of(";x");
    const std::optional<float> x = ParseNumber<float>(text.substr(0, separator));
    // Without a separator, the first substr() took the whole text, so "3" gives 3 for both
    // coordinates.
    const std::optional<float> y = separator == text.npos ? x : ParseNumber<float>(text.substr(separator + 1));
    if (!x || !y) return false;
    result = {*x, *y};
    return true;
}

std::string ToText(const Vec& value) {
    return Value(RoundToShortestDecimal(value.X)).ToText() + ";" + Value(RoundToShortestDecimal(value.Y)).ToText();
}

bool FromText(std::string_view text, Point& result) {
    Vec v;
    if (!FromText(text, v)) return false;
    result = Point() + v;
    return true;
}

std::string ToText(const Point& value) { return ToText(value.ToVec()); }

bool FromText(std::string_view text, Color& result) {
    const bool hasAlpha = text.size() == std::string_view("#RRGGBBAA").size();
    const bool hasValidLength = hasAlpha || text.size() == std::string_view("#RRGGBB").size();
    // Must come before the substr() calls below, which throw if the text is shorter than their
    // start position.
    if (!hasValidLength || !text.starts_with('#')) return false;

    const std::optional<float> red = ParseColorChannel(text.substr(1, 2));
    const std::optional<float> green = ParseColorChannel(text.substr(3, 2));
    const std::optional<float> blue = ParseColorChannel(text.substr(5, 2));
    const std::optional<float> alpha = hasAlpha ? ParseColorChannel(text.substr(7, 2)) : 1.f;
    // Nothing has been written to `result` yet, so one bad channel leaves the caller's color
    // unchanged.
    if (!red || !green || !blue || !alpha) return false;
    result = {*red, *green, *blue, *alpha};
    return true;
}

std::string ToText(const Color& value) {
    // Nine characters and the terminating zero.
    char text[10];
    // Clamping keeps each channel within two digits, and adding .5 rounds to the nearest byte: 0.5
    // becomes 127.5 + .5 = 128, which is written as 80.
    auto byte = [](float f) { return unsigned(std::clamp(f, 0.f, 1.f) * 255 + .5f); };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(value.R), byte(value.G), byte(value.B), byte(value.A));
    return text;
}

// Returns white if the text is not a color.
Color Color::FromHex(const char* hex) {
    Color color;
    // The returned bool can be ignored, because a failed call keeps the default color, whose
    // channels are all 1.
    FromText(hex, color);
    return color;
}
