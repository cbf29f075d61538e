#include "content/Range.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, IntRange& result) {
    Tokens tokens(text);
    IntRange read;
    if (!tokens.Read(0, read.Min) || !tokens.Read(1, read.Max)) return false;
    result = read;
    return true;
}

std::string ToText(const IntRange& value) { return std::to_string(value.Min) + ";" + std::to_string(value.Max); }
