// Conversions of values. A text that contains only a number can be read as a number, too.
#include "engine/base/Value.h"

#include <charconv>
#include <cmath>

#include "engine/base/ParseNumber.h"

namespace {
// Parses a text that contains only a number, which may start with a plus sign.
template <class T>
std::optional<T> ParseNumberWithSign(std::string_view text) {
    const bool hasPlusSign = text.starts_with('+') && !text.starts_with("+-");
    return ParseNumber<T>(text.substr(hasPlusSign ? 1 : 0));
}

// Returns nullopt if the number has decimals or is too large.
std::optional<int64_t> ConvertToInteger(double number) {
    constexpr double limit = 9e18;  // slightly less than the largest int64_t
    const bool isInteger = number == std::trunc(number) && std::abs(number) < limit;
    return isInteger ? std::optional(int64_t(number)) : std::nullopt;
}

// Returns the shortest text that converts back to the same number.
std::string FormatShortest(double number) {
    char text[32];
    auto [end, error] = std::to_chars(text, text + sizeof text, number);
    return std::string(text, end);
}
}  // namespace

// The compiler generates these functions here, and not in every file that includes the header, which would slow down
// the build.
Value::Value() = default;
Value::Value(List l) : data(std::move(l)) {}
Value::Value(Map m) : data(std::move(m)) {}
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;
bool Value::operator==(const Value& other) const { return data == other.data; }

std::optional<double> Value::ToNumber() const {
    if (auto* text = AsText()) {
        const std::optional<double> number = ParseNumberWithSign<double>(*text);
        return number && std::isfinite(*number) ? number : std::nullopt;
    }
    if (auto* decimal = std::get_if<double>(&data)) return *decimal;
    if (auto* integer = std::get_if<int64_t>(&data)) return double(*integer);
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) return double(*unsignedInteger);
    return std::nullopt;
}

// In texts, only digits count as an integer, and not "1e3" or "5.0".
std::optional<int64_t> Value::ToInteger() const {
    if (auto* text = AsText()) return ParseNumberWithSign<int64_t>(*text);
    if (auto* decimal = std::get_if<double>(&data)) return ConvertToInteger(*decimal);
    if (auto* integer = std::get_if<int64_t>(&data)) return *integer;
    auto* unsignedInteger = std::get_if<uint64_t>(&data);
    const bool fits = unsignedInteger && std::in_range<int64_t>(*unsignedInteger);
    return fits ? std::optional(int64_t(*unsignedInteger)) : std::nullopt;
}

std::optional<uint64_t> Value::ToUnsigned() const {
    if (auto* text = AsText()) return ParseNumberWithSign<uint64_t>(*text);
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) return *unsignedInteger;
    const std::optional<int64_t> integer = ToInteger();
    return integer && *integer >= 0 ? std::optional(uint64_t(*integer)) : std::nullopt;
}

const Value* Value::FindMember(std::string_view memberName) const {
    if (auto* map = AsMap())
        for (auto& [name, v] : *map)
            if (name == memberName) return &v;
    return nullptr;
}

void Value::SetMember(std::string_view memberName, Value value) {
    if (!AsMap()) data = Map{};
    for (auto& [name, old] : *AsMap())
        if (name == memberName) {
            old = std::move(value);
            return;
        }
    AsMap()->emplace_back(std::string(memberName), std::move(value));
}

std::string Value::ToText() const {
    if (IsNull()) return "";
    if (auto* text = AsText()) return *text;
    if (auto* decimal = std::get_if<double>(&data)) return FormatShortest(*decimal);
    return ToJson(*this);  // the same as the text for bools and integers
}
