#pragma once
#include "engine/pictures/TextBlock.h"

// A glyph with its style.
struct StyledGlyph {
    std::string_view Glyph;
    float FontSize;
    Gradient Colors;
    float Advance = 0;  // distance to the next glyph
};

// Splits a text into glyphs and applies its tags (see TextBlock.h). If `ignoreTags` is true, tags are shown as text.
std::vector<StyledGlyph> ParseTaggedText(std::string_view text, const TextStyle& baseStyle, bool ignoreTags);

// Returns a text without its tags, such as <color=#FFF115>.
std::string RemoveTags(std::string_view text);
