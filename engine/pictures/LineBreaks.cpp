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
        // Work backwards, so that the best line breaks after each line are already known.
        for (size_t start = paragraphEnd + 1; start > paragraphStart; start--) FindBestSolutionFrom(start - 1);
        lines.push_back(GetSolutionFrom(paragraphStart).FirstLine);
        while (lines.back().End < paragraphEnd) lines.push_back(GetSolutionAfter(lines.back()).FirstLine);
    }

private:
    // The best line breaks from one glyph to the end of the paragraph.
    struct Solution {
        TextLine FirstLine;
        int LineCount = 0;  // 0 = not yet known
        float Cost = 0;

        // Fewer lines are always better. For the same number of lines, a lower cost is better.
        bool IsBetterThan(const Solution& other) const {
            if (other.LineCount == 0) return true;
            return LineCount == other.LineCount ? Cost < other.Cost : LineCount < other.LineCount;
        }
    };

    Solution& GetSolutionFrom(size_t start) { return solutions[start - paragraphStart]; }

    // Returns the best line breaks after `line`. The blank after a whole word belongs to no line.
    const Solution& GetSolutionAfter(const TextLine& line) {
        return GetSolutionFrom(line.BreaksWord ? line.End : line.End + 1);
    }

    // Tries all lines that start at the glyph `start`, and stores the best solution.
    void FindBestSolutionFrom(size_t start) {
        TextLine line{start, start};
        while (line.End < paragraphEnd && CanAppendNextGlyph(line)) {
            const StyledGlyph& glyph = glyphs[line.End];
            const bool isEndOfWord = glyph.Glyph == " ";
            if (isEndOfWord) StoreIfBetter(CreateSolution(line));
            line.Width += glyph.Advance;
            line.End++;
        }
        line.BreaksWord = line.End < paragraphEnd;
        const bool canBreakBetweenWords = GetSolutionFrom(start).LineCount > 0;
        const bool breaksWordNeedlessly = line.BreaksWord && canBreakBetweenWords;
        if (!breaksWordNeedlessly) StoreIfBetter(CreateSolution(line));
    }

    // Whether the line has room for the next glyph. Each line contains at least one glyph and can end with blanks.
    bool CanAppendNextGlyph(const TextLine& line) const {
        const StyledGlyph& glyph = glyphs[line.End];
        bool isEmpty = line.End == line.First;
        return isEmpty || glyph.Glyph == " " || line.Width + glyph.Advance <= maxWidth;
    }

    // Returns `line` with the best line breaks after it. The cost includes the squared free space of each line, which
    // makes the lines about equally long.
    Solution CreateSolution(const TextLine& line) {
        const float freeSpace = maxWidth - line.Width;
        Solution solution{.FirstLine = line, .LineCount = 1, .Cost = freeSpace * freeSpace};
        const bool isLastLine = line.End == paragraphEnd;
        if (isLastLine) return solution;
        const Solution& nextLines = GetSolutionAfter(line);
        const float costOfFreeThird = maxWidth * maxWidth / 9;  // cost of a line with a third of free space
        solution.LineCount += nextLines.LineCount;
        solution.Cost += nextLines.Cost + GetBreakPenalty(line, glyphs) * costOfFreeThird;
        return solution;
    }

    void StoreIfBetter(const Solution& solution) {
        Solution& bestSolution = GetSolutionFrom(solution.FirstLine.First);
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
