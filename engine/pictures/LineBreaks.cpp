#include "engine/pictures/LineBreaks.h"

namespace {
// How much a break behind that line tears apart: nothing after a sentence, less after a comma than between two words.
float TornBehind(const TextLine& line, const std::vector<StyledGlyph>& signs) {
    std::string_view last = line.End > line.First ? signs[line.End - 1].Glyph : " ";
    if (last == "." || last == "!" || last == "?" || last == ":") return 0;
    return last == "," ? .5f : 1;
}

// What is broken into lines: all from one sign to the next "\n".
class Paragraph {
public:
    Paragraph(const std::vector<StyledGlyph>& text, const TextLine& whole, float room)
        : signs(text), first(whole.First), end(whole.End), width(room), rests(end + 1 - first) {}

    void BreakInto(std::vector<TextLine>& lines) {
        // From the last sign to the first: what follows a line is known by then.
        for (size_t from = end + 1; from-- > first;) FindLineFrom(from);
        lines.push_back(rests[0].Next);
        while (lines.back().End < end) lines.push_back(RestBehind(lines.back()).Next);
    }

private:
    // The best way to go on from one sign to the end.
    struct Rest {
        TextLine Next;
        int Lines = 0;  // 0: none is known yet
        float Cost = 0;
    };

    // The blank between two lines belongs to neither.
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

    // Fewer lines are better. Of as many, the squares of what they leave free are least where they are equally long.
    void Consider(const TextLine& line) {
        const float tearing = width * width / 9;  // as bad as a third of a line left free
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
    std::vector<Rest> rests;  // from each sign on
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
