// Names of fields and of the members of enumerations at run time, and checks of loaded values.
#include "engine/base/Fields.h"

#include <stdexcept>

#include "engine/base/ParseNumber.h"

namespace {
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
