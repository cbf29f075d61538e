// Measures and renders single letters and emoji with the library SDL_ttf.
#include "engine/pictures/Glyphs.h"

#include <SDL2/SDL_ttf.h>

#include <cmath>
#include <map>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/pictures/Surface.h"

namespace {
constexpr int MeasuringSize = 1000;  // font size for measuring; fixed, so that all screens have the same line breaks
// Emoji metrics, as fractions of the font size. The top is relative to the baseline.
constexpr float RelativeEmojiAdvance = 1.2f, RelativeEmojiHeight = 1.17f, RelativeEmojiTop = -.95f;

const char* GetFontFile(Face face) {
    if (face == Face::Title) return "/usr/share/fonts/opentype/cherrybomb/CherryBomb-Regular.otf";
    if (face == Face::Text) return "/usr/share/fonts/truetype/lato/Lato-Black.ttf";
    return "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/Roboto-Black.ttf";
}

// Returns nullptr and logs an error on failure.
TTF_Font* OpenFont(const std::string& file, int fontSize) {
    if (!TTF_WasInit()) TTF_Init();
    TTF_Font* font = TTF_OpenFont(file.c_str(), fontSize);
    if (font) TTF_SetFontHinting(font, TTF_HINTING_NONE);
    else LogError("Cannot open the font " + file + ": " + TTF_GetError());
    return font;
}

TTF_Font* GetMeasuringFont(Face face) {
    static std::unordered_map<Face, TTF_Font*> fonts;
    TTF_Font*& font = fonts[face];
    if (!font) font = OpenFont(GetFontFile(face), MeasuringSize);
    return font;
}

// Returns the font in this size. All sizes share one open font per file, so the next call for the same file resizes the
// returned font.
TTF_Font* GetDrawingFont(const std::string& file, int fontSize) {
    struct ResizableFont {
        TTF_Font* Font = nullptr;
        int Size = 0;
    };
    static std::unordered_map<std::string, ResizableFont> fonts;
    auto& [font, currentSize] = fonts[file];
    if (!font) font = OpenFont(file, fontSize);
    else if (currentSize != fontSize) TTF_SetFontSize(font, fontSize);
    currentSize = fontSize;
    return font;
}
TTF_Font* GetEmojiFont() {
    return GetDrawingFont("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", Glyphs::EmojiSize);
}

// Returns a factor that makes texts of the same size look equally large in all fonts.
float GetSizeFactor(Face face) { return face == Face::Title ? 1.1f : 1; }

// Returns the first font that contains the character, starting with `preferredFace`.
Face FindFaceWith(char32_t code, Face preferredFace) {
    for (Face face : {preferredFace, Face::Black, Face::Text})
        if (TTF_Font* font = GetMeasuringFont(face); font && TTF_GlyphIsProvided32(font, code)) return face;
    return preferredFace;
}

char32_t GetFirstCodePoint(std::string_view glyph) {
    size_t byteCount;
    return glyph.empty() ? 0 : DecodeCodePoint(glyph, byteCount);
}
bool HasSeveralCodePoints(std::string_view glyph) {
    size_t firstByteCount;
    DecodeCodePoint(glyph, firstByteCount);
    return glyph.size() > firstByteCount;
}

// Returns the distance from a letter to the next one, as a fraction of the font size. If `nextCode` is 0, there is no
// next letter.
float MeasureAdvance(Face preferredFace, char32_t code, char32_t nextCode) {
    Face face = FindFaceWith(code, preferredFace);
    TTF_Font* font = GetMeasuringFont(face);
    if (!font) return 0;
    int advance = 0;
    TTF_GlyphMetrics32(font, code, nullptr, nullptr, nullptr, nullptr, &advance);
    if (nextCode) advance += TTF_GetFontKerningSizeGlyphs32(font, code, nextCode);
    return GetSizeFactor(face) * advance / MeasuringSize;
}

// Renders a glyph with this font. Returns nullopt on failure.
std::optional<Bitmap> RenderWithFont(TTF_Font* font, std::string_view glyph, AlphaFormat alphaFormat) {
    constexpr SDL_Color white{255, 255, 255, 255};
    SDL_Surface* surface = font ? TTF_RenderUTF8_Blended(font, std::string(glyph).c_str(), white) : nullptr;
    if (!surface) return std::nullopt;
    std::optional<Bitmap> bitmap = ToBitmap(*surface, alphaFormat);
    SDL_FreeSurface(surface);
    return bitmap;
}

Glyphs::GlyphImage MakeEmptyImage() { return {.Bitmap = Bitmap(1, 1)}; }

Bitmap ScaleToHeight(const Bitmap& bitmap, float height) {
    const float scale = height / bitmap.H;
    return bitmap.MakeScaledCopy(std::max(1, int(bitmap.W * scale)), std::max(1, int(bitmap.H * scale)));
}

Glyphs::GlyphImage RenderEmoji(std::string_view emoji, float fontSize) {
    std::optional<Bitmap> bitmap = RenderWithFont(GetEmojiFont(), emoji, AlphaFormat::Premultiplied);
    if (!bitmap) return MakeEmptyImage();
    const bool needsScaling = fontSize != Glyphs::EmojiSize;  // the font contains only pictures of this size
    if (needsScaling) bitmap = ScaleToHeight(*bitmap, RelativeEmojiHeight * fontSize);
    const Vec bitmapOffset{0, RelativeEmojiTop * fontSize};
    auto [trimmedBitmap, trimOffset] = bitmap->MakeTrimmedCopy();
    return {std::move(trimmedBitmap), bitmapOffset + trimOffset};
}

// Returns the x coordinate of the left edge of a letter's bitmap, relative to the start of the letter. It is 0, or
// negative for a letter that extends to the left of its start.
float GetBitmapLeft(TTF_Font* font, char32_t code) {
    int letterLeft = 0;
    TTF_GlyphMetrics32(font, code, &letterLeft, nullptr, nullptr, nullptr, nullptr);
    return float(std::min(0, letterLeft));
}

Glyphs::GlyphImage RenderLetter(Face preferredFace, std::string_view letter, float fontSize) {
    const char32_t code = GetFirstCodePoint(letter);
    const Face face = FindFaceWith(code, preferredFace);
    const int pixelSize = std::max(1, int(std::round(fontSize * GetSizeFactor(face))));
    TTF_Font* font = GetDrawingFont(GetFontFile(face), pixelSize);
    const std::optional<Bitmap> bitmap = RenderWithFont(font, letter, AlphaFormat::Straight);
    if (!bitmap) return MakeEmptyImage();

    const int heightAboveBaseline = TTF_FontAscent(font);
    const Vec bitmapOffset{GetBitmapLeft(font, code), -float(heightAboveBaseline)};
    auto [trimmedBitmap, trimOffset] = bitmap->MakeTrimmedCopy();
    return {std::move(trimmedBitmap), bitmapOffset + trimOffset};
}
}  // namespace

