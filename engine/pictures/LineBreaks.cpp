// Breaks a text into lines of similar length. A word is split only if it is wider than a whole line.
#include "engine/pictures/LineBreaks.h"

namespace {
// Returns the penalty for a line break after `line`: 0 at the end of a sentence, .5 after a comma, and 1 elsewhere.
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
          bestBreaks(paragraphEnd + 1 - paragraphStart) {}

    void AppendLines(std::vector<TextLine>& lines) {
        // Work backwards, so that the best line breaks after each line are already known.
        for (size_t start = paragraphEnd + 1; start > paragraphStart; start--) TryAllFirstLines(start - 1);
        lines.push_back(GetBestBreaksFrom(paragraphStart).FirstLine);
        while (lines.back().End < paragraphEnd) lines.push_back(GetBestBreaksAfter(lines.back()).FirstLine);
    }

private:
    // Describes one way to divide the rest of a paragraph into lines, starting with `FirstLine`.
    struct LineBreaks {
        TextLine FirstLine;
        int LineCount = 0;  // 0 = no line breaks found yet
        float Cost = 0;

        // Fewer lines are always better. For the same number of lines, a lower cost is better.
        bool IsBetterThan(const LineBreaks& other) const {
            if (other.LineCount == 0) return true;
            return LineCount == other.LineCount ? Cost < other.Cost : LineCount < other.LineCount;
        }
    };

    LineBreaks& GetBestBreaksFrom(size_t start) { return bestBreaks[start - paragraphStart]; }

    // Returns the best line breaks for the text after `line`. If `line` ends with a whole word, skips the space after
    // this word.
    const LineBreaks& GetBestBreaksAfter(const TextLine& line) {
        return GetBestBreaksFrom(line.BreaksWord ? line.End : line.End + 1);
    }

    // Finds the best line breaks from the glyph `start` to the end of the paragraph, and stores them. Tries all
    // possible ends of the first line.
    void TryAllFirstLines(size_t start) {
        TextLine line{start, start};
        bool canBreakBetweenWords = false;
        while (line.End < paragraphEnd && CanAppendNextGlyph(line)) {
            const StyledGlyph& glyph = glyphs[line.End];
            const bool isEndOfWord = glyph.Glyph == " ";
            if (isEndOfWord) {
                canBreakBetweenWords = true;
                StoreIfBest(ContinueWithBestBreaks(line));
            }
            line.Width += glyph.Advance;
            line.End++;
        }
        line.BreaksWord = line.End < paragraphEnd;
        const bool breaksWordNeedlessly = line.BreaksWord && canBreakBetweenWords;
        if (!breaksWordNeedlessly) StoreIfBest(ContinueWithBestBreaks(line));
    }

    // Whether the line has room for the next glyph. There is always room for a space, and for the first glyph of a
    // line.
    bool CanAppendNextGlyph(const TextLine& line) const {
        const StyledGlyph& glyph = glyphs[line.End];
        bool isEmpty = line.End == line.First;
        return isEmpty || glyph.Glyph == " " || line.Width + glyph.Advance <= maxWidth;
    }

    // Combines `line` with the best line breaks for the text after `line`. The cost includes the squared free space of
    // each line, which makes the lines about equally long.
    LineBreaks ContinueWithBestBreaks(const TextLine& line) {
        const float freeSpace = maxWidth - line.Width;
        LineBreaks breaks{.FirstLine = line, .LineCount = 1, .Cost = freeSpace * freeSpace};
        const bool isLastLine = line.End == paragraphEnd;
        if (isLastLine) return breaks;
        const LineBreaks& breaksAfterLine = GetBestBreaksAfter(line);
        const float penaltyUnit = maxWidth * maxWidth / 9;  // the cost of a line that is one third empty
        breaks.LineCount += breaksAfterLine.LineCount;
        breaks.Cost += breaksAfterLine.Cost + GetBreakPenalty(line, glyphs) * penaltyUnit;
        return breaks;
    }

    void StoreIfBest(const LineBreaks& breaks) {
        LineBreaks& best = GetBestBreaksFrom(breaks.FirstLine.First);
        if (breaks.IsBetterThan(best)) best = breaks;
    }

    const std::vector<StyledGlyph>& glyphs;
    size_t paragraphStart, paragraphEnd;
    float maxWidth;
    std::vector<LineBreaks> bestBreaks;  // best line breaks from each glyph of the paragraph
};

// Returns the paragraph from the glyph `start` to the next "\n" as a single line.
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
