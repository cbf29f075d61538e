// Recognizes emoji in texts. Unicode writes many of them with several code points, such as a person and a skin tone.
#include "engine/pictures/Glyphs.h"

#include "engine/base/Utf8.h"
#include "engine/pictures/Fonts.h"

namespace {
// Unicode characters that combine several code points into one emoji.
constexpr char32_t Joiner = 0x200D, EmojiVariation = 0xFE0F, Keycap = 0x20E3;
constexpr char32_t FirstSkinTone = 0x1F3FB, LastSkinTone = 0x1F3FF;
constexpr char32_t FirstFlagLetter = 0x1F1E6, LastFlagLetter = 0x1F1FF;

// Whether the code point only modifies the previous one.
bool IsModifier(char32_t code) {
    return code == EmojiVariation || code == Keycap || (code >= FirstSkinTone && code <= LastSkinTone);
}
bool IsFlagLetter(char32_t code) { return code >= FirstFlagLetter && code <= LastFlagLetter; }

// Unicode starts with ASCII characters and the letters of other languages, such as "é". Most symbols and emoji follow.
constexpr char32_t EndOfAscii = 0x80, FirstSymbol = 0x2000;

// Symbols of texts, such as "→", are no emoji, although the emoji font contains them, too.
bool IsSingleEmoji(char32_t code) {
    return code >= FirstSymbol && !Fonts::HasGlyph(Fonts::FontFile::Black, code) &&
           Fonts::HasGlyph(Fonts::FontFile::Emoji, code);
}
}  // namespace

std::vector<std::string_view> Glyphs::SplitIntoGlyphs(std::string_view text) {
    std::vector<std::string_view> glyphs;
    bool isAfterJoiner = false, isAfterFirstFlagLetter = false;
    size_t position = 0;
    while (position < text.size()) {
        const auto [code, byteCount, isValid] = DecodeCodePoint(text.substr(position));
        bool isSecondFlagLetter = isAfterFirstFlagLetter && IsFlagLetter(code);
        bool extendsGlyph = isAfterJoiner || isSecondFlagLetter || IsModifier(code) || code == Joiner;
        if (extendsGlyph && !glyphs.empty()) {
            std::string_view& glyph = glyphs.back();
            glyph = {glyph.data(), glyph.size() + byteCount};
        } else {
            glyphs.push_back(text.substr(position, byteCount));
        }
        isAfterJoiner = code == Joiner;
        isAfterFirstFlagLetter = IsFlagLetter(code) && !isSecondFlagLetter;
        position += byteCount;
    }
    return glyphs;
}

bool Glyphs::IsEmoji(std::string_view glyph) {
    const CodePoint first = DecodeCodePoint(glyph);
    const bool hasSeveralCodePoints = glyph.size() > first.ByteCount;
    if (!hasSeveralCodePoints) return IsSingleEmoji(first.Code);
    // SplitIntoGlyphs() only combines code points that form an emoji: "1️⃣", or a person with a skin tone. The only
    // exceptions are symbols among the letters, such as "©️", which are drawn as letters.
    const bool isAmongLetters = first.Code >= EndOfAscii && first.Code < FirstSymbol;
    return !isAmongLetters;
}
