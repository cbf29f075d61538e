#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/pictures/Bitmap.h"

ENUM(Face, Black, Title, Text)

// Letters and emoji, as the typefaces draw them. Lengths are in parts of the letter size.
namespace Glyphs {
// The one size in which the typeface has emoji: drawn so, they are scaled only once.
constexpr int EmojiSize = 109;

// Cuts a text into what is seen as one sign each: a letter, or an emoji of several codes.
std::vector<std::string_view> Split(std::string_view text);
// Whether a sign is a coloured picture.
bool IsEmoji(std::string_view glyph);

// How far the next sign stands from this one.
float GetAdvance(Face face, std::string_view glyph, std::string_view next = {});
// A white letter, or a coloured emoji, `size` pixels high with all the room a line needs. `offset` tells where its
// upper left corner stands, seen from where the letter begins on its line.
Bitmap Render(Face face, std::string_view glyph, float size, Vec& offset);
}  // namespace Glyphs
