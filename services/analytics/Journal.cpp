#include "services/analytics/Journal.h"

#include <filesystem>
#include <fstream>

#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
constexpr uintmax_t Large = 1 << 20;

std::string Path() { return Preferences::GetFolder() + "/journal.jsonl"; }

// A line as scripts read it: "Analytics ad_impression value=0.02".
std::string InWords(const std::string& line) {
    std::string error, words;
    Value entry = ParseJson(line, error);
    if (!entry.AsMap()) return line;
    for (auto& [name, value] : *entry.AsMap()) {
        bool isHead = name == "to" || name == "what";
        words += (words.empty() ? "" : " ") + (isHead ? "" : name + "=") + value.ToText();
    }
    return words;
}

ScriptResult HoldsInOrder(ScriptWords& words) {
    std::vector<std::string> wanted;
    while (words.HasMore()) wanted.push_back(words.ReadText());
    size_t found = 0;
    for (auto& line : Journal::ReadLines())
        if (found < wanted.size() && InWords(line).find(wanted[found]) != line.npos) found++;
    if (found == wanted.size()) return {true, "all of it"};
    return {false, "no \"" + wanted[found] + "\" in its place"};
}

ScriptResult Count(ScriptWords& words) {
    std::string text = words.ReadText();
    auto compare = words.ReadComparison();
    auto holdsText = [&](auto& line) { return InWords(line).find(text) != line.npos; };
    return compare(double(std::ranges::count_if(Journal::ReadLines(), holdsText)));
}

const ScriptCondition journal("journal TEXT …", "lines of the journal contain these texts, in this order",
                              HoldsInOrder);
const ScriptCondition reports("reports TEXT = NUMBER", "the number of lines in the journal that contain the text",
                              Count);
const ScriptCommand dump("dump journal", "prints the calls of all simulated services", [](ScriptWords&) {
    for (auto& line : Journal::ReadLines()) std::puts(InWords(line).c_str());
});
}  // namespace

void Journal::Write(const std::string& service, const std::string& event, const Value::Map& details) {
    if (Preferences::GetFolder().empty()) return;
    std::error_code missing;
    if (std::filesystem::file_size(Path(), missing) > Large && !missing)
        std::filesystem::rename(Path(), Preferences::GetFolder() + "/journal.old.jsonl", missing);

    Value::Map line = {{"to", service}, {"what", event}};
    line.insert(line.end(), details.begin(), details.end());
    std::ofstream(Path(), std::ios::app) << ToJson(line) << '\n';
}

std::vector<std::string> Journal::ReadLines() {
    std::vector<std::string> lines;
    std::ifstream file(Path());
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    return lines;
}
