#include "framework/storage/StoredList.h"

#include <sstream>

namespace {
// Returns the entries of a damaged list. Each valid line contains one entry.
Value::List ParseReadableLines(const std::string& text) {
    Value::List entries;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.ends_with(',')) line.pop_back();
        std::string error;
        Value entry = ParseJson(line, error);
        if (error.empty()) entries.push_back(std::move(entry));
    }
    return entries;
}
}  // namespace
std::string ListText::Format(const Value::List& entries) {
    std::string text = "[";
    for (const Value& entry : entries) text += (text == "[" ? "\n" : ",\n\n") + ToJson(entry);
    return text + "\n]";
}

Value::List ListText::ParseReadableEntries(const std::string& text, bool& areAllEntriesReadable) {
    if (text.empty()) return {};
    std::string error;
    const Value list = ParseJson(text, error);
    if (auto* entries = list.AsList()) return *entries;
    areAllEntriesReadable = false;
    return ParseReadableLines(text);
}
