// Measures and renders glyphs. Each font file is opened twice: one font always has the same size and measures letters,
// so that all screens have the same line breaks. The other one renders glyphs and changes its size.
#include "engine/pictures/Fonts.h"

#include <SDL2/SDL_ttf.h>

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/pictures/Glyphs.h"

namespace {
using Fonts::FontFile;

// tools/setup installs these files.
const std::map<FontFile, const char*> paths = {
    {FontFile::Black, "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/Roboto-Black.ttf"},
    {FontFile::Title, "/usr/share/fonts/opentype/cherrybomb/CherryBomb-Regular.otf"},
    {FontFile::Text, "/usr/share/fonts/truetype/lato/Lato-Black.ttf"},
    {FontFile::Emoji, "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf"},
};

// An open font file and its current size.
class SizedFont {
public:
    SizedFont(FontFile file, int size) : size(size) {
        if (!TTF_WasInit()) TTF_Init();
        font = TTF_OpenFont(paths.at(file), size);
        if (font) TTF_SetFontHinting(font, TTF_HINTING_NONE);
        else LogError(std::string("Cannot open the font ") + paths.at(file) + ": " + TTF_GetError());
    }
    SizedFont(const SizedFont&) = delete;

    void SetSize(int newSize) {
        if (font && newSize != size) TTF_SetFontSize(font, newSize);
        size = newSize;
    }
    int GetSize() const { return size; }
    // Returns nullptr if the file could not be opened.
    TTF_Font* Get() const { return font; }

private:
    TTF_Font* font;  // never closed, because the game needs it until it ends
    int size;
};

const SizedFont& GetMeasuringFont(FontFile file) {
    constexpr int largeSize = 1000;  // for exact results
    static std::map<FontFile, SizedFont> fonts;
    const int size = file == FontFile::Emoji ? Glyphs::EmojiSize : largeSize;
    return fonts.try_emplace(file, /*arguments of SizedFont:*/ file, size).first->second;
}

// Returns nullptr if the file cannot be opened.
TTF_Font* GetRenderingFont(FontFile file, int size) {
    static std::map<FontFile, SizedFont> fonts;
    SizedFont& font = fonts.try_emplace(file, file, size).first->second;
    font.SetSize(size);
    return font.Get();
}
}  // namespace

bool Fonts::HasGlyph(FontFile file, char32_t code) {
    TTF_Font* font = GetMeasuringFont(file).Get();
    return font && TTF_GlyphIsProvided32(font, code);
}

float Fonts::MeasureAdvance(FontFile file, char32_t code, char32_t nextCode) {
    const SizedFont& font = GetMeasuringFont(file);
    if (!font.Get()) return 0;
    int advance = 0;
    TTF_GlyphMetrics32(font.Get(), code, nullptr, nullptr, nullptr, nullptr, &advance);
    if (nextCode) advance += TTF_GetFontKerningSizeGlyphs32(font.Get(), code, nextCode);
    return float(advance) / float(font.GetSize());
}

std::optional<Fonts::RenderedGlyph> Fonts::Render(FontFile file, int fontSize, std::string_view glyph,
                                                  AlphaFormat alphaFormat) {
    constexpr SDL_Color white{255, 255, 255, 255};
    TTF_Font* font = GetRenderingFont(file, fontSize);
    SDL_Surface* surface = font ? TTF_RenderUTF8_Blended(font, std::string(glyph).c_str(), white) : nullptr;
    if (!surface) return std::nullopt;
    std::optional<Bitmap> bitmap = ToBitmap(*surface, alphaFormat);
    SDL_FreeSurface(surface);
    if (!bitmap) return std::nullopt;

    int letterLeft = 0;
    TTF_GlyphMetrics32(font, DecodeCodePoint(glyph).Code, &letterLeft, nullptr, nullptr, nullptr, nullptr);
    // A bitmap starts further to the left only if the letter extends beyond its start.
    const Vec offset{float(std::min(0, letterLeft)), -float(TTF_FontAscent(font))};
    return RenderedGlyph{std::move(*bitmap), offset};
}
