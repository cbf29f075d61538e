// Opens each font file twice: one font always has the same size and measures letters, and the other one renders glyphs
// in changing sizes.
#include "engine/pictures/Fonts.h"

#include <SDL2/SDL_ttf.h>

#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/pictures/Glyphs.h"

namespace {
constexpr int MeasuringSize = 1000;  // fixed, so that all screens have the same line breaks

const char* GetPath(Fonts::FontFile file) {
    switch (file) {
        case Fonts::FontFile::Title:
            return "/usr/share/fonts/opentype/cherrybomb/CherryBomb-Regular.otf";
        case Fonts::FontFile::Text:
            return "/usr/share/fonts/truetype/lato/Lato-Black.ttf";
        case Fonts::FontFile::Emoji:
            return "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
        default:
            return "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/Roboto-Black.ttf";
    }
}

// Returns nullptr and logs an error on failure.
TTF_Font* OpenFont(Fonts::FontFile file, int size) {
    if (!TTF_WasInit()) TTF_Init();
    TTF_Font* font = TTF_OpenFont(GetPath(file), size);
    if (font) TTF_SetFontHinting(font, TTF_HINTING_NONE);
    else LogError(std::string("Cannot open the font ") + GetPath(file) + ": " + TTF_GetError());
    return font;
}

TTF_Font* GetMeasuringFont(Fonts::FontFile file) {
    static std::unordered_map<Fonts::FontFile, TTF_Font*> fonts;
    auto [entry, isNew] = fonts.try_emplace(file);
    const bool hasOnlyOneSize = file == Fonts::FontFile::Emoji;
    if (isNew) entry->second = OpenFont(file, hasOnlyOneSize ? Glyphs::EmojiSize : MeasuringSize);
    return entry->second;
}

// The next call for the same file can change the size of the returned font, so use the font at once.
TTF_Font* GetDrawingFont(Fonts::FontFile file, int size) {
    struct ResizableFont {
        TTF_Font* Font = nullptr;
        int Size = 0;
    };
    static std::unordered_map<Fonts::FontFile, ResizableFont> fonts;
    auto [entry, isNew] = fonts.try_emplace(file);
    auto& [font, currentSize] = entry->second;
    if (isNew) font = OpenFont(file, size);
    else if (font && currentSize != size) TTF_SetFontSize(font, size);
    currentSize = size;
    return font;
}
}  // namespace

bool Fonts::HasGlyph(FontFile file, char32_t code) {
    TTF_Font* font = GetMeasuringFont(file);
    return font && TTF_GlyphIsProvided32(font, code);
}

float Fonts::MeasureAdvance(FontFile file, char32_t code, char32_t nextCode) {
    TTF_Font* font = GetMeasuringFont(file);
    if (!font) return 0;
    int advance = 0;
    TTF_GlyphMetrics32(font, code, nullptr, nullptr, nullptr, nullptr, &advance);
    if (nextCode) advance += TTF_GetFontKerningSizeGlyphs32(font, code, nextCode);
    return float(advance) / MeasuringSize;
}

std::optional<Bitmap> Fonts::Render(FontFile file, int fontSize, std::string_view glyph, AlphaFormat alphaFormat) {
    constexpr SDL_Color white{255, 255, 255, 255};
    TTF_Font* font = GetDrawingFont(file, fontSize);
    SDL_Surface* surface = font ? TTF_RenderUTF8_Blended(font, std::string(glyph).c_str(), white) : nullptr;
    if (!surface) return std::nullopt;
    std::optional<Bitmap> bitmap = ToBitmap(*surface, alphaFormat);
    SDL_FreeSurface(surface);
    return bitmap;
}

Vec Fonts::GetBitmapOffset(FontFile file, int fontSize, char32_t code) {
    TTF_Font* font = GetDrawingFont(file, fontSize);
    if (!font) return {};
    int letterLeft = 0;
    TTF_GlyphMetrics32(font, code, &letterLeft, nullptr, nullptr, nullptr, nullptr);
    // A bitmap starts further to the left only if the letter extends beyond its start.
    return {float(std::min(0, letterLeft)), -float(TTF_FontAscent(font))};
}
