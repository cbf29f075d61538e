#include "content/Range.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, IntRange& to) {
    Tokens tokens(text);
    IntRange read;
    if (!tokens.Read(0, read.Min) || !tokens.Read(1, read.Max)) return false;
    to = read;
    return true;
}

std::string ToText(const IntRange& r) { return std::to_string(r.Min) + ";" + std::to_string(r.Max); }
