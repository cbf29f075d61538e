#include "engine/pictures/TextBlock.h"

#include <cmath>
#include <unordered_map>

#include "engine/pictures/LineBreaks.h"

// A rendered glyph in the texture atlas, for one font size and outline width.
struct RenderedGlyph {
    std::string Text;
    Face Font;
    int FontSize;        // in physical pixels
    float OutlineWidth;  // in physical pixels; 0 = no outline
    bool IsEmoji;
    AtlasRegion BodyRegion, OutlineRegion;
    Vec BodyOffset, OutlineOffset;  // offsets from the start of the glyph on the baseline, in physical pixels

    bool IsInAtlas() const {
        bool needsOutline = OutlineWidth > 0;
        return Renderer::IsInAtlas(BodyRegion) && (!needsOutline || Renderer::IsInAtlas(OutlineRegion));
    }
    void Render() {
        Bitmap body = Glyphs::RenderGlyph(Font, Text, float(FontSize), BodyOffset);
        BodyRegion = Renderer::AddToAtlas(body);
        if (OutlineWidth > 0) RenderOutline(body);
    }

private:
    void RenderOutline(const Bitmap& body) {
        int padding = int(std::ceil(OutlineWidth)) + 2;
        Bitmap outline = body.MakePaddedCopy(padding);
        std::vector<float> distances = outline.ComputeDistanceField();
        for (size_t i = 0; i < distances.size(); i++)
            outline.Pixels[i] = std::clamp(OutlineWidth + .5f - distances[i], 0.f, 1.f);
        OutlineRegion = Renderer::AddToAtlas(outline);
        OutlineOffset = BodyOffset - Vec{float(padding), float(padding)};
    }
};

namespace {
// Fractions of the font size.
constexpr float Baseline = .95f;  // distance from the top of the line
constexpr float LineHeight = 1.2f;
constexpr float CapitalHeight = .74f;

RenderedGlyph* GetRenderedGlyph(std::string_view glyph, const TextStyle& style, float fontSize, float zoom) {
    Face font = style.Font;
    int pixelSize = std::max(1, int(fontSize * zoom + .5f));
    // The outline width in quarters of a pixel, so that similar widths share a rendered glyph.
    int outlineQuarters = int(style.Outline.Width * zoom * 4 + .5f);
    std::string cacheKey(glyph);
    for (int keyByte : {int(font), pixelSize & 0xFF, pixelSize >> 8, outlineQuarters}) cacheKey += char(keyByte);

    static std::unordered_map<std::string, RenderedGlyph> renderedGlyphs;
    auto [entry, isNew] = renderedGlyphs.try_emplace(std::move(cacheKey));
    if (isNew)
        entry->second = {.Text = std::string(glyph),
                         .Font = font,
                         .FontSize = pixelSize,
                         .OutlineWidth = outlineQuarters / 4.f,
                         .IsEmoji = Glyphs::IsEmoji(glyph)};
    return &entry->second;
}

// Returns the fraction of the free space that is to the left of the text.
float GetAlignmentFactor(Align align) {
    if (align == Align::Left) return 0;
    return align == Align::Right ? 1 : .5f;
}
}  // namespace

void TextBlock::SetText(std::string_view newText, const TextStyle& newStyle, float newMaxWidth, Align newAlign,
                        bool newIgnoresTags) {
    bool isSameLayout = maxWidth == newMaxWidth && align == newAlign && ignoresTags == newIgnoresTags;
    if (text == newText && style == newStyle && isSameLayout) return;
    text = newText;
    style = newStyle;
    maxWidth = newMaxWidth;
    align = newAlign;
    ignoresTags = newIgnoresTags;
    UpdateLayout();
}

void TextBlock::UpdateLayout() {
    const std::vector<StyledGlyph> styledGlyphs = ParseTaggedText(text, style, ignoresTags);
    const std::vector<TextLine> lines = BreakIntoLines(styledGlyphs, maxWidth);
    lineCount = int(lines.size());
    hasBrokenWord = std::ranges::any_of(lines, &TextLine::BreaksWord);
    zoom = Renderer::GetScreenTransform().GetAverageScale();
    size = {std::max(0.f, maxWidth), 0};
    for (const TextLine& line : lines) size.X = std::max(size.X, line.Width);
    glyphs.clear();
    for (const TextLine& line : lines)
        AppendLine(std::span(styledGlyphs).subspan(line.First, line.End - line.First), line.Width);
}

