#include "framework/Settings.h"

#include <sstream>

#include "engine/base/Files.h"

std::optional<std::vector<SettingLine>> ReadSettings(const std::string& file) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) return {};
    std::vector<SettingLine> settings;
    std::istringstream lines(*text);
    std::string line;
    for (int lineNumber = 1; std::getline(lines, line); lineNumber++) {
        // Removes trailing spaces and the carriage returns of Windows editors.
        line.resize(line.find_last_not_of(" \r") + 1);
        const bool isEmptyOrComment = line.empty() || line.starts_with('#');
        if (isEmptyOrComment) continue;
        const size_t nameEnd = std::min(line.find(' '), line.size());
        const size_t valueStart = std::min(nameEnd + 1, line.size());
        settings.push_back({.Number = lineNumber, .Name = line.substr(0, nameEnd), .Value = line.substr(valueStart)});
    }
    return settings;
}

std::string GetSetting(const std::string& name, const std::string& fallback) {
    static const auto lines = ReadSettings("assets/settings.txt").value_or(std::vector<SettingLine>());
    for (auto& line : lines)
        if (line.Name == name) return line.Value;
    return fallback;
}

std::string GetUrlSetting(const std::string& name, const std::string& fallback) {
    return RemoveTrailingSlash(GetSetting(name, fallback));
}

std::string RemoveTrailingSlash(const std::string& url) { return url.substr(0, url.find_last_not_of('/') + 1); }
