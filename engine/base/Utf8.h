#pragma once
#include <string>
#include <string_view>

// The code at the start of a text, and how many bytes it has. Bytes that are none stand for themselves.
char32_t DecodeCodePoint(std::string_view text, size_t& byteCount);

// What a stranger has written, as one short line: without what nobody sees, and cut after `maxLength` codes.
std::string SanitizeUserText(std::string_view text, size_t maxLength);
