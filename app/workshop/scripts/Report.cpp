#include "app/workshop/scripts/Report.h"

#include "engine/script/Copy.h"

std::string Joined(const Connections& lines) {
    std::string all;
    for (auto& line : lines) all += line + "\n";
    return all;
}

Report ReportOfCopy(const std::function<Report()>& deed) {
    constexpr std::string_view parting = "=";
    std::string text = Script::RunInFork([&] {
        std::string all;
        for (auto& lines : deed()) all += Joined(lines) + std::string(parting) + "\n";
        return all;
    });
    Report report;
    Connections lines;
    for (size_t at = 0, end; (end = text.find('\n', at)) != text.npos; at = end + 1) {
        std::string line = text.substr(at, end - at);
        if (line == parting) report.push_back(std::exchange(lines, {}));
        else lines.insert(line);
    }
    return report;
}
