#include "framework/Settings.h"

#include <sstream>

#include "engine/base/Files.h"

std::optional<std::vector<SettingLine>> ReadSettings(const std::string& file) {
    auto text = ReadFile(file);
    if (!text) return {};
    std::vector<SettingLine> lines;
    std::istringstream in(*text);
    std::string line;
    for (int number = 1; std::getline(in, line); number++) {
        // Removes trailing spaces and the carriage returns of Windows editors.
        line.resize(line.find_last_not_of(" \r") + 1);
        if (line.empty() || line.starts_with('#')) continue;
        const size_t nameEnd = std::min(line.find(' '), line.size());
        const size_t valueStart = std::min(nameEnd + 1, line.size());
        lines.push_back({number, line.substr(0, nameEnd), line.substr(valueStart)});
    }
    return lines;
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
