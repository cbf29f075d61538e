#pragma once
#include "engine/pictures/TextBlock.h"

// One sign of a text, and how it looks.
struct StyledGlyph {
    std::string_view Glyph;
    float Px;
    Gradient Colors;
    float Advance = 0;  // to the next one
};

// The signs of a text without its tags (TextBlock.h says which there are); a plain text keeps them as they are written.
std::vector<StyledGlyph> ParseTags(std::string_view text, const TextStyle& style, bool isPlain);

// What letters are coloured with while the game runs must stand out from a dark outline, in which pure red would drown.
Color EnsureContrast(const Color& color, const Edge& outline);
