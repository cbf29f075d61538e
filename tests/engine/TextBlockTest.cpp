#include "engine/pictures/TextBlock.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/pictures/LineBreaks.h"

namespace {
TextBlock Laid(const char* text, float width = 0, bool plain = false) {
    TextBlock block;
    block.SetText(text, {}, width, Align::Left, plain);
    return block;
}
}  // namespace

TEST(TextBlock, SignsAreWhatPeopleSee) {
    auto signs = Glyphs::Split("ế🧟‍♀️⚙️🇻🇳🇩🇪a");
    EXPECT_EQ(signs, (std::vector<std::string_view>{"ế", "🧟‍♀️", "⚙️", "🇻🇳", "🇩🇪", "a"}));
    EXPECT_TRUE(Glyphs::IsEmoji("⚙️"));
    EXPECT_FALSE(Glyphs::IsEmoji("ế"));
    EXPECT_EQ(Glyphs::Split("\xC3\xFF").size(), 2u) << "broken bytes do no harm";
}

TEST(TextBlock, BreaksLinesWhereTheWidthEnds) {
    float word = Laid("wide").Size().X;
    EXPECT_GT(word, 40);
    EXPECT_EQ(Laid("wide wide wide").GetLineCount(), 1);
    EXPECT_EQ(Laid("wide wide wide", word * 2.5f).GetLineCount(), 2);
    EXPECT_EQ(Laid("wide wide wide", word * 1.1f).GetLineCount(), 3);
    EXPECT_EQ(Laid("widewidewide", word * 1.1f).GetLineCount(), 3) << "a word that is too long breaks anywhere";
    EXPECT_EQ(Laid("a\n\nb", 500).GetLineCount(), 3);
    EXPECT_EQ(Laid("wide wide", -4).GetLineCount(), 1) << "its frame has used up the room: then the box grows with it";
    EXPECT_NEAR(Laid("wide", 500).Size().X, 500, .1f);
    EXPECT_NEAR(Laid("a\nb").Size().Y, 2 * Laid("a").Size().Y, .1f);
}

TEST(TextBlock, EvenLinesAreNoMoreThanNeeded) {
    const char* text = "Hello, I am Lumi! Let us get you some gear, and see what it can do in battle";
    float whole = Laid(text).Size().X, longest = Laid("battle ").Size().X;
    for (float width = 200; width < 900; width += 50) {
        TextBlock even = Laid(text, width);
        EXPECT_LE(even.GetLineCount(), 1 + whole / (width - longest)) << width;
        EXPECT_FALSE(even.HasBrokenWord()) << width;
    }
    EXPECT_EQ(Laid(" wide wide", Laid("wide").Size().X + 1).GetLineCount(), 3)
        << "a blank at the start that has no room";
}

TEST(TextBlock, LinesEndWhereSentencesDo) {
    // Each text is broken in a width into which no more than its first `longest` signs would go.
    auto broken = [](std::string_view text, size_t longest) {
        std::vector<StyledGlyph> signs = ParseTags(text, {}, false);
        float width = BreakLines(ParseTags(text.substr(0, longest), {}, false), 0)[0].Width;
        std::string lines;
        for (const TextLine& line : BreakLines(signs, width)) {
            for (size_t i = line.First; i < line.End; i++) lines += signs[i].Glyph;
            lines += "|";
        }
        return lines;
    };
    EXPECT_EQ(broken("This only stands in for an ad. Thank you for watching!", 40),
              "This only stands in for an ad.|Thank you for watching!|");
    EXPECT_EQ(broken("Richer idle rewards, for up to 12 hours", 28), "Richer idle rewards,|for up to 12 hours|");
    EXPECT_EQ(broken("Oh! Your coins can make your hero stronger", 34), "Oh! Your coins can|make your hero stronger|")
        << "a short sentence does not stand alone";
    EXPECT_EQ(broken("Gather pumpkins and beat the Pale Reaper before he flees.", 48),
              "Gather pumpkins and beat the|Pale Reaper before he flees.|");
}

TEST(TextBlock, TagsTakeNoRoom) {
    float plain = Laid("25% more").Size().X;
    EXPECT_EQ(Laid("<color=red>25%</color> more").Size().X, plain);
    EXPECT_EQ(Laid("25%</color> more</b>").Size().X, plain) << "without its partner";
    EXPECT_EQ(Laid("<size=34>25%</size> more").Size().X, plain);
    EXPECT_GT(Laid("<size=50>25%</size> more").Size().X, plain);
    EXPECT_GT(Laid("a <3 b").Size().X, Laid("a  b").Size().X) << "no tag at all";
    EXPECT_GT(Laid("<color=red>25%</color> more", 0, true).Size().X, 2 * plain)
        << "what players write is shown as it is";
}

TEST(TextBlock, NoSizeOfTheWindowLeavesFilesOpen) {
    auto drawn = [](int px) {
        Vec corner;
        return Glyphs::Render(Face::Text, "M", float(px), corner).H;
    };
    auto openFiles = [] {
        std::filesystem::directory_iterator all("/proc/self/fd");
        return std::distance(begin(all), end(all));
    };
    int small = drawn(20), large = drawn(40);
    auto before = openFiles();
    for (int px = 21; px < 40; px++) drawn(px);
    EXPECT_EQ(openFiles(), before);
    EXPECT_GT(large, small * 3 / 2);
    EXPECT_EQ(drawn(20), small) << "a size that comes back looks as it did";
}
