/*
 * Cuts UTF-8 text into glyphs in one pass: each decoded code point either starts a new glyph or
 * lengthens the last one, depending on itself and on two flags about its predecessor. The results
 * are views into the caller's text, so they are valid only as long as its characters.
 */
#include "engine/pictures/Glyphs.h"

#include "engine/base/Utf8.h"

namespace {
// Unicode characters that combine several code points into one emoji.
constexpr char32_t joiner = 0x200D, emojiVariation = 0xFE0F, keycap = 0x20E3;
constexpr char32_t firstSkinTone = 0x1F3FB, lastSkinTone = 0x1F3FF;
constexpr char32_t firstFlagLetter = 0x1F1E6, lastFlagLetter = 0x1F1FF;

// Whether the code point only modifies the previous one.
bool IsModifier(char32_t code) {
    return code == emojiVariation || code == keycap || (code >= firstSkinTone && code <= lastSkinTone);
}
bool IsFlagLetter(char32_t code) { return code >= firstFlagLetter && code <= lastFlagLetter; }
}  // namespace

std::vector<std::string_view> Glyphs::SplitIntoGlyphs(std::string_view text) {
    std::vector<std::string_view> glyphs;
    bool isAfterJoiner = false, isAfterFirstFlagLetter = false;
    size_t position = 0;
    while (position < text.size()) {
        const auto [code, byteCount, isValid] = DecodeCodePoint(text.substr(position));
        bool isSecondFlagLetter = isAfterFirstFlagLetter && IsFlagLetter(code);
        bool extendsGlyph = isAfterJoiner || isSecondFlagLetter || IsModifier(code) || code == joiner;
        // At the start of the text there is nothing to extend, so even a modifier becomes its own
        // glyph.
        if (extendsGlyph && !glyphs.empty()) {
            std::string_view& glyph = glyphs.back();
            glyph = {glyph.data(), glyph.size() + byteCount};
        } else {
            glyphs.push_back(text.substr(position, byteCount));
        }
        isAfterJoiner = code == joiner;
        // Of four flag letters in a row, the second clears this, so the third starts another flag.
        isAfterFirstFlagLetter = IsFlagLetter(code) && !isSecondFlagLetter;
        position += byteCount;
    }
    return glyphs;
}
