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

// Titles are playful, long texts are easy to read, and everything else, such as buttons, has a heavy font.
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

// Like MeasureAdvance(), but fast after the first call for a pair of letters. If `nextCode` is 0, there is no next
// letter.
float GetLetterAdvance(Face face, char32_t code, char32_t nextCode) {
    static std::map<std::tuple<Face, char32_t, char32_t>, float> knownAdvances;
    const auto [advance, isNew] = knownAdvances.try_emplace({face, code, nextCode});
    if (isNew) advance->second = MeasureAdvance(face, code, nextCode);
    return advance->second;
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
    const auto rendered = Fonts::Render(FontFile::Emoji, Glyphs::EmojiSize, emoji, AlphaFormat::Premultiplied);
    if (!rendered) return MakeEmptyImage();
    const Vec offset{0, RelativeEmojiTop * fontSize};
    const bool hasRightSize = fontSize == Glyphs::EmojiSize;  // the font only contains pictures of this size
    return hasRightSize ? TrimImage(rendered->Bitmap, offset)
                        : TrimImage(ScaleToHeight(rendered->Bitmap, RelativeEmojiHeight * fontSize), offset);
}

Glyphs::GlyphImage RenderLetter(Face preferredFace, std::string_view letter, float fontSize) {
    const Face face = FindFaceWith(DecodeCodePoint(letter).Code, preferredFace);
    const int pixelSize = std::max(1, int(std::round(fontSize * GetSizeFactor(face))));
    const auto rendered = Fonts::Render(GetFontFile(face), pixelSize, letter, AlphaFormat::Straight);
    return rendered ? TrimImage(rendered->Bitmap, rendered->Offset) : MakeEmptyImage();
}
}  // namespace

float Glyphs::GetAdvance(Face face, std::string_view glyph, std::string_view nextGlyph) {
    if (IsEmoji(glyph)) return RelativeEmojiAdvance;
    const bool isBeforeLetter = !nextGlyph.empty() && !IsEmoji(nextGlyph);
    const char32_t nextCode = isBeforeLetter ? DecodeCodePoint(nextGlyph).Code : 0;
    return GetLetterAdvance(face, DecodeCodePoint(glyph).Code, nextCode);
}

Glyphs::GlyphImage Glyphs::RenderGlyph(Face face, std::string_view glyph, float fontSize) {
    return IsEmoji(glyph) ? RenderEmoji(glyph, fontSize) : RenderLetter(face, glyph, fontSize);
}
