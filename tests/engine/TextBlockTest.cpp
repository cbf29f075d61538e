/*
 * Checks how text is cut into glyphs, measured and broken into lines. The tests of sizes and line
 * counts go through a TextBlock and mostly derive their limits from measured words instead of
 * fixed pixels. Where the exact break matters, the tagged text is parsed and handed to the line
 * breaker directly. The last test draws single glyphs and watches the open files of the process.
 */
#include "engine/pictures/TextBlock.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/pictures/LineBreaks.h"

namespace {
// A width of 0 leaves the text unwrapped, so Size().X is then the natural width of the text.
TextBlock MakeBlock(const char* text, float width = 0, bool plain = false) {
    TextBlock block;
    block.SetText(text, {}, {.MaxWidth = width, .Alignment = Align::Left, .IgnoresTags = plain});
    return block;
}
}  // namespace

TEST(TextBlock, SplitsTextsIntoVisibleGlyphs) {
    auto glyphs = Glyphs::SplitIntoGlyphs("ế🧟‍♀️⚙️🇻🇳🇩🇪a");
    EXPECT_EQ(glyphs, (std::vector<std::string_view>{"ế", "🧟‍♀️", "⚙️", "🇻🇳", "🇩🇪", "a"}));
    EXPECT_TRUE(Glyphs::IsEmoji("⚙️"));
    EXPECT_FALSE(Glyphs::IsEmoji("ế"));
    // 0xC3 announces a second byte that 0xFF cannot be, so both bytes count as glyphs of their
    // own.
    EXPECT_EQ(Glyphs::SplitIntoGlyphs("\xC3\xFF").size(), 2u) << "invalid bytes are accepted";
}

TEST(TextBlock, BreaksLinesAtTheGivenWidth) {
    float word = MakeBlock("wide").Size().X;
    EXPECT_GT(word, 40);
    EXPECT_EQ(MakeBlock("wide wide wide").GetLineCount(), 1);
    EXPECT_EQ(MakeBlock("wide wide wide", word * 2.5f).GetLineCount(), 2);
    EXPECT_EQ(MakeBlock("wide wide wide", word * 1.1f).GetLineCount(), 3);
    EXPECT_EQ(MakeBlock("widewidewide", word * 1.1f).GetLineCount(), 3) << "a word that is too long is broken";
    EXPECT_EQ(MakeBlock("a\n\nb", 500).GetLineCount(), 3);
    EXPECT_EQ(MakeBlock("wide wide", -4).GetLineCount(), 1) << "a negative width does not wrap the text";
    // With a width limit, the block reports that limit as its size, not the narrower text.
    EXPECT_NEAR(MakeBlock("wide", 500).Size().X, 500, .1f);
    EXPECT_NEAR(MakeBlock("a\nb").Size().Y, 2 * MakeBlock("a").Size().Y, .1f);
}

TEST(TextBlock, UsesAsFewLinesAsPossible) {
    const char* text = "Hello, I am Lumi! Let us get you some gear, and see what it can do in battle";
    float whole = MakeBlock(text).Size().X, longest = MakeBlock("battle ").Size().X;
    for (float width = 200; width < 900; width += 50) {
        TextBlock even = MakeBlock(text, width);
        // A line ends early by less than the longest word, so it holds at least width - longest of
        // the text. The 1 stands for the last, partly filled line.
        EXPECT_LE(even.GetLineCount(), 1 + whole / (width - longest)) << width;
        EXPECT_FALSE(even.HasSplitWord()) << width;
    }
    EXPECT_EQ(MakeBlock(" wide wide", MakeBlock("wide").Size().X + 1).GetLineCount(), 3)
        << "a blank at the start that does not fit";
}

TEST(TextBlock, PrefersLineBreaksBetweenSentences) {
    // Returns the text with "|" at the end of each line. Lines are as wide as the first `longest` characters.
    auto broken = [](std::string_view text, size_t longest) {
        std::vector<StyledGlyph> glyphs = ParseTaggedText(text, {}, false);
        // Width 0 gives a single line, whose measured width becomes the limit for the whole text.
        float width = BreakIntoLines(ParseTaggedText(text.substr(0, longest), {}, false), 0)[0].Width;
        std::string lines;
        for (const TextLine& line : BreakIntoLines(glyphs, width)) {
            for (size_t i = line.First; i < line.End; i++) lines += glyphs[i].Glyph;
            lines += "|";
        }
        return lines;
    };
    // The first 40 characters end after "Thank you", so filling lines greedily would break there
    // and not after "ad.".
    EXPECT_EQ(broken("This only stands in for an ad. Thank you for watching!", 40),
              "This only stands in for an ad.|Thank you for watching!|");
    EXPECT_EQ(broken("Richer idle rewards, for up to 12 hours", 28), "Richer idle rewards,|for up to 12 hours|");
    EXPECT_EQ(broken("Oh! Your coins can make your hero stronger", 34), "Oh! Your coins can|make your hero stronger|")
        << "a short sentence does not get its own line";
    EXPECT_EQ(broken("Gather pumpkins and beat the Pale Reaper before he flees.", 48),
              "Gather pumpkins and beat the|Pale Reaper before he flees.|");
}

TEST(TextBlock, TagsTakeUpNoSpace) {
    float plain = MakeBlock("25% more").Size().X;
    EXPECT_EQ(MakeBlock("<color=red>25%</color> more").Size().X, plain);
    EXPECT_EQ(MakeBlock("25%</color> more</b>").Size().X, plain) << "a closing tag without an opening one";
    // Passes only while 34 is also the size that the default style gives.
    EXPECT_EQ(MakeBlock("<size=34>25%</size> more").Size().X, plain);
    EXPECT_GT(MakeBlock("<size=50>25%</size> more").Size().X, plain);
    EXPECT_GT(MakeBlock("a <3 b").Size().X, MakeBlock("a  b").Size().X) << "not a tag";
    EXPECT_GT(MakeBlock("<color=red>25%</color> more", 0, true).Size().X, 2 * plain) << "tags are shown in plain texts";
}

TEST(TextBlock, LeavesNoFontFilesOpen) {
    auto drawn = [](int px) { return Glyphs::RenderGlyph(Face::Text, "M", float(px)).Bitmap.H; };
    auto openFiles = [] {
        // The iterator may itself hold a descriptor, but it does so in both counts, so the
        // comparison stays fair.
        std::filesystem::directory_iterator all("/proc/self/fd");
        return std::distance(begin(all), end(all));
    };
    // Both sizes are drawn before counting, so files opened once on first use are already part of
    // `before`.
    int small = drawn(20), large = drawn(40);
    auto before = openFiles();
    for (int px = 21; px < 40; px++) drawn(px);
    EXPECT_EQ(openFiles(), before);
    EXPECT_GT(large, small * 3 / 2);
    EXPECT_EQ(drawn(20), small) << "a font size looks the same when used again";
}
