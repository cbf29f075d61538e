#pragma once
#include "engine/pictures/TaggedText.h"

// A line of text, as a range of glyphs.
struct TextLine {
    size_t First;  // index of the first glyph
    size_t End;    // index after the last glyph
    float Width = 0;
    bool BreaksWord = false;  // whether the line ends inside a word
};

// Breaks a text at each "\n", and where a line would be wider than `maxWidth`. If `maxWidth` is 0, lines can have any
// width. Uses as few lines as possible, makes them about equally long, and prefers breaks between sentences.
std::vector<TextLine> BreakIntoLines(const std::vector<StyledGlyph>& glyphs, float maxWidth);
