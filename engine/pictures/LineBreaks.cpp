#include "engine/pictures/LineBreaks.h"

namespace {
// Returns the penalty for a line break after `line`. It is 0 after a sentence, and lower after a comma than between two
// words.
float GetBreakPenalty(const TextLine& line, const std::vector<StyledGlyph>& glyphs) {
    std::string_view last = line.End > line.First ? glyphs[line.End - 1].Glyph : " ";
    if (last == "." || last == "!" || last == "?" || last == ":") return 0;
    return last == "," ? .5f : 1;
}

// Finds the best line breaks in a paragraph, with dynamic programming.
class Paragraph {
public:
    Paragraph(const std::vector<StyledGlyph>& text, const TextLine& paragraph, float maxWidth)
        : glyphs(text), first(paragraph.First), end(paragraph.End), width(maxWidth), solutions(end + 1 - first) {}

    void AppendLines(std::vector<TextLine>& lines) {
        // Work backwards, so that the best continuation of each line is already known.
        for (size_t from = end + 1; from-- > first;) FindBestLineFrom(from);
        lines.push_back(solutions[0].Next);
        while (lines.back().End < end) lines.push_back(GetContinuation(lines.back()).Next);
    }

private:
    // The best line breaks from one glyph to the end of the paragraph.
    struct Solution {
        TextLine Next;
        int Lines = 0;  // 0 = not yet known
        float Cost = 0;
    };

    // Returns the continuation after `line`. Skips the blank between two words.
    const Solution& GetContinuation(const TextLine& line) const {
        return solutions[line.End + (line.BreaksWord ? 0 : 1) - first];
    }

    void FindBestLineFrom(size_t from) {
        TextLine line{from, from};
        for (; line.End < end; line.End++) {
            const StyledGlyph& next = glyphs[line.End];
            if (next.Glyph == " ") {
                Evaluate(line);
            } else if (line.Width + next.Advance > width && line.End > from) {
                line.BreaksWord = true;
                break;
            }
            line.Width += next.Advance;
        }
        if (!line.BreaksWord || solutions[from - first].Lines == 0) Evaluate(line);
    }

    // Uses `line` if it improves the best solution. Solutions with fewer lines are better, and then those with a lower
    // cost. The squared free space makes the lines about equally long.
    void Evaluate(const TextLine& line) {
        const float penaltyUnit = width * width / 9;  // equals a free space of a third of the line
        float freeSpace = width - line.Width;
        Solution solution{line, 1, freeSpace * freeSpace};
        if (line.End < end) {
            const Solution& continuation = GetContinuation(line);
            solution.Lines += continuation.Lines;
            solution.Cost += continuation.Cost + GetBreakPenalty(line, glyphs) * penaltyUnit;
        }
        Solution& best = solutions[line.First - first];
        bool isBetter = solution.Lines == best.Lines ? solution.Cost < best.Cost : solution.Lines < best.Lines;
        if (best.Lines == 0 || isBetter) best = solution;
    }

    const std::vector<StyledGlyph>& glyphs;
    size_t first, end;
    float width;
    std::vector<Solution> solutions;  // best line breaks from each start position
};
}  // namespace

std::vector<TextLine> BreakIntoLines(const std::vector<StyledGlyph>& glyphs, float maxWidth) {
    std::vector<TextLine> lines;
    for (size_t first = 0; first < glyphs.size(); first = lines.back().End + 1) {
        TextLine paragraph{first, first};
        for (; paragraph.End < glyphs.size() && glyphs[paragraph.End].Glyph != "\n"; paragraph.End++)
            paragraph.Width += glyphs[paragraph.End].Advance;
        if (maxWidth <= 0 || paragraph.Width <= maxWidth) lines.push_back(paragraph);
        else Paragraph(glyphs, paragraph, maxWidth).AppendLines(lines);
    }
    return lines;
}
