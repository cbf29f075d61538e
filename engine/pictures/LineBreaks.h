#pragma once
#include "engine/pictures/TaggedText.h"

// A line of a text.
struct TextLine {
    size_t First;  // its first sign
    size_t End;    // the one behind its last
    float Width = 0;
    bool BreaksWord = false;  // inside a word
};

// The lines of a text, which break at "\n" and where the width ends; without a width they run on. There are as few as
// possible. They are about as long as each other, so that no word is left alone, and rather end with a sentence than
// within one.
std::vector<TextLine> BreakLines(const std::vector<StyledGlyph>& glyphs, float maxWidth);