void TextBlock::AppendLine(std::span<const StyledGlyph> lineGlyphs, float lineWidth) {
    float lineFontSize = style.Px;
    for (const StyledGlyph& glyph : lineGlyphs) lineFontSize = std::max(lineFontSize, glyph.FontSize);

    float lineStart = (size.X - lineWidth) * GetAlignmentFactor(align);
    float baselineY = size.Y + lineFontSize * Baseline;
    float offset = 0;  // distance from the start of the line
    for (const auto& [glyph, fontSize, colors, advance] : lineGlyphs) {
        if (glyph != " ")
            glyphs.push_back(
                {GetRenderedGlyph(glyph, style, fontSize, zoom), {lineStart + offset, baselineY}, fontSize, colors});
        offset += advance;
    }
    size.Y += lineFontSize * LineHeight;
}

void TextBlock::Draw(Point corner, ::Color tint) const {
    Rect drawnArea = Rect{corner.X, corner.Y, size.X, size.Y}.Inset(-style.Outline.Width - style.Shade);
    if (glyphs.empty() || !Renderer::IsAreaVisible(drawnArea)) return;

    PrepareGlyphs();
    ::Color readableTint = EnsureTextContrast(tint, style.Outline);
    Point alignedCorner = AlignToScreenPixels(corner);
    if (style.Outline.Width > 0) {
        if (style.Shade != 0) DrawOutlines(alignedCorner, readableTint, style.Shade);
        DrawOutlines(alignedCorner, readableTint);
    }
    DrawLetters(alignedCorner, readableTint);
}

// Renders all glyphs that are not in the texture atlas for the current zoom of the screen.
void TextBlock::PrepareGlyphs() const {
    float currentZoom = Renderer::GetScreenTransform().GetAverageScale();
    if (zoom != currentZoom) {
        zoom = currentZoom;
        for (auto& glyph : glyphs) glyph.Glyph = GetRenderedGlyph(glyph.Glyph->Text, style, glyph.FontSize, zoom);
    }
    for (auto& glyph : glyphs)
        if (!glyph.Glyph->IsInAtlas()) glyph.Glyph->Render();
}

// Moves the position to a whole pixel of the screen, unless the text is being scaled or rotated.
Point TextBlock::AlignToScreenPixels(Point corner) const {
    const Transform& transform = Renderer::GetCurrentTransform();
    bool isScaledOrRotated = !(transform.XAxis == Vec{zoom, 0});
    if (isScaledOrRotated) return corner;
    Point pixelPosition = transform.Apply(corner);
    return transform.ApplyInverse(Point{std::round(pixelPosition.X), std::round(pixelPosition.Y)});
}

// Returns the area of a glyph's body or outline. `corner` is the upper left corner of the text.
Rect TextBlock::GetDrawnArea(const PlacedGlyph& glyph, Point corner, const AtlasRegion& region,
                             Vec regionOffset) const {
    Vec pixelOffset = glyph.Position.ToVec() * zoom;
    Vec alignedOffset{std::round(pixelOffset.X), std::round(pixelOffset.Y)};
    Point position = corner + (alignedOffset + regionOffset) / zoom;
    return {position.X, position.Y, region.Area.W / zoom, region.Area.H / zoom};
}

void TextBlock::DrawOutlines(Point corner, ::Color tint, float verticalOffset) const {
    for (auto& placedGlyph : glyphs) {
        const RenderedGlyph& glyph = *placedGlyph.Glyph;
        Rect area = GetDrawnArea(placedGlyph, corner, glyph.OutlineRegion, glyph.OutlineOffset);
        Renderer::DrawImage(glyph.OutlineRegion, area.Translated({0, verticalOffset}), style.Outline.Tint * tint);
    }
}

void TextBlock::DrawLetters(Point corner, ::Color tint) const {
    for (auto& placedGlyph : glyphs) {
        const RenderedGlyph& glyph = *placedGlyph.Glyph;
        Rect area = GetDrawnArea(placedGlyph, corner, glyph.BodyRegion, glyph.BodyOffset);
        auto getColorAt = [&](float y) {  // gradient from the top of the capitals to the baseline
            float distanceToBaseline = y - corner.Y - placedGlyph.Position.Y;
            float fraction = std::clamp(distanceToBaseline / (CapitalHeight * placedGlyph.FontSize) + 1, 0.f, 1.f);
            return Lerp(placedGlyph.Colors.Top, placedGlyph.Colors.Bottom, fraction) * tint;
        };
        Gradient letterColors(getColorAt(area.Y), getColorAt(area.MaxY()));
        Renderer::DrawImage(glyph.BodyRegion, area, glyph.IsEmoji ? Gradient(tint) : letterColors);
    }
}
