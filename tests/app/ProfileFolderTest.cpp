#include "app/ProfileFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

TEST(ProfileFolder, ReportsWhyTheFolderIsNotWritable) {
    std::string folder = testing::TempDir() + "home/new/profile";
    EXPECT_EQ(CreateProfileFolder(folder), "");
    EXPECT_TRUE(std::filesystem::is_directory(folder));
    EXPECT_EQ(CreateProfileFolder("/dev/null/profile"), "Cannot write to /dev/null/profile: Not a directory");
    // A folder with the name of the file cannot be opened for writing.
    std::filesystem::create_directory(folder + "/preferences.db");
    EXPECT_EQ(CreateProfileFolder(folder), "Cannot write to " + folder + ": Is a directory");
    std::filesystem::remove_all(folder);
}

TEST(ProfileFolder, RevokesReadAccessOfOthersUnlessTheyCanWrite) {
    namespace fs = std::filesystem;
    const fs::perms readableByAll = fs::perms::owner_all | fs::perms::group_read | fs::perms::others_read;
    std::string folder = testing::TempDir() + "opened";
    for (auto [previousValue, after] :
         {std::pair(readableByAll, fs::perms::owner_all), {fs::perms::all, fs::perms::all}}) {
        fs::create_directory(folder);
        fs::permissions(folder, previousValue);
        EXPECT_EQ(CreateProfileFolder(folder), "");
        EXPECT_EQ(fs::status(folder).permissions(), after);
    }
    fs::remove_all(folder);
}

TEST(ProfileFolder, IgnoresRelativeDataHome) {
    const char* previousValue = std::getenv("XDG_DATA_HOME");
    std::string home = testing::TempDir() + "home", restoredValue = previousValue ? previousValue : "";
    setenv("HOME", home.c_str(), true);
    setenv("XDG_DATA_HOME", "data", true);
    EXPECT_EQ(GetDataFolder("Moon"), home + "/.local/share/Moon/");
    if (previousValue) setenv("XDG_DATA_HOME", restoredValue.c_str(), true);
    std::filesystem::remove_all(home);
}
