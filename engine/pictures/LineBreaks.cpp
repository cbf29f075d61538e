#include "engine/pictures/LineBreaks.h"

namespace {
// Returns the penalty for a line break after `line`: none after a sentence, and less after a comma than between two
// words.
float TornBehind(const TextLine& line, const std::vector<StyledGlyph>& signs) {
    std::string_view last = line.End > line.First ? signs[line.End - 1].Glyph : " ";
    if (last == "." || last == "!" || last == "?" || last == ":") return 0;
    return last == "," ? .5f : 1;
}

// Finds the best line breaks in a paragraph, with dynamic programming.
class Paragraph {
public:
    Paragraph(const std::vector<StyledGlyph>& text, const TextLine& whole, float room)
        : signs(text), first(whole.First), end(whole.End), width(room), rests(end + 1 - first) {}

    void BreakInto(std::vector<TextLine>& lines) {
        // Work backwards, so that the best continuation of each line is already known.
        for (size_t from = end + 1; from-- > first;) FindLineFrom(from);
        lines.push_back(rests[0].Next);
        while (lines.back().End < end) lines.push_back(RestBehind(lines.back()).Next);
    }

private:
    // The best line breaks from one glyph to the end of the paragraph.
    struct Rest {
        TextLine Next;
        int Lines = 0;  // 0 = not yet known
        float Cost = 0;
    };

    // Returns the continuation after `line`. Skips the blank between two words.
    const Rest& RestBehind(const TextLine& line) const { return rests[line.End + (line.BreaksWord ? 0 : 1) - first]; }

    void FindLineFrom(size_t from) {
        TextLine line{from, from};
        for (; line.End < end; line.End++) {
            const StyledGlyph& next = signs[line.End];
            if (next.Glyph == " ") {
                Consider(line);
            } else if (line.Width + next.Advance > width && line.End > from) {
                line.BreaksWord = true;
                break;
            }
            line.Width += next.Advance;
        }
        if (!line.BreaksWord || rests[from - first].Lines == 0) Consider(line);
    }

    // Uses `line` if it improves the result. Fewer lines are better, then a lower cost. The squared free space is
    // lowest if all lines are equally long.
    void Consider(const TextLine& line) {
        const float tearing = width * width / 9;  // equals a free space of a third of the line
        float free = width - line.Width;
        Rest rest{line, 1, free * free};
        if (line.End < end) {
            const Rest& behind = RestBehind(line);
            rest.Lines += behind.Lines;
            rest.Cost += behind.Cost + TornBehind(line, signs) * tearing;
        }
        Rest& best = rests[line.First - first];
        bool isBetter = rest.Lines == best.Lines ? rest.Cost < best.Cost : rest.Lines < best.Lines;
        if (best.Lines == 0 || isBetter) best = rest;
    }

    const std::vector<StyledGlyph>& signs;
    size_t first, end;
    float width;
    std::vector<Rest> rests;  // for each start position
};
}  // namespace

std::vector<TextLine> BreakLines(const std::vector<StyledGlyph>& glyphs, float maxWidth) {
    std::vector<TextLine> lines;
    for (size_t first = 0; first < glyphs.size(); first = lines.back().End + 1) {
        TextLine whole{first, first};
        for (; whole.End < glyphs.size() && glyphs[whole.End].Glyph != "\n"; whole.End++)
            whole.Width += glyphs[whole.End].Advance;
        if (maxWidth <= 0 || whole.Width <= maxWidth) lines.push_back(whole);
        else Paragraph(glyphs, whole, maxWidth).BreakInto(lines);
    }
    return lines;
}
