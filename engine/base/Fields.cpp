// Names and texts of values at run time: members of enumerations, numbers, positions and colors.
#include "engine/base/Fields.h"

#include <cstdio>
#include <stdexcept>

namespace {
template <class T>
std::optional<T> ParseNumber(std::string_view s) {
    T n{};
    auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), n);
    if (error != std::errc() || end != s.data() + s.size()) return {};
    return n;
}

std::map<std::string, const EnumNames*>& GetEnumerations() {
    static std::map<std::string, const EnumNames*> all;
    return all;
}
}  // namespace

std::vector<std::string> ParseFieldNames(std::string_view fields) {
    std::vector<std::string> names = Split(fields, ',');
    for (std::string& name : names) {
        const std::vector<std::string> parts = Split(name, '"');
        const bool hasStoredName = parts.size() == 3;  // StoredAs("name") = member
        if (hasStoredName) name = parts[1];
    }
    return names;
}

EnumNames::EnumNames(const char* enumName, const char* memberDeclarations) : type(enumName) {
    GetEnumerations().emplace(enumName, this);
    int nextValue = 0;
    for (const std::string& declaration : Split(memberDeclarations, ',')) {
        const bool followsTrailingComma = declaration.empty();
        if (followsTrailingComma) break;
        const std::vector<std::string> nameAndValue = Split(declaration, '=');
        const bool hasExplicitValue = nameAndValue.size() > 1;
        if (hasExplicitValue) nextValue = ParseNumber<int>(nameAndValue[1]).value();
        members.push_back({.Name = nameAndValue[0], .Value = nextValue});
        nextValue++;
    }
}

const EnumNames* EnumNames::Find(const std::string& enumName) {
    auto found = GetEnumerations().find(enumName);
    return found == GetEnumerations().end() ? nullptr : found->second;
}

void EnumNames::Add(const EnumMember& member) {
    for (auto& m : members)
        if (m.Name == member.Name || m.Value == member.Value)
            throw std::logic_error(type + "::" + member.Name + " conflicts with " + m.Name + " = " +
                                   std::to_string(m.Value));
    members.push_back(member);
}

bool EnumNames::ContainsValue(int value) const { return std::ranges::count(members, value, &EnumMember::Value) > 0; }

std::string EnumNames::GetName(int value) const {
    for (auto& m : members)
        if (m.Value == value) return m.Name;
    return std::to_string(value);
}

std::optional<int> EnumNames::ParseMember(std::string_view text) const {
    for (auto& m : members)
        if (m.Name == text) return m.Value;
    return ParseNumber<int>(text);
}

double RoundToShortestDecimal(float value) {
    char text[32];
    auto [end, error] = std::to_chars(text, text + sizeof text, value);
    double d = value;
    std::from_chars(text, end, d);
    return d;
}

// Parses two numbers, such as "2;5.5" or "332x640". A single number sets both coordinates.
bool FromText(std::string_view text, Vec& result) {
    size_t end = text.find_first_of(";x");
    auto x = ParseNumber<float>(text.substr(0, end));
    auto y = end == text.npos ? x : ParseNumber<float>(text.substr(end + 1));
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

namespace {
// Converts two hexadecimal digits to a number from 0 to 1.
std::optional<float> ParseColorChannel(std::string_view digits) {
    unsigned channel = 0;
    const char* digitsEnd = digits.data() + digits.size();
    auto [parsedEnd, error] = std::from_chars(digits.data(), digitsEnd, channel, 16);
    if (error != std::errc() || parsedEnd != digitsEnd) return {};
    return channel / 255.f;
}
}  // namespace

bool FromText(std::string_view text, Color& result) {
    const bool hasAlpha = text.size() == std::string_view("#RRGGBBAA").size();
    const bool hasValidLength = hasAlpha || text.size() == std::string_view("#RRGGBB").size();
    if (!hasValidLength || !text.starts_with('#')) return false;

    const std::optional<float> red = ParseColorChannel(text.substr(1, 2));
    const std::optional<float> green = ParseColorChannel(text.substr(3, 2));
    const std::optional<float> blue = ParseColorChannel(text.substr(5, 2));
    const std::optional<float> alpha = hasAlpha ? ParseColorChannel(text.substr(7, 2)) : 1.f;
    if (!red || !green || !blue || !alpha) return false;
    result = {*red, *green, *blue, *alpha};
    return true;
}

std::string ToText(const Color& value) {
    char text[10];
    auto byte = [](float f) { return unsigned(std::clamp(f, 0.f, 1.f) * 255 + .5f); };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(value.R), byte(value.G), byte(value.B), byte(value.A));
    return text;
}

Color Color::FromHex(const char* hex) {
    Color c;
    FromText(hex, c);
    return c;
}

bool fields::ReadBool(const Value& value, bool& result) {
    if (auto* boolean = value.AsBool()) {
        result = *boolean;
        return true;
    }
    int64_t integer;
    if (value.ToInteger(integer)) {
        result = integer != 0;
        return true;
    }
    const std::string* text = value.AsText();
    const bool isTrue = text && *text == "true";
    const bool isFalse = text && *text == "false";
    if (!isTrue && !isFalse) return false;
    result = isTrue;
    return true;
}

void fields::SanitizeFieldsInPlace(const std::vector<Field>& loadedFields, const std::vector<Field>& initialFields) {
    for (size_t i = 0; i < loadedFields.size(); i++)
        if (auto sanitize = loadedFields[i].Type->Sanitize) sanitize(loadedFields[i].Address, initialFields[i].Address);
}

template const ValueType& GetValueType<bool>();
template const ValueType& GetValueType<int>();
template const ValueType& GetValueType<float>();
template const ValueType& GetValueType<std::string>();
