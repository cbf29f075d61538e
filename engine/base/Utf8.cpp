// Reads single characters of UTF-8 texts, and removes invisible characters from texts that players have entered.
#include "engine/base/Utf8.h"

#include <algorithm>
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
size_t GetSequenceLength(uint8_t firstByte) {
    if (firstByte < 0xC0) return 1;
    if (firstByte < 0xE0) return 2;
    return firstByte < 0xF0 ? 3 : 4;
}

// Whether all bytes after the first one have the form 10xxxxxx.
bool IsCompleteSequence(std::string_view text, size_t sequenceLength) {
    if (text.size() < sequenceLength) return false;
    const auto isContinuationByte = [](char byte) { return (byte & 0xC0) == 0x80; };
    return std::ranges::all_of(text.substr(1, sequenceLength - 1), isContinuationByte);
}
}  // namespace

char32_t DecodeCodePoint(std::string_view text, size_t& byteCount) {
    const uint8_t firstByte = text.empty() ? 0 : uint8_t(text[0]);
    const size_t sequenceLength = GetSequenceLength(firstByte);
    const bool isSingleByte = sequenceLength == 1 || !IsCompleteSequence(text, sequenceLength);
    if (isSingleByte) {
        byteCount = 1;
        return firstByte;
    }
    constexpr int payloadBits = 6, payloadMask = 0x3F;  // of each byte after the first one
    byteCount = sequenceLength;
    char32_t codePoint = firstByte & (0x7F >> sequenceLength);
    for (char byte : text.substr(1, sequenceLength - 1)) codePoint = codePoint << payloadBits | (byte & payloadMask);
    return codePoint;
}

std::string SanitizeUserText(std::string_view text, size_t maxVisibleCharacters) {
    std::string result;
    size_t visibleCount = 0;
    bool needsSpaceBeforeNext = false;
    while (!text.empty() && visibleCount < maxVisibleCharacters) {
        size_t byteCount;
        const char32_t codePoint = DecodeCodePoint(text, byteCount);
        const bool isAscii = codePoint < 0x80;
        const bool isValidUtf8 = isAscii || byteCount > 1;
        if (isValidUtf8 && IsVisible(codePoint)) {
            if (needsSpaceBeforeNext) result += ' ';
            needsSpaceBeforeNext = false;
            result += text.substr(0, byteCount);
            visibleCount++;
        } else {
            needsSpaceBeforeNext = !result.empty();
        }
        text.remove_prefix(byteCount);
    }
    return result;
}
