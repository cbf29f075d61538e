#include "services/analytics/Journal.h"

#include <filesystem>
#include <fstream>

#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
constexpr uintmax_t MaxFileSize = 1 << 20;

std::string GetFilePath() { return Preferences::GetProfileFolder() + "/journal.jsonl"; }

// Converts a line of the journal to the form that scripts search, such as "Analytics ad_impression value=0.02".
std::string ToSearchText(const std::string& line) {
    std::string error, searchText;
    Value entry = ParseJson(line, error);
    if (!entry.AsMap()) return line;
    for (auto& [name, value] : *entry.AsMap()) {
        bool isUnnamed = name == "to" || name == "what";
        if (!searchText.empty()) searchText += " ";
        if (!isUnnamed) searchText += name + "=";
        searchText += value.ToText();
    }
    return searchText;
}

ScriptResult ContainsInOrder(ScriptWords& words) {
    std::vector<std::string> texts;
    while (words.HasMoreWords()) texts.push_back(words.ReadText());
    size_t foundCount = 0;
    for (auto& line : Journal::ReadLines())
        if (foundCount < texts.size() && ToSearchText(line).find(texts[foundCount]) != line.npos) foundCount++;
    if (foundCount == texts.size()) return {true, "all texts"};
    return {false, "no \"" + texts[foundCount] + "\" in this order"};
}

ScriptResult CountMatches(ScriptWords& words) {
    std::string text = words.ReadText();
    auto compare = words.ReadComparison();
    auto containsText = [&](auto& line) { return ToSearchText(line).find(text) != line.npos; };
    return compare(double(std::ranges::count_if(Journal::ReadLines(), containsText)));
}

const ScriptCondition journal("journal TEXT …", "lines of the journal contain these texts, in this order",
                              ContainsInOrder);
const ScriptCondition reports("reports TEXT = NUMBER", "the number of lines in the journal that contain the text",
                              CountMatches);
const ScriptCommand dump("dump journal", "prints the calls of all simulated services", [](ScriptWords&) {
    for (auto& line : Journal::ReadLines()) std::puts(ToSearchText(line).c_str());
});
}  // namespace

void Journal::Write(const std::string& service, const std::string& event, const Value::Map& details) {
    if (Preferences::GetProfileFolder().empty()) return;
    std::error_code error;
    if (std::filesystem::file_size(GetFilePath(), error) > MaxFileSize && !error)
        std::filesystem::rename(GetFilePath(), Preferences::GetProfileFolder() + "/journal.old.jsonl", error);

    Value::Map line = {{"to", service}, {"what", event}};
    line.insert(line.end(), details.begin(), details.end());
    std::ofstream(GetFilePath(), std::ios::app) << ToJson(line) << '\n';
}

std::vector<std::string> Journal::ReadLines() {
    std::vector<std::string> lines;
    std::ifstream file(GetFilePath());
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    return lines;
}
