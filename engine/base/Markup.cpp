#include "engine/base/Markup.h"

#include "engine/base/Files.h"

const std::string* MarkupWord::FindArgument(std::string_view argumentName) const {
    for (auto& [name, value] : Arguments)
        if (name == argumentName) return &value;
    return nullptr;
}

const std::string* MarkupLine::FindArgument(std::string_view argumentName) const {
    for (auto& word : Words)
        if (auto* value = word.FindArgument(argumentName)) return value;
    return nullptr;
}

namespace {
bool IsBlank(char c) { return c == ' ' || c == '\r'; }

// Splits a line into words, arguments and quoted texts.
class LineReader {
public:
    LineReader(std::string_view text, MarkupLine& line) : rest(text), line(line) {}

    // Parses the line. Returns an error message, or an empty text on success.
    std::string Read() {
        line.Name = ReadWord();
        if (size_t star = line.Name.find('*'); star != std::string::npos) {
            line.Count = std::atoi(line.Name.c_str() + star + 1);
            if (line.Count < 1) return "expected a positive number after * in " + line.Name;
            line.Name.resize(star);
        }
        while (SkipBlanks()) {
            if (rest[0] == '"' || rest[0] == '\'') {
                auto kind = rest[0] == '"' ? MarkupWord::TranslatableText : MarkupWord::PlaceholderText;
                std::string text;
                if (!ReadQuotedText(text)) return "missing closing quote";
                line.Words.push_back({text, kind, {}});
                continue;
            }
            std::string word = ReadWord();
            if (!rest.empty() && rest[0] == '=') {
                rest.remove_prefix(1);
                std::string value;
                bool isQuoted = !rest.empty() && (rest[0] == '"' || rest[0] == '\'');
                if (isQuoted && !ReadQuotedText(value)) return "missing closing quote";
                if (!isQuoted) value = ReadUntilBlank();
                if (line.Words.empty()) line.Words.emplace_back();
                line.Words.back().Arguments.emplace_back(word, value);
            } else {
                line.Words.push_back({word, MarkupWord::Plain, {}});
            }
        }
        return "";
    }

private:
    // Moves to the next word. Returns false at the end of the line and before a comment.
    bool SkipBlanks() {
        while (!rest.empty() && IsBlank(rest[0])) rest.remove_prefix(1);
        return !rest.empty() && !(rest[0] == '#' && (rest.size() == 1 || IsBlank(rest[1])));
    }
    std::string ReadWord() {
        size_t end = 0;
        while (end < rest.size() && !IsBlank(rest[end]) && rest[end] != '=') end++;
        return ReadCharacters(end);
    }
    std::string ReadUntilBlank() {
        size_t end = 0;
        while (end < rest.size() && !IsBlank(rest[end])) end++;
        return ReadCharacters(end);
    }
    std::string ReadCharacters(size_t length) {
        std::string text(rest.substr(0, length));
        rest.remove_prefix(length);
        return text;
    }
    bool ReadQuotedText(std::string& out) {
        char quote = rest[0];
        size_t end = rest.find(quote, 1);
        if (end == rest.npos) return false;
        for (char c : rest.substr(1, end - 1)) out += c == '|' ? '\n' : c;  // "|" is a line break
        rest.remove_prefix(end + 1);
        return true;
    }

    std::string_view rest;
    MarkupLine& line;
};
}  // namespace

std::vector<MarkupLine> ParseMarkup(std::string_view text, const std::string& fileName,
                                    std::vector<FileError>& errors) {
    MarkupLine root;
    struct Level {
        int Indent;
        MarkupLine* Line;
    };
    std::vector<Level> ancestors{{-1, &root}};
    for (int number = 1; !text.empty(); number++) {
        size_t end = std::min(text.find('\n'), text.size());
        std::string_view content = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));

        int indent = int(std::min(content.find_first_not_of(" \r"), content.size()));
        content.remove_prefix(indent);
        if (content.empty() || content[0] == '#') continue;
        MarkupLine line;
        line.File = fileName;
        line.Line = number;
        std::string error =
            content[0] == '\t' ? "use spaces for indentation, not tabs" : LineReader(content, line).Read();
        if (!error.empty()) {
            errors.push_back(line.MakeError(error));
            continue;
        }
        while (ancestors.back().Indent >= indent) ancestors.pop_back();
        auto& siblings = ancestors.back().Line->Children;
        // push_back() can move the elements of `siblings`, but no entry of `ancestors` points to them here.
        siblings.push_back(std::move(line));
        ancestors.push_back({indent, &siblings.back()});
    }
    return std::move(root.Children);
}

std::vector<MarkupLine> LoadMarkup(const std::string& path, std::vector<FileError>& errors) {
    auto text = ReadFile(path);
    if (text) return ParseMarkup(*text, path, errors);
    errors.push_back({path, 0, "cannot be read"});
    return {};
}
