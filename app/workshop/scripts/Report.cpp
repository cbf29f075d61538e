#include "app/workshop/scripts/Report.h"

#include "engine/script/Copy.h"

std::string JoinLines(const LineSet& lines) {
    std::string text;
    for (auto& line : lines) text += line + "\n";
    return text;
}

Report RunInForkAndReport(const std::function<Report()>& action) {
    constexpr std::string_view separator = "=";
    std::string text = Script::RunInFork([&] {
        std::string text;
        for (auto& lines : action()) text += JoinLines(lines) + std::string(separator) + "\n";
        return text;
    });
    Report report;
    LineSet lines;
    for (size_t start = 0, end; (end = text.find('\n', start)) != text.npos; start = end + 1) {
        std::string line = text.substr(start, end - start);
        if (line == separator) report.push_back(std::exchange(lines, {}));
        else lines.insert(line);
    }
    return report;
}
