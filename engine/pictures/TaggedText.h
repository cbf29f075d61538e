#pragma once
#include "engine/pictures/TextBlock.h"

// A glyph with its style.
struct StyledGlyph {
    std::string_view Glyph;
    float Px;
    Gradient Colors;
    float Advance = 0;  // distance to the next glyph
};

// Splits a text into glyphs and applies its tags (see TextBlock.h). If `isPlain` is true, tags are shown as text.
std::vector<StyledGlyph> ParseTags(std::string_view text, const TextStyle& style, bool isPlain);

// Brightens a text color that would be hard to read on a dark outline.
Color EnsureContrast(const Color& color, const Edge& outline);
