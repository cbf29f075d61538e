#include "app/workshop/scripts/Report.h"

#include "engine/script/Copy.h"

std::string JoinLines(const LineSet& lines) {
    std::string text;
    for (auto& line : lines) text += line + "\n";
    return text;
}

Report RunInForkedProcess(const std::function<Report()>& action) {
    constexpr std::string_view separator = "=";
    std::string text = Script::RunInFork([&] {
        std::string output;
        for (auto& part : action()) output += JoinLines(part) + std::string(separator) + "\n";
        return output;
    });
    Report report;
    LineSet lines;
    size_t start = 0, end = text.find('\n');
    while (end != text.npos) {
        std::string line = text.substr(start, end - start);
        if (line == separator) {
            report.push_back(lines);
            lines.clear();
        } else {
            lines.insert(line);
        }
        start = end + 1;
        end = text.find('\n', start);
    }
    return report;
}
