// Draws a text that is already arranged in lines, from back to front:
//
//   1. the shade: the outlines of all letters, moved down a little
//   2. the outlines
//   3. the letters
//
// Letters are only sharp if they start at a whole pixel of the screen. So AlignToScreenPixels() rounds the position of
// the text, and GetDrawnArea() the distance of each letter from there.
#include <cmath>

#include "engine/pictures/CachedGlyph.h"
#include "engine/pictures/ReadableTextColor.h"

void TextBlock::Draw(Point topLeft, Color tint) const {
    const float outlineWidth = style.Outline.Width, shadeHeight = style.Shade;  // in pixels of the text
    const Rect drawnArea = Rect{topLeft.X, topLeft.Y, size.X, size.Y}.Expanded(outlineWidth + shadeHeight);
    if (glyphs.empty() || !Renderer::IsAreaVisible(drawnArea)) return;

    RenderMissingGlyphs();
    const Color readableTint = GetReadableTextColor(tint, style.Outline);
    const Point alignedCorner = AlignToScreenPixels(topLeft);
    const bool hasOutline = outlineWidth > 0;
    const bool hasShade = hasOutline && shadeHeight != 0;
    if (hasShade) DrawOutlines(alignedCorner, readableTint, shadeHeight);
    if (hasOutline) DrawOutlines(alignedCorner, readableTint);
    DrawLetters(alignedCorner, readableTint);
}

// Renders all glyphs that are not in the texture atlas for the current zoom of the screen. Changes only cached data, so
// that drawing a text can be `const`.
void TextBlock::RenderMissingGlyphs() const {
    const float currentZoom = Renderer::GetScreenTransform().GetAverageScale();
    if (zoom != currentZoom) {
        zoom = currentZoom;
        for (auto& glyph : glyphs) glyph.Image = &GetCachedGlyph(glyph.Image->Text, style, glyph.FontSize, zoom);
    }
    for (auto& glyph : glyphs)
        if (!glyph.Image->IsInAtlas()) glyph.Image->Render();
}

// Moves the position to a whole pixel of the screen, unless the text is being scaled or rotated.
Point TextBlock::AlignToScreenPixels(Point topLeft) const {
    const Transform& transform = Renderer::GetCurrentTransform();
    const bool isScaledOrRotated = transform.XAxis != Vec{zoom, 0};  // exact, because `zoom` is a copy of this value
    if (isScaledOrRotated) return topLeft;
    Point pixelPosition = transform.Apply(topLeft);
    return transform.ApplyInverse(Point{std::round(pixelPosition.X), std::round(pixelPosition.Y)});
}

// Returns the area in which `region` is drawn. `region` is the image of the glyph's body or of its outline.
Rect TextBlock::GetDrawnArea(const PlacedGlyph& glyph, Point textTopLeft, const AtlasRegion& region,
                             Vec offsetFromGlyph) const {
    Vec pixelOffset = glyph.Position.ToVec() * zoom;
    Vec alignedOffset{std::round(pixelOffset.X), std::round(pixelOffset.Y)};
    Point position = textTopLeft + (alignedOffset + offsetFromGlyph) / zoom;
    return {position.X, position.Y, region.Area.W / zoom, region.Area.H / zoom};
}

void TextBlock::DrawOutlines(Point textTopLeft, Color tint, float verticalOffset) const {
    for (const PlacedGlyph& placedGlyph : glyphs) {
        const CachedGlyph& glyph = *placedGlyph.Image;
        const Rect area = GetDrawnArea(placedGlyph, textTopLeft, glyph.OutlineRegion, glyph.OutlineOffset);
        Renderer::DrawImage(glyph.OutlineRegion, area.Translated({0, verticalOffset}), style.Outline.Tint * tint);
    }
}

void TextBlock::DrawLetters(Point textTopLeft, Color tint) const {
    for (const PlacedGlyph& placedGlyph : glyphs) {
        const CachedGlyph& glyph = *placedGlyph.Image;
        const Rect area = GetDrawnArea(placedGlyph, textTopLeft, glyph.BodyRegion, glyph.BodyOffset);
        const Gradient colors = glyph.IsEmoji ? Gradient() : GetLetterGradient(placedGlyph, area, textTopLeft);
        Renderer::DrawImage(glyph.BodyRegion, area, {colors.Top * tint, colors.Bottom * tint});
    }
}

// Returns the colors at the top and at the bottom of a letter. The gradient of the text goes from the top of the
// capitals to the baseline, so small letters contain only a part of the gradient.
Gradient TextBlock::GetLetterGradient(const PlacedGlyph& letter, const Rect& letterArea, Point textTopLeft) const {
    constexpr float capitalHeight = .74f;  // a fraction of the font size
    auto getColorAt = [&](float y) {
        const float distanceBelowBaseline = y - textTopLeft.Y - letter.Position.Y;
        const float relativeHeight = distanceBelowBaseline / (capitalHeight * letter.FontSize) + 1;
        return Lerp(letter.Colors.Top, letter.Colors.Bottom, std::clamp(relativeHeight, 0.f, 1.f));
    };
    return {getColorAt(letterArea.Y), getColorAt(letterArea.MaxY())};
}
