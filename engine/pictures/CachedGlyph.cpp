/*
 * Finds or creates glyph entries keyed by rounded pixel size, outline width, font and text. A new
 * entry has no atlas regions until Render() draws its body and then derives the outline from it.
 */
#include "engine/pictures/CachedGlyph.h"

#include <cmath>
#include <map>

void CachedGlyph::Render() {
    const auto [body, offset] = Glyphs::RenderGlyph(Font, Text, float(PixelSize));
    BodyRegion = Renderer::AddToAtlas(body);
    BodyOffset = offset;
    if (OutlineWidth > 0) RenderOutline(body);
}

void CachedGlyph::RenderOutline(const Bitmap& body) {
    constexpr int smoothedEdge = 2;  // pixels
    // Leaves room for the soft edge: an outline width of 1.25 gives 2 + 2 = 4 pixels on each side.
    const int padding = int(std::ceil(OutlineWidth)) + smoothedEdge;
    Bitmap outline = body.MakePaddedCopy(padding);
    std::vector<float> distances = outline.ComputeDistanceField();
    // One value fills all four channels, which is premultiplied white. For width 2, it falls from
    // 1 at distance 1.5 to 0 at 2.5.
    for (size_t i = 0; i < distances.size(); i++)
        outline.Pixels[i] = std::clamp(OutlineWidth + .5f - distances[i], 0.f, 1.f);
    OutlineRegion = Renderer::AddToAtlas(outline);
    OutlineOffset = BodyOffset - Vec{float(padding), float(padding)};
}

CachedGlyph& GetCachedGlyph(std::string_view glyph, const TextStyle& style, float fontSize, float zoom) {
    const int pixelSize = std::max(1, int(fontSize * zoom + .5f));
    // The outline width in quarters of a pixel, so that similar widths share a glyph.
    const int outlineQuarters = int(style.Outline.Width * zoom * 4 + .5f);
    // A map keeps its entries in place when it grows, so returned references stay valid.
    static std::map<std::tuple<int, int, Face, std::string>, CachedGlyph> cachedGlyphs;
    auto [entry, isNew] = cachedGlyphs.try_emplace({pixelSize, outlineQuarters, style.Font, std::string(glyph)});
    if (isNew)
        entry->second = {.Text = std::string(glyph),
                         .Font = style.Font,
                         .PixelSize = pixelSize,
                         .OutlineWidth = outlineQuarters / 4.f,
                         .IsEmoji = Glyphs::IsEmoji(glyph)};
    return entry->second;
}
