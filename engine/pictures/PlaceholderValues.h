#pragma once
#include <map>
#include <optional>

#include "engine/base/Markup.h"

// The values of the placeholders in a picture recipe. The line `figure $coat=#FFFFFF` sets the placeholder `$coat`. The
// lines must exist as long as this object.
class PlaceholderValues {
public:
    // Add values, but keep the current value of each placeholder that already has one.
    void AddMissing(const MarkupLine& line);
    void AddMissing(const PlaceholderValues& others) { values.insert(others.values.begin(), others.values.end()); }

    // If `text` is a placeholder, returns its value, otherwise the text itself. Returns nullopt if the placeholder has
    // no value.
    std::optional<std::string> Resolve(std::string text) const;

    // Whether all placeholders in a word and in its arguments have a value.
    bool HasValuesFor(const MarkupWord& word) const;
    // Replaces the placeholders in a word and in its arguments with their values. Removes a text or argument without a
    // value. Also removes arguments such as `$coat=#FFFFFF`, because they only define the value of a placeholder.
    MarkupWord ReplaceIn(const MarkupWord& word) const;

    static bool IsPlaceholder(std::string_view text) { return text.starts_with('$'); }

private:
    std::map<std::string_view, std::string_view> values;
};