bool Glyphs::IsEmoji(std::string_view glyph) {
    constexpr char32_t endOfAscii = 0x80, firstSymbol = 0x2000;  // the range between them contains only letters
    char32_t code = GetFirstCodePoint(glyph);
    if (code < endOfAscii) return glyph.size() > 1;  // in ASCII, only combinations such as a keycap are emoji
    if (code < firstSymbol) return false;
    if (HasSeveralCodePoints(glyph)) return true;
    bool isInTextFont = TTF_GlyphIsProvided32(GetMeasuringFont(Face::Black), code);
    return !isInTextFont && TTF_GlyphIsProvided32(GetEmojiFont(), code);
}

float Glyphs::GetAdvance(Face face, std::string_view glyph, std::string_view nextGlyph) {
    if (IsEmoji(glyph)) return RelativeEmojiAdvance;
    const bool isBeforeLetter = !nextGlyph.empty() && !IsEmoji(nextGlyph);
    const char32_t code = GetFirstCodePoint(glyph);
    const char32_t nextCode = isBeforeLetter ? GetFirstCodePoint(nextGlyph) : 0;
    static std::map<std::tuple<Face, char32_t, char32_t>, float> measuredAdvances;
    auto [entry, isNew] = measuredAdvances.try_emplace({face, code, nextCode});
    if (isNew) entry->second = MeasureAdvance(face, code, nextCode);
    return entry->second;
}

Glyphs::GlyphImage Glyphs::RenderGlyph(Face face, std::string_view glyph, float fontSize) {
    return IsEmoji(glyph) ? RenderEmoji(glyph, fontSize) : RenderLetter(face, glyph, fontSize);
}
