// Reads test scripts from files, including the files that they use. A line such as `tap "New game"  run 2` contains two
// commands, with the words `tap`, `"New game` and `run`, `2`.
//
// The command `use NAME` is preceded by all commands of the file tests/profiles/NAME.play.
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

// Returns the commands of a single file.
std::vector<ScriptLine> ReadCommands(const std::string& path) {
    const std::optional<std::string> text = ReadFile(path);
    if (!text) throw ScriptError{"cannot read " + path};
    std::vector<ScriptLine> commands;
    std::istringstream lines(*text);
    std::string line;
    for (int lineNumber = 1; std::getline(lines, line); lineNumber++)
        std::ranges::move(ParseLine(line, path + ":" + std::to_string(lineNumber)), std::back_inserter(commands));
    return commands;
}

// Collects the commands of a script, and of all files that it includes.
class ScriptReader {
public:
    std::vector<ScriptLine> Commands;

    // Adds the commands of a file. `includedFrom` is the location of the `use` command in the main script that leads to
    // this file; empty for the main script itself.
    void AddFile(const std::string& path, const std::string& includedFrom = "") {
        openFiles.insert(path);
        for (ScriptLine& command : ReadCommands(path)) {
            command.IncludedFrom = includedFrom;
            // The included commands come first. For example, usual.play prepares a player, and then the command
            // `use usual` itself runs and changes this player.
            const bool namesFile = command.IsInclude() && command.Words.size() > 1;
            if (namesFile) AddIncludedFile(command);
            Commands.push_back(command);
        }
        openFiles.erase(path);
    }

private:
    void AddIncludedFile(const ScriptLine& useCommand) {
        const std::string& profileName = useCommand.Words[1];
        const std::string path = "tests/profiles/" + profileName + ".play";
        if (openFiles.contains(path))
            throw ScriptError{useCommand.Location + ": use " + profileName + ": the file includes itself"};
        const bool isInMainScript = useCommand.IncludedFrom.empty();
        AddFile(path, isInMainScript ? useCommand.Location : useCommand.IncludedFrom);
    }

    std::set<std::string> openFiles;  // the current file, and those that include it
};
}  // namespace

const ScriptCommand& ScriptLine::GetCommand() const {
    ScriptWords words(Words);
    return Script::ReadCommand(words);
}

bool ScriptLine::IsInclude() const { return Words[0] == "use"; }

std::vector<ScriptLine> ReadScriptFile(const std::string& path) {
    ScriptReader reader;
    reader.AddFile(path);
    return reader.Commands;
}
