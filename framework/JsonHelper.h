#pragma once
#include "engine/base/Fields.h"

// A list as JSON of its own, for readers that want an object: {"Items":[…]}
namespace JsonHelper {

template <class T>
std::string ToJson(const std::vector<T>& items, bool isPretty = false) {
    constexpr int Indent = 4;
    return ::ToJson(Value::Map{{"Items", WriteValue(items)}}, isPretty ? Indent : 0);
}

// Empty if the text is no such object.
template <class T>
std::vector<T> FromJson(const std::string& text) {
    std::string error;
    std::vector<T> items;
    Value json = ::ParseJson(text, error);
    if (const Value* found = json.Find("Items")) ReadValue(*found, items);
    return items;
}

}  // namespace JsonHelper
