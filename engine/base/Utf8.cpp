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

CodePoint DecodeCodePoint(std::string_view text) {
    constexpr uint8_t endOfAscii = 0x80;
    const uint8_t firstByte = text.empty() ? 0 : uint8_t(text[0]);
    const size_t sequenceLength = GetSequenceLength(firstByte);
    const bool isSingleByte = sequenceLength == 1 || !IsCompleteSequence(text, sequenceLength);
    if (isSingleByte) return {.Code = firstByte, .ByteCount = 1, .IsValid = firstByte < endOfAscii};
    constexpr int payloadBits = 6, payloadMask = 0x3F;  // of each byte after the first one
    char32_t code = firstByte & (0x7F >> sequenceLength);
    for (char byte : text.substr(1, sequenceLength - 1)) code = code << payloadBits | (byte & payloadMask);
    return {.Code = code, .ByteCount = sequenceLength};
}

std::string SanitizeUserText(std::string_view text, size_t maxVisibleCharacters) {
    std::string result;
    size_t visibleCount = 0;
    bool needsSpaceBeforeNext = false;
    while (!text.empty() && visibleCount < maxVisibleCharacters) {
        const auto [code, byteCount, isValid] = DecodeCodePoint(text);
        if (isValid && IsVisible(code)) {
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
