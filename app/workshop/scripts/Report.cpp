#include "app/workshop/scripts/Report.h"

#include "engine/script/Copy.h"

std::string JoinLines(const LineSet& lines) {
    std::string all;
    for (auto& line : lines) all += line + "\n";
    return all;
}

Report RunInForkAndReport(const std::function<Report()>& action) {
    constexpr std::string_view parting = "=";
    std::string text = Script::RunInFork([&] {
        std::string all;
        for (auto& lines : action()) all += JoinLines(lines) + std::string(parting) + "\n";
        return all;
    });
    Report report;
    LineSet lines;
    for (size_t at = 0, end; (end = text.find('\n', at)) != text.npos; at = end + 1) {
        std::string line = text.substr(at, end - at);
        if (line == parting) report.push_back(std::exchange(lines, {}));
        else lines.insert(line);
    }
    return report;
}
