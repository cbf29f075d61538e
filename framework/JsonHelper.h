#pragma once
#include "engine/base/Fields.h"

// Converts a list to a JSON object such as {"Items":[…]} and back, for parsers that do not accept an array at the top
// level.
namespace JsonHelper {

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
