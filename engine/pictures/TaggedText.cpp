// Splits a text into letters with a size and a color. Tags such as <color=red> change the color.
#include "engine/pictures/TaggedText.h"

#include "engine/pictures/ReadableTextColor.h"
#include "engine/pictures/TextTag.h"

namespace {
// Splits texts into glyphs. Each glyph gets the current style. Tags change the current style.
class StyledTextReader {
public:
    explicit StyledTextReader(const TextStyle& style)
        : fontSize(style.Px), colors(style.Color), outline(style.Outline) {}

    void ReadTaggedText(std::string_view text) {
        while (std::optional<TextTag> tag = FindFirstTag(text)) {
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

    void BeginTag(const TextTag& tag) {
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
