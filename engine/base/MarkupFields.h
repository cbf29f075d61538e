#pragma once
#include "engine/base/Fields.h"
#include "engine/base/Markup.h"

// Finds a field by its name. The first letter may be lower case.
template <HasFields T>
std::optional<Field> FindFieldIgnoringCase(T& object, std::string name) {
    if (!name.empty()) name[0] = char(std::toupper(name[0]));
    return FindField(object, name);
}

// Sets the fields that the arguments of `word` name, such as `color` in `path color=#FFFFFF`. Adds an error for each
// invalid argument. `targetDescription` describes the target in the error message.
template <HasFields T>
void SetFieldsFromArguments(T& target, const MarkupWord& word, const MarkupLine& line,
                            const std::string& targetDescription, std::vector<FileError>& errors) {
    for (auto& [name, value] : word.Arguments) {
        auto found = FindFieldIgnoringCase(target, name);
        if (!found) errors.push_back(line.MakeError(targetDescription + " has no " + name));
        else if (!found->SetValue(Value(value))) errors.push_back(line.MakeError(name + " cannot be " + value));
    }
}

// Like SetFieldsFromArguments(), but the word itself can be the name of a bool field, which becomes true. Returns false
// if the word is any other text.
template <HasFields T>
bool SetFieldsFromMarkup(T& target, const MarkupWord& word, const MarkupLine& line,
                         const std::string& targetDescription, std::vector<FileError>& errors) {
    SetFieldsFromArguments(target, word, line, targetDescription, errors);
    if (word.Text.empty()) return true;
    auto field = word.Kind == MarkupWord::Plain ? FindFieldIgnoringCase(target, word.Text) : std::nullopt;
    return field && field->Type == &GetValueType<bool>() && field->SetValue(Value(true));
}
