#pragma once
#include <optional>
#include <string_view>

#include "engine/pictures/Surface.h"

// Renders single glyphs with font files, based on the library SDL_ttf. Fonts that cannot be opened contain no glyphs.
namespace Fonts {
enum class FontFile { Black, Title, Text, Emoji };

bool HasGlyph(FontFile file, char32_t code);
// Returns the distance from a letter to the next one, as a fraction of the font size. If `nextCode` is 0, there is no
// next letter.
float MeasureAdvance(FontFile file, char32_t code, char32_t nextCode);

struct RenderedGlyph {
    ::Bitmap Bitmap;
    Vec Offset;  // of the upper left corner from the start of the glyph on the baseline, in pixels
};
// Renders a white letter or a color emoji. `alphaFormat` is the format of the font's colors. Returns nullopt on
// failure.
std::optional<RenderedGlyph> Render(FontFile file, int fontSize, std::string_view glyph, AlphaFormat alphaFormat);
}  // namespace Fonts
