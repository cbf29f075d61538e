// The journal of all calls to external services. JournalScript.cpp contains the commands that check it.
#include "services/analytics/Journal.h"

#include <filesystem>
#include <fstream>

#include "engine/device/Preferences.h"

namespace {
constexpr uintmax_t MaxFileSize = 1 << 20;  // bytes

std::string GetFilePath() { return Preferences::GetProfileFolder() + "/journal.jsonl"; }

// Renames the journal if it has become too large, so that the next line starts a new file.
void ArchiveLargeJournal() {
    std::error_code error;
    const uintmax_t fileSize = std::filesystem::file_size(GetFilePath(), error);
    const bool isTooLarge = !error && fileSize > MaxFileSize;
    if (isTooLarge)
        std::filesystem::rename(GetFilePath(), Preferences::GetProfileFolder() + "/journal.old.jsonl", error);
}
}  // namespace

void Journal::Write(const std::string& service, const std::string& event, const Value::Map& details) {
    if (Preferences::GetProfileFolder().empty()) return;
    ArchiveLargeJournal();
    Value::Map line = {{"to", service}, {"what", event}};
    line.insert(line.end(), details.begin(), details.end());
    std::ofstream(GetFilePath(), std::ios::app) << ToJson(line) << '\n';
}

std::vector<std::string> Journal::ReadLines() {
    std::vector<std::string> lines;
    std::ifstream file(GetFilePath());
    std::string line;
    while (std::getline(file, line)) lines.push_back(line);
    return lines;
}
