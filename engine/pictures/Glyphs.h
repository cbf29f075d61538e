#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/pictures/Bitmap.h"

ENUM(Face, Black, Title, Text)

// Measures and renders letters and emoji. Lengths are fractions of the font size, unless they are in pixels.
namespace Glyphs {
// The only size of the emoji font, which stores emoji as bitmaps. RenderGlyph() scales them to other sizes.
constexpr int EmojiSize = 109;

// Splits a text into glyphs. An emoji can consist of several code points.
std::vector<std::string_view> SplitIntoGlyphs(std::string_view text);
// Whether the glyph is a color emoji.
bool IsEmoji(std::string_view glyph);

// Returns the distance from the start of this glyph to the start of the next one.
float GetAdvance(Face face, std::string_view glyph, std::string_view nextGlyph = {});
// A rendered glyph. `Offset` is the position of the bitmap's upper left corner, relative to the start of the glyph on
// the baseline, in pixels.
struct GlyphImage {
    ::Bitmap Bitmap;
    Vec Offset;
};
// Renders a white letter or a color emoji. `fontSize` is in pixels. Returns a transparent bitmap on failure.
GlyphImage RenderGlyph(Face face, std::string_view glyph, float fontSize);
}  // namespace Glyphs
