#include "app/ProfileFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

TEST(ProfileFolder, SaysWhyNothingCanBeKept) {
    std::string folder = testing::TempDir() + "home/new/profile";
    EXPECT_EQ(CreateProfileFolder(folder), "");
    EXPECT_TRUE(std::filesystem::is_directory(folder));
    EXPECT_EQ(CreateProfileFolder("/dev/null/profile"), "Cannot write to /dev/null/profile: Not a directory");
    std::filesystem::create_directory(folder + "/preferences.db");  // cannot be opened for writing
    EXPECT_EQ(CreateProfileFolder(folder), "Cannot write to " + folder + ": Is a directory");
    std::filesystem::remove_all(folder);
}

TEST(ProfileFolder, IsClosedToOthersUnlessTheyMayWriteThere) {
    namespace fs = std::filesystem;
    const fs::perms open = fs::perms::owner_all | fs::perms::group_read | fs::perms::others_read;
    std::string folder = testing::TempDir() + "opened";
    for (auto [before, after] : {std::pair(open, fs::perms::owner_all), {fs::perms::all, fs::perms::all}}) {
        fs::create_directory(folder);
        fs::permissions(folder, before);
        EXPECT_EQ(CreateProfileFolder(folder), "");
        EXPECT_EQ(fs::status(folder).permissions(), after);
    }
    fs::remove_all(folder);
}

TEST(ProfileFolder, LiesNowhereInTheFolderFromWhichTheGameIsStarted) {
    const char* before = std::getenv("XDG_DATA_HOME");
    std::string home = testing::TempDir() + "home", kept = before ? before : "";
    setenv("HOME", home.c_str(), true);
    setenv("XDG_DATA_HOME", "data", true);
    EXPECT_EQ(GetDataFolder("Moon"), home + "/.local/share/Moon/");
    if (before) setenv("XDG_DATA_HOME", kept.c_str(), true);
    std::filesystem::remove_all(home);
}
