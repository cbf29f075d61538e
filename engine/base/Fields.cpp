// Reads and checks the fields of a class, which the macro FIELDS lists.
#include "engine/base/Fields.h"

// The text of a field is either "member" or "StoredAs("name") = member".
std::vector<std::string> ParseFieldNames(std::string_view fields) {
    std::vector<std::string> names = Split(fields, ',');
    for (std::string& name : names) {
        const std::vector<std::string> parts = Split(name, '"');
        const bool hasStoredName = parts.size() == 3;
        if (hasStoredName) name = parts[1];
    }
    return names;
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
    if (const std::optional<int64_t> integer = value.ToInteger()) {
        result = *integer != 0;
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

// These frequent types are compiled only here, which saves time in every other file.
template const ValueType& GetValueType<bool>();
template const ValueType& GetValueType<int>();
template const ValueType& GetValueType<float>();
template const ValueType& GetValueType<std::string>();
