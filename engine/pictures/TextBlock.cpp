#include "engine/pictures/TextBlock.h"

#include <cmath>
#include <unordered_map>

#include "engine/pictures/LineBreaks.h"

// A rendered glyph in the texture atlas, for one font size and outline width.
struct RenderedGlyph {
    std::string Text;
    Face Font;
    int Px;
    float Outline;
    bool IsEmoji;
    AtlasRegion BodyRegion, OutlineRegion;
    Vec BodyOffset, OutlineOffset;  // offsets from the start of the glyph on the baseline, in physical pixels

    bool IsInAtlas() const {
        return Renderer::IsInAtlas(BodyRegion) && (Outline <= 0 || Renderer::IsInAtlas(OutlineRegion));
    }
    void Render() {
        BodyOffset = {};
        Bitmap bitmap = Glyphs::RenderGlyph(Font, Text, float(Px), BodyOffset);
        BodyRegion = Renderer::AddToAtlas(bitmap);
        if (Outline <= 0) return;
        int padding = int(std::ceil(Outline)) + 2;
        Bitmap outline = bitmap.MakePaddedCopy(padding);
        auto distances = outline.ComputeDistanceField();
        for (size_t i = 0; i < distances.size(); i++)
            outline.Pixels[i] = std::clamp(Outline + .5f - distances[i], 0.f, 1.f);
        OutlineRegion = Renderer::AddToAtlas(outline);
        OutlineOffset = BodyOffset - Vec{float(padding), float(padding)};
    }
};

namespace {
// Fractions of the font size.
constexpr float Baseline = .95f;  // distance from the top of the line
constexpr float LineHeight = 1.2f;
constexpr float CapitalHeight = .74f;

RenderedGlyph* GetRenderedGlyph(std::string_view glyph, const TextStyle& style, float letterSize, float zoom) {
    static std::unordered_map<std::string, RenderedGlyph> glyphs;
    Face font = style.Font;
    int px = std::max(1, int(letterSize * zoom + .5f));
    // The outline width in quarters of a pixel, so that similar widths share a rendered glyph.
    int quarters = int(style.Outline.Width * zoom * 4 + .5f);
    std::string key(glyph);
    for (int part : {int(font), px & 0xFF, px >> 8, quarters}) key += char(part);
    auto [found, isNew] = glyphs.try_emplace(std::move(key));
    if (isNew) found->second = {std::string(glyph), font, px, quarters / 4.f, Glyphs::IsEmoji(glyph), {}, {}, {}, {}};
    return &found->second;
}

// Returns the fraction of the free space that is to the left of the text.
float GetAlignmentFactor(Align align) {
    if (align == Align::Left) return 0;
    return align == Align::Right ? 1 : .5f;
}
}  // namespace

void TextBlock::SetText(std::string_view newText, const TextStyle& newStyle, float newWidth, Align newAlign,
                        bool newPlain) {
    if (text == newText && style == newStyle && width == newWidth && align == newAlign && plain == newPlain) return;
    text = newText;
    style = newStyle;
    width = newWidth;
    align = newAlign;
    plain = newPlain;
    UpdateLayout();
}

