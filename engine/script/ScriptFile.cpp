#include "engine/script/ScriptFile.h"

#include <sstream>

#include "engine/base/Files.h"

namespace {
// Splits a line into commands, which are separated by at least two spaces. `#` starts a comment.
std::vector<ScriptLine> ParseLine(const std::string& line, const std::string& place) {
    constexpr const char* whitespace = " \t\r";
    std::vector<ScriptLine> commands;
    size_t position = 0;
    size_t previousWordEnd = 0;
    while (true) {
        position = std::min(line.find_first_not_of(whitespace, position), line.size());
        if (position == line.size() || line[position] == '#') return commands;
        bool isNewCommand = previousWordEnd == 0 || position - previousWordEnd > 1;
        if (isNewCommand) commands.push_back({place, {}, {}});
        bool isQuoted = line[position] == '"';
        size_t end = std::min(line.find_first_of(isQuoted ? "\"" : whitespace, position + 1), line.size());
        commands.back().Words.push_back(line.substr(position, end - position));
        position = std::min(end + isQuoted, line.size());
        previousWordEnd = position;
    }
}
}  // namespace

const ScriptCommand& ScriptLine::GetCommand() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

std::vector<ScriptLine> ReadScriptFile(const std::string& path, const std::string& includedFrom) {
    auto text = ReadFile(path);
    if (!text) throw ScriptError{"cannot read " + path};
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); number++) {
        for (ScriptLine& command : ParseLine(line, path + ":" + std::to_string(number))) {
            command.IncludedFrom = includedFrom;
            bool isInclude = command.Words.size() >= 2 && command.Words[0] == "use";
            if (isInclude) {
                std::string profile = "tests/profiles/" + command.Words[1] + ".play";
                std::ranges::move(ReadScriptFile(profile, includedFrom.empty() ? command.Location : includedFrom),
                                  std::back_inserter(commands));
            }
            commands.push_back(command);
        }
    }
    return commands;
}
