#include "engine/script/ScriptFile.h"

#include <sstream>

#include "engine/base/Files.h"

namespace {
// Splits a line into commands, which are separated by at least two spaces. `#` starts a comment.
std::vector<ScriptLine> ParseLine(const std::string& line, const std::string& location) {
    constexpr const char* blanks = " \t\r";
    std::vector<ScriptLine> commands;
    size_t previousWordEnd = 0;
    size_t wordStart = line.find_first_not_of(blanks);
    while (wordStart != line.npos && line[wordStart] != '#') {
        const bool isNewCommand = commands.empty() || wordStart - previousWordEnd > 1;
        if (isNewCommand) commands.push_back({.Location = location});

        const bool isQuoted = line[wordStart] == '"';
        const size_t wordEnd = std::min(line.find_first_of(isQuoted ? "\"" : blanks, wordStart + 1), line.size());
        commands.back().Words.push_back(line.substr(wordStart, wordEnd - wordStart));

        const size_t closingQuoteLength = isQuoted ? 1 : 0;
        previousWordEnd = std::min(wordEnd + closingQuoteLength, line.size());
        wordStart = line.find_first_not_of(blanks, previousWordEnd);
    }
    return commands;
}

// Returns the commands of the file that a `use` command inserts.
std::vector<ScriptLine> ReadIncludedFile(const ScriptLine& useCommand) {
    const std::string& profileName = useCommand.Words[1];
    const bool isInMainFile = useCommand.IncludedFrom.empty();
    return ReadScriptFile("tests/profiles/" + profileName + ".play",
                          isInMainFile ? useCommand.Location : useCommand.IncludedFrom);
}
}  // namespace

const ScriptCommand& ScriptLine::GetCommand() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

bool ScriptLine::IsInclude() const { return Words[0] == "use"; }

std::vector<ScriptLine> ReadScriptFile(const std::string& path, const std::string& includedFrom) {
    const std::optional<std::string> text = ReadFile(path);
    if (!text) throw ScriptError{"cannot read " + path};
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int lineNumber = 1; std::getline(lines, line); lineNumber++) {
        for (ScriptLine& command : ParseLine(line, path + ":" + std::to_string(lineNumber))) {
            command.IncludedFrom = includedFrom;
            const bool hasFileName = command.Words.size() >= 2;
            if (command.IsInclude() && hasFileName)
                std::ranges::move(ReadIncludedFile(command), std::back_inserter(commands));
            commands.push_back(command);
        }
    }
    return commands;
}
