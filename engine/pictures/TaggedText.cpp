// Splits a text into letters with a size and a color. Tags such as <color=red> change the color.
#include "engine/pictures/TaggedText.h"

#include <map>

#include "engine/pictures/ReadableTextColor.h"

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

// A tag such as <color=red>, <size=50> or </color>.
struct Tag {
    size_t Start = 0, End = 0;  // position of the whole tag in the text
    std::string_view Name;
    bool IsEndTag = false;
    ::Color Color;
    float FontSize = 0;
};

// Whether this is a tag for bold or italic letters. Such tags are removed from the text, and the letters keep their
// style.
bool IsIgnoredTag(std::string_view name) { return name == "b" || name == "i"; }

// Parses the text after "</". Returns nullopt if no tag has this name.
std::optional<Tag> ParseEndTag(std::string_view name) {
    const bool isTag = name == "color" || name == "size" || IsIgnoredTag(name);
    return isTag ? std::optional(Tag{.Name = name, .IsEndTag = true}) : std::nullopt;
}

// Parses the text between "<" and ">", such as "color=red". Returns nullopt if it is not a valid tag.
std::optional<Tag> ParseTag(std::string_view text) {
    if (text.starts_with('/')) return ParseEndTag(text.substr(1));
    const size_t equalsSign = text.find('=');
    const bool hasValue = equalsSign != text.npos;
    const std::string_view value = hasValue ? text.substr(equalsSign + 1) : "";
    Tag tag{.Name = text.substr(0, equalsSign)};
    bool isTag = false;
    if (tag.Name == "color") isTag = ReadColor(value, tag.Color);
    else if (tag.Name == "size") isTag = ReadFontSize(value, tag.FontSize);
    else isTag = IsIgnoredTag(tag.Name);
    return isTag ? std::optional(tag) : std::nullopt;
}

// Returns nullopt if the text contains no valid tag.
std::optional<Tag> FindFirstTag(std::string_view text) {
    for (size_t start = text.find('<'); start != text.npos; start = text.find('<', start + 1)) {
        size_t end = text.find('>', start);
        if (end == text.npos) return std::nullopt;
        std::optional<Tag> tag = ParseTag(text.substr(start + 1, end - start - 1));
        if (!tag) continue;
        tag->Start = start;
        tag->End = end + 1;
        return tag;
    }
    return std::nullopt;
}

// Splits texts into glyphs. Each glyph gets the current style. Tags change the current style.
class StyledTextReader {
public:
    explicit StyledTextReader(const TextStyle& style)
        : fontSize(style.Px), colors(style.Color), outline(style.Outline) {}

    void ReadTaggedText(std::string_view text) {
        while (std::optional<Tag> tag = FindFirstTag(text)) {
            ReadPlainText(text.substr(0, tag->Start));
            if (tag->IsEndTag) EndTag(tag->Name);
            else BeginTag(*tag);
            text.remove_prefix(tag->End);
        }
        ReadPlainText(text);
    }
    void ReadPlainText(std::string_view text) {
        for (auto glyph : Glyphs::SplitIntoGlyphs(text)) glyphs.push_back({glyph, fontSize, colors});
    }

    std::vector<StyledGlyph> TakeGlyphs() { return std::move(glyphs); }

private:
    // An open tag, and the style to restore at its end.
    struct OpenTag {
        std::string_view Name;
        float PreviousFontSize;
        Gradient PreviousColors;
    };

    void BeginTag(const Tag& tag) {
        openTags.push_back({tag.Name, fontSize, colors});
        if (tag.Name == "color") colors = GetReadableTextColor(tag.Color, outline);
        if (tag.Name == "size") fontSize = tag.FontSize;
    }
    // Ends the last open tag with this name, and all tags inside it.
    void EndTag(std::string_view name) {
        const bool isOpen = std::ranges::count(openTags, name, &OpenTag::Name) > 0;
        if (!isOpen) return;
        while (openTags.back().Name != name) openTags.pop_back();
        fontSize = openTags.back().PreviousFontSize;
        colors = openTags.back().PreviousColors;
        openTags.pop_back();
    }

    // The current style.
    float fontSize;
    Gradient colors;
    Edge outline;

    std::vector<OpenTag> openTags;  // outermost tag first
    std::vector<StyledGlyph> glyphs;
};

// Sets the distance of each glyph to the next one.
void MeasureAdvances(std::vector<StyledGlyph>& glyphs, Face font) {
    for (size_t i = 0; i < glyphs.size(); i++) {
        const bool isLast = i + 1 == glyphs.size();
        const std::string_view nextGlyph = isLast ? std::string_view() : glyphs[i + 1].Glyph;
        glyphs[i].Advance = glyphs[i].FontSize * Glyphs::GetAdvance(font, glyphs[i].Glyph, nextGlyph);
    }
}
}  // namespace

std::vector<StyledGlyph> ParseTaggedText(std::string_view text, const TextStyle& baseStyle, bool ignoreTags) {
    StyledTextReader reader(baseStyle);
    if (ignoreTags) reader.ReadPlainText(text);
    else reader.ReadTaggedText(text);

    std::vector<StyledGlyph> glyphs = reader.TakeGlyphs();
    MeasureAdvances(glyphs, baseStyle.Font);
    return glyphs;
}

std::string RemoveTags(std::string_view text) {
    std::string result;
    while (const auto tag = FindFirstTag(text)) {
        result += text.substr(0, tag->Start);
        text.remove_prefix(tag->End);
    }
    return result.append(text);
}
