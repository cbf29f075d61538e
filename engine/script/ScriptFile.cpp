// Reads test scripts from files, including the files that they use.
#include "engine/script/ScriptFile.h"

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

// The path of the file to read, after the paths of all files that include it. The main file is first.
using FileChain = std::vector<std::string>;

// Returns the commands of the last file in `files`, and of all files that it includes.
std::vector<ScriptLine> ReadFileWithIncludes(const FileChain& files, const std::string& includedFrom);

// Returns the commands of the file that a `use` command includes. Returns an empty list if the file name is missing.
// The `use` command reports this error when the script runs. `files` ends with the file that contains the command.
std::vector<ScriptLine> ReadIncludedFile(const ScriptLine& useCommand, FileChain files) {
    const bool hasFileName = useCommand.Words.size() >= 2;
    if (!hasFileName) return {};
    const std::string path = "tests/profiles/" + useCommand.Words[1] + ".play";
    if (std::ranges::count(files, path) > 0)
        throw ScriptError{useCommand.Location + ": use " + useCommand.Words[1] + ": the file includes itself"};
    files.push_back(path);
    const bool isInMainFile = useCommand.IncludedFrom.empty();
    return ReadFileWithIncludes(files, isInMainFile ? useCommand.Location : useCommand.IncludedFrom);
}

std::vector<ScriptLine> ReadFileWithIncludes(const FileChain& files, const std::string& includedFrom) {
    const std::string& path = files.back();
    const std::optional<std::string> text = ReadFile(path);
    if (!text) throw ScriptError{"cannot read " + path};
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int lineNumber = 1; std::getline(lines, line); lineNumber++) {
        for (ScriptLine& command : ParseLine(line, path + ":" + std::to_string(lineNumber))) {
            command.IncludedFrom = includedFrom;
            // Add the commands of the included file before the `use` command. For example, usual.play prepares a
            // player, and then the command `use usual` changes this player.
            if (command.IsInclude()) std::ranges::move(ReadIncludedFile(command, files), std::back_inserter(commands));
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

std::vector<ScriptLine> ReadScriptFile(const std::string& path) { return ReadFileWithIncludes({path}, ""); }
