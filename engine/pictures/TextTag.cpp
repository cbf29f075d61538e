// Reads the tags that change the color and size of letters.
#include "engine/pictures/TextTag.h"

#include <map>

#include "engine/base/Fields.h"

namespace {
bool ReadColor(std::string_view name, Color& result) {
    static const std::map<std::string_view, const char*> names = {
        {"red", "#FF4A3A"},   {"green", "#5EE04A"}, {"blue", "#4AA8FF"},   {"yellow", "#FFE14A"},
        {"white", "#FFFFFF"}, {"black", "#000000"}, {"orange", "#FF9A2A"}, {"purple", "#C07AFF"},
        {"grey", "#A0A0B0"},  {"gray", "#A0A0B0"},  {"cyan", "#5AE8F0"},   {"magenta", "#FF6AE0"}};
    auto found = names.find(name);
    return FromText(found == names.end() ? name : found->second, result);
}

bool ReadFontSize(std::string_view text, float& result) {
    return ReadValue(Value(std::string(text)), result) && result > 0;
}

// Whether this is a tag for bold or italic letters. Such tags are removed from the text, and the letters keep their
// style.
bool IsIgnoredTag(std::string_view name) { return name == "b" || name == "i"; }

// Parses the text after "</". Returns nullopt if no tag has this name.
std::optional<TextTag> ParseEndTag(std::string_view name) {
    const bool isTag = name == "color" || name == "size" || IsIgnoredTag(name);
    return isTag ? std::optional(TextTag{.Name = name, .IsEndTag = true}) : std::nullopt;
}

// Parses the text between "<" and ">", such as "color=red". Returns nullopt if it is not a valid tag.
std::optional<TextTag> ParseTag(std::string_view text) {
    if (text.starts_with('/')) return ParseEndTag(text.substr(1));
    const size_t equalsSign = text.find('=');
    const bool hasValue = equalsSign != text.npos;
    const std::string_view value = hasValue ? text.substr(equalsSign + 1) : "";
    TextTag tag{.Name = text.substr(0, equalsSign)};
    bool isTag = false;
    if (tag.Name == "color") isTag = ReadColor(value, tag.Color);
    else if (tag.Name == "size") isTag = ReadFontSize(value, tag.FontSize);
    else isTag = IsIgnoredTag(tag.Name);
    return isTag ? std::optional(tag) : std::nullopt;
}
}  // namespace

std::optional<TextTag> FindFirstTag(std::string_view text) {
    for (size_t start = text.find('<'); start != text.npos; start = text.find('<', start + 1)) {
        size_t end = text.find('>', start);
        if (end == text.npos) return std::nullopt;
        std::optional<TextTag> tag = ParseTag(text.substr(start + 1, end - start - 1));
        if (!tag) continue;
        tag->Start = start;
        tag->End = end + 1;
        return tag;
    }
    return std::nullopt;
}
