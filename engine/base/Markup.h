#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The one grammar in which templates, styles, pictures, puppets and behaviour trees are written: a line is a thing,
// deeper lines are its parts. First its name, then words; key=value belongs to the word before it.
//
//     btnPlay   yellow row bottom=420 click=Play     # a comment
//       label*2 title "Start"

// Something wrong in a file that people write, said so that they find it.
struct FileError {
    std::string File;
    int Line = 0;  // 0: the file as a whole
    std::string Message;

    std::string ToText() const { return File + (Line ? ":" + std::to_string(Line) : "") + ": " + Message; }
};

struct MarkupWord {
    enum Type {
        Plain,   // a word or a number; the empty one carries the arguments that follow the name
        Term,    // "in double quotes": translated
        Sample,  // 'in single quotes': stands there until code writes something else
    };
    std::string Text;
    Type Kind = Plain;
    std::vector<std::pair<std::string, std::string>> Arguments;

    // The argument's value, or nothing.
    const std::string* Find(std::string_view key) const;
};

struct MarkupLine {
    std::string Name;
    int Count = 1;  // name*3 stands for three of the same
    std::vector<MarkupWord> Words;
    std::vector<MarkupLine> Children;
    std::string File;
    int Line = 0;

    // The first argument of that name behind any word, or nothing.
    const std::string* Find(std::string_view key) const;
    FileError MakeError(std::string message) const { return {File, Line, std::move(message)}; }
};

// Reads a whole text. Lines with a fault are left out and named in `errors`.
std::vector<MarkupLine> ParseMarkup(std::string_view text, const std::string& file, std::vector<FileError>& errors);
// The same for a file; one that cannot be read is a fault.
std::vector<MarkupLine> LoadMarkup(const std::string& path, std::vector<FileError>& errors);
