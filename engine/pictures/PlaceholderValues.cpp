// Finds and replaces the placeholders in picture recipes, such as $coat. PictureRecipe.h explains them.
#include "engine/pictures/PlaceholderValues.h"

#include <algorithm>

void PlaceholderValues::AddMissing(const MarkupLine& line) {
    for (const MarkupWord& word : line.Words)
        for (auto& [key, value] : word.Arguments)
            if (IsPlaceholder(key)) values.try_emplace(key, value);
}

std::optional<std::string> PlaceholderValues::Resolve(std::string text) const {
    constexpr int maxReplacements = 16;  // ends the loop if placeholders refer to each other in a circle
    for (int i = 0; i < maxReplacements && IsPlaceholder(text); i++) {
        const auto value = values.find(text);
        if (value == values.end()) return std::nullopt;
        text = value->second;
    }
    return IsPlaceholder(text) ? std::nullopt : std::optional(text);
}

namespace {
// Texts in quotes, such as letters, can start with $.
bool CanBePlaceholder(const MarkupWord& word) { return word.Kind == MarkupWord::Plain; }
}  // namespace

bool PlaceholderValues::HasValuesFor(const MarkupWord& word) const {
    if (CanBePlaceholder(word) && !Resolve(word.Text)) return false;
    return std::ranges::all_of(word.Arguments, [this](const auto& argument) {
        const auto& [key, value] = argument;
        return IsPlaceholder(key) || Resolve(value);
    });
}

MarkupWord PlaceholderValues::ReplaceIn(const MarkupWord& word) const {
    MarkupWord replaced{.Text = CanBePlaceholder(word) ? Resolve(word.Text).value_or("") : word.Text,
                        .Kind = word.Kind};
    for (auto& [key, value] : word.Arguments) {
        const std::optional<std::string> replacedValue = Resolve(value);
        if (replacedValue && !IsPlaceholder(key)) replaced.Arguments.emplace_back(key, *replacedValue);
    }
    return replaced;
}
