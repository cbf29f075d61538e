// Arranges the letters of a text in lines. TextBlockDrawing.cpp draws them in each frame.
#include "engine/pictures/TextBlock.h"

#include "engine/pictures/CachedGlyph.h"
#include "engine/pictures/LineBreaks.h"

namespace {
// Fractions of the font size.
constexpr float Baseline = .95f;  // distance from the top of the line
constexpr float LineHeight = 1.2f;

// Returns the fraction of a line's free space that is to the left of the text.
float GetAlignmentFactor(Align align) {
    if (align == Align::Left) return 0;
    return align == Align::Right ? 1 : .5f;
}
}  // namespace

void TextBlock::SetText(std::string_view newText, const TextStyle& newStyle, const TextLayout& newLayout) {
    if (text == newText && style == newStyle && layout == newLayout) return;
    text = newText;
    style = newStyle;
    layout = newLayout;
    UpdateLayout();
}

void TextBlock::UpdateLayout() {
    const std::vector<StyledGlyph> styledGlyphs = ParseTaggedText(text, style, layout.IgnoresTags);
    const std::vector<TextLine> lines = BreakIntoLines(styledGlyphs, layout.MaxWidth);
    lineCount = int(lines.size());
    hasBrokenWord = std::ranges::any_of(lines, &TextLine::BreaksWord);
    zoom = Renderer::GetScreenTransform().GetAverageScale();
    size = {std::max(0.f, layout.MaxWidth), 0};
    for (const TextLine& line : lines) size.X = std::max(size.X, line.Width);
    glyphs.clear();
    for (const TextLine& line : lines)
        AppendLine(std::span(styledGlyphs).subspan(line.First, line.End - line.First), line.Width);
}

void TextBlock::AppendLine(std::span<const StyledGlyph> lineGlyphs, float lineWidth) {
    float lineFontSize = style.Px;
    for (const StyledGlyph& glyph : lineGlyphs) lineFontSize = std::max(lineFontSize, glyph.FontSize);

    const float lineStart = (size.X - lineWidth) * GetAlignmentFactor(layout.Alignment);
    const float baselineY = size.Y + lineFontSize * Baseline;
    float offset = 0;  // distance from the start of the line
    for (const auto& [glyph, fontSize, colors, advance] : lineGlyphs) {
        const Point position{lineStart + offset, baselineY};
        const bool isVisible = glyph != " ";
        if (isVisible) glyphs.push_back({&GetCachedGlyph(glyph, style, fontSize, zoom), position, fontSize, colors});
        offset += advance;
    }
    size.Y += lineFontSize * LineHeight;
}
