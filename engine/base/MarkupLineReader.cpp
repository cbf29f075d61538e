// Splits a line of markup into its name, words and arguments. In `label "Start" size=40`, the argument `size=40`
// belongs to the word "Start".
#include "engine/base/MarkupLineReader.h"

#include <algorithm>

#include "engine/base/ParseNumber.h"

namespace {
constexpr const char *Blanks = " \r", *BlanksAndEqualSign = " \r=";

bool IsBlank(char c) { return c == ' ' || c == '\r'; }
bool StartsWithQuote(std::string_view text) { return text.starts_with('"') || text.starts_with('\''); }

// Splits a line into words, arguments and quoted texts.
class LineReader {
public:
    LineReader(std::string_view text, MarkupLine& line) : unreadText(text), line(line) {}

    // Parses the line. Returns an error message, or an empty string on success.
    std::string ReadLine() {
        ReadNameAndCount();
        while (error.empty() && SkipBlanks()) ReadWordOrArgument();
        return error;
    }

private:
    // Reads a name such as "label", or "label*2" for two objects.
    void ReadNameAndCount() {
        line.Name = ReadWord();
        const size_t starPosition = line.Name.find('*');
        if (starPosition == std::string::npos) return;
        line.Count = ParseNumber<int>(std::string_view(line.Name).substr(starPosition + 1)).value_or(0);
        if (line.Count < 1) error = "expected a positive number after * in " + line.Name;
        line.Name.resize(starPosition);
    }

    void ReadWordOrArgument() {
        if (unreadText.starts_with('"')) AddWord(ReadQuotedText(), MarkupWord::TranslatableText);
        else if (unreadText.starts_with('\'')) AddWord(ReadQuotedText(), MarkupWord::SampleText);
        else ReadPlainWordOrArgument();
    }

    void ReadPlainWordOrArgument() {
        const std::string word = ReadWord();
        const bool isArgumentName = unreadText.starts_with('=');
        if (isArgumentName) AddArgument(word, ReadArgumentValue());
        else AddWord(word, MarkupWord::Plain);
    }

    void AddWord(const std::string& text, MarkupWord::Type kind) { line.Words.push_back({.Text = text, .Kind = kind}); }

    std::string ReadArgumentValue() {
        unreadText.remove_prefix(std::string_view("=").size());
        return StartsWithQuote(unreadText) ? ReadQuotedText() : ReadUntilAnyOf(Blanks);
    }

    // Adds an argument to the word before it. If there is none, as in `label size=40`, first adds an empty word.
    void AddArgument(const std::string& name, const std::string& value) {
        const bool followsLineName = line.Words.empty();
        if (followsLineName) line.Words.emplace_back();
        line.Words.back().Arguments.emplace_back(name, value);
    }

    // Moves to the next word. Returns false at the end of the line and before a comment.
    bool SkipBlanks() {
        while (!unreadText.empty() && IsBlank(unreadText[0])) unreadText.remove_prefix(1);
        const bool isComment = unreadText.starts_with('#') && (unreadText.size() == 1 || IsBlank(unreadText[1]));
        return !unreadText.empty() && !isComment;
    }
    std::string ReadWord() { return ReadUntilAnyOf(BlanksAndEqualSign); }
    // Reads the text before the first of these characters, or the rest of the line if there is none.
    std::string ReadUntilAnyOf(const char* endCharacters) {
        const size_t length = std::min(unreadText.find_first_of(endCharacters), unreadText.size());
        std::string text(unreadText.substr(0, length));
        unreadText.remove_prefix(length);
        return text;
    }
    std::string ReadQuotedText() {
        const char quote = unreadText[0];
        const size_t closingQuote = unreadText.find(quote, 1);
        if (closingQuote == unreadText.npos) {
            error = "missing closing quote";
            return "";
        }
        std::string text(unreadText.substr(1, closingQuote - 1));
        std::ranges::replace(text, '|', '\n');  // "|" is a line break
        unreadText.remove_prefix(closingQuote + 1);
        return text;
    }

    std::string_view unreadText;
    MarkupLine& line;
    std::string error;  // set by the functions that find an error; empty if the line is valid so far
};
}  // namespace

std::string ParseLineContent(std::string_view content, MarkupLine& line) {
    if (content.starts_with('\t')) return "use spaces for indentation, not tabs";
    return LineReader(content, line).ReadLine();
}
