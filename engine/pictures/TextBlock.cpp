#include "engine/pictures/TextBlock.h"

#include <cmath>
#include <unordered_map>

#include "engine/pictures/LineBreaks.h"

// A rendered glyph in the texture atlas, for one font size and outline width.
struct DrawnSign {
    std::string Text;
    Face Font;
    int Px;
    float Outline;
    bool IsEmoji;
    AtlasRegion Body, Line;
    Vec BodyAt, LineAt;  // offsets from the start of the glyph on the baseline, in physical pixels

    bool IsThere() const { return Renderer::IsInAtlas(Body) && (Outline <= 0 || Renderer::IsInAtlas(Line)); }
    void Bake() {
        BodyAt = {};
        Bitmap bitmap = Glyphs::Render(Font, Text, float(Px), BodyAt);
        Body = Renderer::AddToAtlas(bitmap);
        if (Outline <= 0) return;
        int room = int(std::ceil(Outline)) + 2;
        Bitmap line = bitmap.Padded(room);
        auto away = line.ComputeDistanceField();
        for (size_t i = 0; i < away.size(); i++) line.Pixels[i] = std::clamp(Outline + .5f - away[i], 0.f, 1.f);
        Line = Renderer::AddToAtlas(line);
        LineAt = BodyAt - Vec{float(room), float(room)};
    }
};

namespace {
// Fractions of the font size.
constexpr float Baseline = .95f;  // distance from the top of the line
constexpr float LineHeight = 1.2f;
constexpr float CapitalHeight = .74f;

DrawnSign* FindSign(std::string_view sign, const TextStyle& style, float letterSize, float zoom) {
    static std::unordered_map<std::string, DrawnSign> signs;
    Face font = style.Font;
    int px = std::max(1, int(letterSize * zoom + .5f));
    int quarters = int(style.Outline.Width * zoom * 4 + .5f);  // outline width in quarters of a pixel, so that similar widths share a glyph
    std::string key(sign);
    for (int part : {int(font), px & 0xFF, px >> 8, quarters}) key += char(part);
    auto [found, fresh] = signs.try_emplace(std::move(key));
    if (fresh) found->second = {std::string(sign), font, px, quarters / 4.f, Glyphs::IsEmoji(sign), {}, {}, {}, {}};
    return &found->second;
}

// Returns the fraction of the free space that is left of the text.
float LeanOf(Align align) {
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
    signs.clear();
    zoom = Renderer::GetScreenTransform().GetScale();
    size = {};
    lines = 0;
    torn = false;
    const std::vector<StyledGlyph> pieces = ParseTags(text, style, plain);
    std::vector<std::pair<size_t, float>> ends;  // for each line: the number of glyphs up to its end, and its width
    for (const TextLine& line : BreakLines(pieces, width)) {
        torn |= line.BreaksWord;
        float px = style.Px;
        for (size_t i = line.First; i < line.End; i++) px = std::max(px, pieces[i].Px);

        float x = 0;
        for (size_t i = line.First; i < line.End; x += pieces[i++].Advance) {
            if (pieces[i].Glyph == " ") continue;
            DrawnSign* drawn = FindSign(pieces[i].Glyph, style, pieces[i].Px, zoom);
            signs.push_back({drawn, {x, size.Y + px * Baseline}, pieces[i].Px, pieces[i].Colors});
        }
        ends.push_back({signs.size(), line.Width});
        size = {std::max(size.X, line.Width), size.Y + px * LineHeight};
        lines++;
    }
    if (width > 0) size.X = std::max(size.X, width);
    size_t i = 0;
    for (auto& [end, wide] : ends)
        for (float left = (size.X - wide) * LeanOf(align); i < end; i++) signs[i].At.X += left;
}

void TextBlock::Draw(Point corner, ::Color tint) const {
    if (signs.empty() ||
        !Renderer::IsAreaVisible(Rect{corner.X, corner.Y, size.X, size.Y}.Inset(-style.Outline.Width - style.Shade)))
        return;
    if (float now = Renderer::GetScreenTransform().GetScale(); now != zoom) {
        zoom = now;
        for (auto& s : signs) s.Drawn = FindSign(s.Drawn->Text, style, s.Px, zoom);
    }
    tint = EnsureContrast(tint, style.Outline);
    const Transform& here = Renderer::GetTransform();
    if (here.XAxis == Vec{zoom, 0}) {  // align texts to whole pixels, unless they are being scaled or rotated
        Point real = here.Apply(corner);
        corner = here.ApplyInverse(Point{std::round(real.X), std::round(real.Y)});
    }
    auto place = [&](const Placed& s, const AtlasRegion& patch, Vec at) {
        Vec begin = s.At.ToVec() * zoom;
        Point p = corner + (Vec{std::round(begin.X), std::round(begin.Y)} + at) / zoom;
        return Rect{p.X, p.Y, patch.Area.W / zoom, patch.Area.H / zoom};
    };
    for (auto& s : signs)
        if (!s.Drawn->IsThere()) s.Drawn->Bake();
    if (style.Outline.Width > 0)
        for (float drop : {style.Shade, 0.f}) {
            for (auto& s : signs)
                Renderer::DrawImage(s.Drawn->Line, place(s, s.Drawn->Line, s.Drawn->LineAt).Translated({0, drop}),
                                    style.Outline.Tint * tint);
            if (style.Shade == 0) break;
        }
    for (auto& s : signs) {
        Rect to = place(s, s.Drawn->Body, s.Drawn->BodyAt);
        auto colorAt = [&](float y) {  // gradient from the top of the capitals to the baseline
            float t = std::clamp((y - corner.Y - s.At.Y) / (CapitalHeight * s.Px) + 1, 0.f, 1.f);
            return Lerp(s.Colors.Top, s.Colors.Bottom, t) * tint;
        };
        Gradient ink = s.Drawn->IsEmoji ? Gradient(tint) : Gradient(colorAt(to.Y), colorAt(to.MaxY()));
        Renderer::DrawImage(s.Drawn->Body, to, ink);
    }
}
