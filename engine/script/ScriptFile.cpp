// Reads test scripts from files, including the files that they use.
#include "engine/script/ScriptFile.h"

#include <set>
#include <sstream>

#include "engine/base/Files.h"

namespace {
constexpr const char* Blanks = " \t\r";

// Removes the blanks at the start of the text. Returns their number.
size_t SkipBlanks(std::string_view& text) {
    const size_t blankCount = std::min(text.find_first_not_of(Blanks), text.size());
    text.remove_prefix(blankCount);
    return blankCount;
}

// Removes the first word from the text and returns the word. Several words in quotes count as one word. This word keeps
// its opening quotation mark, so that ScriptWords can recognise the quotes.
std::string ReadWord(std::string_view& text) {
    const bool isQuoted = text.starts_with('"');
    const size_t wordEnd = std::min(text.find_first_of(isQuoted ? "\"" : Blanks, 1), text.size());
    std::string word(text.substr(0, wordEnd));
    text.remove_prefix(wordEnd);
    const bool hasClosingQuote = isQuoted && !text.empty();
    if (hasClosingQuote) text.remove_prefix(1);
    return word;
}

// Splits a line into commands, which are separated by at least two spaces. `#` starts a comment.
std::vector<ScriptLine> ParseLine(std::string_view line, const std::string& location) {
    constexpr size_t blanksBetweenCommands = 2;
    std::vector<ScriptLine> commands;
    size_t blankCount = SkipBlanks(line);
    while (!line.empty() && !line.starts_with('#')) {
        const bool isNewCommand = commands.empty() || blankCount >= blanksBetweenCommands;
        if (isNewCommand) commands.push_back({.Location = location});
        commands.back().Words.push_back(ReadWord(line));
        blankCount = SkipBlanks(line);
    }
    return commands;
}

std::string GetIncludedPath(const std::string& profileName) { return "tests/profiles/" + profileName + ".play"; }

// Returns the commands of a file, and of all files that it includes. `includedFrom` is the location of the `use`
// command in the main script that leads to this file; empty in the main script. `openFiles` are the files that include
// this one.
std::vector<ScriptLine> ReadFileWithIncludes(const std::string& path, const std::string& includedFrom = "",
                                             std::set<std::string> openFiles = {}) {
    const std::optional<std::string> text = ReadFile(path);
    if (!text) throw ScriptError{"cannot read " + path};
    openFiles.insert(path);
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int lineNumber = 1; std::getline(lines, line); lineNumber++) {
        for (ScriptLine& command : ParseLine(line, path + ":" + std::to_string(lineNumber))) {
            command.IncludedFrom = includedFrom;
            const bool includesFile = command.IsInclude() && command.Words.size() > 1;
            if (includesFile) {
                const std::string includedPath = GetIncludedPath(command.Words[1]);
                if (openFiles.contains(includedPath))
                    throw ScriptError{command.Location + ": use " + command.Words[1] + ": the file includes itself"};
                const std::string& mainLocation = includedFrom.empty() ? command.Location : includedFrom;
                // Add the included commands before the `use` command. For example, usual.play prepares a player, and
                // then the command `use usual` changes this player.
                std::ranges::move(ReadFileWithIncludes(includedPath, mainLocation, openFiles),
                                  std::back_inserter(commands));
            }
            commands.push_back(command);
        }
    }
    return commands;
}
}  // namespace

const ScriptCommand& ScriptLine::GetCommand() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

bool ScriptLine::IsInclude() const { return Words[0] == "use"; }

std::vector<ScriptLine> ReadScriptFile(const std::string& path) { return ReadFileWithIncludes(path); }
