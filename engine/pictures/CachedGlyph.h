#pragma once
#include "engine/pictures/TextBlock.h"

// A glyph in one font size and with one outline width. All texts share these glyphs. A glyph is rendered when a text
// needs it.
struct CachedGlyph {
    std::string Text;
    Face Font;
    int PixelSize;       // font size in physical pixels
    float OutlineWidth;  // in physical pixels; 0 = no outline
    bool IsEmoji;
    AtlasRegion BodyRegion, OutlineRegion;
    Vec BodyOffset, OutlineOffset;  // offsets from the start of the glyph on the baseline, in physical pixels

    bool IsInAtlas() const {
        const bool needsOutline = OutlineWidth > 0;
        return Renderer::IsStillInAtlas(BodyRegion) && (!needsOutline || Renderer::IsStillInAtlas(OutlineRegion));
    }
    void Render();

private:
    void RenderOutline(const Bitmap& body);
};

// Returns the glyph for this style and for this zoom of the screen. It may not be rendered yet.
CachedGlyph& GetCachedGlyph(std::string_view glyph, const TextStyle& style, float fontSize, float zoom);
