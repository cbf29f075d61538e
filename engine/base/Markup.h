#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Parses the text format of templates, styles, pictures, puppets and behavior trees. Each line describes an object, and
// the indented lines below it describe its children. A line starts with the object's name, followed by words. An
// argument key=value belongs to the word before it.
//
//     btnPlay   yellow row bottom=420 click=Play     # a comment
//       label*2 title "Start"

// An error in a content file, with its location.
struct FileError {
    std::string File;
    int Line = 0;  // 0 = the whole file
    std::string Message;

    std::string ToText() const { return File + (Line ? ":" + std::to_string(Line) : "") + ": " + Message; }
};

struct MarkupWord {
    enum Type {
        Plain,             // without quotes; empty if arguments directly follow the line's name
        TranslatableText,  // "in double quotes": a text to translate
        SampleText,        // 'in single quotes': a text that code replaces, so it is not translated
    };
    std::string Text;
    Type Kind = Plain;
    std::vector<std::pair<std::string, std::string>> Arguments;

    // Returns the argument's value, or nullptr if it does not exist.
    const std::string* FindArgument(std::string_view argumentName) const;
};

struct MarkupLine {
    std::string Name;
    int Count = 1;  // name*3 creates three objects
    std::vector<MarkupWord> Words;
    std::vector<MarkupLine> Children;
    std::string File;
    int Line = 0;

    // Returns the value of the line's first argument with this name, or nullptr if there is none.
    const std::string* FindArgument(std::string_view argumentName) const;
    FileError MakeError(std::string message) const { return {File, Line, std::move(message)}; }
};

// Parses a text. Skips each invalid line and adds an error for it.
std::vector<MarkupLine> ParseMarkup(std::string_view text, const std::string& fileName, std::vector<FileError>& errors);
// Parses a file. Adds an error if the file cannot be read.
std::vector<MarkupLine> LoadMarkup(const std::string& path, std::vector<FileError>& errors);
