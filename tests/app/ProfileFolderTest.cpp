#include "app/ProfileFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"

TEST(ProfileFolder, AnOldProfileIsTakenOverButNeverReplacesANewerOne) {
    std::string home = testing::TempDir() + "home", old = home + "/checkout/profile", data = home + "/data";
    std::filesystem::remove_all(home);
    WriteFile(old + "/preferences.db", "veteran");
    EXPECT_EQ(ProfileFolder(old + "/preferences.db", old), old) << "it is played where it is if it cannot move";

    std::filesystem::create_directories(data);
    EXPECT_EQ(ProfileFolder(data, old), data + "/profile");
    EXPECT_EQ(ReadFile(data + "/profile/preferences.db"), "veteran");

    WriteFile(old + "/preferences.db", "another");
    EXPECT_EQ(ReadFile(ProfileFolder(data, old) + "/preferences.db"), "veteran");
}
