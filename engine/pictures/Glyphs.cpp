// Measures and renders letters and emoji. Chooses the font for each of them: if the preferred font does not contain a
// letter, another font replaces it.
#include "engine/pictures/Glyphs.h"

#include <cmath>
#include <map>

#include "engine/base/Utf8.h"
#include "engine/pictures/Fonts.h"

namespace {
using Fonts::FontFile;

// Emoji metrics, as fractions of the font size. The top is relative to the baseline. So emoji are a little higher than
// letters, and reach below the baseline.
constexpr float RelativeEmojiAdvance = 1.2f, RelativeEmojiHeight = 1.17f, RelativeEmojiTop = -.95f;

FontFile GetFontFile(Face face) {
    if (face == Face::Title) return FontFile::Title;
    return face == Face::Text ? FontFile::Text : FontFile::Black;
}

// Returns the first font that contains the character, starting with `preferredFace`.
Face FindFaceWith(char32_t code, Face preferredFace) {
    for (Face face : {preferredFace, Face::Black, Face::Text})
        if (Fonts::HasGlyph(GetFontFile(face), code)) return face;
    return preferredFace;
}

// Returns a factor that makes texts of the same size look equally large in all fonts.
float GetSizeFactor(Face face) { return face == Face::Title ? 1.1f : 1; }

float MeasureAdvance(Face preferredFace, char32_t code, char32_t nextCode) {
    const Face face = FindFaceWith(code, preferredFace);
    return GetSizeFactor(face) * Fonts::MeasureAdvance(GetFontFile(face), code, nextCode);
}

Glyphs::GlyphImage MakeEmptyImage() { return {.Bitmap = Bitmap(1, 1)}; }

// Removes the transparent margins. `offset` is the position of the bitmap before that.
Glyphs::GlyphImage TrimImage(const Bitmap& bitmap, Vec offset) {
    auto [trimmedBitmap, trimOffset] = bitmap.MakeTrimmedCopy();
    return {std::move(trimmedBitmap), offset + trimOffset};
}

Bitmap ScaleToHeight(const Bitmap& bitmap, float height) {
    const float scale = height / bitmap.H;
    return bitmap.MakeScaledCopy(std::max(1, int(bitmap.W * scale)), std::max(1, int(bitmap.H * scale)));
}

Glyphs::GlyphImage RenderEmoji(std::string_view emoji, float fontSize) {
    std::optional<Bitmap> bitmap = Fonts::Render(FontFile::Emoji, Glyphs::EmojiSize, emoji, AlphaFormat::Premultiplied);
    if (!bitmap) return MakeEmptyImage();
    const bool needsScaling = fontSize != Glyphs::EmojiSize;  // the font contains only pictures of this size
    if (needsScaling) bitmap = ScaleToHeight(*bitmap, RelativeEmojiHeight * fontSize);
    return TrimImage(*bitmap, {0, RelativeEmojiTop * fontSize});
}

Glyphs::GlyphImage RenderLetter(Face preferredFace, std::string_view letter, float fontSize) {
    const char32_t code = DecodeCodePoint(letter).Code;
    const Face face = FindFaceWith(code, preferredFace);
    const FontFile font = GetFontFile(face);
    const int pixelSize = std::max(1, int(std::round(fontSize * GetSizeFactor(face))));
    const std::optional<Bitmap> bitmap = Fonts::Render(font, pixelSize, letter, AlphaFormat::Straight);
    return bitmap ? TrimImage(*bitmap, Fonts::GetBitmapOffset(font, pixelSize, code)) : MakeEmptyImage();
}
}  // namespace

// Unicode has no simple rule for emoji.
bool Glyphs::IsEmoji(std::string_view glyph) {
    constexpr char32_t endOfAscii = 0x80, firstSymbol = 0x2000;
    const char32_t code = DecodeCodePoint(glyph).Code;
    const bool hasSeveralCodePoints = glyph.size() > DecodeCodePoint(glyph).ByteCount;
    if (code >= endOfAscii && code < firstSymbol) return false;          // "é"; this range contains only letters
    if (hasSeveralCodePoints) return true;                               // "1️⃣", or a person with a skin tone
    if (code < endOfAscii) return false;                                 // "A"
    const bool isSymbolOfText = Fonts::HasGlyph(FontFile::Black, code);  // "→", which emoji fonts contain, too
    return !isSymbolOfText && Fonts::HasGlyph(FontFile::Emoji, code);    // "🧟"
}

float Glyphs::GetAdvance(Face face, std::string_view glyph, std::string_view nextGlyph) {
    if (IsEmoji(glyph)) return RelativeEmojiAdvance;
    const bool isBeforeLetter = !nextGlyph.empty() && !IsEmoji(nextGlyph);
    const char32_t code = DecodeCodePoint(glyph).Code;
    const char32_t nextCode = isBeforeLetter ? DecodeCodePoint(nextGlyph).Code : 0;
    static std::map<std::tuple<Face, char32_t, char32_t>, float> measuredAdvances;
    auto [entry, isNew] = measuredAdvances.try_emplace({face, code, nextCode});
    if (isNew) entry->second = MeasureAdvance(face, code, nextCode);
    return entry->second;
}

Glyphs::GlyphImage Glyphs::RenderGlyph(Face face, std::string_view glyph, float fontSize) {
    return IsEmoji(glyph) ? RenderEmoji(glyph, fontSize) : RenderLetter(face, glyph, fontSize);
}
