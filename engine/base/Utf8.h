#pragma once
#include <string>
#include <string_view>

struct CodePoint {
    char32_t Code = 0;
    size_t ByteCount = 0;  // length in the text
    bool IsValid = true;   // false for a byte that is not part of a valid UTF-8 sequence; `Code` is this byte
};
// Returns the first code point of the text.
CodePoint DecodeCodePoint(std::string_view text);

// Makes a text from another player safe to show. Replaces line breaks and invisible characters with spaces, and keeps
// at most `maxVisibleCharacters` characters, not counting spaces.
std::string SanitizeUserText(std::string_view text, size_t maxVisibleCharacters);
