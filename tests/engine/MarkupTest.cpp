/*
 * Checks the tree that ParseMarkup makes of indented text and the errors it collects. Deeper
 * indentation turns a line into a child of the line above, and arguments belong to the word before
 * them.
 */
#include "engine/base/Markup.h"

#include <gtest/gtest.h>

TEST(Markup, ParsesLinesIntoATree) {
    std::vector<FileError> errors;
    auto lines = ParseMarkup(
        "# Walks up and bites\n"
        "Prefabs/Enemy/3 Enemy/Walker EnemyNormal Range=.9   # a comment\n"
        "  touch    Area .4 sees=HitHero,HitSubtitute enter=OnTouch(Hard)\n"
        "    deep\n"
        "  card*3   body 'Leaves|flames' fill=#FFF,#000 note=\"two words\"\n"
        "Second     size=4x5\n",
        "a.txt", errors);
    ASSERT_TRUE(errors.empty());
    ASSERT_EQ(lines.size(), 2u);
    auto& enemy = lines[0];
    EXPECT_EQ(enemy.Name, "Prefabs/Enemy/3");
    // The name at the start is not one of the words. These are Enemy/Walker and EnemyNormal, and
    // Range belongs to the second.
    ASSERT_EQ(enemy.Words.size(), 2u);
    EXPECT_EQ(*enemy.Words[1].FindArgument("Range"), ".9");
    ASSERT_EQ(enemy.Children.size(), 2u);
    EXPECT_EQ(enemy.Children[0].Words[1].Text, ".4");
    EXPECT_EQ(*enemy.Children[0].FindArgument("enter"), "OnTouch(Hard)");
    EXPECT_EQ(enemy.Children[0].Children[0].Name, "deep");
    auto& card = enemy.Children[1];
    EXPECT_EQ(card.Count, 3);
    // The bar in a quoted text stands for a line break.
    EXPECT_EQ(card.Words[1].Text, "Leaves\nflames");
    EXPECT_EQ(card.Words[1].Kind, MarkupWord::SampleText);
    EXPECT_EQ(*card.FindArgument("note"), "two words");
    EXPECT_EQ(lines[1].Words[0].Text, "") << "arguments directly after the name belong to an empty word";
}

TEST(Markup, ReportsErrorsWithFileAndLine) {
    std::vector<FileError> errors;
    // Three of the four lines are wrong: a tab, a text without an end and a star without a number.
    // They are left out, but parsing goes on and the line numbers stay right.
    auto lines = ParseMarkup("good\n\ttab\nopen \"text\nstar*x\n", "b.txt", errors);
    EXPECT_EQ(lines.size(), 1u);
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_EQ(errors[0].ToText(), "b.txt:2: use spaces for indentation, not tabs");
    EXPECT_EQ(errors[1].Line, 3);
    EXPECT_EQ(errors[2].Line, 4);
}
