#include "app/workshop/scripts/Report.h"

#include <sstream>

#include "engine/script/Copy.h"

std::string JoinLines(const LineSet& lines) {
    std::string text;
    for (auto& line : lines) text += line + "\n";
    return text;
}

namespace {
constexpr std::string_view EndOfSet = "=";  // a line that ends each set of lines

std::string FormatReport(const Report& report) {
    std::string text;
    for (const LineSet& lines : report) text += JoinLines(lines) + std::string(EndOfSet) + "\n";
    return text;
}

Report ParseReport(const std::string& text) {
    Report report;
    LineSet lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);) {
        if (line == EndOfSet) {
            report.push_back(lines);
            lines.clear();
        } else {
            lines.insert(line);
        }
    }
    return report;
}
}  // namespace

Report RunInForkedProcess(const std::function<Report()>& action) {
    return ParseReport(Script::RunInFork([&] { return FormatReport(action()); }));
}
