#include "engine/pictures/PlaceholderValues.h"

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
