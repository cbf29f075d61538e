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
// Renders a white letter or a color emoji. `alphaFormat` is the format of the font's colors. Returns nullopt on
// failure.
std::optional<Bitmap> Render(FontFile file, int fontSize, std::string_view glyph, AlphaFormat alphaFormat);
// Returns the upper left corner of a rendered letter, relative to the start of the letter on the baseline, in pixels.
Vec GetBitmapOffset(FontFile file, int fontSize, char32_t code);
}  // namespace Fonts
