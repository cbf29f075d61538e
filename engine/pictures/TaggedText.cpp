#include "engine/pictures/TaggedText.h"

#include <map>

namespace {
bool ReadColor(std::string_view name, Color& result) {
    static const std::map<std::string_view, const char*> names = {
        {"red", "#FF4A3A"},   {"green", "#5EE04A"}, {"blue", "#4AA8FF"},   {"yellow", "#FFE14A"},
        {"white", "#FFFFFF"}, {"black", "#000000"}, {"orange", "#FF9A2A"}, {"purple", "#C07AFF"},
        {"grey", "#A0A0B0"},  {"gray", "#A0A0B0"},  {"cyan", "#5AE8F0"},   {"magenta", "#FF6AE0"}};
    auto found = names.find(name);
    return FromText(found == names.end() ? name : found->second, result);
}

class TagReader {
public:
    TagReader(std::string_view text, const TextStyle& style, bool plain)
        : px(style.Px), colors(style.Color), outline(style.Outline) {
        size_t textStart = 0;
        for (size_t position = 0; position < text.size() && !plain; position++) {
            size_t end = text[position] == '<' ? text.find('>', position) : text.npos;
            if (end == text.npos) continue;
            std::optional<Tag> tag = ReadTag(text.substr(position + 1, end - position - 1));
            if (!tag) continue;
            Add(text.substr(textStart, position - textStart));  // the text before the tag still has the previous style
            if (tag->IsEnd) End(tag->Name);
            else Begin(*tag);
            textStart = end + 1;
            position = end;
        }
        Add(text.substr(textStart));
        for (size_t i = 0; i < Result.size(); i++) {
            std::string_view next = i + 1 < Result.size() ? Result[i + 1].Glyph : std::string_view();
            Result[i].Advance = Result[i].FontSize * Glyphs::GetAdvance(style.Font, Result[i].Glyph, next);
        }
    }
    std::vector<StyledGlyph> Result;

private:
    // A tag such as <color=red>, <size=50> or </color>. <b> and <i> are accepted but have no effect.
    struct Tag {
        std::string_view Name;
        bool IsEnd = false;
        ::Color Color;
        float Px = 0;
    };
    // An open tag, and the style to restore at its end.
    struct OpenTag {
        std::string_view Tag;
        float Px;
        Gradient Colors;
    };

    // Returns nullopt if the text is not a valid tag.
    static std::optional<Tag> ReadTag(std::string_view text) {
        Tag tag;
        tag.IsEnd = text.starts_with('/');
        size_t equals = tag.IsEnd ? text.size() : std::min(text.find('='), text.size());
        tag.Name = text.substr(tag.IsEnd, equals - tag.IsEnd);
        bool isKnown = tag.Name == "color" || tag.Name == "size" || tag.Name == "b" || tag.Name == "i";
        if (!isKnown) return {};
        if (tag.IsEnd) return tag;
        std::string_view value = text.substr(std::min(equals + 1, text.size()));
        if (tag.Name == "color" && !ReadColor(value, tag.Color)) return {};
        if (tag.Name == "size" && (!ReadValue(Value(std::string(value)), tag.Px) || tag.Px <= 0)) return {};
        return tag;
    }

    void Add(std::string_view text) {
        for (auto glyph : Glyphs::SplitIntoGlyphs(text)) Result.push_back({glyph, px, colors});
    }
    void Begin(const Tag& tag) {
        openTags.push_back({tag.Name, px, colors});
        if (tag.Name == "color") colors = EnsureTextContrast(tag.Color, outline);
        if (tag.Name == "size") px = tag.Px;
    }
    void End(std::string_view name) {
        for (size_t i = openTags.size(); i-- > 0;) {
            if (openTags[i].Tag != name) continue;
            px = openTags[i].Px;
            colors = openTags[i].Colors;
            return openTags.resize(i);
        }
    }

    float px;
    Gradient colors;
    Edge outline;
    std::vector<OpenTag> openTags;
};
}  // namespace

std::vector<StyledGlyph> ParseTaggedText(std::string_view text, const TextStyle& baseStyle, bool ignoreTags) {
    return TagReader(text, baseStyle, ignoreTags).Result;
}

Color EnsureTextContrast(const Color& textColor, const Edge& outline) {
    constexpr float maxOutlineLuminance = .25f, minLuminance = .58f;
    float luminance = textColor.Luminance();
    if (outline.Width <= 0 || outline.Tint.Luminance() > maxOutlineLuminance || luminance >= minLuminance)
        return textColor;
    return Lerp(textColor, Color{1, 1, 1, textColor.A}, (minLuminance - luminance) / (1 - luminance));
}
