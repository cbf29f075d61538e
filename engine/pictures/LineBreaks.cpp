#include "engine/pictures/LineBreaks.h"

namespace {
// Returns the penalty for a line break after `line`. It is 0 after a sentence, and lower after a comma than between two
// words.
float GetBreakPenalty(const TextLine& line, const std::vector<StyledGlyph>& glyphs) {
    bool isEmpty = line.End == line.First;
    std::string_view lastGlyph = isEmpty ? " " : glyphs[line.End - 1].Glyph;
    if (lastGlyph == "." || lastGlyph == "!" || lastGlyph == "?" || lastGlyph == ":") return 0;
    return lastGlyph == "," ? .5f : 1;
}

// Finds the best line breaks in a paragraph, with dynamic programming.
class ParagraphBreaker {
public:
    ParagraphBreaker(const std::vector<StyledGlyph>& glyphs, const TextLine& paragraph, float maxWidth)
        : glyphs(glyphs),
          paragraphStart(paragraph.First),
          paragraphEnd(paragraph.End),
          maxWidth(maxWidth),
          solutions(paragraphEnd + 1 - paragraphStart) {}

    void AppendLines(std::vector<TextLine>& lines) {
        // Work backwards, so that the best continuation of each line is already known.
        for (size_t start = paragraphEnd + 1; start-- > paragraphStart;) FindBestLineFrom(start);
        lines.push_back(GetSolutionFrom(paragraphStart).FirstLine);
        while (lines.back().End < paragraphEnd) lines.push_back(GetContinuation(lines.back()).FirstLine);
    }

private:
    // The best line breaks from one glyph to the end of the paragraph.
    struct Solution {
        TextLine FirstLine;
        int LineCount = 0;  // 0 = not yet known
        float Cost = 0;

        bool IsBetterThan(const Solution& other) const {
            if (other.LineCount == 0) return true;
            return LineCount == other.LineCount ? Cost < other.Cost : LineCount < other.LineCount;
        }
    };

    Solution& GetSolutionFrom(size_t start) { return solutions[start - paragraphStart]; }

    // Returns the continuation after `line`. Skips the blank between two words.
    const Solution& GetContinuation(const TextLine& line) {
        return GetSolutionFrom(line.BreaksWord ? line.End : line.End + 1);
    }

    // Tries all lines that start at the glyph `start`.
    void FindBestLineFrom(size_t start) {
        TextLine line{start, start};
        while (line.End < paragraphEnd && CanAppendNextGlyph(line)) {
            const StyledGlyph& glyph = glyphs[line.End];
            if (glyph.Glyph == " ") TryLine(line);  // a line can end before each blank
            line.Width += glyph.Advance;
            line.End++;
        }
        line.BreaksWord = line.End < paragraphEnd;
        bool hasSolution = GetSolutionFrom(start).LineCount > 0;
        if (!line.BreaksWord || !hasSolution) TryLine(line);
    }

    // Whether the line has room for the next glyph. Each line contains at least one glyph and can end with blanks.
    bool CanAppendNextGlyph(const TextLine& line) const {
        const StyledGlyph& glyph = glyphs[line.End];
        bool isEmpty = line.End == line.First;
        return isEmpty || glyph.Glyph == " " || line.Width + glyph.Advance <= maxWidth;
    }

    // Uses `line` if it improves the best solution. Solutions with fewer lines are better, and then those with a lower
    // cost. The squared free space makes the lines about equally long.
    void TryLine(const TextLine& line) {
        const float penaltyUnit = maxWidth * maxWidth / 9;  // equals a free space of a third of the line
        float freeSpace = maxWidth - line.Width;
        Solution solution{.FirstLine = line, .LineCount = 1, .Cost = freeSpace * freeSpace};
        if (line.End < paragraphEnd) {
            const Solution& continuation = GetContinuation(line);
            solution.LineCount += continuation.LineCount;
            solution.Cost += continuation.Cost + GetBreakPenalty(line, glyphs) * penaltyUnit;
        }
        Solution& bestSolution = GetSolutionFrom(line.First);
        if (solution.IsBetterThan(bestSolution)) bestSolution = solution;
    }

    const std::vector<StyledGlyph>& glyphs;
    size_t paragraphStart, paragraphEnd;
    float maxWidth;
    std::vector<Solution> solutions;  // best line breaks from each start position
};

// Returns all glyphs from `start` to the next "\n" as one line.
TextLine GetParagraph(const std::vector<StyledGlyph>& glyphs, size_t start) {
    TextLine paragraph{start, start};
    while (paragraph.End < glyphs.size() && glyphs[paragraph.End].Glyph != "\n") {
        paragraph.Width += glyphs[paragraph.End].Advance;
        paragraph.End++;
    }
    return paragraph;
}
}  // namespace

std::vector<TextLine> BreakIntoLines(const std::vector<StyledGlyph>& glyphs, float maxWidth) {
    std::vector<TextLine> lines;
    size_t paragraphStart = 0;
    while (paragraphStart < glyphs.size()) {
        TextLine paragraph = GetParagraph(glyphs, paragraphStart);
        bool fitsIntoOneLine = maxWidth <= 0 || paragraph.Width <= maxWidth;
        if (fitsIntoOneLine) lines.push_back(paragraph);
        else ParagraphBreaker(glyphs, paragraph, maxWidth).AppendLines(lines);
        paragraphStart = paragraph.End + 1;  // after the "\n"
    }
    return lines;
}
