#pragma once
#include "engine/base/Fields.h"
#include "engine/base/Markup.h"

// The field that a line calls so, in capitals or not.
template <HasFields T>
std::optional<Field> FindFieldIgnoringCase(T& object, std::string name) {
    if (!name.empty()) name[0] = char(std::toupper(name[0]));
    return FindField(object, name);
}

// Fills the fields that a word names: itself, if it is a switch, and those of its arguments. What cannot be is named in
// `errors`, where `kind` says what has no such field. False: the word itself is no switch, and somebody else's.
template <HasFields T>
bool FillFields(T& target, const MarkupWord& word, const MarkupLine& line, const std::string& kind,
                std::vector<FileError>& errors) {
    for (auto& [name, value] : word.Arguments) {
        auto found = FindFieldIgnoringCase(target, name);
        if (!found) errors.push_back(line.MakeError(kind + " has no " + name));
        else if (!found->Read(Value(value))) errors.push_back(line.MakeError(name + " cannot be " + value));
    }
    if (word.Text.empty()) return true;
    auto field = word.Kind == MarkupWord::Plain ? FindFieldIgnoringCase(target, word.Text) : std::nullopt;
    return field && field->Type == &TypeOf<bool>() && field->Read(Value(true));
}
