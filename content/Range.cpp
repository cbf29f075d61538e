/*
 * Converts integer ranges from and to text. `result` changes only if both numbers can be read.
 */
#include "content/Range.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, IntRange& result) {
    Tokens tokens(text);
    IntRange parsed;
    if (!tokens.Read(0, parsed.Min) || !tokens.Read(1, parsed.Max)) return false;
    result = parsed;
    return true;
}

std::string ToText(const IntRange& range) { return std::to_string(range.Min) + ";" + std::to_string(range.Max); }
