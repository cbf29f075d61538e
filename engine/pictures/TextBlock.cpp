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
        Bitmap bitmap = Glyphs::Render(Font, Text, float(Px), BodyOffset);
        BodyRegion = Renderer::AddToAtlas(bitmap);
        if (Outline <= 0) return;
        int room = int(std::ceil(Outline)) + 2;
        Bitmap line = bitmap.Padded(room);
        auto away = line.ComputeDistanceField();
        for (size_t i = 0; i < away.size(); i++) line.Pixels[i] = std::clamp(Outline + .5f - away[i], 0.f, 1.f);
        OutlineRegion = Renderer::AddToAtlas(line);
        OutlineOffset = BodyOffset - Vec{float(room), float(room)};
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
    zoom = Renderer::GetScreenTransform().GetScale();
    size = {};
    lineCount = 0;
    hasBrokenWord = false;
    const std::vector<StyledGlyph> styledGlyphs = ParseTags(text, style, plain);
    std::vector<std::pair<size_t, float>> lineEnds;  // for each line: the number of glyphs up to its end, and its width
    for (const TextLine& line : BreakLines(styledGlyphs, width)) {
        hasBrokenWord |= line.BreaksWord;
        float px = style.Px;
        for (size_t i = line.First; i < line.End; i++) px = std::max(px, styledGlyphs[i].Px);

        float x = 0;
        for (size_t i = line.First; i < line.End; x += styledGlyphs[i++].Advance) {
            if (styledGlyphs[i].Glyph == " ") continue;
            RenderedGlyph* rendered = GetRenderedGlyph(styledGlyphs[i].Glyph, style, styledGlyphs[i].Px, zoom);
            glyphs.push_back({rendered, {x, size.Y + px * Baseline}, styledGlyphs[i].Px, styledGlyphs[i].Colors});
        }
        lineEnds.push_back({glyphs.size(), line.Width});
        size = {std::max(size.X, line.Width), size.Y + px * LineHeight};
        lineCount++;
    }
    if (width > 0) size.X = std::max(size.X, width);
    size_t i = 0;
    for (auto& [end, wide] : lineEnds)
        for (float left = (size.X - wide) * GetAlignmentFactor(align); i < end; i++) glyphs[i].At.X += left;
}

void TextBlock::Draw(Point corner, ::Color tint) const {
    if (glyphs.empty() ||
        !Renderer::IsAreaVisible(Rect{corner.X, corner.Y, size.X, size.Y}.Inset(-style.Outline.Width - style.Shade)))
        return;
    if (float currentZoom = Renderer::GetScreenTransform().GetScale(); currentZoom != zoom) {
        zoom = currentZoom;
        for (auto& s : glyphs) s.Glyph = GetRenderedGlyph(s.Glyph->Text, style, s.Px, zoom);
    }
    tint = EnsureContrast(tint, style.Outline);
    const Transform& transform = Renderer::GetTransform();
    if (transform.XAxis == Vec{zoom, 0}) {  // align texts to whole pixels, unless they are being scaled or rotated
        Point real = transform.Apply(corner);
        corner = transform.ApplyInverse(Point{std::round(real.X), std::round(real.Y)});
    }
    auto place = [&](const PlacedGlyph& s, const AtlasRegion& patch, Vec at) {
        Vec begin = s.At.ToVec() * zoom;
        Point p = corner + (Vec{std::round(begin.X), std::round(begin.Y)} + at) / zoom;
        return Rect{p.X, p.Y, patch.Area.W / zoom, patch.Area.H / zoom};
    };
    for (auto& s : glyphs)
        if (!s.Glyph->IsInAtlas()) s.Glyph->Render();
    if (style.Outline.Width > 0)
        for (float offset : {style.Shade, 0.f}) {
            for (auto& s : glyphs)
                Renderer::DrawImage(s.Glyph->OutlineRegion,
                                    place(s, s.Glyph->OutlineRegion, s.Glyph->OutlineOffset).Translated({0, offset}),
                                    style.Outline.Tint * tint);
            if (style.Shade == 0) break;
        }
    for (auto& s : glyphs) {
        Rect to = place(s, s.Glyph->BodyRegion, s.Glyph->BodyOffset);
        auto colorAt = [&](float y) {  // gradient from the top of the capitals to the baseline
            float t = std::clamp((y - corner.Y - s.At.Y) / (CapitalHeight * s.Px) + 1, 0.f, 1.f);
            return Lerp(s.Colors.Top, s.Colors.Bottom, t) * tint;
        };
        Gradient gradient = s.Glyph->IsEmoji ? Gradient(tint) : Gradient(colorAt(to.Y), colorAt(to.MaxY()));
        Renderer::DrawImage(s.Glyph->BodyRegion, to, gradient);
    }
}
