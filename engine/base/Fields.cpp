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

EnumNames::EnumNames(const char* type, const char* text) : type(type) {
    GetEnumerations().emplace(type, this);
    int nextValue = 0;
    for (auto& member : Split(text, ',')) {
        if (member.empty()) continue;  // trailing comma
        std::vector<std::string> parts = Split(member, '=');
        if (parts.size() > 1) nextValue = ParseNumber<int>(parts[1]).value();
        members.push_back({parts[0], nextValue});
        nextValue++;
    }
}

const EnumNames* EnumNames::Find(const std::string& type) {
    auto found = GetEnumerations().find(type);
    return found == GetEnumerations().end() ? nullptr : found->second;
}

void EnumNames::Add(const Member& member) {
    for (auto& m : members)
        if (m.Name == member.Name || m.Value == member.Value)
            throw std::logic_error(type + "::" + member.Name + " conflicts with " + m.Name + " = " +
                                   std::to_string(m.Value));
    members.push_back(member);
}

bool EnumNames::Contains(int value) const { return std::ranges::count(members, value, &Member::Value) > 0; }

std::string EnumNames::GetName(int value) const {
    for (auto& m : members)
        if (m.Value == value) return m.Name;
    return std::to_string(value);
}

std::optional<int> EnumNames::Parse(std::string_view text) const {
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

bool FromText(std::string_view text, Color& result) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    unsigned channels[4] = {0, 0, 0, 255};
    for (size_t i = 0; 2 * i + 2 < text.size(); i++) {
        const char* start = text.data() + 1 + 2 * i;
        auto [end, error] = std::from_chars(start, start + 2, channels[i], 16);
        if (error != std::errc() || end != start + 2) return false;
    }
    result = {channels[0] / 255.f, channels[1] / 255.f, channels[2] / 255.f, channels[3] / 255.f};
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
    int64_t number;
    if (value.ToInteger(number)) {
        result = number != 0;
        return true;
    }
    auto* text = value.AsText();
    if (!text || (*text != "true" && *text != "false")) return false;
    result = *text == "true";
    return true;
}

void fields::SanitizeLoadedData(const std::vector<Field>& values, const std::vector<Field>& initialValues) {
    for (size_t i = 0; i < values.size(); i++)
        if (auto sanitize = values[i].Type->Sanitize) sanitize(values[i].Address, initialValues[i].Address);
}

template const ValueType& GetValueType<bool>();
template const ValueType& GetValueType<int>();
template const ValueType& GetValueType<float>();
template const ValueType& GetValueType<std::string>();