void TextBlock::UpdateLayout() {
    glyphs.clear();
    zoom = Renderer::GetScreenTransform().GetAverageScale();
    size = {};
    lineCount = 0;
    hasBrokenWord = false;
    const std::vector<StyledGlyph> styledGlyphs = ParseTaggedText(text, style, plain);
    std::vector<std::pair<size_t, float>> lineEnds;  // for each line: the number of glyphs up to its end, and its width
    for (const TextLine& line : BreakIntoLines(styledGlyphs, width)) {
        hasBrokenWord |= line.BreaksWord;
        float lineFontSize = style.Px;
        for (size_t i = line.First; i < line.End; i++) lineFontSize = std::max(lineFontSize, styledGlyphs[i].FontSize);

        float x = 0;
        for (size_t i = line.First; i < line.End; i++) {
            const StyledGlyph& styled = styledGlyphs[i];
            if (styled.Glyph != " ") {
                RenderedGlyph* rendered = GetRenderedGlyph(styled.Glyph, style, styled.FontSize, zoom);
                glyphs.push_back({rendered, {x, size.Y + lineFontSize * Baseline}, styled.FontSize, styled.Colors});
            }
            x += styled.Advance;
        }
        lineEnds.push_back({glyphs.size(), line.Width});
        size = {std::max(size.X, line.Width), size.Y + lineFontSize * LineHeight};
        lineCount++;
    }
    if (width > 0) size.X = std::max(size.X, width);
    size_t glyphIndex = 0;
    for (auto& [end, lineWidth] : lineEnds) {
        float lineStart = (size.X - lineWidth) * GetAlignmentFactor(align);
        for (; glyphIndex < end; glyphIndex++) glyphs[glyphIndex].Position.X += lineStart;
    }
}

void TextBlock::Draw(Point corner, ::Color tint) const {
    if (glyphs.empty() ||
        !Renderer::IsAreaVisible(Rect{corner.X, corner.Y, size.X, size.Y}.Inset(-style.Outline.Width - style.Shade)))
        return;
    if (float currentZoom = Renderer::GetScreenTransform().GetAverageScale(); currentZoom != zoom) {
        zoom = currentZoom;
        for (auto& glyph : glyphs) glyph.Glyph = GetRenderedGlyph(glyph.Glyph->Text, style, glyph.FontSize, zoom);
    }
    tint = EnsureTextContrast(tint, style.Outline);
    const Transform& transform = Renderer::GetCurrentTransform();
    if (transform.XAxis == Vec{zoom, 0}) {  // align texts to whole pixels, unless they are being scaled or rotated
        Point pixelPosition = transform.Apply(corner);
        corner = transform.ApplyInverse(Point{std::round(pixelPosition.X), std::round(pixelPosition.Y)});
    }
    auto getGlyphArea = [&](const PlacedGlyph& glyph, const AtlasRegion& region, Vec regionOffset) {
        Vec pixelOffset = glyph.Position.ToVec() * zoom;
        Point position = corner + (Vec{std::round(pixelOffset.X), std::round(pixelOffset.Y)} + regionOffset) / zoom;
        return Rect{position.X, position.Y, region.Area.W / zoom, region.Area.H / zoom};
    };
    for (auto& glyph : glyphs)
        if (!glyph.Glyph->IsInAtlas()) glyph.Glyph->Render();
    if (style.Outline.Width > 0)
        for (float shadeOffset : {style.Shade, 0.f}) {
            for (auto& glyph : glyphs)
                Renderer::DrawImage(glyph.Glyph->OutlineRegion,
                                    getGlyphArea(glyph, glyph.Glyph->OutlineRegion, glyph.Glyph->OutlineOffset)
                                        .Translated({0, shadeOffset}),
                                    style.Outline.Tint * tint);
            if (style.Shade == 0) break;
        }
    for (auto& glyph : glyphs) {
        Rect glyphArea = getGlyphArea(glyph, glyph.Glyph->BodyRegion, glyph.Glyph->BodyOffset);
        auto getColorAt = [&](float y) {  // gradient from the top of the capitals to the baseline
            float fraction =
                std::clamp((y - corner.Y - glyph.Position.Y) / (CapitalHeight * glyph.FontSize) + 1, 0.f, 1.f);
            return Lerp(glyph.Colors.Top, glyph.Colors.Bottom, fraction) * tint;
        };
        Gradient gradient =
            glyph.Glyph->IsEmoji ? Gradient(tint) : Gradient(getColorAt(glyphArea.Y), getColorAt(glyphArea.MaxY()));
        Renderer::DrawImage(glyph.Glyph->BodyRegion, glyphArea, gradient);
    }
}
