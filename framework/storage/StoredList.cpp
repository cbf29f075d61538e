#include "framework/storage/StoredList.h"

#include <sstream>

std::string ListText::Format(const Value::List& entries) {
    std::string text = "[";
    for (const Value& entry : entries) text += (text == "[" ? "\n" : ",\n\n") + ToJson(entry);
    return text + "\n]";
}

Value::List ListText::Parse(const std::string& text, bool& isComplete) {
    if (text.empty()) return {};
    std::string error;
    Value whole = ParseJson(text, error);
    if (auto* entries = whole.AsList()) return *entries;

    isComplete = false;
    Value::List entries;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.ends_with(',')) line.pop_back();
        error.clear();
        Value entry = ParseJson(line, error);
        if (error.empty()) entries.push_back(std::move(entry));
    }
    return entries;
}
