#include "engine/base/Utf8.h"

#include <cstdint>
#include <utility>

namespace {
// Code points of control characters, line breaks and characters without width. The zero-width joiner is allowed,
// because emoji need it.
constexpr std::pair<char32_t, char32_t> InvisibleRanges[] = {
    {0x7F, 0xA0},     {0xAD, 0xAD},     {0x61C, 0x61C},   {0x180E, 0x180E}, {0x200B, 0x200C},
    {0x200E, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F}, {0xFEFF, 0xFEFF}, {0xFFF9, 0xFFFB},
};

bool IsVisible(char32_t code) {
    for (auto [first, last] : InvisibleRanges)
        if (code >= first && code <= last) return false;
    return code > ' ';
}

// Returns the length of a UTF-8 sequence, given its first byte.
size_t GetSequenceLength(uint8_t first) {
    if (first < 0xC0) return 1;
    if (first < 0xE0) return 2;
    return first < 0xF0 ? 3 : 4;
}
}  // namespace

char32_t DecodeCodePoint(std::string_view text, size_t& byteCount) {
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    uint8_t first = byte(0);
    byteCount = GetSequenceLength(first);
    if (byteCount == 1) return first;
    char32_t code = first & (0x7F >> byteCount);
    for (size_t i = 1; i < byteCount; i++) {
        if ((byte(i) & 0xC0) != 0x80) {
            byteCount = 1;
            return first;
        }
        code = code << 6 | (byte(i) & 0x3F);
    }
    return code;
}

std::string SanitizeUserText(std::string_view text, size_t maxLength) {
    std::string line;
    size_t count = 0, length;
    bool followsInvisible = false;  // whether the previous character was skipped
    for (size_t position = 0; position < text.size() && count < maxLength; position += length) {
        char32_t code = DecodeCodePoint(text.substr(position), length);
        bool isInvalid = code >= 0x80 && length == 1;
        if (isInvalid || !IsVisible(code)) {
            followsInvisible = true;
            continue;
        }
        if (followsInvisible && count > 0) line += ' ';
        line += text.substr(position, length);
        followsInvisible = false;
        count++;
    }
    return line;
}
