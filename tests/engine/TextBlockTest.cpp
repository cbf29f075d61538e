#include "engine/pictures/TextBlock.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {
TextBlock Laid(const char* text, float width = 0, bool plain = false) {
    TextBlock block;
    block.Set(text, {}, width, Align::Left, plain);
    return block;
}
}  // namespace

TEST(TextBlock, SignsAreWhatPeopleSee) {
    auto signs = Letters::Signs("ế🧟‍♀️⚙️🇻🇳🇩🇪a");
    EXPECT_EQ(signs, (std::vector<std::string_view>{"ế", "🧟‍♀️", "⚙️", "🇻🇳", "🇩🇪", "a"}));
    EXPECT_TRUE(Letters::IsEmoji("⚙️"));
    EXPECT_FALSE(Letters::IsEmoji("ế"));
    EXPECT_EQ(Letters::Signs("\xC3\xFF").size(), 2u) << "broken bytes do no harm";
}

TEST(TextBlock, BreaksLinesWhereTheWidthEnds) {
    float word = Laid("wide").Size().X;
    EXPECT_GT(word, 40);
    EXPECT_EQ(Laid("wide wide wide").Lines(), 1);
    EXPECT_EQ(Laid("wide wide wide", word * 2.5f).Lines(), 2);
    EXPECT_EQ(Laid("wide wide wide", word * 1.1f).Lines(), 3);
    EXPECT_EQ(Laid("widewidewide", word * 1.1f).Lines(), 3) << "a word that is too long breaks anywhere";
    EXPECT_EQ(Laid("a\n\nb", 500).Lines(), 3);
    EXPECT_NEAR(Laid("wide", 500).Size().X, 500, .1f);
    EXPECT_NEAR(Laid("a\nb").Size().Y, 2 * Laid("a").Size().Y, .1f);
}

TEST(TextBlock, EvenLinesAreNoMoreThanNeeded) {
    const char* text = "Hello, I am Lumi! Let us get you some gear, and see what it can do in battle";
    float whole = Laid(text).Size().X, longest = Laid("battle ").Size().X;
    for (float width = 200; width < 900; width += 50) {
        TextBlock even = Laid(text, width);
        EXPECT_LE(even.Lines(), 1 + whole / (width - longest)) << width;
        EXPECT_FALSE(even.IsTorn()) << width;
    }
    EXPECT_EQ(Laid(" wide wide", Laid("wide").Size().X + 1).Lines(), 3) << "a blank at the start that has no room";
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
        return Letters::Draw(Face::Text, "M", float(px), corner).H;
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
