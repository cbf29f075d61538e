#pragma once
#include <string>
#include <string_view>

// Returns the first code point and its length in bytes. An invalid byte is returned unchanged, with length 1.
char32_t DecodeCodePoint(std::string_view text, size_t& byteCount);

// Makes a text from another player safe to show. Replaces line breaks and invisible characters with spaces, and keeps
// at most `maxVisibleCharacters` characters, not counting spaces.
std::string SanitizeUserText(std::string_view text, size_t maxVisibleCharacters);
