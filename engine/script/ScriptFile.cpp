#include "engine/script/ScriptFile.h"

#include <sstream>

#include "engine/base/Files.h"

namespace {
// Two blanks or more part the commands of a line; # begins a comment.
std::vector<WrittenCommand> ParseLine(const std::string& line, const std::string& place) {
    std::vector<WrittenCommand> found;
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

const ScriptCommand& WrittenCommand::Known() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

std::vector<WrittenCommand> ReadScript(const std::string& file, const std::string& usedAt) {
    auto text = ReadFile(file);
    if (!text) throw ScriptFault{file + " cannot be read"};
    std::vector<WrittenCommand> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); number++) {
        for (WrittenCommand& command : ParseLine(line, file + ":" + std::to_string(number))) {
            command.UsedAt = usedAt;
            if (command.Words.size() >= 2 && command.Words[0] == "use") {
                std::string profile = "tests/profiles/" + command.Words[1] + ".play";
                std::ranges::move(ReadScript(profile, usedAt.empty() ? command.Place : usedAt),
                                  std::back_inserter(commands));
            }
            commands.push_back(command);
        }
    }
    return commands;
}
