#pragma once
#include <optional>

#include "engine/base/Fields.h"

namespace JsonHelper {

// Parses a JSON object. Returns nullopt if the text is invalid. Missing and invalid members keep their defaults.
template <HasFields T>
std::optional<T> ParseObject(const std::string& text) {
    std::string error;
    T object;
    if (!ReadValue(::ParseJson(text, error), object)) return std::nullopt;
    return object;
}

// ToJson() and FromJson() convert a list to a JSON object such as {"Items":[…]} and back, for parsers that do not
// accept an array at the top level.

template <class T>
std::string ToJson(const std::vector<T>& items, bool isPretty = false) {
    constexpr int Indent = 4;
    return ::ToJson(Value::Map{{"Items", MakeValue(items)}}, isPretty ? Indent : 0);
}

// Returns the list in the JSON object, or an empty list if the text is invalid.
template <class T>
std::vector<T> FromJson(const std::string& text) {
    std::string error;
    std::vector<T> items;
    Value json = ::ParseJson(text, error);
    if (const Value* found = json.FindMember("Items")) ReadValue(*found, items);
    return items;
}

}  // namespace JsonHelper
