// Conversions of values. A text that contains only a number can be read as a number, too.
#include "engine/base/Value.h"

#include <charconv>
#include <cmath>

#include "engine/base/ParseNumber.h"

namespace {
// Parses a text that contains only a number, which may start with a plus sign. Returns false if it contains anything
// else.
template <class T>
bool ParseNumberWithSign(std::string_view text, T& result) {
    const bool hasPlusSign = text.starts_with('+') && !text.starts_with("+-");
    const std::optional<T> number = ParseNumber<T>(text.substr(hasPlusSign ? 1 : 0));
    if (number) result = *number;
    return number.has_value();
}

bool ConvertToSigned(uint64_t number, int64_t& result) {
    if (number > uint64_t(INT64_MAX)) return false;
    result = int64_t(number);
    return true;
}

// Returns false if the number has decimals or is too large.
bool ConvertToInteger(double number, int64_t& result) {
    const bool isInteger = number == std::trunc(number);
    if (!isInteger || std::abs(number) >= 9e18) return false;
    result = int64_t(number);
    return true;
}

// Returns the shortest text that converts back to the same number.
std::string FormatShortest(double number) {
    char text[32];
    auto [end, error] = std::to_chars(text, text + sizeof text, number);
    return std::string(text, end);
}
}  // namespace

Value::Value() = default;
Value::Value(List l) : data(std::move(l)) {}
Value::Value(Map m) : data(std::move(m)) {}
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;
bool Value::operator==(const Value& other) const { return data == other.data; }

bool Value::ToNumber(double& result) const {
    if (auto* text = AsText()) return ParseNumberWithSign(*text, result) && std::isfinite(result);
    if (auto* decimal = std::get_if<double>(&data)) result = *decimal;
    else if (auto* integer = std::get_if<int64_t>(&data)) result = double(*integer);
    else if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) result = double(*unsignedInteger);
    else return false;
    return true;
}

bool Value::ToInteger(int64_t& result) const {
    if (auto* text = AsText()) return ParseNumberWithSign(*text, result);
    if (auto* decimal = std::get_if<double>(&data)) return ConvertToInteger(*decimal, result);
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) return ConvertToSigned(*unsignedInteger, result);
    auto* integer = std::get_if<int64_t>(&data);
    if (integer) result = *integer;
    return integer != nullptr;
}

bool Value::ToUnsigned(uint64_t& result) const {
    if (auto* text = AsText()) return ParseNumberWithSign(*text, result);
    if (auto* unsignedInteger = std::get_if<uint64_t>(&data)) {
        result = *unsignedInteger;
        return true;
    }
    int64_t integer = 0;
    if (!ToInteger(integer) || integer < 0) return false;
    result = uint64_t(integer);
    return true;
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
    return ToJson(*this);
}
