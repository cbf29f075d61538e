#include "engine/script/ScriptFile.h"

#include <sstream>

#include "engine/base/Files.h"

namespace {
// Two blanks or more part the commands of a line; # begins a comment.
std::vector<ScriptLine> ParseLine(const std::string& line, const std::string& place) {
    std::vector<ScriptLine> found;
    size_t at = 0;
    for (size_t last = 0;; last = at) {
        at = std::min(line.find_first_not_of(" \t\r", at), line.size());
        if (at == line.size() || line[at] == '#') return found;
        if (last == 0 || at - last > 1) found.push_back({place, {}, {}});
        bool quoted = line[at] == '"';
        size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", at + 1), line.size());
        found.back().Words.push_back(line.substr(at, end - at));
        at = std::min(end + quoted, line.size());
    }
}
}  // namespace

const ScriptCommand& ScriptLine::FindCommand() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

std::vector<ScriptLine> ReadScript(const std::string& file, const std::string& includedFrom) {
    auto text = ReadFile(file);
    if (!text) throw ScriptError{file + " cannot be read"};
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); number++) {
        for (ScriptLine& command : ParseLine(line, file + ":" + std::to_string(number))) {
            command.IncludedFrom = includedFrom;
            if (command.Words.size() >= 2 && command.Words[0] == "use") {
                std::string profile = "tests/profiles/" + command.Words[1] + ".play";
                std::ranges::move(ReadScript(profile, includedFrom.empty() ? command.Place : includedFrom),
                                  std::back_inserter(commands));
            }
            commands.push_back(command);
        }
    }
    return commands;
}
