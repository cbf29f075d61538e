#include "framework/Settings.h"

#include <gtest/gtest.h>

TEST(Settings, AnAddressCanBePastedFromABrowser) {
    EXPECT_EQ(AddressSetting("NobodySaidThis", "https://play.example.org/"), "https://play.example.org");
    EXPECT_EQ(AddressSetting("NobodySaidThis", "https://play.example.org/moon"), "https://play.example.org/moon");
    EXPECT_EQ(AddressSetting("NobodySaidThis"), "");
}
