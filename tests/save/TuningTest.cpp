/*
 * Checks the loading of the tuning files: values, overrides of variant B, error reports, and the
 * place of unused settings in the file. Two tests write small or altered files into a temporary
 * folder. LoadTuning() changes the values that Tuning() returns everywhere, so these tests end by
 * loading variant B from the default folder again.
 */
#include "save/Tuning.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "framework/Settings.h"

namespace {
// Returns all words in the code that follow a point or a colon, for example "TimeBurn" in `Tuning().TimeBurn`.
std::set<std::string> FindMembersInCode() {
    std::set<std::string> members;
    for (const char* folder : {"content", "save", "services", "panels", "battle", "ui", "modes", "app"})
        for (auto& file : ListFiles(folder, "")) {
            std::string code = *ReadFile(file), word;
            for (size_t i = 0; i < code.size(); i++) {
                // The cast is needed because isalnum() is undefined for negative values, which a
                // char of non-ASCII text can have.
                if (std::isalnum(static_cast<unsigned char>(code[i])) || code[i] == '_') {
                    word += code[i];
                    continue;
                }
                // The word ends just before i, so this is its first letter. The character before
                // that decides whether the word is a member.
                size_t begin = i - word.size();
                if (begin > 0 && (code[begin - 1] == '.' || code[begin - 1] == ':')) members.insert(word);
                word.clear();
            }
        }
    return members;
}
}  // namespace

TEST(Tuning, LoadsAllTuningFilesWithoutErrors) {
    for (AbTestVariant v : {AbTestVariant::A, AbTestVariant::B})
        for (auto& error : LoadTuning(v)) ADD_FAILURE() << error.ToText();
    EXPECT_FALSE(Tuning().LevelUp.empty());
    EXPECT_EQ(Tuning().RateAttackAbility.size(), 7u);
    for (auto* rarities : {&Tuning().RarityDropBox, &Tuning().RarityDropBonusStage, &Tuning().RarityDropProvision})
        EXPECT_EQ(rarities->size(), 4u);
}

TEST(Tuning, VariantBOverridesValuesAndErrorsNameTheirLine) {
    std::string folder = testing::TempDir() + "tuning-" + std::to_string(getpid());
    WriteFile(folder + "/GameConfig.txt",
              "# Fire\nTimeBurn 3\nRadiusAirBomb 1;7\nLevelUp 5,6*3,7\nTimeBurnt 1\nMaxBox many\n");
    WriteFile(folder + "/GameConfigB.txt", "TimeBurn 4\n");
    auto errors = LoadTuning(AbTestVariant::A, folder);
    EXPECT_EQ(Tuning().TimeBurn, 3);
    EXPECT_EQ(Tuning().RadiusAirBomb, (Vec{1, 7}));
    // 6*3 in the file stands for three entries of 6.
    EXPECT_EQ(Tuning().LevelUp, (std::vector{5, 6, 6, 6, 7}));
    EXPECT_EQ(Tuning().MaxBox, 3) << "an invalid value must not replace the default";
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_EQ(errors[0].Line, 5);
    EXPECT_EQ(errors[1].Line, 6);
    LoadTuning(AbTestVariant::B, folder);
    EXPECT_EQ(Tuning().TimeBurn, 4);
    LoadTuning(AbTestVariant::B);
}

TEST(Tuning, AcceptsWindowsLineEndingsAndRejectsInvalidWeights) {
    std::string folder = testing::TempDir() + "tuning-" + std::to_string(getpid());
    std::string file = *ReadFile("assets/tuning/GameConfig.txt"), windowsText;
    for (char letter : file) windowsText += letter == '\n' ? "\r\n" : std::string(1, letter);
    WriteFile(folder + "/GameConfig.txt", windowsText);
    for (auto& error : LoadTuning(AbTestVariant::A, folder)) ADD_FAILURE() << error.ToText();

    WriteFile(folder + "/GameConfig.txt", "TimeBurn 3\n");
    EXPECT_FALSE(LoadTuning(AbTestVariant::A, folder).empty()) << "missing lists must be reported";

    // The line is appended to a valid file, so it must cause the single error. The weights
    // 55,-28,12,5 still have a positive sum of 44, so the negative entry itself must be detected.
    for (const char* weights : {"", " 0,0,0,0", " 55,-28,12,5", " a"}) {
        WriteFile(folder + "/GameConfig.txt", file + "ListRateRollArtifact" + weights + "\n");
        auto errors = LoadTuning(AbTestVariant::A, folder);
        ASSERT_EQ(errors.size(), 1u) << weights;
        // The error must point to the appended line, which follows more than 1000 others.
        EXPECT_GT(errors[0].Line, 1000);
        EXPECT_EQ(Tuning().ListRateRollArtifact.size(), 4u);
    }
    LoadTuning(AbTestVariant::B);
}

TEST(Tuning, ListsUnusedValuesAtTheEndOfTheFile) {
    const std::string path = "assets/tuning/GameConfig.txt", text = *ReadFile(path);
    size_t heading = text.find("# Nothing reads these");
    ASSERT_NE(heading, text.npos);
    auto lastRead = std::count(text.begin(), text.begin() + long(heading), '\n');
    std::set<std::string> members = FindMembersInCode();
    std::vector<SettingLine> lines = ReadSettings(path).value();
    // Works in both directions: a used value below the heading fails, and so does an unused one
    // above it.
    for (auto& [line, name, value] : lines)
        EXPECT_EQ(members.contains(name), line <= lastRead) << name << " in line " << line;
}
