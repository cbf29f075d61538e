#include "save/Tuning.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "framework/Settings.h"

namespace {
// Every word of the code that stands behind a point or a colon, as TimeBurn in Tuning().TimeBurn.
std::set<std::string> MembersInCode() {
    std::set<std::string> members;
    for (const char* room : {"content", "save", "services", "panels", "battle", "ui", "modes", "app"})
        for (auto& file : ListFiles(room, "")) {
            std::string code = *ReadFile(file), word;
            for (size_t i = 0; i < code.size(); i++) {
                if (std::isalnum(static_cast<unsigned char>(code[i])) || code[i] == '_') {
                    word += code[i];
                    continue;
                }
                size_t begin = i - word.size();
                if (begin > 0 && (code[begin - 1] == '.' || code[begin - 1] == ':')) members.insert(word);
                word.clear();
            }
        }
    return members;
}
}  // namespace

TEST(Tuning, EveryValueOfTheGameIsKnownAndFits) {
    for (ContentVariant v : {ContentVariant::A, ContentVariant::B})
        for (auto& fault : LoadTuning(v)) ADD_FAILURE() << fault.ToText();
    EXPECT_FALSE(Tuning().LevelUp.empty());
    EXPECT_EQ(Tuning().RateAttackAbility.size(), 7u);
    for (auto* rarities : {&Tuning().RarityDropBox, &Tuning().RarityDropBonusStage, &Tuning().RarityDropProvision})
        EXPECT_EQ(rarities->size(), 4u);
}

TEST(Tuning, TheSecondContentVariantSaysOtherwiseAndFaultsNameTheirLine) {
    std::string folder = testing::TempDir() + "tuning-" + std::to_string(getpid());
    WriteFile(folder + "/GameConfig.txt",
              "# Fire\nTimeBurn 3\nRadiusAirBomb 1;7\nLevelUp 5,6*3,7\nTimeBurnt 1\nMaxBox many\n");
    WriteFile(folder + "/GameConfigB.txt", "TimeBurn 4\n");
    auto faults = LoadTuning(ContentVariant::A, folder);
    EXPECT_EQ(Tuning().TimeBurn, 3);
    EXPECT_EQ(Tuning().RadiusAirBomb, (Vec{1, 7}));
    EXPECT_EQ(Tuning().LevelUp, (std::vector{5, 6, 6, 6, 7}));
    EXPECT_EQ(Tuning().MaxBox, 3) << "a value that makes no sense is the default";
    ASSERT_EQ(faults.size(), 2u);
    EXPECT_EQ(faults[0].Line, 5);
    EXPECT_EQ(faults[1].Line, 6);
    LoadTuning(ContentVariant::B, folder);
    EXPECT_EQ(Tuning().TimeBurn, 4);
    LoadTuning(ContentVariant::B);
}

TEST(Tuning, WhateverEditorSavedItAListIsNeverLeftWithNothingToDrawFrom) {
    std::string folder = testing::TempDir() + "tuning-" + std::to_string(getpid());
    std::string file = *ReadFile("assets/tuning/GameConfig.txt"), windows;
    for (char letter : file) windows += letter == '\n' ? "\r\n" : std::string(1, letter);
    WriteFile(folder + "/GameConfig.txt", windows);
    for (auto& fault : LoadTuning(ContentVariant::A, folder)) ADD_FAILURE() << fault.ToText();

    WriteFile(folder + "/GameConfig.txt", "TimeBurn 3\n");
    EXPECT_FALSE(LoadTuning(ContentVariant::A, folder).empty()) << "it does not say what it cannot do without";

    for (const char* odds : {"", " 0,0,0,0", " 55,-28,12,5", " a"}) {
        WriteFile(folder + "/GameConfig.txt", file + "ListRateRollArtifact" + odds + "\n");
        auto faults = LoadTuning(ContentVariant::A, folder);
        ASSERT_EQ(faults.size(), 1u) << odds;
        EXPECT_GT(faults[0].Line, 1000);
        EXPECT_EQ(Tuning().ListRateRollArtifact.size(), 4u);
    }
    LoadTuning(ContentVariant::B);
}

TEST(Tuning, WhatNothingReadsStandsAtTheEndSoThatNobodyTunesItInVain) {
    const std::string path = "assets/tuning/GameConfig.txt", text = *ReadFile(path);
    size_t heading = text.find("# Nothing reads these");
    ASSERT_NE(heading, text.npos);
    auto lastRead = std::count(text.begin(), text.begin() + long(heading), '\n');
    std::set<std::string> members = MembersInCode();
    std::vector<SettingLine> lines = ReadSettings(path).value();
    for (auto& [line, name, value] : lines)
        EXPECT_EQ(members.contains(name), line <= lastRead) << name << " in line " << line;
}
