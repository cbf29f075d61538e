#pragma once
#include "engine/base/Fields.h"
#include "engine/base/Markup.h"

// The field that a line calls so, in capitals or not.
template <HasFields T>
std::optional<Field> FieldCalled(T& object, std::string name) {
    if (!name.empty()) name[0] = char(std::toupper(name[0]));
    return FindField(object, name);
}

// Fills the fields that a word names: itself, if it is a switch, and those of its arguments. What cannot be is named in
// `faults`, where `kind` says what has no such field. False: the word itself is no switch, and somebody else's.
template <HasFields T>
bool FillFields(T& to, const MarkupWord& word, const MarkupLine& line, const std::string& kind,
                std::vector<Fault>& faults) {
    for (auto& [name, value] : word.Arguments) {
        auto found = FieldCalled(to, name);
        if (!found) faults.push_back(line.Wrong(kind + " has no " + name));
        else if (!found->Read(Value(value))) faults.push_back(line.Wrong(name + " cannot be " + value));
    }
    if (word.Text.empty()) return true;
    auto field = word.Kind == MarkupWord::Plain ? FieldCalled(to, word.Text) : std::nullopt;
    return field && field->Type == &TypeOf<bool>() && field->Read(Value(true));
}
